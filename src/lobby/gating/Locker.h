// Lies over the button of a feature that has not opened yet. It says why when it is tapped, goes
// away as soon as the player has come far enough, and can announce that once.
#pragma once

#include <string>
#include <vector>

#include "core/texts/PropertyReference.h"
#include "engine/objects/ComponentType.h"
#include "masterdata/quests/UnlockConditions.h"

class Label;
struct NextInformation;

class Locker : public Component, public UnlockConditions {
 public:
  // A number of the configuration for some numbers of this lock.
  struct LockerContent {
    int value() const;

    std::string key;
    std::vector<PropertyReference> propertyReferences;
    FIELDS(LockerContent, void, key, propertyReferences)
  };

  Locker() { LevelStage = 0; }

  // `hintStr`, where it is still empty, becomes what the player has to do.
  static bool IsUnLock(std::string& hintStr, const UnlockConditions& conditions);

  // Takes over the conditions that stand elsewhere.
  void ProcessOverWrite();
  void Unlock();
  void ShowIfLock();

  Ref<Label> hint;
  // Tapped, it opens a dialog instead of a toast.
  bool showIfLockMsgBoxNeedCallback = false;
  // The account remembers that the feature has opened.
  std::string unlockSetFlag;
  // What the announcement says, and its screen (see ScreenName.h for "#").
  std::string unlockHintKey;
  bool showUnlockAnimation = false;
  std::string unlockAnimationBundle = "#lobbyui1";
  std::string unlockAnimationAsset = "#UnlockAnimationObject";
  // The feature whose conditions count instead (NextData.h).
  int overwriteByNextID = -1;
  std::vector<LockerContent> overWriteLimitContents;
  std::string hintStr;

  void enabled() override;
  void frame() override;

 private:
  bool HasToWait() const;
  void Remember();
  void Announce();

  FIELDS(Locker, Component, hint, showIfLockMsgBoxNeedCallback, UNLOCK_CONDITIONS, unlockSetFlag,
         unlockHintKey, showUnlockAnimation, unlockAnimationBundle, unlockAnimationAsset,
         overwriteByNextID, overWriteLimitContents)
  OPERATIONS(Locker, ShowIfLock)
};
