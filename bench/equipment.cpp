// The bag of a player with 5,000 pieces: opening its store, changing the order or the filter,
// picking all of them, and a frame while it scrolls. Draw calls are built, not drawn.
#include <benchmark/benchmark.h>

#include <string>

#include "engine/loop/FrameLoop.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/ScrollView.h"
#include "features/equipment/lists/PieceList.h"
#include "features/equipment/lists/UIAssetPanel.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/sorting/UISortNFilterHint.h"

namespace {
constexpr int kPieces = 5000, kKinds = 30, kFirstKind = 30001;

// The bag is emptied first, so that it holds nothing but these pieces.
void FillBag(Account& account) {
  account["asset"] = Json::Object();
  for (int kind = 0; kind < kKinds; ++kind) {
    // 5000 / 30 is cut to 166, and the one added makes 167 of each kind: 5,010 in all, so not
    // fewer than kPieces. The buildIDs go round from 101 to 106.
    account.Give(Json::Object({{"id", kFirstKind + kind},
                               {"amount", kPieces / kKinds + 1},
                               {"buildID", 101 + kind % 6}}));
  }
}

// The player is made before the constructor's body runs, so the taps find a lobby with the bag
// already filled. The list belongs to the player's game and must not be used after it.
struct OpenStore {
  OpenStore() {
    for (const char* button : {"lobby_gear", "bag_store"}) {
      player.Tap(button);
      player.Settle();
    }
    list = UIViewFlow::GetTop()->GetObject().GetInChildren<PieceList>();
  }

  PlayerInLobby player{FillBag};
  PieceList* list = nullptr;
};

// Hides and shows the page around the list. No frame is played in a round, so work that waits for
// the next frame is not in the figure.
void Opening(benchmark::State& state) {
  OpenStore store;
  auto* page = store.list->GetObject().GetInParents<UIAssetPanel>();
  for (auto _ : state) {
    page->SetActive(false);
    page->SetActive(true);
  }
}
BENCHMARK(Opening)->Unit(benchmark::kMillisecond)->Iterations(50);

// The order and the filter are set once on the list's own bar; each round then fills the list
// again with the same choice, without a frame.
void Sorting(benchmark::State& state, const char* sortType, std::vector<std::string> filter) {
  OpenStore store;
  UISortNFilterHint& bar = *store.list->sfoHint;
  bar.sortType = sortType;
  bar.filterList = std::move(filter);
  for (auto _ : state) store.list->Fill();
}
BENCHMARK_CAPTURE(Sorting, ByRank, "RARE", {})->Unit(benchmark::kMillisecond)->Iterations(50);
BENCHMARK_CAPTURE(Sorting, ByPower, "BP", {})->Unit(benchmark::kMillisecond)->Iterations(50);
BENCHMARK_CAPTURE(Sorting, Filtered, "RARE", {"RARE_3"})
    ->Unit(benchmark::kMillisecond)
    ->Iterations(50);

void PickingAll(benchmark::State& state) {
  OpenStore store;
  PieceList& list = *store.list;
  // Done once before the measure: the same pieces are offered again, with their full number as the
  // count, so that the picking is not held to a smaller one.
  list.Offer(list.Offered(), static_cast<int>(list.Offered().size()), {});
  list.Fill();
  for (auto _ : state) {
    // Without this every round after the first would start with all pieces picked already.
    list.SetPicks({});
    list.PickAll({});
    list.DrawMarks();
  }
}
BENCHMARK(PickingAll)->Unit(benchmark::kMillisecond)->Iterations(50);

void AFrameWhileItScrolls(benchmark::State& state) {
  OpenStore store;
  Painter::Rest(true);
  for (auto _ : state) {
    // The fixed thousand rounds move the list by 40 each, 40,000 in all, so every run scrolls the
    // same way.
    store.list->scrollView->ScrollView->MoveRelative({0, 40});
    FrameLoop::Step(1 / 60.f);
    benchmark::DoNotOptimize(Painter::Build());
  }
}
BENCHMARK(AFrameWhileItScrolls)->Unit(benchmark::kMillisecond)->Iterations(1000);
}  // namespace

BENCHMARK_MAIN();
