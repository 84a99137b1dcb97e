// The round in small, on the story map: how long it has been out, and the ways to collect it, to
// spare minutes and to the souvenirs.
#pragma once

#include <functional>

#include "engine/objects/ComponentType.h"
#include "features/quests/map/QuestMapPanel.h"

class OpenLobbyUIButton;

class IdleGameQuickAccess : public Component, public IdleCollectionAccess {
 public:
  void StartExpedition();
  void GoQuickIdleGame();
  void GoCollection(int questAreaID, std::function<void(int idleAreaID)> closed) override;
  void Close() { SetActive(false); }

  void enabled() override { UpdateExpdStatus(); }
  void frame() override { UpdateExpdStatus(); }

 private:
  void AutoSetup();
  void UpdateExpdStatus();

  int main_Group = 1;
  Ref<Button> startBtn;
  Ref<Label> statusLabel, cumulativeTime;
  // These may be missing.
  Ref<Object> idleGameReachHint;
  Ref<OpenLobbyUIButton> collectionLobbyUIBtn;
  int currentExpeditionID = -1;

  FIELDS(IdleGameQuickAccess, Component, main_Group, startBtn, statusLabel, cumulativeTime,
         idleGameReachHint, collectionLobbyUIBtn)
  OPERATIONS(IdleGameQuickAccess, StartExpedition, GoQuickIdleGame, Close)
};
