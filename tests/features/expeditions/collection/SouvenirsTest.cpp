// The souvenirs, and the plan under their rows.
#include <gtest/gtest.h>

#include "features/expeditions/Sailor.h"
#include "features/expeditions/collection/CollectionRules.h"
#include "masterdata/quests/ExpeditionData.h"

namespace {
using enum AbilityType;

// Each level costs one more than the one before, all from a stock of 25. The first row takes
// 1+2+3+4+5+6 = 21 and cannot pay 7 from the remaining 4. The second takes 1+2 and cannot pay 3
// from the last 1. The third is already at its highest level, so it appears among all targets but
// not among the planned ones.
TEST(LevelPlan, SpendsOneStockForAllRowsAndTheFirstOnesFirst) {
  const auto costOf = [](AbilityType, int level) { return LevelPlan::Cost{7, level + 1}; };
  LevelPlan plan({{HP, 0, 10}, {ATK, 0, 10}, {DEF, 3, 3}}, costOf, [](int) { return 25; });
  plan.Auto();
  EXPECT_EQ(WriteJson(plan.PlannedTargets()), R"({"hp":6,"atk":2})");
  EXPECT_EQ(WriteJson(plan.AllTargets()), R"({"hp":6,"atk":2,"def":3})");
  EXPECT_EQ(plan.Rows()[0].predictNeed, 21);
  EXPECT_EQ(plan.Stock(7), 1);
  EXPECT_FALSE(plan.CanRaiseAny());

  plan.Reset();
  EXPECT_TRUE(plan.IsEmpty());
  EXPECT_EQ(plan.Stock(7), 25);
  // The stock is whole again, but this row is full.
  EXPECT_FALSE(plan.Raise(2));
}

// Adds the difference, so the account ends with exactly this amount.
void HoldShells(Account& account, int amount) {
  account.AddItem(kShells, amount - account.Amount(kShells));
}

TEST(Souvenirs, ArePlannedAndPutUp) {
  Sailor player([](Account& account) { HoldShells(account, 22); });
  player.Use("lobby_room");
  EXPECT_TRUE(player.Sees("room_souvenirs/badge"));
  player.Use("room_souvenirs");
  EXPECT_EQ(player.Read("detail/progress"), "0 of 640 collected");
  player.Use("board/2/plan/raise");
  player.Use("board/6/plan/raise");
  // Two raises in other rows cost 2 each, and this row shows it too: 22 - 4 = 18.
  EXPECT_EQ(player.Read("board/1/plan/own"), "18");
  player.Picture("souvenirs");
  player.Use("souvenirs_reset");
  EXPECT_FALSE(player.Sees("souvenirs_confirm"));

  player.Use("souvenirs_all");
  player.Use("souvenirs_confirm");
  EXPECT_EQ(ExpeditionCollection::GetAbilityLevel(kQuayRound, HP), 5);
  EXPECT_EQ(ExpeditionCollection::GetAbilityLevel(kQuayRound, ATK), 1);
  EXPECT_EQ(Held(kShells), 0);
  // The levels of all rows are added up: 5 + 1.
  EXPECT_EQ(player.Read("detail/progress"), "6 of 640 collected");
  player.Wait(1);
  EXPECT_TRUE(player.Sees("50"));
  EXPECT_FALSE(player.CanUse("souvenirs_all"));

  const int gems = ClientData::instance().GetGemAmount(ItemData::Currency::GEM);
  player.Use("souvenirs_tasks");
  player.Picture("souvenirs-tasks");
  player.Use("end/take");
  player.Use("reward_ok");
  EXPECT_EQ(ClientData::instance().GetGemAmount(ItemData::Currency::GEM), gems + 20);
  player.Use("close");

  const auto round = ExpeditionData::GetInstance().Find(kQuayRound);
  // Eight times 230 is 1840, less the 22 already put up: 1818.
  EXPECT_EQ(ExpeditionCollection::GetMissingMaterials(*round)->at(kShells), 8 * 230 - 22);
  player.Use("souvenirs_shop");
  player.Picture("souvenirs-shop");
  EXPECT_FALSE(player.Sees("Invitation"));
  for (const char* step : {"Fan shell", "quantity_yes", "reward_ok", "back"}) player.Use(step);
  // The last shell was spent above, so whatever is held now came from the shop.
  EXPECT_GT(Held(kShells), 0);
  EXPECT_EQ(player.Read("board/1/plan/own"), std::to_string(Held(kShells)));
  EXPECT_TRUE(player.CanUse("souvenirs_all"));
}

// Goes to the souvenirs by two ways, from the round's map and from the story map, and turns to
// another round there. Going back must leave the dropdown on the round last looked at, not on the
// one it was opened with.
TEST(Souvenirs, TakeTheMapsAlongToTheRoundShownLast) {
  Sailor player;
  player.Use("lobby_round");
  player.Use("round_souvenirs");
  player.Use("souvenirs_previous");
  EXPECT_EQ(player.Read("board/name"), "Round the Evening Market");
  player.PressBack();
  player.Settle();
  EXPECT_EQ(player.Read("dropdown"), "Evening Market");

  player.Use("round_story");
  player.Use("map_souvenirs");
  EXPECT_EQ(player.Read("board/name"), "Round the Evening Market");
  player.Use("souvenirs_next");
  player.PressBack();
  player.Settle();
  EXPECT_EQ(player.Read("dropdown"), "Lantern Quay");
}

}  // namespace
