/*
 * Lays whole scenes over the lobby behind a black fade. LoadSceneIntoLobby notes the request and
 * darkens the view; once it is dark, Show wakes the kept root or loads the scene, hides the lobby
 * if asked and clears the view. ReleaseScene goes the other way. `scenes_` ties these together: an
 * entry outlives its scene, and an empty `root` means that it has to be loaded.
 */
#include "lobby/LobbyScenes.h"

#include "core/scenes/CoRoutineHub.h"
#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "lobby/LobbyBlocker.h"
#include "lobby/LobbyMode.h"
#include "ui/framework/screens/UILoading.h"

REGISTER_COMPONENT(LobbyScenes);

namespace {

constexpr float kDarkSeconds = 0.5f, kClearSeconds = 0.2f, kReturnSeconds = 1.45f;

void ShowLobby(Component& part, bool shown) {
  LobbyMode* lobby = part.GetComponent<LobbyMode>();
  if (lobby && lobby->WidgetRoot) lobby->WidgetRoot->SetActive(shown);
}

}  // namespace

void LobbyScenes::LoadSceneIntoLobby(Type target, bool closeLobby, Action cb, Action failed) {
  const int key = static_cast<int>(target);
  if (!scenes_.Contains(key)) scenes_[key] = {{}, closeLobby, std::move(cb), std::move(failed)};
  // All loading waits for the end of the fade, so the player does not see the change.
  GetObject().GetOrAdd<LobbyBlocker>().FadeToBlack(kDarkSeconds, [self = Ref(this), target] {
    CoRoutineHub::GetInstance().StartRoutine(Show(self, target));
  });
}

// Static, with `self` as a parameter, so that the coroutine keeps its own reference; the captures
// of the lambda that starts it may be gone when it resumes.
Routine LobbyScenes::Show(Ref<LobbyScenes> self, Type target) {
  UILoading::ResetAll();
  const int key = static_cast<int>(target);
  if (const Ref<Object> root = self->scenes_[key].root) {
    root->SetActive(true);
  } else {
    const MySceneManager::LoadingScene scene = MySceneManager::GoScene(target, LoadMode::Additive);
    if (!scene.IsValid()) {
      co_return self->GiveUp(key, "Load invalid scene: " + std::to_string(key));
    }
    // The scene's roots can be read only after loading is done.
    co_await Until([scene] { return scene.IsDone(); });
    if (!scene.GetScene() || scene.GetScene()->Roots().empty()) {
      co_return self->GiveUp(key, "Load scene failed. Didn't have any gameobject.");
    }
    const auto& roots = scene.GetScene()->Roots();
    if (roots.size() > 1) {
      LogWarning("Load scene has 2 of gameobject. It's too much, only need one!");
    }
    // Looked up anew, not held over the wait, during which other scenes may be added to the map.
    // Only the first root is kept, so only that one is hidden and shown later.
    self->scenes_[key].root = roots.front();
  }
  const Loaded& loaded = self->scenes_[key];
  // The lobby is hidden only now, under the black and after all that can fail. `finished` is
  // handed over each time the scene shows, not just after loading.
  if (loaded.closeLobby) ShowLobby(*self, false);
  self->GetObject().GetOrAdd<LobbyBlocker>().FadeToClear(kClearSeconds, loaded.finished);
}

// The lobby is still there, so the player gets it back.
void LobbyScenes::GiveUp(int key, const std::string& reason) {
  LogWarning(reason);
  // The entry stays without a root, so the next request tries to load again, with the actions of
  // the first.
  GetObject().GetOrAdd<LobbyBlocker>().FadeToClear(kClearSeconds, scenes_[key].failed);
}

void LobbyScenes::ReleaseScene(Type target, bool forceDestroy) {
  // The lobby comes back first, even when the scene was never asked for.
  ShowLobby(*this, true);
  Loaded* loaded = scenes_.Find(static_cast<int>(target));
  if (!loaded) return;
  if (loaded->closeLobby) GetObject().GetOrAdd<LobbyBlocker>().FadeToClear(kReturnSeconds);
  // Empty after a failed load or an earlier unload; there is nothing to hide then.
  if (!loaded->root) return;
  loaded->root->SetActive(false);
  if (!forceDestroy) return;
  // The scene's name is read through the root, so the root is cleared last. Clearing it makes the
  // next Show load the scene again.
  SceneManager::Unload(loaded->root->GetScene()->Name());
  loaded->root = nullptr;
}

Object* LobbyScenes::GetScene(Type target) const {
  const Loaded* loaded = scenes_.Find(static_cast<int>(target));
  return loaded ? loaded->root.Get() : nullptr;
}
