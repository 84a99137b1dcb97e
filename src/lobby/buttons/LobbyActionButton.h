// A button of the lobby's own layout that does what the lobby has registered under that name:
//
//   LobbyActionButton::Register("ShowGemInfo", [] { LobbyMode::instance->ShowGemInfo(); });
//   "LobbyActionButton": { "functionName": "ShowGemInfo" },
//   "Button": { "onClick": "LobbyActionButton.Trigger" }
//
// An action that opens a screen is registered with that screen's key (ScreenName.h), and its button
// hides while the game has no such screen.
#pragma once

#include <functional>
#include <string>

#include "engine/values/OrderedMap.h"
#include "lobby/buttons/ScreenButton.h"

class LobbyActionButton : public ScreenButton {
 public:
  using Action = std::function<void()>;

  // The first action of a name stays.
  static void Register(const std::string& functionName, Action action,
                       const std::string& screenKey = {});
  static void Clear();

  void Trigger();
  bool HasScreen() const override;

  std::string functionName;

 private:
  struct Entry {
    Action action;
    std::string screenKey;
  };
  static OrderedMap<std::string, Entry>& actionList();

  FIELDS(LobbyActionButton, ScreenButton, functionName)
  OPERATIONS(LobbyActionButton, Trigger)
};
