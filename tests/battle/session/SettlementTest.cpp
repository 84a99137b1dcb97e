// The report of a battle, and the ways on from its result.
#include <gtest/gtest.h>

#include <algorithm>

#include "PlayerInBattle.h"
#include "battle/rules/BattleReplayLog.h"
#include "battle/session/BattleSettlement.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "masterdata/quests/BattleMapInformation.h"

using Cache = BattleDataCache;

namespace {

constexpr int kFirstArea = PlayerInBattle::kFirstArea;

bool Says(const Player& player, const char* words) {
  return player.AllText().find(words) != std::string::npos;
}

// Winning earns star 0, and star 3 holds up to and including its limit: 1800 passes and 1801 does
// not. A defeat earns none, however short it was.
TEST(Settlement, StarsForWinningAndForTime) {
  BattleMapInformation map;
  ReadJson(R"({"starType": [0, 3, 1], "starParam2": [1800]})", map);
  map.AutoSetup();
  auto stars = [&](BATTLE_RESULT result, int duration) {
    Cache::ClearSetting();
    BattleSettlement::RecordOutcome(result, map, duration);
    // Takes the stars out and leaves the list empty, so one call cannot pass its stars on to the
    // next.
    return std::exchange(Cache::starType, {});
  };
  EXPECT_EQ(stars(BATTLE_RESULT::WIN, 1800), (std::vector{0, 3}));
  EXPECT_EQ(stars(BATTLE_RESULT::WIN, 1801), (std::vector{0}));
  EXPECT_TRUE(stars(BATTLE_RESULT::LOSE, 10).empty());
}

// A win is followed half a second later by a retreat, and the single report must still carry the
// win.
TEST(Settlement, TheFirstOutcomeHoldsAndWavesNotReachedReportNothing) {
  PlayerInBattle player;
  player.SetOut(kFirstArea, 5);
  player.Controller()->TriggerBattleEndWin();
  player.Wait(0.5f);
  player.Controller()->TriggerBattleEndRetreat();
  // Gives a second report time to leave, so that the count below would show it.
  player.Wait(1.1f);
  player.Settle();
  const Json report = player.Server().Told("ExitBattle");
  EXPECT_EQ(player.TimesAsked("ExitBattle"), 1);
  EXPECT_EQ(report["result"], 2);
  // Point 5 belongs to the wave being fought and still has health. Point 6 waits in the next wave
  // and is reported with zeros instead of its full health.
  EXPECT_GT(report["restPoint"].At(5)["hp"].ToInt(), 0);
  EXPECT_EQ(report["restPoint"].At(6)["hp"], 0);
  EXPECT_EQ(report["restPoint"].At(6)["wave"], 0);
}

// Refusal -1 is tried again, six reports in all, and then dropped in silence. Refusal -2 is
// dropped after one report, and -3 after one report and a message.
TEST(Settlement, ARefusedReportLeadsHome) {
  struct Case {
    int refusal, reports;
    bool isTold;
  };
  PlayerInBattle player;
  for (const Case test : {Case{-1, 6, false}, Case{-2, 1, false}, Case{-3, 1, true}}) {
    SCOPED_TRACE(test.refusal);
    player.SetOut(kFirstArea, 5);
    // One player goes through the three cases, so only the difference belongs to the current one.
    const int before = player.TimesAsked("ExitBattle");
    // With times at -1 the refusals go on until Behave, which the six reports of the first case
    // need.
    player.Server().Misbehave({.path = "ExitBattle", .times = -1, .refusal = test.refusal});
    player.Controller()->TriggerBattleEndRetreat();
    if (test.isTold) {
      player.WaitFor("popup_ok");
      player.Settle();
      EXPECT_TRUE(Says(player, "Not today."));
      player.Tap("popup_ok");
    }
    player.WaitForLobby();
    // The next round has to enter a battle and report again, so the server is put right before it.
    player.Server().Behave();
    EXPECT_EQ(player.TimesAsked("ExitBattle") - before, test.reports);
  }
}

// When the answer to the report stays away, a message comes up, and confirming it sends the report
// again until the battle is settled.
TEST(Settlement, ALostAnswerIsAskedForAgain) {
  PlayerInBattle player;
  player.AllowError("ExitBattle");
  player.SetOut(kFirstArea, 5);
  const Ref<BattleSettlement> settlement = player.Controller()->settlement;
  bool isSettled = false;
  // Listening starts before the win, so the signal cannot be missed.
  settlement->onSettled.Add([&] { isSettled = true; });
  player.Server().Misbehave({.path = "ExitBattle", .times = -1, .cut = true});
  player.Controller()->TriggerBattleEndWin();
  // The message comes only after the attempts have run out, hence the wide limit of 90 seconds.
  player.WaitFor("popup_ok", 90);
  player.Settle();
  player.Picture("battle-report-lost");
  // The server has to answer again before the tap, or the repeated report would be lost as well.
  player.Server().Behave();
  player.Tap("popup_ok");
  player.WaitUntil([&] { return isSettled; }, "result");
}

// The settings are written by hand and the scene is changed directly, without EnterBattleInit.
// After a practice battle the lobby comes back by itself.
TEST(Settlement, PracticeIsNotReported) {
  PlayerInBattle player;
  Cache::areaID = kFirstArea;
  Cache::questID = 5;
  Cache::battleMode = BATTLE_MODE::PRACTICE;
  Cache::isLobbyMode = true;
  LobbyMode::instance->Battle().LeaveLobby(MySceneManager::Type::BATTLE);
  player.WaitForBattle();
  player.Controller()->TriggerBattleEndWin();
  // The settings of the finished battle move to the last ones, which is how the end is noticed
  // here.
  player.WaitUntil([] { return Cache::lastBattleMode == BATTLE_MODE::PRACTICE; }, "end");
  EXPECT_EQ(Cache::lastQuestID, 5);
  player.WaitForLobby();
  // Counted only once the lobby stands, so a late report would still be seen.
  EXPECT_EQ(player.TimesAsked("ExitBattle"), 0);
}

// ---- On into the next battle

// A battle that is won and stays at its result, whichever screen that is.
Ref<BattleSettlement> WinAndStay(PlayerInBattle& player) {
  // Taken before the win, since the caller uses it to choose the way on and to see when the old
  // battle is gone.
  const Ref<BattleSettlement> settlement = player.Controller()->settlement;
  // Without a result panel of its own the battle gets an empty object in that place.
  if (!settlement->winPanelObject) settlement->winPanelObject = Object::Create("result");
  player.Win();
  return settlement;
}

// Two calls in a row must lead to one entry: one EnterBattle for quest 5 and one for quest 6 make
// two.
TEST(NextBattle, HasTheSeedOfItsOwnEntry) {
  PlayerInBattle player;
  player.SetOut(kFirstArea, 5);
  const int seed = Cache::randomSeed;
  const Ref<BattleSettlement> settlement = WinAndStay(player);
  settlement->SettleAutoNextCB();
  settlement->SettleAutoNextCB();
  // Runs until the old settlement is destroyed with its scene. Up to then the old seed has to
  // stay, although the next entry is already under way.
  while (settlement) {
    ASSERT_EQ(Cache::randomSeed, seed);
    player.Wait(0.01f);
  }
  player.WaitForBattle();
  EXPECT_EQ(player.TimesAsked("EnterBattle"), 2);
  EXPECT_EQ(Cache::questID, 6);
  // The new seed is read from the log of the battle that has started.
  EXPECT_NE(Cache::battleReplayLog->randomSeed, seed);

  // A story comes next, which is the lobby's.
  WinAndStay(player)->SettleAutoNextCB();
  player.WaitForLobby();
  EXPECT_EQ(player.TimesAsked("EnterBattle"), 2);
}

TEST(NextBattle, ThatIsRefusedEndsInAMessageAndTheLobby) {
  PlayerInBattle player;
  player.SetOut(kFirstArea, 5);
  // Set after the first entry, so that the refusal meets only the second one.
  player.Server().Misbehave({.path = "EnterBattle", .refusal = -20});
  WinAndStay(player)->SettleAutoAgainCB();
  player.WaitFor("popup_ok");
  player.Settle();
  player.Picture("battle-next-refused");
  EXPECT_TRUE(Says(player, "Not today."));
  player.Tap("popup_ok");
  player.WaitForLobby();
}

TEST(NextBattle, ThatCannotBePaidIsNotCountedDownTo) {
  // Spends all but 7 points, which pay for the first battle but not for another.
  PlayerInBattle player(
      {}, [](Account& account) { account.SpendPoints("ap", account.Points("ap") - 7); });
  player.SetOut(kFirstArea, 5);
  player.Win();
  player.WaitFor("result_next", 20);
  // Time passes at the result, and the count at the end shows that no entry was tried meanwhile.
  player.Wait(7);
  player.Picture("battle-next-unpaid");
  EXPECT_FALSE(player.CanUse("result_next"));
  EXPECT_TRUE(Says(player, "Not enough: Sparks"));
  player.Tap("result_home");
  player.WaitForLobby();
  EXPECT_EQ(player.TimesAsked("EnterBattle"), 1);
}

TEST(NextBattle, TheArenaAndTheBossGoRound) {
  // Ida has three heroines and a memory, which must not take the fourth place.
  PlayerInBattle player({}, [](Account& account) {
    account["_opponents"].Set("playercpu", Json::List{"U-IDA", "U-CASPAR"});
  });
  player.ChallengeInTheArena();
  // Three points of team 1 for Ida's three heroines; a fourth would be her memory counted as a
  // fighter.
  EXPECT_EQ(std::ranges::count(Cache::restPoint, 1, &Cache::PointData::team), 3);
  player.Wait(4);
  player.Picture("battle-arena");
  EXPECT_FALSE(player.Playback().CurrentBattleStatus()->heroine);
  WinAndStay(player)->SettleAutoLoopCB();
  player.WaitForBattle();
  EXPECT_EQ(player.TimesAsked("EnterPVP"), 2);
  EXPECT_EQ(Cache::type(), "playercpu");
  // The opponent on the lane must be the one named in the latest request, not one left over from
  // the first bout.
  EXPECT_EQ(player.Controller()->Setup().enemyData->profile->UID,
            player.Server().Told("EnterPVP")["targetUID"].ToText());
  // The second bout is left unfinished, because the boss is challenged from the lobby.
  player.Controller()->BackToLobby();
  player.WaitForLobby();

  player.ChallengeTheBoss();
  WinAndStay(player)->SettleAutoLoopCB();
  player.WaitForBattle();
  EXPECT_EQ(player.TimesAsked("EnterPVE"), 2);
  EXPECT_EQ(Cache::type(), "worldboss");
}

}  // namespace
