// A button of the lobby's own layout that does what the lobby has registered under that name:
//
//   LobbyActionButton::Register("ShowGemInfo", [panels] { panels->ShowGemInfo(); });
//   "LobbyActionButton": { "functionName": "ShowGemInfo" },
//   "Button": { "onClick": "LobbyActionButton.Trigger" }
//
// One for which nothing is registered hides.
#pragma once

#include <functional>
#include <string>

#include "engine/objects/ComponentType.h"
#include "engine/values/OrderedMap.h"

class LobbyActionButton : public Component {
 public:
  using Action = std::function<void()>;

  // The first action of a name stays.
  static void Register(const std::string& functionName, Action action);
  static void Clear();

  void Trigger();

  std::string functionName;

  void started() override;

 private:
  static OrderedMap<std::string, Action>& actionList();

  FIELDS(LobbyActionButton, Component, functionName)
  OPERATIONS(LobbyActionButton, Trigger)
};
