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
  // The pass. It may be asked for at any time: while a notice or a tutorial shows it does nothing.
  void MustTriggerAfterEveryGetUserData();
  void AutoCheckProgressByIdleGame();
  void UpdateLobbyDefaultView();
  void RefreshCampaigns();
  // It is told in the open hall.
  static bool IsLevelUntold();

  // Set once the data with which the lobby opens is there.
  bool isEnterUpdateFinish = false;

 private:
  Routine ShowLobby();
  void QueueNotices();
  void HandleArrival();
  bool TriggerAfterBackLobby();

  Ref<Object> lobbyCampaignUI_;

  FIELDS(AfterRefresh, Component)
};
