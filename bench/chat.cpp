// An hour of a busy world chat, with two messages a second. It must leave no more objects and no
// more memory than its first five minutes. Nothing is drawn.
#include <string>

#include "Figures.h"
#include "Memory.h"
#include "lobby/LobbyMode.h"
#include "player/PlayerInLobby.h"
#include "player/SecondPlayer.h"

namespace {
// What comes and goes with the moment of looking: less than ten bytes for each message of the hour.
constexpr double kLeewayKB = 64;

struct Left {
  int objects;
  double KB;
};

int ObjectsIn(const Object& object) {
  int count = 1;
  for (const Object* child : object.Children()) count += ObjectsIn(*child);
  return count;
}

Left Measure() {
  return {ObjectsIn(*LobbyMode::instance->Screens().GetRootTransform()), 1000 * GameMegabytes()};
}

// Without asking for what others have said.
void Say(SecondPlayer& player, const std::string& text) {
  player.Ask("UpdateChat", {{"chatType", "global"}, {"msg", text}, {"talkID", 1'000'000}});
}

void AnHourOfChat(benchmark::State& state) {
  PlayerInLobby player;
  SecondPlayer robin(player.Server(), "Robin"), sam(player.Server(), "Sam");
  player.Tap("lobby_chat");
  player.Settle();

  int said = 1000;
  const auto talk = [&](int minutes) {
    for (int second = 0; second < minutes * 60; ++second) {
      Say(robin, "Left boot number " + std::to_string(++said));
      Say(sam, "Noted.");
      player.Wait(1);
    }
    player.WaitFor("Left boot number " + std::to_string(said));
    player.Settle();
    return Measure();
  };
  for (auto _ : state) {
    const Left early = talk(5), late = talk(55);
    AtMost(state, "more objects", late.objects - early.objects, 0);
    AtMost(state, "more KB", late.KB - early.KB, kLeewayKB);
  }
}
BENCHMARK(AnHourOfChat)->Iterations(1)->Repetitions(1)->Unit(benchmark::kSecond);

}  // namespace

FIGURES_MAIN();
