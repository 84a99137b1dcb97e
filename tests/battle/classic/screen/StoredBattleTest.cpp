// A battle that was played by hand runs again to the same events, on the screen and without one.
#include <gtest/gtest.h>

#include "PlayerInTurns.h"
#include "battle/classic/TurnBaseBattleController.h"
#include "battle/classic/UnwatchedBattle.h"
#include "battle/rules/BattleReplayLog.h"
#include "battle/session/BattleSettlement.h"
#include "battle/session/ReplayCheck.h"
#include "core/files/GZip.h"
#include "engine/loop/Time.h"
#include "engine/values/Random.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"

namespace {
using Cache = BattleDataCache;

// Any skill, at anybody, for so many orders; then the crew goes on by itself.
void GiveOrders(PlayerInTurns& player, int orders) {
  // The fixed seed gives the same choices in each run of the test.
  Random chance(3);
  const auto isOver = [] { return PlayerInTurns::Turns()->settlement->isEndingWhenBackLobby; };
  for (int order = 0; order < orders; ++order) {
    // The battle may be over before all orders are given, and then the wheel does not come again.
    player.Watch([&] { return isOver() || !PlayerInTurns::Commanded().empty(); }, "the wheel");
    if (isOver()) return;
    // Range leaves out its upper bound, as the index below needs, so the slots tapped are 0 to 4.
    player.Tap("turn_action_" + std::to_string(chance.Range(0, 5)));
    player.Wait(0.1f);
    const auto targets = player.FindAll("token");
    // A skill that needs no target, or that cannot be used, may show no token; the order then ends
    // with the first tap.
    if (!targets.empty()) player.Tap(*targets[chance.Range(0, static_cast<int>(targets.size()))]);
  }
  player.Tap("turn_autoAll");
}

// Plays a battle to its end, stores its events and the orders that the server was told, and runs
// it twice more: first without a screen, then from the lobby on the screen. Both must give the
// same event log, character for character. The battle must already stand when this is called.
void ExpectToRunAgain(PlayerInTurns& player, bool hasStories) {
  const auto stored = PlayerInBattle::Stored();
  GiveOrders(player, 14);
  player.WatchToTheResult();
  // A copy, because eventLog is emptied and filled anew by the replay below.
  const std::string played = player.eventLog;
  stored->battleLog = GZip::CompressString(played);
  stored->battleReplayLog = player.Server().Told("ExitBattle")["battleReplayLog"].ToText();
  player.LeaveTheResult();
  if (hasStories) player.SkipStory();
  player.WaitForLobby();

  // Asked for anew before each of the two runs, since it holds for the next battle.
  PlayerInBattle::ReplayNext(stored);
  BattleSetup setup;
  ASSERT_EQ(setup.Prepare(), BattleSetup::Outcome::Ready);
  UnwatchedBattle(TurnBattleInput::From(setup)).Run();
  EXPECT_EQ(Cache::battleLog, played);

  int failures = 0;
  // Counts the replays that the check on the screen finds to differ; there must be none.
  ReplayCheckPort::Current().SaveFailedReplay = [&] { ++failures; };
  PlayerInBattle::ReplayNext(stored);
  LobbyMode::instance->Battle().LeaveLobby(MySceneManager::Type::BATTLE);
  player.WaitForTurns();
  if (hasStories) player.SkipStory();
  // Otherwise the events of the first battle would still stand here, and the comparison would hold
  // even if the replay wrote nothing.
  player.eventLog.clear();
  player.Watch(LobbyMode::IsInLobby, "the replay's end");
  EXPECT_EQ(player.eventLog, played);
  EXPECT_EQ(failures, 0);
  // The one report is that of the battle played by hand; the replay sends none.
  EXPECT_EQ(player.TimesAsked("ExitBattle"), 1);
}

TEST(StoredTurnBattle, WithWavesAndAStamp) {
  PlayerInTurns player({.level = 14, .questsWon = 0});
  player.Enter(PlayerInTurns::kLastInLine);
  player.SkipStory();
  player.WaitForWheel();
  player.Use("turn_stamps");
  // The stamp is chosen before the first order, so it has to come back from the stored log as
  // well.
  player.Tap("Third Reminder");
  ExpectToRunAgain(player, true);
}

TEST(StoredTurnBattle, WithSubBattles) {
  PlayerInTurns player({.level = 60});
  player.EnterTheArena("player3v3");
  player.WaitForTurns();
  ExpectToRunAgain(player, false);
}

// Only the map that the server has sent makes this bout one in turns.
TEST(StoredTurnBattle, KeepsItsOwnMapAndFailsAgainstAnotherLog) {
  PlayerInTurns player({.level = 60});
  player.EnterTheArena("playercpu", Json::Object({{"script", "quest-queue"}}));
  player.WaitForTurns();
  const auto stored = PlayerInBattle::Stored();
  GiveOrders(player, 1);
  // The rest plays by itself, so it can run at twenty times the speed.
  Time::SetScale(20);
  player.WatchToTheResult();
  // One entry more than was played makes the stored log differ, while the orders stay as they
  // were.
  stored->battleLog = GZip::CompressString(player.eventLog + "t105c1#a;");
  stored->battleReplayLog = player.Server().Told("ExitBattle")["battleReplayLog"].ToText();
  PlayerInTurns::Turns()->BackToLobby();
  player.WaitForLobby();

  std::string problem;
  ReplayCheckPort::Current().setCheckProblem = [&](const std::string& found) { problem = found; };
  ReplayCheckPort::Current().SaveFailedReplay = [] {};
  PlayerInBattle::ReplayNext(stored);
  LobbyMode::instance->Battle().LeaveLobby(MySceneManager::Type::BATTLE);
  player.WaitForTurns();
  Time::SetScale(20);
  player.Watch(LobbyMode::IsInLobby, "the replay's end");
  // The functions set above refer to a variable of this test, so they must be gone before it ends.
  ReplayCheckPort::Current() = {};
  EXPECT_EQ(problem, "驗證失敗-battleLog不符合");
}

TEST(TurnReport, TellsTheFirstOutcomeOnlyWithItsTurnsAndPoints) {
  PlayerInTurns player({.level = 30});
  // A value that no battle here reaches: if it were reported in place of the real count, the
  // comparison with TurnCount would show it.
  Cache::battleTurn = 3600;
  player.Enter(PlayerInTurns::kCountingBottles);
  player.WaitForWheel();
  player.Tap("turn_autoAll");
  TurnBaseBattleController& controller = *PlayerInTurns::Turns();
  const TurnField& field = controller.battle()->field();
  // The question to retreat stands open while the battle goes on behind it. The yes comes after
  // the last blow, when the battle is already decided, and so must not turn the win into a
  // retreat.
  controller.RetreatBattle();
  player.Watch([&] { return field.IsDecided(); }, "the last blow");
  player.Tap("popup_yes");
  player.WatchToTheResult();
  // A second ending with another result; the report must neither be sent again nor changed.
  controller.ExitBattle(BATTLE_RESULT::RETREAT);
  player.Wait(1);

  EXPECT_EQ(player.TimesAsked("ExitBattle"), 1);
  const Json report = player.Server().Told("ExitBattle");
  EXPECT_EQ(report["result"].ToInt(), static_cast<int>(BATTLE_RESULT::WIN));
  EXPECT_EQ(report["battleTurn"].ToInt(), controller.TurnCount());
  EXPECT_GT(Cache::battleTime, 1);
  EXPECT_LT(Cache::battleTime, 400);
  EXPECT_EQ(Cache::restPoint.size(), field.ListUnitData.size());
  // After a win, exactly the units of team 0 have points left: a survivor on the other side fails
  // this, and so does a fallen member of the crew.
  for (const auto& point : Cache::restPoint) EXPECT_EQ(point.hp > 0, point.team == 0);
}
}  // namespace
