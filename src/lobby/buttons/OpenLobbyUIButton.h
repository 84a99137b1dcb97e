// Opens a screen of the lobby:
//
//   "OpenLobbyUIButton": { "bundleName": "2_lobby_task_uiBundle", "uiName": "2_lobby_task_uiAsset"
//   }, "Button": { "onClick": "OpenLobbyUIButton.Trigger" }
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"

class Object;

class OpenLobbyUIButton : public Component {
 public:
  void Trigger();
  // The opened screen; null when there is none.
  Object* TriggerGetGO(bool active);
  // Works out the names below.
  bool CheckInput();

  // The player's guild, or the list of guilds for a player without one.
  void OpenKnight() { OpenKnightUI(); }
  static void OpenKnightUI();

  // Keys of the configuration; with "#" in front the names themselves.
  std::string bundleName, uiName;
  // Closes the other screens.
  bool isRoot = false;
  // What the screen shows, where the button is a tab.
  std::string specifyDisplayType;
  std::string process_bundle, process_asset;

 private:
  FIELDS(OpenLobbyUIButton, Component, bundleName, uiName, isRoot, specifyDisplayType)
  OPERATIONS(OpenLobbyUIButton, Trigger, OpenKnight)
};
