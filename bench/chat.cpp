// An hour of a busy world chat, with two messages a second. It should leave no more objects and no
// more memory than its first five minutes. Nothing is drawn.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <string>

#include "engine/widgets/Painter.h"
#include "lobby/LobbyMode.h"
#include "player/PlayerInLobby.h"
#include "player/SecondPlayer.h"

namespace {

int ObjectsIn(const Object& object) {
  int count = 1;
  for (const Object* child : object.Children()) count += ObjectsIn(*child);
  return count;
}

// The server's memory counts too, since it runs in the same process.
void Measure(benchmark::State& state, const std::string& when) {
  state.counters["objects " + when] = ObjectsIn(*LobbyMode::instance->GetRootTransform());
  state.counters["KB " + when] = static_cast<double>(mallinfo2().uordblks) / 1024;
}

void AnHourOfChat(benchmark::State& state) {
  PlayerInLobby player;
  SecondPlayer robin(player.Server(), "Robin"), sam(player.Server(), "Sam");
  player.Tap("lobby_chat");
  player.Settle();
  Painter::Rest(true);

  int said = 0;
  const auto talk = [&](int minutes) {
    for (int second = 0; second < minutes * 60; ++second) {
      robin.Chat("global", "", "Left boot number " + std::to_string(++said));
      sam.Chat("global", "", "Noted.");
      player.Wait(1);
    }
    player.WaitFor("Left boot number " + std::to_string(said));
    player.Settle();
  };
  for (auto _ : state) {
    talk(5);
    Measure(state, "after 5 min");
    talk(55);
    Measure(state, "after 60 min");
  }
}
BENCHMARK(AnHourOfChat)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace

BENCHMARK_MAIN();
