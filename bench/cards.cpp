// The card list and the collection of a player with 1,000 cards and 5,000 pieces: opening them, and
// changing their order or filter, each with the frame that follows. Draw calls are built, not
// drawn.
#include <benchmark/benchmark.h>

#include <string>
#include <vector>

#include "engine/loop/FrameLoop.h"
#include "engine/widgets/Painter.h"
#include "features/cards/collection/UICardLibrary.h"
#include "features/cards/list/UICardPanel.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/sorting/UISortNFilterHint.h"

namespace {
// Whole numbers are divided below, so each kind gets 5000 / 30 = 166 pieces, 4,980 in all.
constexpr int kCards = 1000, kHeroines = 12, kPieces = 5000, kKinds = 30;

// Every new card is a changed copy of card-1, which the account must therefore have. The ids go
// round from 10101 to 10112, the experience differs from card to card, and the reference is
// emptied so that the copies do not share what card-1 refers to.
void Hoard(Account& account) {
  const Json model = account.Get("card", "assetID", "card-1");
  for (int i = 0; i < kCards; ++i) {
    account["card"].Add(Json(model)
                            .Set("assetID", "more-" + std::to_string(i))
                            .Set("id", 10101 + i % kHeroines)
                            .Set("experience", i * 37)
                            .Set("reference", Json::Object()));
  }
  for (int kind = 0; kind < kKinds; ++kind) {
    account.Give(Json::Object({{"id", 30001 + kind}, {"amount", kPieces / kKinds}}));
  }
}

// Goes to a screen by tapping the named buttons in turn, and lets the game settle after each,
// since the next button may belong to the screen just opened. The player is a member, so the lobby
// is there before the first tap and lives as long as the screen is used.
struct Opened {
  explicit Opened(const std::vector<const char*>& way) {
    for (const char* button : way) {
      player.Tap(button);
      player.Settle();
    }
    player.Wait(2);
    screen = UIViewFlow::GetTop();
    Painter::Rest(true);
  }

  PlayerInLobby player{Hoard};
  UIViewFlow* screen = nullptr;
};

void Frame() {
  FrameLoop::Step(1 / 60.f);
  benchmark::DoNotOptimize(Painter::Build());
}

const std::vector<const char*> kList{"lobby_cards"}, kCollection{"lobby_room", "room_collection"};

// The screen has been open once before the measure starts, so a round is hiding it, showing it
// again and one frame, not making it for the first time.
void Opening(benchmark::State& state, std::vector<const char*> way) {
  Opened opened(way);
  for (auto _ : state) {
    opened.screen->SetActive(false);
    opened.screen->SetActive(true);
    Frame();
  }
}
BENCHMARK_CAPTURE(Opening, List, kList)->Unit(benchmark::kMillisecond)->Iterations(50);
BENCHMARK_CAPTURE(Opening, Collection, kCollection)->Unit(benchmark::kMillisecond)->Iterations(50);

void Sorting(benchmark::State& state, std::vector<const char*> way, const char* sortType,
             std::vector<std::string> filter) {
  Opened opened(way);
  UISortNFilterHint& bar = *opened.screen->GetObject().GetInChildren<UISortNFilterHint>();
  bar.sortType = sortType;
  bar.filterList = std::move(filter);
  // A way leads to a screen with one of these two panels. The list is tried first; if it is
  // missing the collection is used without a test, so another way needs a case of its own.
  auto* list = opened.screen->GetComponent<UICardPanel>();
  auto* collection = opened.screen->GetComponent<UICardLibraryPanel>();
  for (auto _ : state) {
    list ? list->SortNFilterCB() : collection->SortNFilterCB();
    Frame();
  }
}
BENCHMARK_CAPTURE(Sorting, ListByPower, kList, "BP", {})
    ->Unit(benchmark::kMillisecond)
    ->Iterations(50);
BENCHMARK_CAPTURE(Sorting, ListFiltered, kList, "RARE", {"RARE_3"})
    ->Unit(benchmark::kMillisecond)
    ->Iterations(50);
BENCHMARK_CAPTURE(Sorting, CollectionByPower, kCollection, "BP", {})
    ->Unit(benchmark::kMillisecond)
    ->Iterations(50);
}  // namespace

// This is the library's own main, without limits: the figures are printed but none can be missed.
BENCHMARK_MAIN();
