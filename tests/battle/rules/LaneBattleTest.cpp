// Whole lane battles. Each expected log was gone through entry by entry before it was stored; a
// change of it is a change of the rules, which every client and every stored replay would notice.
#include <gtest/gtest.h>

#include <cstdlib>

#include "battle/rules/LaneBattle.h"
#include "engine/files/Files.h"

using namespace RBattleSystem::Data;

namespace {
constexpr char kData[] = "tests/battle/rules/data/";

class LaneBattleTest : public testing::Test {
 protected:
  void SetUp() override { LoadBattleTables(std::string(kData) + "tables"); }
};

class GoldenBattle : public LaneBattleTest, public testing::WithParamInterface<const char*> {};

TEST_P(GoldenBattle, GoesAsReviewed) {
  LaneBattle battle(LaneScenario::Load(GetParam()));
  battle.Run();
  std::string path = std::string(kData) + "battles/" + GetParam() + ".log";
  // To look at a log that has changed before deciding whether it may.
  if (std::getenv("SHOW_BATTLES")) WriteFile(path + ".new", battle.Text());
  EXPECT_EQ(battle.Text(), ReadFile(path).value_or(""));
}

INSTANTIATE_TEST_SUITE_P(, GoldenBattle,
                         testing::Values("first_blows", "venom_and_snares", "wards_and_cheers",
                                         "lunges", "two_waves", "by_themselves"),
                         [](const auto& info) { return std::string(info.param); });

// As the check of a replay does it: each recorded command goes back into the queue when the log has
// reached the place where it was recorded.
TEST_F(LaneBattleTest, ItsOwnCommandsGiveTheSameBattleAgain) {
  LaneScenario scenario = LaneScenario::Load("two_waves");
  LaneBattle first(scenario);
  first.Run(LaneBattle::kAllSteps);
  std::vector<const BattleLogEntry*> commands;
  for (const BattleLogEntry* entry : first.system.GetBattleLog()) {
    bool isCommand = entry->actType == BattleActionType::UltimateSkill && !entry->isAutoUlt;
    if (isCommand) commands.push_back(entry);
  }
  ASSERT_EQ(commands.size(), 2u);

  scenario.commands.clear();
  LaneBattle again(scenario);
  size_t next = 0;
  again.system.AddOnAddLogCB([&](int length) {
    if (next == commands.size() || commands[next]->logIndex != length) return;
    const BattleLogEntry& command = *commands[next++];
    again.system.AddAction(command.sourceActionID, command.actorIdx, command.time,
                           BattleActionType::UltimateSkill);
  });
  again.Run(LaneBattle::kAllSteps);
  EXPECT_EQ(again.Text(), first.Text());
  EXPECT_EQ(again.context.random.GetCursor(), first.context.random.GetCursor());
}

// Without a limit the whole battle is there at once, and walks are merged on the way.
TEST_F(LaneBattleTest, GoesTheSameWayInOneGo) {
  LaneScenario scenario = LaneScenario::Load("by_themselves");
  LaneBattle shown(scenario);
  shown.Run();
  EXPECT_EQ(LaneBattle(scenario).Compute(), shown.Text());
}

// The player's clock moves on in small steps; that must not matter.
TEST_F(LaneBattleTest, GoesTheSameWayStepByStep) {
  LaneScenario scenario = LaneScenario::Load("by_themselves");
  LaneBattle whole(scenario);
  whole.Run(LaneBattle::kAllSteps);

  LaneBattle stepped(scenario);
  stepped.Start();
  for (int tick = 1; stepped.system.IsGeneratingBattleLog(); ++tick) {
    const BattleLogList& log = stepped.system.GetBattleLog();
    ASSERT_TRUE(log.empty() || log.back()->time < tick);
    stepped.system.SetSimulateTillTime(tick);
    stepped.system.Advance();
  }
  EXPECT_EQ(stepped.Text(), whole.Text());
}
}  // namespace
