// Whether the game's numbers make sense to play.
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "battle/rules/LaneBattle.h"
#include "engine/files/Files.h"
#include "engine/values/Json.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/cards/CardData.h"

namespace {
struct Battle {
  std::string map;
  int number, level, experience;
};

// From the first to the last.
std::vector<Battle> StoryBattles() {
  std::vector<Battle> battles;
  for (const char* map : {"quay", "market", "stairs", "rocks"}) {
    const std::string file = std::string("content/tables/Map/") + map + ".json";
    const Json quests = Json::Parse(ReadFile(file).value());
    for (const Json& quest : quests.Items()) {
      // Pure stories have nothing to fight.
      if (quest["isPureStory"] == true) continue;
      battles.push_back({map, quest["questID"].ToInt(), quest["level"].ToInt(),
                         quest["cardExperience"].ToInt()});
    }
  }
  return battles;
}

// Plays the game's real tables and quests with the cards a new account starts with, so a change of
// content can fail these tests without any change of code.
class QuestBalanceTest : public testing::Test {
 protected:
  void SetUp() override {
    LoadBattleTables("content/tables");
    Json account = Json::Parse(ReadFile("content/answers/account/new.json").value_or(""));
    for (const Json& assetID : account["team"].At(0)["member"].Items()) {
      for (const Json& card : account["card"].Items()) {
        // The team names its members by asset ID, while the tables know a card by its `id`.
        if (card["assetID"] == assetID) crew_.push_back(card["id"].ToInt());
      }
    }
    // The growth test takes a crew of three as the sign that nobody has joined yet.
    ASSERT_EQ(crew_.size(), 3U);
  }
  void TearDown() override { ResetSingletons(); }

  // Of a few battles, as chance has its say in each. Unless it is automatic, nobody uses an
  // ultimate skill.
  int Wins(const std::string& map, int quest, int level, bool isAuto = true) const {
    int wins = 0;
    // Fixed seeds make the number of wins the same in each run. The enemies always use their
    // ultimate skills; limit and win type come from the quest.
    for (int seed = 1; seed <= kBattles; ++seed) {
      LaneScenario scenario{
          .map = map, .quest = quest, .seed = seed, .isAuto = isAuto, .isEnemyAuto = true};
      for (int card : crew_) scenario.units.push_back({.card = card, .level = level});
      LaneBattle battle(scenario);
      battle.Run();
      // A won battle counts as 1, so the answer lies between 0 and kBattles.
      wins += battle.system.GetBattleLog().back()->isAllyWin;
    }
    return wins;
  }

  static constexpr int kBattles = 3, kBruna = 10110;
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
  crew_.push_back(kBruna);
  for (const Battle& battle : StoryBattles()) {
    EXPECT_EQ(Wins(battle.map, battle.number, battle.level), kBattles) << battle.number;
  }
}

// Advice, gear and practice only make it easier.
TEST_F(QuestBalanceTest, ACrewGrowsWithItsBattlesUpToTheLastOne) {
  // One card's curve stands for the whole crew, which therefore shares one level.
  const int curve = CardData::GetInstance().GetDataInfo(kBruna)->expCurve;
  int experience = 0;
  for (const Battle& battle : StoryBattles()) {
    // The first draw brings somebody.
    if (crew_.size() == 3 && battle.map != "quay") crew_.push_back(kBruna);
    int level = ExpCurveData::GetInstance().GetLevelByExp(experience, curve);
    // Two wins of three are enough here, as the crew may be below the quest's own level.
    EXPECT_GE(Wins(battle.map, battle.number, level), 2) << battle.number << " at level " << level;
    // Added after the battle: the first one is fought with no experience, and the order of
    // StoryBattles matters.
    experience += battle.experience;
  }
}

TEST_F(QuestBalanceTest, TheLastQuestNeedsGrowth) {
  EXPECT_EQ(Wins("rocks", 39, 1), 0);
  // Level 15 must still lose each battle and level 40 win each; what happens in between is left
  // open.
  EXPECT_EQ(Wins("rocks", 39, 15), 0);
  EXPECT_EQ(Wins("rocks", 39, 40), kBattles);
}
}  // namespace
