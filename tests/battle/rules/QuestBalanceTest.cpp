// Whether the game's numbers make sense to play.
#include <gtest/gtest.h>

#include "battle/rules/LaneBattle.h"
#include "engine/files/Files.h"
#include "engine/values/Json.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/cards/CardData.h"

namespace {
class QuestBalanceTest : public testing::Test {
 protected:
  void SetUp() override {
    LoadBattleTables("content/tables");
    Json account = Json::Parse(ReadFile("content/answers/account/new.json").value_or(""));
    for (const Json& assetID : account["team"].At(0)["member"].Items()) {
      for (const Json& card : account["card"].Items()) {
        if (card["assetID"] == assetID) crew_.push_back(card["id"].ToInt());
      }
    }
    ASSERT_EQ(crew_.size(), 3U);
  }
  void TearDown() override { ResetSingletons(); }

  // Of a few battles, as chance has its say in each. Unless it is automatic, nobody uses an
  // ultimate skill.
  int Wins(const std::string& map, int quest, int level, bool isAuto = true) const {
    int wins = 0;
    for (int seed = 1; seed <= kBattles; ++seed) {
      LaneScenario scenario{
          .map = map, .quest = quest, .seed = seed, .isAuto = isAuto, .isEnemyAuto = true};
      for (int card : crew_) scenario.units.push_back({.card = card, .level = level});
      LaneBattle battle(scenario);
      battle.Run();
      wins += battle.system.GetBattleLog().back()->isAllyWin;
    }
    return wins;
  }

  static constexpr int kBattles = 3;
  // The first team of a new player.
  std::vector<int> crew_;
};

TEST_F(QuestBalanceTest, ANewCrewWinsTheFirstBattles) {
  for (int quest : {1, 3, 5, 6, 8, 9}) {
    EXPECT_EQ(Wins("quay", quest, 1), kBattles) << quest;
    EXPECT_EQ(Wins("quay", quest, 1, false), kBattles) << quest;
  }
}

TEST_F(QuestBalanceTest, AFullCrewOfItsLevelWinsEachQuest) {
  constexpr int kBruna = 10110;
  crew_.push_back(kBruna);
  for (const char* map : {"quay", "market", "stairs", "rocks"}) {
    std::string file = std::string("content/tables/Map/") + map + ".json";
    Json quests = Json::Parse(ReadFile(file).value_or(""));
    for (const Json& quest : quests.Items()) {
      if (quest["isPureStory"] == true) continue;
      int number = quest["questID"].ToInt();
      EXPECT_EQ(Wins(map, number, quest["level"].ToInt()), kBattles) << number;
    }
  }
}

// Advice, gear and practice only make it easier.
TEST_F(QuestBalanceTest, ACrewGrowsWithItsBattlesUpToTheLastOne) {
  constexpr int kBruna = 10110;
  const int curve = CardData::GetInstance().GetDataInfo(kBruna)->expCurve;
  int experience = 0;
  for (const char* map : {"quay", "market", "stairs", "rocks"}) {
    std::string file = std::string("content/tables/Map/") + map + ".json";
    Json quests = Json::Parse(ReadFile(file).value_or(""));
    for (const Json& quest : quests.Items()) {
      if (quest["isPureStory"] == true) continue;
      int number = quest["questID"].ToInt();
      int level = ExpCurveData::GetInstance().GetLevelByExp(experience, curve);
      EXPECT_GE(Wins(map, number, level), 2) << number << " at level " << level;
      experience += quest["cardExperience"].ToInt();
    }
    // The first draw brings somebody.
    if (crew_.size() == 3) crew_.push_back(kBruna);
  }
}

TEST_F(QuestBalanceTest, TheLastQuestNeedsGrowth) {
  EXPECT_EQ(Wins("rocks", 39, 1), 0);
  EXPECT_EQ(Wins("rocks", 39, 15), 0);
  EXPECT_EQ(Wins("rocks", 39, 40), kBattles);
}
}  // namespace
