// The game's own quests, fought with the game's own tables. To read one blow by blow, name a file
// with a LaneScenario: SHOW_BATTLE=my.json build/test/test_battle_rules
// --gtest_filter='QuestBattle*'
#include <gtest/gtest.h>

#include <cstdlib>
#include <iostream>

#include "battle/rules/LaneBattle.h"
#include "engine/files/Files.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/skills/SkillData.h"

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

// Whether a blow, a heal or a shield came to about that much.
bool HasDone(const LaneBattle& battle, int amount) {
  // What the least defence takes.
  constexpr int kLost = 1;
  for (const auto* entry : battle.system.GetBattleLog()) {
    for (const auto& result : entry->effectResults) {
      if (std::abs(std::abs(result.value) - amount) <= kLost) return true;
    }
  }
  return false;
}

TEST_F(QuestBattleTest, SkillsDoWhatTheySay) {
  // A field does it bit by bit.
  constexpr int kUncorked = 60112, kPorter = 19101, kPower = 1000;
  for (int id = 10101; id <= 10112; ++id) {
    for (const int skill : CardData::GetInstance().GetDataInfo(id)->skills) {
      for (const int improved : {0, 9}) {
        LaneScenario scenario{.timeLimit = 400,
                              .settings = RBattleSystem::Data::BattleSettings::FromConfig()};
        scenario.units = {{.card = id, .hp = 9000, .atk = kPower, .mag = kPower, .agi = 10}};
        scenario.units[0].skills = {skill};
        scenario.units[0].criRate = -1;
        scenario.enemyGroups = {{{.card = kPorter, .hp = 1'000'000'000}}};
        LaneBattle battle(scenario);
        BattleSkillData& learned = *battle.data->units[0]->data->SkillList[0];
        learned.Enhance = improved;
        battle.Compute();
        const std::string told = learned.sdo->GetInfo(kPower, kPower, improved, 0, 0);
        // Improved shields are told by a caption, and there are none here.
        const size_t number = told.find_first_of("0123456789");
        if (number == told.npos || skill == kUncorked) continue;
        EXPECT_TRUE(HasDone(battle, std::stoi(told.substr(number)))) << told;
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
