// From the start of the game to a title that can be used, against the local server and with
// everything on the device already. Waits and fades pass as fast as the machine can: what is left
// is what the player would wait for.
#include "Figures.h"
#include "player/Player.h"

namespace {

void StartToTitle(benchmark::State& state) {
  Player player;
  player.WaitFor("portal_enter");
  player.Tap("name");
  player.Type("Yun");
  player.Tap("portal_enter");
  player.WaitFor("title_start", 40);
  for (auto _ : state) {
    player.StartAgain();
    player.WaitFor("title_start", 40);
  }
  AtMost(state, 1000);
}
BENCHMARK(StartToTitle)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace

FIGURES_MAIN();
