// The game's own quests, fought with the game's own tables. To read one blow by blow, name a file
// with a LaneScenario: SHOW_BATTLE=my.json build/test/test_battle_rules
// --gtest_filter='QuestBattle*'
#include <gtest/gtest.h>

#include <cstdlib>
#include <iostream>

#include "battle/rules/LaneBattle.h"
#include "engine/files/Files.h"
#include "masterdata/quests/BattleMapData.h"

namespace {
class QuestBattleTest : public testing::Test {
 protected:
  void SetUp() override { LoadBattleTables("content/tables"); }
  void TearDown() override { ResetSingletons(); }
};

TEST_F(QuestBattleTest, EveryQuestComesToAnEnd) {
  for (const char* map : {"quay", "market", "stairs", "rocks", "wall"}) {
    LaneScenario scenario{.map = map, .isAuto = true, .isEnemyAuto = true};
    scenario.heroine = {{.card = 10109, .hp = 1, .atk = 50, .mag = 50, .agi = 10}};
    BattleMapData::GetInstance().SetDataInfo(
        ReadFile("content/tables/Map/" + scenario.map + ".json").value());
    auto quests = BattleMapData::GetInstance().GetTable();
    for (const BattleMapInformation& quest : *quests) {
      if (!quest.hasBattle()) continue;
      scenario.quest = scenario.seed = quest.questID;
      scenario.units.clear();
      for (int card : {10104, 10102, 10103, 10101, 10109}) {
        scenario.units.push_back({.card = card, .level = quest.level + 5});
      }
      LaneBattle battle(scenario);
      battle.Run();
      const auto* result = battle.system.GetBattleResult();
      ASSERT_TRUE(result) << map << " " << quest.questID;
      EXPECT_FALSE(battle.system.HasRunAway()) << map << " " << quest.questID;
      // In one go walks are stepped through without entries, unless someone wants to hear of each.
      LaneBattle computed(scenario), told(scenario);
      told.system.AddOnAddLogCB([](int) {});
      EXPECT_EQ(computed.Compute(), told.Compute()) << map << " " << quest.questID;
      if (std::getenv("SHOW_BATTLES")) {
        std::cout << map << " " << quest.questID << " level " << quest.level
                  << (battle.system.GetBattleLog().back()->isAllyWin ? " won" : " lost")
                  << " in wave " << battle.system.GetCurrentBattleState().wave << " at "
                  << result->timeMS << ", entries " << battle.system.GetBattleLog().size() << "\n";
      }
    }
  }
}

TEST_F(QuestBattleTest, Show) {
  const char* file = std::getenv("SHOW_BATTLE");
  if (!file) GTEST_SKIP();
  LaneScenario scenario;
  ASSERT_TRUE(ReadJson(ReadFile(file).value_or(""), scenario));
  LaneBattle battle(scenario);
  battle.Run();
  std::cout << battle.Text();
}
}  // namespace
