// The scripted quests, fought without a screen by a crew that chooses for itself.
#include <gtest/gtest.h>

#include "PlayerInTurns.h"
#include "battle/classic/UnwatchedBattle.h"
#include "battle/session/BattleSetup.h"

namespace {
// kBattles is the number of seeds tried and so also the most that Wins can return; kRegatta and
// kRelay are passed to it as area and quest.
constexpr int kBattles = 10, kRegatta = 91002, kRelay = 3;

int Wins(int area, int quest) {
  int wins = 0;
  for (int seed = 1; seed <= kBattles; ++seed) {
    // Prepare takes no arguments, so the battle it is to set up has to stand in these static
    // fields before it is called.
    BattleDataCache::ClearSetting();
    BattleDataCache::areaID = area;
    BattleDataCache::questID = quest;
    BattleDataCache::SetType("normal");
    BattleDataCache::teamID = 0;
    BattleDataCache::randomSeed = seed;
    BattleSetup setup;
    // A failed preparation is noted, but the loop goes on.
    EXPECT_EQ(setup.Prepare(), BattleSetup::Outcome::Ready);
    UnwatchedBattle battle(TurnBattleInput::From(setup));
    // The comparison adds 1 for a win and 0 for any other result.
    wins += battle.Run() == BATTLE_RESULT::WIN;
  }
  return wins;
}

TEST(TurnBalance, ACrewOfItsLevelWinsEachQuest) {
  PlayerInTurns player({.level = 12});
  for (int quest = 1; quest <= PlayerInTurns::kFirstInLine; ++quest) {
    // Nine wins out of ten are enough.
    EXPECT_GE(Wins(PlayerInTurns::kQueue, quest), kBattles - 1) << quest;
  }
}

TEST(TurnBalance, TheRelayNeedsGrowth) {
  // At level 5 none of the ten may be won, at level 40 all ten must be.
  for (const auto& [level, wins] : {std::pair{5, 0}, {40, kBattles}}) {
    PlayerInTurns player({.level = level});
    EXPECT_EQ(Wins(kRegatta, kRelay), wins) << level;
  }
}
}  // namespace
