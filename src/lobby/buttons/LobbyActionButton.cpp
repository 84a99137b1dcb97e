/*
 * Keeps one table of named actions, shared by all these buttons: Register() fills it and Trigger()
 * runs the entry for functionName. An action has to be registered before its button's started(),
 * which hides the button otherwise; nothing here shows it again.
 */
#include "lobby/buttons/LobbyActionButton.h"

#include "engine/Log.h"
#include "engine/Singleton.h"
#include "lobby/ports/StoryPorts.h"

REGISTER_COMPONENT(LobbyActionButton);

OrderedMap<std::string, LobbyActionButton::Action>& LobbyActionButton::actionList() {
  struct Registry {
    OrderedMap<std::string, Action> actions;
  };
  return Singleton<Registry>().actions;
}

void LobbyActionButton::Register(const std::string& functionName, Action action) {
  // A second action for a name is dropped silently; replacing one takes a Clear(), which empties
  // the whole table.
  if (!actionList().Contains(functionName)) actionList()[functionName] = std::move(action);
}

void LobbyActionButton::Clear() { actionList().clear(); }

void LobbyActionButton::Trigger() {
  if (functionName.empty()) return LogWarning("Function name empty.");
  if (!actionList().Contains(functionName)) return LogWarning("Function name didn't register.");
  // The action may leave the lobby, which empties the list.
  if (const Action action = actionList().Get(functionName)) action();
  StoryPorts::Current().finishHint("LobbyChange");
}

void LobbyActionButton::started() {
  if (!actionList().Contains(functionName)) SetActive(false);
}
