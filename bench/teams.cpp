// Ordering the picker's list and picking a team, for 1,000 cards and 5,000 pieces of equipment.
// "Cold" is the first time after the account has changed, when all stats are worked out anew.
#include <benchmark/benchmark.h>

#include "engine/files/Files.h"
#include "engine/objects/Object.h"
#include "features/quests/picker/CardFill.h"
#include "features/quests/team/AutoTeam.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "ui/framework/sorting/UISortNFilterHint.h"

namespace {
// Each card wears two pieces, 2,000 in all, which leaves 3,000 that nobody wears.
constexpr int kCards = 1000, kPieces = 5000, kWorn = 2;

// The benchmarks share one account. The profile marks it as filled, so later calls return at once
// and do not add the cards a second time.
void SignIn() {
  ClientData& account = ClientData::instance();
  if (account.myProfile) return;
  for (const char* table :
       {"ConfigString", "ConfigInt", "ConfigDouble", "ExpCurve", "Item", "CharBase", "Card",
        "Equipment", "EquipType", "CardPotential", "CurveAbility"}) {
    const std::string file = std::string(table) + ".json";
    // The path is relative, so this must run from the project's root. Where a table is missing,
    // value() throws.
    TableFile::Fill(file, ReadFile("content/tables/" + file).value());
  }
  account.myProfile = std::make_shared<UserInfo>();
  for (int i = 0; i < kCards; ++i) {
    account.myCards.push_back(
        std::make_shared<Card>("card-" + std::to_string(i), 10101 + i % 12, 3, 0, i * 37, 0));
  }
  for (int i = 0; i < kPieces; ++i) {
    const auto piece = std::make_shared<Asset>();
    piece->assetID = "piece-" + std::to_string(i);
    piece->id = 30001 + i % 6;
    account.myAssets[piece->assetID] = piece;
    // Pieces beyond the worn ones are just owned. The others go to the cards in pairs: piece 5
    // belongs to card 2, in slot 1.
    if (i >= kWorn * kCards) continue;
    account.myCards[size_t(i / kWorn)]->reference["weaponslot@" + std::to_string(i % kWorn)] =
        piece->assetID;
  }
}

void Order(benchmark::State& state, const char* sortType, bool isCold) {
  SignIn();
  auto& bar = Object::Create("bar").Add<UISortNFilterHint>();
  bar.sortType = sortType;
  // Gathered before the loop, so the time covers building the list of owned cards and arranging
  // it, not collecting the IDs.
  const auto assetIDs = CardFill::AssetIDs(ClientData::instance().myCards);
  int64_t changes = 0;
  for (auto _ : state) {
    // A new number in every round; with the same one again, only the first round would be cold.
    if (isCold) ClientData::instance().SetUpdateTime("Card", ++changes);
    benchmark::DoNotOptimize(CardFill::Arrange(CardFill::AllOwned(assetIDs), bar));
  }
}
// The three differ in what they sort by and in whether the account changes between rounds, so the
// last two show what working out the stats costs.
BENCHMARK_CAPTURE(Order, Level, "LEVEL", false)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Order, Power, "BP", false)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Order, PowerCold, "BP", true)->Unit(benchmark::kMillisecond);

void AutomaticTeam(benchmark::State& state) {
  SignIn();
  const TeamWish wish{.costMax = 48, .element = 2, .quotas = {1, 1, 1}};
  // The account stays the same between rounds, so this is not a cold figure.
  for (auto _ : state) benchmark::DoNotOptimize(wish.Members(4));
}
BENCHMARK(AutomaticTeam)->Unit(benchmark::kMillisecond);
}  // namespace

BENCHMARK_MAIN();
