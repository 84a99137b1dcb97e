// The screens of a player with 1,000 cards and 5,000 pieces of equipment: the longest frame after
// each touch. Draw calls are built, not sent.
#include <string>
#include <vector>

#include "Figures.h"
#include "Timing.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/ScrollView.h"
#include "player/PlayerInLobby.h"
#include "player/Sight.h"
#include "ui/framework/screens/UIViewFlow.h"

namespace {
// Drives the real screens with an overfull account and times the longest frame that a touch
// causes. Hoard fills the account, and RichPlayer::Use taps through a list of buttons and reports
// on the last one. Opening times the way into a screen from the lobby, Using times a step within a
// screen and undoes it between rounds. Both pass the first time and the repeated ones to Judge.
// ScrollingTheBag steps frames directly instead.
constexpr int kCards = 1000, kHeroines = 12, kPieces = 5000, kKinds = 30;

using Buttons = std::vector<const char*>;

void Hoard(Account& account) {
  // Holds its own copy of the card, since the loop adds to the same list that it came from.
  const Json model = account.Get("card", "assetID", "card-1");
  for (int i = 0; i < kCards; ++i) {
    account["card"].Add(Json(model)
                            .Set("assetID", "more-" + std::to_string(i))
                            .Set("id", 10101 + i % kHeroines)
                            .Set("experience", i * 37)
                            .Set("reference", Json::Object()));
  }
  for (int kind = 0; kind < kKinds; ++kind) {
    // The division drops its remainder, so one is added: 5,000 / 30 + 1 is 167 of each kind, 5,010
    // in all.
    account.Give(Json::Object(
        {{"id", 30001 + kind}, {"amount", kPieces / kKinds + 1}, {"buildID", 101 + kind % 6}}));
  }
}

struct RichPlayer : PlayerInLobby {
  RichPlayer() : PlayerInLobby(Hoard) {}

  // The longest frame after the last of these touches.
  double Use(const Buttons& buttons) {
    // Overwritten by each touch, so for list_sort, sort_BP, sort_ok only the frames after sort_ok
    // count. The watch starts before the tap in order to include the frame that handles it. An
    // empty list touches nothing and gives 0.
    double seconds = 0;
    for (const char* button : buttons) {
      const LongestFrame longest;
      Tap(button);
      Settle();
      seconds = longest.Seconds();
    }
    return seconds;
  }

  void GoHome() {
    // way starts as null, so back is pressed at least once, and then until the lobby's button is
    // both there and within reach.
    for (const Object* way = nullptr; !way || !IsReached(*way); way = Find("lobby_setOut")) {
      PressBack();
      Settle();
    }
  }
};

// Holds the first time to the same limit as the repeated ones. It arrives in seconds, hence the
// factor of 1000.
void Judge(benchmark::State& state, double first, double most) {
  AtMost(state, most);
  AtMost(state, "ms the first time", 1000 * first, most);
}

void Opening(benchmark::State& state, const Buttons& way) {
  RichPlayer player;
  // Measured apart from the loop, because a first opening may have work to do that later ones are
  // spared.
  const double first = player.Use(way);
  for (auto _ : state) {
    player.GoHome();
    state.SetIterationTime(player.Use(way));
  }
  Judge(state, first, 8);
}

// The last of these buttons, and what undoes them.
struct Step {
  Buttons buttons, back;
  double most = 8;
};

void Using(benchmark::State& state, const Buttons& way, const Step& step) {
  RichPlayer player;
  player.Use(way);
  const double first = player.Use(step.buttons);
  for (auto _ : state) {
    // The way back is not timed: its result is dropped and only the next line sets the iteration's
    // time.
    player.Use(step.back);
    state.SetIterationTime(player.Use(step.buttons));
  }
  Judge(state, first, step.most);
}

const Buttons kCardList{"lobby_cards"}, kCollection{"lobby_room", "room_collection"},
    kPicker{"lobby_team", "team_member3"}, kBag{"lobby_gear", "bag_store"};
const Buttons kFilter{"list_filter", "filter_RARE_3", "sort_ok"},
    kWorn{"list_filter", "filter_EQUIPSTATE_1", "sort_ok"};
const Buttons kByRank{"list_sort", "sort_RARE", "sort_ok"};
// These copy the lists above, so they must stay below them: constants in a file are set up from
// top to bottom. kFiltered has the same buttons both ways, as choosing a filter again takes it
// off.
const Step kByPower{{"list_sort", "sort_BP", "sort_ok"}, kByRank},
    kByHP{{"list_sort", "sort_HP", "sort_ok"}, kByRank}, kFiltered{kFilter, kFilter};

// Manual time is needed because Opening and Using report their own seconds through
// SetIterationTime.
#define ROUNDS ->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10)
BENCHMARK_CAPTURE(Opening, CardList, kCardList) ROUNDS;
BENCHMARK_CAPTURE(Opening, Collection, kCollection) ROUNDS;
BENCHMARK_CAPTURE(Opening, Picker, kPicker) ROUNDS;
BENCHMARK_CAPTURE(Opening, Bag, kBag) ROUNDS;
BENCHMARK_CAPTURE(Using, CardListByPower, kCardList, kByPower) ROUNDS;
BENCHMARK_CAPTURE(Using, CardListFiltered, kCardList, kFiltered) ROUNDS;
BENCHMARK_CAPTURE(Using, CollectionByHP, kCollection, kByHP) ROUNDS;
BENCHMARK_CAPTURE(Using, CollectionFiltered, kCollection, kFiltered) ROUNDS;
BENCHMARK_CAPTURE(Using, PickerByPower, kPicker, kByPower) ROUNDS;
BENCHMARK_CAPTURE(Using, BagByPower, kBag, kByPower) ROUNDS;
BENCHMARK_CAPTURE(Using, BagFiltered, kBag, Step{kWorn, kWorn}) ROUNDS;
BENCHMARK_CAPTURE(Using, BagPickingAll, {"lobby_gear", "bag_store", "store_sell"},
                  Step{{"pick_all"}, {"pick_none"}})
ROUNDS;
// Nothing has to be undone here, so the way back is empty and the step simply repeats.
BENCHMARK_CAPTURE(Using, AutomaticTeam, {"lobby_team"}, Step{{"team_auto", "auto_ok"}, {}}) ROUNDS;
BENCHMARK_CAPTURE(Using, NextProfile, {"lobby_cards", "cards_open"}, Step{{"profile_next"}, {}, 4})
ROUNDS;

void ScrollingTheBag(benchmark::State& state) {
  RichPlayer player;
  player.Use(kBag);
  Painter::Rest(true);
  // Looked up once, after the store has opened. The loop needs that screen to stay alive.
  auto* list = UIViewFlow::GetTop()->GetObject().GetInChildren<ScrollView>();
  for (auto _ : state) {
    list->MoveRelative({0, 40});
    FrameLoop::Step(1 / 60.f);
  }
  AtMost(state, 0.5);
}
BENCHMARK(ScrollingTheBag)->Unit(benchmark::kMillisecond)->Iterations(1000);
}  // namespace

FIGURES_MAIN();
