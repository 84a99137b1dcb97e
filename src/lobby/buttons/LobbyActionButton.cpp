#include "lobby/buttons/LobbyActionButton.h"

#include "engine/Log.h"
#include "engine/Singleton.h"
#include "lobby/Ports.h"
#include "lobby/ScreenName.h"

REGISTER_COMPONENT(LobbyActionButton);

OrderedMap<std::string, LobbyActionButton::Entry>& LobbyActionButton::actionList() {
  struct Registry {
    OrderedMap<std::string, Entry> actions;
  };
  return Singleton<Registry>().actions;
}

void LobbyActionButton::Register(const std::string& functionName, Action action,
                                 const std::string& screenKey) {
  if (actionList().Contains(functionName)) return;
  actionList()[functionName] = {std::move(action), screenKey};
}

void LobbyActionButton::Clear() { actionList().clear(); }

void LobbyActionButton::Trigger() {
  if (functionName.empty()) return LogWarning("Function name empty.");
  if (!actionList().Contains(functionName)) return LogWarning("Function name didn't register.");
  // The action may leave the lobby, which empties the list.
  if (const Action action = actionList().Get(functionName).action) action();
  LobbyPorts::Current().finishHint("LobbyChange");
}

bool LobbyActionButton::HasScreen() const {
  if (!actionList().Contains(functionName)) return false;
  const std::string key = actionList().Get(functionName).screenKey;
  return key.empty() || ScreenName::ByKey(key).Exists();
}
