/*
 * Each scene load starts a routine that waits a frame and then releases what is unused.
 */
#include "core/scenes/SafeMemoryCleaner.h"

#include "core/scenes/CoRoutineHub.h"
#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"

REGISTER_COMPONENT(SafeMemoryCleaner);

namespace {
Ref<SafeMemoryCleaner> instance;
}

void SafeMemoryCleaner::created() {
  // A surplus one leaves before it listens, so its listener_ stays 0 and destroyed() removes
  // nothing.
  if (instance) return GetObject().Destroy();
  instance = this;
  GetObject().KeepAcrossScenes();
  listener_ = SceneManager::OnLoaded().Add(
      [](Scene&, LoadMode) { CoRoutineHub::GetInstance().StartRoutine(Clean()); });
}

void SafeMemoryCleaner::destroyed() {
  if (listener_) SceneManager::OnLoaded().Remove(listener_);
}

// Static and run by the hub, so it needs no living component.
Routine SafeMemoryCleaner::Clean() {
  co_await NextFrame();
  LogInfo("[SafeMemoryCleaner] Cleaning memory after scene load...");
  AsyncOperation release = SceneManager::ReleaseUnused();
  co_await Until([release] { return release.IsDone(); });
  LogInfo("[SafeMemoryCleaner] Memory cleanup done.");
}
