/*
 * Tests the unlock conditions in every frame and keeps the reason for the lock in hintStr, which
 * the label and a tap both use. Once the conditions hold, Unlock hides the lock, unless an
 * announcement has to wait. On the way it either sets the account's flag or queues an announcement
 * with UIPopManager, whose screen is then responsible for the flag.
 */
#include "lobby/gating/Locker.h"

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Label.h"
#include "lobby/AfterRefresh.h"
#include "lobby/FirstProfile.h"
#include "lobby/LobbyMode.h"
#include "lobby/MainInfo.h"
#include "lobby/ScreenName.h"
#include "lobby/gating/UnlockAnnouncement.h"
#include "masterdata/lobby/NextData.h"
#include "model/ClientData.h"
#include "model/Unlocking.h"
#include "ui/framework/screens/UIPopManager.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(Locker);

int Locker::LockerContent::value() const { return ConfigIntData::GetInstance().GetConfig(key); }

bool Locker::IsUnLock(std::string& hintStr, const UnlockConditions& conditions) {
  return IsUnlocked(hintStr, conditions);
}

void Locker::enabled() { ProcessOverWrite(); }

void Locker::ProcessOverWrite() {
  // A feature ID of 0 or more takes precedence: the configuration entries below are then not read
  // at all.
  if (overwriteByNextID >= 0) {
    return NextData::GetInstance().OverwriteSettingForLocker(overwriteByNextID, *this);
  }
  // One configured number can fill several properties of this object. Entries without a key are
  // skipped, so those properties keep their own values.
  for (const LockerContent& content : overWriteLimitContents) {
    if (content.key.empty()) continue;
    for (const PropertyReference& property : content.propertyReferences) {
      property.SetInt(GetObject(), content.value());
    }
  }
}

void Locker::frame() {
  ProcessOverWrite();
  // An area limit of 0 stands for the area that MainInfo gives. The result is stored, so it is not
  // asked for again unless the limit goes back to 0.
  if (LimitArea == 0) LimitArea = MainInfo::areaID();
  // This copies only the conditions out of the component, so dropping the VIP level for the test
  // leaves the lock's own value as it was.
  UnlockConditions conditions = *this;
  conditions.VIPLevel = 0;
  const bool isOpen = IsUnLock(hintStr, conditions);
  if (hint) hint->SetText(hintStr);
  if (isOpen) Unlock();
}

// An announcement would cover the question who the player is, or go away with the hall.
bool Locker::HasToWait() const {
  // Only a lock that announces itself inside a running lobby has to wait; the others open at once.
  if (!showUnlockAnimation || !LobbyMode::instance) return false;
  return FirstProfile::IsPending() || FirstProfile::IsOpen() ||
         LobbyMode::instance->Refresh().MayLeadOn();
}

void Locker::Unlock() {
  // Nothing has changed yet at this point, so the lock stays up and the next frame tries again.
  if (HasToWait()) return;
  // Without a flag nothing is remembered, and nothing is announced either, even with
  // showUnlockAnimation set.
  if (!unlockSetFlag.empty()) Remember();
  hintStr.clear();
  SetActive(false);
}

void Locker::Remember() {
  ClientData& account = ClientData::instance();
  if (!showUnlockAnimation) return account.SetFlag(unlockSetFlag);
  // The announcement sets it when it shows.
  if (!account.HasFlag(unlockSetFlag)) Announce();
}

void Locker::Announce() {
  // Both callbacks below hold copies of this and capture nothing of the lock, so they do not
  // depend on it still being there when the queue runs them.
  const UnlockParameter parameter{unlockSetFlag, unlockHintKey, unlockAnimationBundle,
                                  unlockAnimationAsset};
  // Hint key "a" and flag "b" give "UnlockAnimation_a_b", so locks that differ in either have
  // entries of their own.
  const std::string key = "UnlockAnimation_" + unlockHintKey + "_" + unlockSetFlag;
  UIPopManager& notices = UIPopManager::GetInstance();
  auto open = [parameter](UIPopManager::Parameters&, Object*& screen) {
    if (!LobbyMode::instance) return false;
    screen =
        LobbyMode::instance->Screens().OpenUI(ResolveName(parameter.bundle, Hash::IsLiteral),
                                              ResolveName(parameter.asset, Hash::IsLiteral), true);
    return screen != nullptr;
  };
  auto show = [parameter, key](UIPopManager::Parameters&, Object* screen) {
    auto* announcement = screen->Get<UnlockAnnouncement>();
    if (!announcement) {
      // A screen that cannot announce anything would otherwise stay open with nobody to close it.
      screen->Destroy();
      return false;
    }
    announcement->Show(parameter, [key] { UIPopManager::GetInstance().TriggerPOPUI(key); });
    return true;
  };
  // The entry has to be in the queue before its key is triggered.
  notices.EnqueueData(
      std::make_shared<PopUIData>(PopUIData::Parameters{{"key", key}, {"parameter", parameter}},
                                  UIPopManager::CheckFunc(), open, show));
  notices.TriggerPOPUI(key);
}

void Locker::ShowIfLock() {
  // This covers a tap before a frame has found a reason, so that the message is not blank.
  if (hintStr.empty()) hintStr = Caption::Get("ui_locker_hint_cannotFindBattleDataInfo");
  if (!showIfLockMsgBoxNeedCallback) return UIPopUpNoReply::Quick(hintStr);
  UIPopUp_::Open(Caption::Get("ui_locker_hint_title"), hintStr, [] {});
}
