// From the start of the program to a title that can be used, against the local server and with
// everything on the device already. Waits and fades pass as fast as the machine can: what is left
// is what the player would wait for.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "app/Game.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/loop/FrameLoop.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "localserver/LocalServer.h"
#include "startup/portal/CorvixSDK.h"

namespace {

bool IsTitleReady() {
  Object* start = SceneManager::Active().Find("title/ui/start");
  return start && start->IsActive();
}

void PlayToTitle(LocalServer& server) {
  Game game({.server = server.Address()});
  while (!IsTitleReady()) game.Play(0.02f);
}

void SignInOnce() {
  bool isDone = false;
  CorvixSDK::Current().Login(
      "Yun", "", [&](auto&&) { isDone = true; }, [&](auto&&...) {});
  while (!isDone) FrameLoop::Step(0.01f);
}

void StartToTitle(benchmark::State& state) {
  std::string folder = std::filesystem::temp_directory_path() / "ninebells-bench-start";
  std::filesystem::remove_all(folder);
  SetPersistentFolder(folder);
  LocalServer server;
  {
    Game game({.server = server.Address(), .scene = "80_ForceReLogin"});
    SignInOnce();
  }
  PlayToTitle(server);
  for (auto _ : state) {
    Device::Reset();
    PlayToTitle(server);
  }
  std::filesystem::remove_all(folder);
}
BENCHMARK(StartToTitle)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace

BENCHMARK_MAIN();
