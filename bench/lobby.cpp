// A frame of the whole lobby: the card, the crew on its round, the carousel and the campaigns'
// strip. Draw calls are built, not sent. And how soon a test stands there.
#include "Figures.h"
#include "engine/loop/FrameLoop.h"
#include "engine/widgets/Painter.h"
#include "player/PlayerInLobby.h"

namespace {

void AFrameOfTheLobby(benchmark::State& state) {
  PlayerInLobby player;
  player.Wait(10);
  if (!player.Sees("lobby_round")) return Fail(state, "Nobody walks a round");
  Painter::Rest(true);
  for (auto _ : state) FrameLoop::Step(1 / 60.f);
  AtMost(state, 0.2);
}
BENCHMARK(AFrameOfTheLobby)->Unit(benchmark::kMillisecond);

void ATestsWayIntoTheLobby(benchmark::State& state) {
  for (auto _ : state) PlayerInLobby player;
  AtMost(state, 1000);
}
BENCHMARK(ATestsWayIntoTheLobby)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace

FIGURES_MAIN();
