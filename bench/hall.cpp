// A frame of the whole lobby: the card, the crew on its round, the carousel and the campaigns'
// strip. Draw calls are built, not drawn. It should take less than 0.2 ms.
#include <benchmark/benchmark.h>

#include "engine/loop/FrameLoop.h"
#include "engine/widgets/Painter.h"
#include "player/PlayerInLobby.h"

namespace {

void AFrameOfTheWholeLobby(benchmark::State& state) {
  PlayerInLobby player;
  player.Wait(10);
  if (!player.Sees("lobby_round")) return state.SkipWithError("Nobody walks a round");
  Painter::Rest(true);
  for (auto _ : state) FrameLoop::Step(1 / 60.f);
  size_t calls = 0;
  for (const Scenery& scenery : Painter::Build()) calls += scenery.calls.size();
  state.counters["draw calls"] = static_cast<double>(calls);
}
BENCHMARK(AFrameOfTheWholeLobby)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
