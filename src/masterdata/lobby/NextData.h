// The features that open as the player gets on, each announced before it does.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "masterdata/Table.h"
#include "masterdata/quests/UnlockConditions.h"

class Sprite;

struct NextInformation : UnlockConditions {
  std::string GetName() const;
  std::string GetInfo() const;
  // False, and the sprite hidden, when there is no such icon.
  bool GetSprite(Sprite* sprite) const;
  // `unlockHint` becomes what the player has to do. VIP levels do not count here.
  bool IsUnLock(std::string& unlockHint) const;

  int id = 0;
  int order = 0;
  std::string systemKey;
  // Not announced.
  bool isInvisible = false;
  LanguageTable name, info;
  // "atlas/sprite".
  std::string iconName;
  // The page that explains it (HelperData.h).
  std::string helperKey;
  FIELDS(NextInformation, void, id, order, systemKey, isInvisible, name, info, iconName, helperKey,
         UNLOCK_CONDITIONS)
};

class NextData : public Table<NextInformation> {
 public:
  static NextData& GetInstance() { return Singleton<NextData>(); }
  NextData() : Table("NextData") {}

  // By their `order`.
  std::shared_ptr<const Records> GetDataInfos() const { return GetTable(); }
  // A miss is logged.
  RecordPtr<Information> GetDataInfo(int id) const;
  RecordPtr<Information> GetDataInfo(std::string_view systemKey) const;

  // False for a feature that is not in the table.
  bool IsUnlock(std::string& unlockKey, std::string_view systemKey) const;
  bool IsUnlock(std::string& unlockKey, int id) const;
  // Null when all have opened.
  RecordPtr<Information> GetFirstLockedData(std::string& unlockHint, bool skipInvisible) const;
  // Puts the feature's conditions, where it has some, in place of those of a lock.
  void OverwriteSettingForLocker(int id, UnlockConditions& locker) const;
  // What opens at that level; empty for nothing.
  std::string GetUnlockSystemNameByPlayerLevel(int level) const;

 protected:
  void Loaded(Records& records) override;
};
