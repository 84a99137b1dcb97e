// Scenes that are loaded into the lobby and stand over it, such as the gacha. One that was released
// stays there hidden, and shows again the next time.
#pragma once

#include <functional>
#include <string>

#include "core/scenes/MySceneManager.h"
#include "engine/objects/ComponentType.h"
#include "engine/values/OrderedMap.h"

class LobbyScenes : public Component {
 public:
  using Action = std::function<void()>;
  using Type = MySceneManager::Type;

  // `closeLobby` hides the lobby's interface meanwhile; `cb` comes when the scene shows, `failed`
  // when it cannot be had. What was given for the first time holds for every later one.
  void LoadSceneIntoLobby(Type target, bool closeLobby, Action cb, Action failed = {});
  // `forceDestroy` unloads it.
  void ReleaseScene(Type target, bool forceDestroy);
  Object* GetScene(Type target) const;

 private:
  struct Loaded {
    Ref<Object> root;
    bool closeLobby = false;
    Action finished, failed;
  };
  static Routine Show(Ref<LobbyScenes> self, Type target);
  void GiveUp(int key, const std::string& reason);

  OrderedMap<int, Loaded> scenes_;

  FIELDS(LobbyScenes, Component)
};
