// Decides what the player sees next, after the lobby was entered and whenever the account has been
// refreshed: a forced tutorial where the story has come to one, else the day's notices, and after a
// battle the screen that it was started from.
#pragma once

#include "engine/objects/ComponentType.h"

class Object;

class AfterRefresh : public Component {
 public:
  // Refreshes the account and then does what follows.
  void TriggerUpdateUserData();
  void GetUserDataCB();
  // The pass. It may be asked for at any time: while a notice or a tutorial shows it does nothing,
  // and nothing before the hall is shown.
  void MustTriggerAfterEveryGetUserData();
  void AutoCheckProgressByIdleGame();
  void UpdateLobbyDefaultView();
  void RefreshCampaigns();
  // A forced quest may still begin, which takes the player away at once.
  bool MayLeadOn() const;
  // Something is to be told as soon as the hall lies open.
  bool HasNews() const { return hasNews_ || IsLevelUntold(); }

  // Set once the data with which the lobby opens is there.
  bool isEnterUpdateFinish = false;

 private:
  Routine ShowLobby();
  static bool IsLevelUntold();
  void QueueNotices();
  void HandleArrival();
  bool TriggerAfterBackLobby();

  Ref<Object> lobbyCampaignUI_;
  bool hasLookedAhead_ = false, isHallShown_ = false, hasNews_ = false;

  FIELDS(AfterRefresh, Component)
};
