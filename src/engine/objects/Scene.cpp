/*
 * Keeps the loaded scenes in one shared state and queues every request to load, unload or release.
 * `ApplyChanges` works through that queue in the order of the requests and finishes the operation
 * that belongs to each. A single load leaves all scenes but the persistent one before it copies
 * the new roots, while an additive load lets them stand. An active scene is made on demand,
 * without a name, when there is none.
 */
#include "engine/objects/Scene.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Time.h"
#include "engine/objects/Object.h"

namespace {

struct Change {
  enum class Kind { Load, Unload, Release } kind;
  std::string name;
  LoadMode mode = LoadMode::Single;
  // Each change makes its own flag. The caller's copy shares it, so finishing this one is seen
  // there too.
  AsyncOperation operation = {};
};

struct State {
  std::vector<std::string> buildList;
  std::function<Object*(const std::string&)> source;
  std::vector<std::unique_ptr<Scene>> scenes;
  // Kept apart from `scenes`, so that single loads, Unload and Find by name do not reach it.
  std::unique_ptr<Scene> persistent;
  Scene* active = nullptr;
  std::vector<Change> changes;
  Signal<Scene&, LoadMode> onLoaded;
  Signal<Scene&> onActiveChanged;
};

State& Scenes() {
  // Never destroyed, because objects may be until the very end.
  static State* state = new State;
  return *state;
}

// Reads the list anew at each step, because handlers may add or end roots meanwhile. The loop
// relies on Destroy taking the root off this list.
void DestroyRoots(const Scene& scene) {
  while (!scene.Roots().empty()) scene.Roots().back()->Destroy();
}

}  // namespace

Object* Scene::Find(std::string_view path) const {
  std::string_view name = path.substr(0, path.find('/'));
  for (Object* root : roots_) {
    if (root->Name() != name) continue;
    if (name.size() == path.size()) return root;
    // Where two roots are called "head", the path "head/count" goes on to the second if the first
    // has no "count".
    if (Object* found = root->Find(path.substr(name.size() + 1))) return found;
  }
  return nullptr;
}

void SceneManager::SetBuildList(std::vector<std::string> names) {
  Scenes().buildList = std::move(names);
}

void SceneManager::SetSource(std::function<Object*(const std::string&)> source) {
  Scenes().source = std::move(source);
}

int SceneManager::BuildIndex(std::string_view name) {
  const auto& names = Scenes().buildList;
  auto found = std::find(names.begin(), names.end(), name);
  return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

AsyncOperation SceneManager::Load(std::string_view name, LoadMode mode) {
  return Scenes().changes.emplace_back(Change::Kind::Load, std::string(name), mode).operation;
}

AsyncOperation SceneManager::Load(int buildIndex, LoadMode mode) {
  const auto& names = Scenes().buildList;
  if (buildIndex < 0 || buildIndex >= static_cast<int>(names.size())) {
    LogError("There is no scene number " + std::to_string(buildIndex));
    // Finished at once, so that nobody waits for a load that was never queued.
    AsyncOperation none;
    none.Finish();
    return none;
  }
  return Load(names[static_cast<size_t>(buildIndex)], mode);
}

// Looks at the queue alone: a load that is going to fail counts too, and a change that
// ApplyChanges has already taken does not.
bool SceneManager::IsLeavingAll() {
  return std::ranges::any_of(Scenes().changes, [](const Change& change) {
    return change.kind == Change::Kind::Load && change.mode == LoadMode::Single;
  });
}

void SceneManager::Unload(std::string_view name) {
  Scenes().changes.emplace_back(Change::Kind::Unload, std::string(name));
}

AsyncOperation SceneManager::ReleaseUnused() {
  return Scenes().changes.emplace_back(Change::Kind::Release).operation;
}

Scene& SceneManager::Active() {
  State& state = Scenes();
  if (!state.active) {
    state.scenes.emplace_back(new Scene(""));
    state.active = state.scenes.back().get();
  }
  return *state.active;
}

void SceneManager::SetActive(Scene& scene) {
  if (Scenes().active == &scene) return;
  Scenes().active = &scene;
  Scenes().onActiveChanged(scene);
}

Scene* SceneManager::Find(std::string_view name) {
  for (const auto& scene : Scenes().scenes) {
    if (scene->name_ == name) return scene.get();
  }
  return nullptr;
}

Scene& SceneManager::Persistent() {
  State& state = Scenes();
  if (!state.persistent) state.persistent.reset(new Scene("persistent"));
  return *state.persistent;
}

std::vector<Scene*> SceneManager::All() {
  std::vector<Scene*> all = {&Persistent()};
  for (const auto& scene : Scenes().scenes) all.push_back(scene.get());
  return all;
}

Signal<Scene&, LoadMode>& SceneManager::OnLoaded() { return Scenes().onLoaded; }
Signal<Scene&>& SceneManager::OnActiveChanged() { return Scenes().onActiveChanged; }
Signal<>& SceneManager::OnReleaseUnused() {
  static auto* signal = new Signal<>;
  return *signal;
}

void SceneManager::ApplyChanges() {
  State& state = Scenes();
  // An active scene stays active while its roots are destroyed, so a root that one of their
  // handlers makes there is caught by the same loop.
  auto leave = [&state](Scene* scene) {
    DestroyRoots(*scene);
    if (state.active == scene) state.active = nullptr;
    std::erase_if(state.scenes, [scene](const auto& entry) { return entry.get() == scene; });
  };
  auto load = [&](const Change& change) {
    // A Ref, because leaving the old scenes may destroy the very tree that was handed over. It is
    // tested here, before anything is left, so that a failed load keeps the old scenes, and once
    // more before the copying.
    const Ref<Object> content = state.source ? state.source(change.name) : nullptr;
    if (!content) return LogError("The scene \"" + change.name + "\" cannot be loaded");
    if (change.mode == LoadMode::Single) {
      while (!state.scenes.empty()) leave(state.scenes.back().get());
      FrameLoop::BuryDestroyed();
      // Whatever has stopped or hurried the time is gone.
      Time::SetScale(1);
    }
    Scene* scene = state.scenes.emplace_back(new Scene(change.name)).get();
    Scene* before = state.active;
    // The roots stand in the new scene from their first handler on.
    state.active = scene;
    if (content) {
      Object::CopyRoots(*content);
    } else {
      LogError("The scene \"" + change.name + "\" stood in the one that was left");
    }
    // An additive load hands the active place back once its roots are made. If no scene was active
    // before, the new one keeps it.
    if (change.mode == LoadMode::Additive && before) state.active = before;
    const auto where = [&] { return "the change to the scene " + change.name; };
    state.onLoaded.Tell(where, *scene, change.mode);
    // Asked after the listeners have run, since one of them may have made another scene active.
    if (state.active == scene) state.onActiveChanged.Tell(where, *scene);
  };

  // The queue is emptied first, so what handlers ask for on the way waits for the next call.
  for (Change& change : std::exchange(state.changes, {})) {
    if (change.kind == Change::Kind::Load) load(change);
    if (change.kind == Change::Kind::Release) OnReleaseUnused()();
    if (change.kind == Change::Kind::Unload) {
      if (Scene* scene = Find(change.name)) leave(scene);
    }
    // Reached after a failed load or an unknown name as well: done means dealt with, not
    // succeeded.
    change.operation.Finish();
  }
}

void SceneManager::DestroyAll() {
  for (Scene* scene : All()) DestroyRoots(*scene);
  // Drops the build list, the source, the queue and the listeners along with the scenes. The
  // signal for releasing stands outside the state and stays.
  Scenes() = State();
}
