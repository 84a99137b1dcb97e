// The way to the arenas. Until the player has some experience there is only one.
#pragma once

#include "lobby/buttons/OpenLobbyUIButton.h"
#include "model/features/CampaignInfo.h"

class UIViewFlow;

class OpenLobbyUIButton_arena : public OpenLobbyUIButton {
 public:
  void OpenArena() { OpenArenaUI(); }
  static void OpenArenaUI();
  // One of them, from where the player chooses.
  void OpenArenaLayer2(CampaignInfo::Type type);
  // From which level on there is a choice.
  static int arenaAccountLv();

  CampaignInfo::Type buttonType{};

 private:
  // The screen that gives way to the chosen arena; may be missing.
  Ref<UIViewFlow> replaces;

  FIELDS(OpenLobbyUIButton_arena, OpenLobbyUIButton, buttonType, replaces)
  OPERATIONS(OpenLobbyUIButton_arena, OpenArena, OpenArenaLayer2)
};
