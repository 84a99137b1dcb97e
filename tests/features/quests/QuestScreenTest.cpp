/*
 * Plays the quest screens from the outside. A test seeds an account with a function given to
 * PlayerOnQuests, opens a screen with Use or GoTo, and then compares what is shown with the
 * client's model or with the number of requests. OnServer changes the account behind the client's
 * back, and the client hears of it only through Refresh or a later answer, a gap that some tests
 * leave open on purpose. Two tests ask QuestChoice for its rules directly.
 */
#include <gtest/gtest.h>

#include "battle/rules/BattleDataCache.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ProjectConfig.h"
#include "features/quests/selection/QuestChoice.h"
#include "lobby/LobbyMode.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "player/PlayerOnQuests.h"

namespace {
// The button names below spell the first area out as 91001, as in "91001_1" after GoTo(kWashing,
// 1), so the strings have to follow if the constant changes.
constexpr int kWashing = PlayerOnQuests::kWashing, kRegatta = PlayerOnQuests::kRegatta;

// Leaves the quest after lastQuestID as the open one: Washed(2) shows 91001_3 but not 91001_4. The
// number is captured by value because the function is called after Washed has returned.
PlayerInLobby::Change Washed(int lastQuestID) {
  return [lastQuestID](Account& account) { account.WinQuests(kWashing, lastQuestID); };
}

// The one after which the next area is offered.
int LastOf(Account& account, int areaID) {
  // Takes two lookups: the area's row gives a mapName, and that names the table in which its
  // quests stand. The table is then filtered by areaID, and the first quest with a positive
  // nextArea wins.
  ServerData& data = account.Data();
  const Json& area = data.Find("tables/Map/BattleArea", areaID);
  for (const Json& quest : data["tables/Map/" + area["mapName"].ToText()].Items()) {
    if (quest["areaID"] == areaID && quest["nextArea"].ToInt() > 0) return quest["questID"].ToInt();
  }
  // Stands for an area in which no quest leads on.
  return -1;
}

// Reads the client's own profile and not the server's account, so a difference between two calls
// shows what the player gets to see.
int Sparks() { return ClientData::instance().myProfile->GetActionPoint(); }

TEST(QuestScreen, GoesFromAreasToQuestsAndBackToTheLobby) {
  PlayerOnQuests player(Washed(2));
  // The chart goes on behind the list.
  player.AllowFlaw("view/nodes/icon/button lies behind");
  player.Use("lobby_setOut");
  player.Use("map_areas");
  EXPECT_EQ(player.Read("plate/name"), "Salt Stairs");
  player.Use("90001");
  player.Picture("quests_areas");
  player.Use("quests_enter");
  EXPECT_TRUE(player.Sees("90001_21"));
  player.Picture("quests_list");
  player.PressBack();
  // The area picked before, 90001, is still the chosen one after the way into its quests and back,
  // so the plate shows Evening Market and not Salt Stairs, with which the list opened.
  player.Settle();
  EXPECT_EQ(player.Read("plate/name"), "Evening Market");

  player.Use("Errands");
  EXPECT_EQ(player.Read("plate/name"), "Wenna's Errand");
  player.Use("While it lasts");
  // Two wins in 91001 are not enough to make the area 91002 available.
  EXPECT_FALSE(player.CanUse("91002"));
  player.Picture("quests_events");
  player.Use("quests_tries");
  // The two wins of the set-up do not count as today's tries, so the number is still full.
  EXPECT_NE(player.AllText().find("Left today: 12 of 12"), std::string::npos);
  player.Use("popup_ok");
  player.Use("91001");
  EXPECT_TRUE(player.Sees("91001_3"));
  EXPECT_FALSE(player.Sees("91001_4"));
  EXPECT_FALSE(player.CanUse("tab_1"));
  // The chart can be dragged out from under it.
  player.AllowFlaw("lies behind lobby/screens_QuestSelector/tries");
  player.Picture("quests_event");

  player.Wait(2);
  player.Use("node_91001_3");
  EXPECT_TRUE(player.Sees("prepare_go"));
  EXPECT_FALSE(player.Sees("prepare_change")) << "the quest brings its own crew";
  player.Picture("quests_ownCrew");
  // Three steps lead from the preparation over the quest list and the list of areas back to the
  // map.
  for (int i = 0; i < 3; ++i) player.Use("back");
  EXPECT_TRUE(player.Sees("map_areas"));
  player.Use("map_areas");
  player.Use("quests_chart");
  player.Use("home");
  // This press takes the place of a check: lobby_setOut is a button of the lobby, so the lobby has
  // to be there again.
  player.Use("lobby_setOut");
}

TEST(QuestScreen, SaysThatNothingIsOn) {
  // The empty object replaces the progress that the account brings along, and with no quest won no
  // area is on in this section.
  PlayerOnQuests player([](Account& account) { account["myQuestProgress"] = Json::Object(); });
  // -1 for both names neither an area nor a quest, so the screen opens without a target.
  player.GoTo(-1, -1);
  player.Use("While it lasts");
  EXPECT_TRUE(player.Sees("Nothing on"));
  EXPECT_FALSE(player.Sees("quests_enter"));
  player.Picture("quests_empty");
}

TEST(QuestScreen, GivesTheLobbyBackWhenTheServerDoesNotAnswer) {
  PlayerOnQuests player;
  // The empty answer set up below is reported as an error under the same path, and the test
  // expects that one.
  player.AllowError("GetAreaListAndProgress");
  player.Server().Misbehave({.path = "GetAreaListAndProgress", .times = -1, .empty = true});
  player.GoTo(-1, -1);
  player.Use("popup_ok");
  // Were the lobby still covered after the message, this button could not be reached.
  player.Use("lobby_setOut");
}

TEST(QuestScreen, PreparesAgainAfterADefeat) {
  PlayerOnQuests player(Washed(2));
  player.GoTo(kWashing, 1);
  // Only the server forgets the wins in this area. No Refresh follows, so the list on the screen
  // is still the one loaded with two wins.
  player.OnServer(
      [](Account& account) { account["myQuestProgress"].Set("91001", Json::Object()); });
  player.Use("91001_1");
  // Tap is for presses that begin a battle; where a window of the lobby answers the same button,
  // the tests call Use.
  player.Tap("prepare_go");
  player.Lose();
  player.WaitFor("popup_ok");
  EXPECT_NE(player.AllText().find("somebody with a lid"), std::string::npos);
  player.Use("popup_ok");
  EXPECT_TRUE(player.Sees("prepare_go"));
}

TEST(QuestScreen, GivesAdviceWhereALostQuestHasNoHint) {
  PlayerOnQuests player(Washed(2));
  // Quest 3 answers a defeat with the window of advice, quest 1 in the test above with a hint in a
  // popup. Closing either leads back to the preparation.
  player.GoTo(kWashing, 3);
  player.Use("91001_3");
  player.Tap("prepare_go");
  player.Lose();
  player.WaitFor("Advice raises a heroine's level.");
  player.Picture("quests_advice");
  player.Use("close");
  EXPECT_TRUE(player.Sees("prepare_go"));
}

TEST(QuestScreen, MovesOnToTheNextAreaAfterAFirstClear) {
  int last = -1;
  // The constructor has to run this function before it returns, because the quest's name below is
  // built from the number that is stored here through the reference.
  PlayerOnQuests player([&](Account& account) {
    last = LastOf(account, kWashing);
    // Winning up to last - 1 leaves exactly the last quest open, so that the battle below is its
    // first clear.
    account.WinQuests(kWashing, last - 1);
  });
  const std::string quest = "91001_" + std::to_string(last);
  player.GoTo(kWashing, last);
  player.Use(quest);
  player.Tap("prepare_go");
  player.Win();
  player.WaitFor("quests_enter");
  EXPECT_EQ(player.Read("plate/name"), "The Regatta");
  // The one battle has used up one of the twelve tries.
  EXPECT_TRUE(player.Sees("11 of 12 left"));

  player.Use("91001");
  player.Use("quests_enter");
  // The harder quests are a list of their own: 91001_6 stands there, while the quest just won does
  // not.
  player.Use("Harder");
  EXPECT_TRUE(player.Sees("91001_6"));
  EXPECT_FALSE(player.Sees(quest));
}

TEST(QuestScreen, CountsASweepOfItsArea) {
  PlayerOnQuests player(Washed(1));
  player.GoTo(kWashing, 1);
  // The order matters: the row has to be ticked and the number raised from nothing before sweep_go
  // has something to do. One press of stepper_more makes one sweep, hence 12 - 1 = 11 below.
  for (const char* button : {"quests_sweepArea", "sweep_row", "stepper_more", "sweep_go"}) {
    player.Use(button);
  }
  player.CloseResult();
  player.Use("back");
  EXPECT_TRUE(player.Sees("11 of 12 left"));
}

TEST(QuestChoice, KnowsHowToGoOnAfterABattle) {
  int last = -1;
  // Only its set-up is needed here: it provides the tables and the progress that the rules are
  // asked about.
  PlayerOnQuests player([&](Account& account) {
    last = LastOf(account, kRegatta);
    account.WinQuests(kWashing, 5);
    account.WinQuests(kRegatta, last);
  });
  // wasPassed tells whether the quest had been won before this battle. It is handed in, as the
  // progress may already contain the new win by the time the question is asked.
  const auto after = [](int area, int quest, bool wasPassed) {
    return QuestChoice::AfterBattleIn(*BattleMapData::GetInstance().GetDataInfo(area, quest),
                                      wasPassed);
  };
  // A repeated quest is opened again after the battle, a first clear is not.
  EXPECT_TRUE(after(kWashing, 4, true).reopensQuest);
  EXPECT_FALSE(after(kWashing, 4, false).reopensQuest);
  EXPECT_FALSE(after(kWashing, 5, true).leavesArea);
  EXPECT_EQ(after(kRegatta, last, false).endCaption, "storyEnd_90000");
}

TEST(QuestChoice, CentresOnlyRowsAwayFromTheEnds) {
  // The first two and the last five rows are not centred. Quest 3 is at position 2 and has two
  // rows before it; quest 15 is at position 14 and has five behind it, quest 16 only four.
  for (int id = 1; id <= 20; ++id) {
    EXPECT_EQ(
        QuestChoice::IsCentered({.position = id - 1, .questID = id, .rows = 20, .quests = 20}),
        id >= 3 && id <= 15)
        << id;
  }
  // Position 2 is centred among 20 rows but not among 5, where only two rows follow it.
  EXPECT_FALSE(QuestChoice::IsCentered({.position = 2, .questID = 0, .rows = 5, .quests = 9}));
}

TEST(Preparation, SweepsUntilNoTriesAreLeftAndOffersMore) {
  PlayerOnQuests player(Washed(1));
  player.GoTo(kWashing, 1);
  player.Use("91001_1");
  // Four presses would raise the number from 1 to 5, but it stops at the three tries that the
  // quest has left.
  for (int i = 0; i < 4; ++i) player.Use("stepper_more");
  EXPECT_EQ(player.Read("sweep/count/number"), "3");
  // The number stays when a spark comes in.
  player.OnServer([](Account& account) { account.AddPoints("ap", 1); });
  player.Refresh();
  EXPECT_EQ(player.Read("sweep/count/number"), "3");
  // Both numbers are taken after the Refresh above, so that neither the added spark nor a request
  // made by the refresh counts towards the sweep.
  const int sparks = Sparks(), asked = player.TimesAsked("GetAreaListAndProgress");
  player.Use("prepare_sweep");
  // Three sweeps at six sparks each. With them the last try is gone, and the preparation closes by
  // itself.
  EXPECT_EQ(Sparks(), sparks - 3 * 6);
  EXPECT_FALSE(player.Sees("prepare_go"));
  // The sweep's own answer has to be enough to update the list; it is not asked for again.
  EXPECT_EQ(player.TimesAsked("GetAreaListAndProgress"), asked);
  player.WaitFor("Swept");
  player.Wait(3);
  player.Picture("quests_swept");
  player.CloseResult();
  EXPECT_TRUE(player.Sees("9 of 12 left"));

  player.Use("91001_1");
  // A quest without tries opens the offer to buy some in place of the preparation.
  player.Use("purchase_yes");
  // The purchase may or may not end with a message, so it is closed only where there is one.
  if (player.Sees("popup_ok")) player.Use("popup_ok");
  player.Use("91001_1");
  EXPECT_TRUE(player.Sees("Tries left today: 3"));
}

TEST(Preparation, StaysWhenASweepIsRefused) {
  PlayerOnQuests player(Washed(1));
  player.GoTo(kWashing, 1);
  player.Use("91001_1");
  // Uses up the area's twelve tries on the server while the preparation is open. The client still
  // believes in them and sends the sweep, which is then refused.
  player.OnServer([](Account& account) { account.Play("area_91001", 0, 12); });
  const int sparks = Sparks();
  player.Use("prepare_sweep");
  player.Use("popup_ok");
  EXPECT_EQ(Sparks(), sparks);
  EXPECT_TRUE(player.CanUse("prepare_go"));
}

TEST(Preparation, ShowsWhatASweepHasCostWhoseAnswerWasLost) {
  PlayerOnQuests player(Washed(1));
  player.AllowError("MopUpBattle");
  // The server carries out the sweep and only its answer arrives empty. The client must still end
  // up with six sparks less and 3 - 1 = 2 tries, which that answer could not tell it.
  player.Server().Misbehave({.path = "MopUpBattle", .times = -1, .empty = true});
  player.GoTo(kWashing, 1);
  player.Use("91001_1");
  const int sparks = Sparks();
  player.Use("prepare_sweep");
  player.Use("popup_ok");
  EXPECT_EQ(Sparks(), sparks - 6);
  EXPECT_TRUE(player.Sees("Tries left today: 2"));
}

TEST(Preparation, OffersNoTriesTwiceThatWereBoughtWithoutAnAnswer) {
  // All twelve tries of the area are gone, so pressing a quest brings up the purchase.
  PlayerOnQuests player([](Account& account) { account.Play("area_91001", 0, 12); });
  player.AllowError("RecoverPoint");
  player.Server().Misbehave({.path = "RecoverPoint", .times = -1, .empty = true});
  player.GoTo(kWashing, 1);
  player.Use("91001_1");
  player.Use("purchase_yes");
  player.Use("popup_ok");
  // The offer is still open after the error. It is declined, and the next press has to lead
  // straight into the preparation, because the server did book the first purchase.
  player.Use("purchase_no");
  player.Use("91001_1");
  EXPECT_TRUE(player.Sees("Tries left today: 1"));
}

TEST(Preparation, OpensOnceAnAreasTriesAreBoughtBack) {
  PlayerOnQuests player([](Account& account) { account.Play("area_91001", 0, 12); });
  player.GoTo(kWashing, 1);
  player.Use("91001_1");
  player.Picture("quests_areaTries");
  player.Use("purchase_yes");
  if (player.Sees("popup_ok")) player.Use("popup_ok");
  player.Use("91001_1");
  // The purchase brings back a single try of the area, and that limits the number, although the
  // quest by itself allows three.
  EXPECT_TRUE(player.Sees("Tries left today: 1"));
}

TEST(Preparation, KeepsItsSwitchesWhileSparksAreBought) {
  PlayerOnQuests player([](Account& account) {
    account.SpendPoints("ap", account.Points("ap"));
    // That lesson would switch it off again.
    account["flags"].Add(ProjectConfig::TUTORIAL_BATTLE_GUILD_SKILL);
  });
  player.GoTo(kWashing, 1);
  player.Use("91001_1");
  player.Use("row/battle");
  // Without sparks this press only leads to the purchase. The preparation stays open beneath it,
  // and the second press, further down, begins the battle.
  player.Use("prepare_go");
  player.Use("popup_yes");
  player.Use("purchase_yes");
  if (player.Sees("popup_ok")) player.Use("popup_ok");
  player.Tap("prepare_go");
  player.WaitForBattle();
  player.Wait(3);
  // The switch row/battle was set before the purchase; the setting shows that it was neither reset
  // nor lost on the way.
  EXPECT_TRUE(ClientConfig::Get<bool>("battle_autoMode"));
}

TEST(Preparation, IsStillThereAfterALookAtAMembersProfile) {
  PlayerOnQuests player;
  player.GoTo(kWashing, 1);
  player.Use("91001_1");
  player.Use("prepare_change");
  // Opens the profile on top of the team editor, which itself lies on the preparation. The way
  // back then has to find both of them again.
  player.Hold("team_member0");
  player.Settle();
  EXPECT_TRUE(LobbyMode::instance->Screens().IsShown(LobbyScreen::CharaProfile));
  player.Use("back");
  player.Use("team_done");
  player.Tap("prepare_go");
  player.WaitForBattle();
}

TEST(Preparation, SaysWhatStandsInTheWay) {
  PlayerOnQuests player([](Account& account) {
    account.WinQuests(kWashing, 1);
    account.SpendPoints("ap", account.Points("ap"));
    // A team holds the assetIDs of cards, not their ids, so each of the four is looked up first.
    // Together they cost more than the quest admits.
    Json crew = Json::Array();
    for (int id : {10105, 10106, 10107, 10108}) crew.Add(account.Get("card", "id", id)["assetID"]);
    EntriesOf(account["team"]).front().Set("member", crew);
  });
  const auto says = [&](const char* words) {
    return player.AllText().find(words) != std::string::npos;
  };
  player.GoTo(kWashing, 2);
  player.Use("91001_2");
  player.Use("prepare_go");
  // Sparks are missing as well, so this also shows that the cost of the crew is checked first.
  EXPECT_TRUE(says("costs more than"));
  player.Use("popup_ok");
  player.Use("prepare_sweep");
  EXPECT_TRUE(says("Win all stars"));
  player.Use("popup_ok");
  player.Use("back");

  // Quest 1 has been won, which leaves the missing sparks as the only obstacle.
  player.Use("91001_1");
  player.Use("prepare_sweep");
  player.Use("popup_yes");
  player.Use("purchase_yes");
  EXPECT_GT(Sparks(), 6);
  // The purchase does not set off the sweep by itself, and none of the refused presses has reached
  // the server.
  EXPECT_EQ(player.TimesAsked("MopUpBattle") + player.TimesAsked("EnterBattle"), 0);
}

TEST(Preparation, DoesNotOpenInAnAreaWithoutTries) {
  PlayerOnQuests player([](Account& account) {
    account.Play("area_91001", 0, 12);
    // The rule's row names the log in which bought tries are counted. Three entries there exhaust
    // the purchases too, so the quest says so and makes no offer.
    const Json& rule = account.Data().Find("tables/DefPoint", {{"key", "sp_battleareatimes"}});
    account.Play(rule["playLogKey"].ToText() + "_91001", 0, 3);
  });
  player.GoTo(kWashing, 1);
  player.Use("91001_1");
  EXPECT_TRUE(player.Sees("Enough for today"));
  EXPECT_FALSE(player.Sees("prepare_go"));
}

TEST(Preparation, LeadsIntoAnErrandAndIntoAQuestOfThreeCrews) {
  PlayerOnQuests player([](Account& account) {
    // Clearing the first area opens the second, where two wins make quest 3 the next one.
    account.WinQuests(kWashing, LastOf(account, kWashing));
    account.WinQuests(kRegatta, 2);
  });
  for (const auto [area, quest] : {std::pair{10101, 10101010}, std::pair{kRegatta, 3}}) {
    player.GoTo(area, quest);
    player.Use(std::to_string(area) + "_" + std::to_string(quest));
    player.Tap("prepare_go");
    player.Win();
    EXPECT_TRUE(ClientData::instance().IsPassedBattle(area, quest));
    // The next round's GoTo starts from the lobby again.
    LobbyMode::instance->ReturnToLobby();
  }
}

TEST(Preparation, StartsASeriesThatGoesOnByItself) {
  PlayerOnQuests player(Washed(4));
  player.GoTo(kWashing, 4);
  player.Use("91001_4");
  player.Use("stepper_more");
  player.Tap("prepare_series");
  player.WaitForBattle();
  // One press of stepper_more turns a single battle into a series of two.
  EXPECT_EQ(BattleDataCache::autoContinuousCounter, 2);
  // Stays on the result, from which the second battle has to begin without a press. After that one
  // the count must remain at two.
  player.WinAndStay();
  player.WaitUntil([&] { return player.TimesAsked("EnterBattle") == 2; }, "second battle", 60);
  player.Win();
  EXPECT_EQ(player.TimesAsked("EnterBattle"), 2);
}
}  // namespace
