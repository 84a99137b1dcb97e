// The screens after a battle, and the ways on from them.
#include <gtest/gtest.h>

#include "battle/session/PlayerInBattle.h"
#include "battle/session/result/UIBattleRes.h"
#include "core/settings/ClientConfig.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyRewards.h"
#include "lobby/SettleScreens.h"
#include "masterdata/cards/Card.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "model/battle/BattleResult.h"

namespace {

// The 9 is used twice over: SetOut takes it as the quest number, and one test writes the account's
// progress under the key "9".
constexpr int kFirstArea = PlayerInBattle::kFirstArea, kGolem = 9;

// The extra half second lets the screen move on after the button turns up, before callers read it
// or tap on it.
void WinAndWaitFor(PlayerInBattle& player, const char* button) {
  player.Win();
  player.WaitFor(button);
  player.Wait(0.5f);
}

TEST(Result, AWinCountsDownToTheNextQuest) {
  PlayerInBattle player;
  // The setting is written here so that the test does not depend on what it was before.
  ClientConfig::Set("battle_autoNextQuest", true);
  player.SetOut(kFirstArea, 5);
  WinAndWaitFor(player, "result_next");
  EXPECT_FALSE(player.Sees("result_home"));
  EXPECT_FALSE(player.Sees("result_close"));
  EXPECT_TRUE(player.Sees("Going on in 5 s"));
  player.Wait(1);
  player.Picture("result");
  // The first EnterBattle was asked by SetOut, so a count of 2 means that the countdown asked for
  // the next quest without a tap. Quest 5 is then followed by 6.
  player.WaitUntil([&] { return player.TimesAsked("EnterBattle") == 2; }, "the next quest");
  player.WaitForBattle();
  EXPECT_EQ(BattleDataCache::questID, 6);
}

TEST(Result, ATouchHastensThePanelsAndTheCrewCountsFromWhereItStood) {
  PlayerInBattle player({.level = 1}, [](Account& account) {
    // The account is changed before the player sets out, so quest 9 begins with a progress entry
    // already in place.
    constexpr int kNobodyFell = 1;
    account["myQuestProgress"].Member("90000").Set("9", Json::List{kNobodyFell});
  });
  player.SetOut(kFirstArea, kGolem);
  player.Win();
  player.WaitFor("result_hurry");
  EXPECT_FALSE(player.Sees("captain/level"));
  // The tap goes to a bare position and not to a named button, because a touch there is enough to
  // bring the captain's panel forward.
  player.TapAt({960, 540});
  EXPECT_TRUE(player.Sees("captain/level"));
  player.Wait(4);
  EXPECT_FALSE(player.Sees("result_hurry"));
  // The text is kept here because the plate is gone once the player is home. The card started at
  // level 1, so any other number shows that it rose, and the same number must stand on the card in
  // the lobby.
  const std::string counted = player.Read("plates/0/experience/level");
  EXPECT_NE(counted, "1");
  EXPECT_TRUE(player.Sees("Star 1")) << "the first gift's";
  player.Picture("result-risen");
  player.GoHome();
  for (const auto& card : ClientData::instance().myCards) {
    if (card->id == PlayerInBattle::kWenna) EXPECT_EQ(std::to_string(card->GetLevel()), counted);
  }
}

// Nothing ends this battle by command: one card of level 1 is left to lose by itself, hence the
// long limit of 400. The back key must then lead to the lobby just as the button would.
TEST(Result, ALossSaysWhy) {
  PlayerInBattle player({.cards = {PlayerInBattle::kRuvi}, .level = 1});
  player.SetOut(kFirstArea, kGolem);
  player.WaitFor("result_home", 400);
  player.Wait(0.5f);
  EXPECT_NE(player.Read("board/reason").find("in wave"), std::string::npos);
  EXPECT_TRUE(player.Sees("rows/0"));
  player.Picture("result-lost");
  player.PressBack();
  player.WaitForLobby();
}

TEST(Result, ALostBoutAndALostBossSaySo) {
  PlayerInBattle player({.cards = {PlayerInBattle::kRuvi, PlayerInBattle::kWenna}, .level = 1});
  // Expects a battle that has been asked for and ends in the lobby, so the next challenge can
  // start from there.
  const auto lose = [&player](const char* picture) {
    player.Wait(4);
    // Faction 0 is brought to zero hp before the end is triggered, so that the board finds nobody
    // standing and gives "beaten" as the reason.
    for (const auto& unit : player.Playback().CurrentBattleStatus()->units) {
      if (unit->faction == 0) unit->hp.Set(0);
    }
    player.Controller()->TriggerBattleEndLose();
    player.WaitFor("result_next");
    player.Wait(0.5f);
    EXPECT_TRUE(player.Sees("Not today"));
    EXPECT_FALSE(player.Sees("Well fought"));
    EXPECT_NE(player.Read("board/reason").find("beaten"), std::string::npos);
    player.Picture(picture);
    player.Tap("result_home");
    player.WaitForLobby();
  };
  player.ChallengeInTheArena();
  lose("result-arena-lost");
  player.ChallengeTheBoss();
  lose("result-boss-lost");
}

TEST(Result, TheArenaAndTheBossLoop) {
  PlayerInBattle player;
  player.ChallengeInTheArena();
  WinAndWaitFor(player, "result_next");
  // Checks the three numbers against each other instead of fixed values: with 1000 before and a
  // gain of 12, the screen must show 1012 after.
  EXPECT_EQ(std::stoi(player.Read("head/after")) - std::stoi(player.Read("head/before")),
            std::stoi(player.Read("head/gain")));
  player.Picture("result-arena");
  player.Tap("result_next");
  player.WaitForBattle();
  WinAndWaitFor(player, "result_home");
  player.Tap("result_home");
  player.WaitForLobby();

  player.ChallengeTheBoss();
  // The boss fight runs for a while before it is ended, so that there is damage to show. The units
  // keep their hp here, unlike in the test of the lost boss.
  player.Wait(8);
  player.Controller()->TriggerBattleEndLose();
  player.WaitFor("result_next");
  player.Wait(0.5f);
  EXPECT_GT(std::stoi(player.Read("head/damage")), 0);
  player.Picture("result-boss");
  player.Tap("result_next");
  player.WaitForBattle();
  // One request came from the challenge and the other from the tap on result_next.
  EXPECT_EQ(player.TimesAsked("EnterPVE"), 2);
}

TEST(Result, NobodyIsCountedDownToABoutThatSheCannotPay) {
  PlayerInBattle player({}, [](Account& account) {
    for (const char* key : {"tp_playercpu", "tp_worldboss"}) {
      // Spending all but two leaves exactly 2 points of each kind, whatever the account began
      // with.
      account.SpendPoints(key, account.Points(key) - 2);
    }
  });
  // With 2 points, the first bout leaves 1 and the button can still be used; the second leaves 0
  // and it cannot. It starts inside a battle and ends in the lobby, so it serves the arena and the
  // boss alike.
  const auto fightTwice = [&player] {
    WinAndWaitFor(player, "result_next");
    EXPECT_TRUE(player.CanUse("result_next"));
    player.Tap("result_next");
    player.WaitForBattle();
    WinAndWaitFor(player, "result_next");
    EXPECT_FALSE(player.CanUse("result_next"));
    player.Tap("result_home");
    player.WaitForLobby();
  };
  player.ChallengeInTheArena();
  fightTwice();
  player.ChallengeTheBoss();
  fightTwice();
}

// Also when she leaves before the bar has counted, or a next quest has followed by itself.
TEST(Result, ALevelUpIsToldInTheLobbyHoweverManyQuestsLater) {
  PlayerInBattle player;
  player.SetOut(kFirstArea, 5);
  UserInfo& profile = *ClientData::instance().myProfile;
  // Experience is raised to the last point that still belongs to this level. If the next level
  // began at 100, the loop would stop at 99, and the first win must cross the border.
  const int level = profile.GetLevel();
  while (UserInfo::GetLevelByExp(profile.experience + 1) == level) ++profile.experience;
  // The loop changed only the client's copy, so the server's account gets the same number;
  // otherwise the two would disagree about when the level rises.
  player.OnServer(
      [&](Account& account) { account["userdata"].Set("experience", profile.experience); });
  WinAndWaitFor(player, "result_next");
  player.Tap("result_next");
  player.WaitForBattle();
  player.Win();
  // She leaves straight after the second win without waiting for its result screen. The level-up
  // from the first quest must still be told, counted from the level before both.
  player.Controller()->BackToLobby();
  player.WaitFor("levelUp_ok");
  EXPECT_EQ(player.Read("level/before"), std::to_string(level));
  player.Tap("levelUp_ok");
  player.Settle();
  // Once confirmed, the message must not come back.
  EXPECT_FALSE(player.Sees("levelUp_ok"));
}

TEST(Result, ASeriesGoesOnByItselfWhateverTheSetting) {
  PlayerInLobby player;
  ClientConfig::Set("battle_autoNextQuest", false);
  // The screen is opened by hand with an empty result, so the countdown is tested without a battle
  // before it.
  auto& screen =
      *LobbyMode::instance->Screens().OpenUI("screens", "UIBattleRes", false)->Get<UIBattleRes>();
  int again = 0;
  screen.Initialize(
      "x_btSettle_winTitle_normal", std::make_shared<BattleResult>(), {}, {}, [&] { ++again; },
      true);
  player.WaitFor("Again in 3 s");
  EXPECT_EQ(player.Read("result_next"), "Once more");
  // After 2.5 of the 3 seconds nothing may have happened; 3 seconds later the callback must have
  // run once and not again.
  player.Wait(2.5f);
  EXPECT_EQ(again, 0);
  player.Wait(3);
  EXPECT_EQ(again, 1);
}

TEST(Result, TheLobbyShowsRewardsOnIt) {
  PlayerInLobby player;
  int closed = 0;
  // The middle line has 0 as its second value and gets no row, which is why three lines give two
  // ranks.
  const std::vector<Stuff> lines{Stuff(20021, 3), Stuff(20022, 0), Stuff(20023, 1)};
  // The second round shows that closing leaves the list ready for use: rows left over from the
  // first would raise the count above 2.
  for (int time = 0; time < 2; ++time) {
    EXPECT_TRUE(LobbyMode::instance->Rewards().ShowList(
        {"x_btSettle_winTitle_normal2", lines, LobbyRewards::kWithExperience, [&] { ++closed; }}));
    player.WaitFor("result_close");
    player.Settle();
    EXPECT_EQ(player.FindAll("rank").size(), 2u);
    EXPECT_FALSE(player.Sees("result_next"));
    player.Tap("result_close");
  }
  const auto rewards = std::make_shared<BattleResult>();
  // Eleven copies of one line make a longer list than the three above.
  rewards->loots.assign(11, lines[0]);
  SettleScreens::OpenRewardSettleUI("x_btSettle_winTitle_normal2", rewards, "", [&] { ++closed; });
  player.WaitFor("result_close");
  player.Settle();
  player.Picture("result-lobby");
  player.PressBack();
  // Two closings by button and one by the back key make 3, so the back key runs the callback too.
  EXPECT_EQ(closed, 3);
}

}  // namespace
