// What quest areas and the areas of the idle map have in common: when they open, why they are
// locked, and what they look like.
#pragma once

#include <optional>
#include <string>

#include "core/utilities/TransformOffset.h"
#include "masterdata/QuestProgress.h"
#include "masterdata/SerialDataInfo.h"
#include "masterdata/TimeWindow.h"
#include "masterdata/quests/DisplayRule.h"
#include "masterdata/quests/LockStatus.h"

struct AreaInformation : SerialDataInfo, TimeWindow {
  // Whether the quests that it asks for were won, by the player's progress where none is given.
  virtual bool CanOpenArea(const QuestProgress* progress = nullptr) const = 0;
  LockStatus GetLockStatus() const;

  PreBattle preBattle;
  // The player's level that opens it.
  int level = 0;
  DisplayRule displayRule = DisplayRule::DEFAULT;
  std::string bgTexture, logoTexture;
  std::optional<TransformOffset> bgOffset, logoOffset;
  FIELDS(AreaInformation, SerialDataInfo, preBattle, level, displayRule, TIME_WINDOW, bgTexture,
         logoTexture, bgOffset, logoOffset)
};

template <typename Record>
class AreaTable : public Table<Record> {
 public:
  using Table<Record>::Table;

  // False also for an empty text.
  bool SetDataInfo(std::string json) override {
    bool isEmpty = json.empty();
    return Table<Record>::SetDataInfo(std::move(json)) && !isEmpty;
  }
  RecordPtr<Record> GetDataInfo(int areaID) const { return this->Find(areaID); }
  // Empty when there is no such area.
  std::string GetAreaName(int areaID) const {
    auto info = this->Find(areaID);
    return info ? info->GetName() : std::string();
  }
  // Whether it is open now: the first record of that id whose time has come decides.
  bool IsAvailableArea(int areaID) const {
    auto info =
        this->FindFirst([&](const Record& area) { return area.id == areaID && area.IsInTime(); });
    return info && info->CanOpenArea();
  }
};
