// The task screens, from the lobby.
#include <gtest/gtest.h>

#include "core/files/FileManager.h"
#include "features/events/tasks/UITaskGroupViewer.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyPanels.h"
#include "lobby/commands/CommandManager.h"
#include "lobby/commands/Destinations.h"
#include "localserver/ServerTime.h"
#include "masterdata/Table.h"
#include "masterdata/TaskProgress.h"
#include "model/ClientData.h"
#include "net/ServerUtil.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/screens/UIViewFlow.h"

namespace {

constexpr int kGem = 20022, kCandles = 20020, kWickEnd = 20025, kLanternPass = 40002;
constexpr int kSignIn = 70001, kThreeWins = 70002, kOneGift = 70003, kFirstChest = 70501;

// Reads the client's copy of the amounts, not the server's account.
int Held(int id) { return ClientData::instance().GetAmount(id); }
// A task without a progress record counts as not taken.
bool WasTaken(int taskID) {
  const auto progress = ClientData::instance().GetTaskProgress(taskID);
  return progress && progress->received;
}
std::string Claim(int taskID) { return "ReceiveTask_" + std::to_string(taskID); }

void Do(Player& player, const std::string& button) {
  player.Tap(button);
  player.Settle();
}
// Expects the claim to succeed: the reward window has to appear so that it can be closed. Where a
// claim is meant to fail, the tests use Do() and popup_ok.
void Take(Player& player, const std::string& button) {
  Do(player, button);
  Do(player, "reward_ok");
}
void Follow(Player& player, const std::string& command) {
  CommandManager::Execute(command);
  player.Settle();
}
// The count is captured by value, because the change runs later, when the player's account is
// made.
PlayerInLobby::Change Wins(int times) {
  return [times](Account& account) { account.Count("battle", "win", times); };
}

TEST(Tasks, TheDaysTicksOpenAChest) {
  PlayerInLobby player(Wins(3));
  EXPECT_TRUE(player.Sees("lobby_tasks/badge"));
  Do(player, "lobby_tasks");
  player.Picture("tasks-daily");
  EXPECT_TRUE(player.Sees("daily/corner/badge"));
  EXPECT_FALSE(player.Sees(Claim(kFirstChest)));

  Take(player, Claim(kThreeWins));
  EXPECT_TRUE(WasTaken(kThreeWins));
  EXPECT_FALSE(WasTaken(kSignIn));
  EXPECT_EQ(player.Read("sum/count"), "20");
  player.Picture("tasks-chest");
  // One press takes both what is left of the day's tasks and the chest, which was not claimable
  // before the first task was claimed.
  Take(player, "task_all");
  EXPECT_TRUE(WasTaken(kSignIn));
  EXPECT_TRUE(WasTaken(kFirstChest));
  EXPECT_FALSE(player.CanUse("task_all"));
  EXPECT_FALSE(player.Sees("daily/corner/badge"));

  Do(player, "weekly");
  player.Picture("tasks-weekly");
  EXPECT_EQ(player.Read("sum/count"), "30");
  Do(player, "task_go");
  EXPECT_EQ(UIViewFlow::openingIndex(), 1) << "the quests lie over the list";
}

TEST(Tasks, OneOffTasksFollowEachOtherAndGoToTheHistory) {
  PlayerInLobby player(Wins(1));
  Do(player, "lobby_tasks");
  Do(player, "noLimit");
  // Claiming takes the one-off task off the list; it turns up again in the history.
  Take(player, "task_all");
  EXPECT_FALSE(player.Sees("Out of the Door"));
  Do(player, "task_history");
  player.Picture("tasks-history");
  EXPECT_TRUE(player.Sees("Out of the Door"));
  player.PressBack();
  player.Settle();

  Do(player, "achievement");
  player.Picture("tasks-achievements");
  EXPECT_TRUE(player.Sees("A Longer Table"));
  player.PressBack();
  player.Settle();

  Follow(player, R"({"type": 2, "param1": 2, "param2": 70524})");
  player.Picture("tasks-one-off");
  EXPECT_TRUE(player.Sees("Round the Corner"));
  EXPECT_FALSE(player.Sees("Further Than That"));
  Do(player, "task_where");
  player.Picture("tasks-finder");
  EXPECT_EQ(player.FindAll("finder_way").size(), 3u);
  // Following a way puts the quest screen on top, and the task list is out of sight.
  Do(player, "finder_way");
  EXPECT_FALSE(player.Sees("task_all"));
  EXPECT_TRUE(UIViewFlow::GetTop()->GetObject().Get<QuestScreen>());
}

TEST(Tasks, TheItemFinderLeadsToATaskAndEachTabKeepsItsPlace) {
  PlayerInLobby player;
  Follow(player, R"({"type": 100, "param1": 20008, "param2": 1})");
  player.ScrollTo("screens_SpeedAccess/window/list", "Wish You Were Dry");
  Do(player, "Wish You Were Dry");
  // Going to the weekly tab and back must not lose the place scrolled to; "Say Good Evening" being
  // out of sight shows that the list did not jump back.
  for (const char* tab : {"weekly", "daily"}) Do(player, tab);
  EXPECT_TRUE(player.Sees("Wish You Were Dry"));
  EXPECT_FALSE(player.Sees("Say Good Evening"));
}

TEST(Tasks, AMissedDayIsBoughtBackOnce) {
  PlayerInLobby player([](Account& account) {
    // The last visit was yesterday, when one task was done and all others were claimed.
    for (int id = kSignIn; id < kSignIn + 7; ++id) {
      // Seven tasks have a count of 1, and only kOneGift is left unclaimed, so exactly one can be
      // bought back.
      account.GetOrAdd("taskList", "id", id).Set("count", 1).Set("received", id != kOneGift);
    }
    // Server time divided by a day's length is the number of the day; one less puts the last begun
    // day at yesterday.
    account["_begun"].Set("0", ServerTime() / kDay - 1);
  });
  Do(player, "lobby_tasks");
  Do(player, "task_missed");
  player.Picture("tasks-missed");
  EXPECT_EQ(player.FindAll("task_buy").size(), 1u);
  EXPECT_FALSE(player.Sees("task_all"));
  const int gems = Held(kGem), candles = Held(kCandles);
  // The first press only asks; confirming it pays the 5 gems and brings the 3 candles.
  Do(player, "task_buy");
  Take(player, "popup_yes");
  EXPECT_EQ(Held(kGem), gems - 5);
  EXPECT_EQ(Held(kCandles), candles + 3);
  EXPECT_TRUE(player.Sees("No day was missed"));
  player.Picture("tasks-empty");
}

TEST(Tasks, EachOfTheDayLeadsToWhereItIsDone) {
  PlayerInLobby player;
  const std::pair<int, const char*> ways[] = {
      {70002, "screens_QuestSelector"},      {70003, "screens_UICardPanel"},
      {70004, "screens_BackpackPanel"},      {70005, "screens_FarmingPanel"},
      {70006, "screens_ExpeditionOverview"}, {70007, "screens_UIPvP"}};
  for (const auto& [id, screen] : ways) {
    // The command narrows the list to one task, so the go button pressed next belongs to it.
    Follow(player, R"({"type": 2, "param1": 0, "pArray1": [)" + std::to_string(id) + "]}");
    Do(player, "task_go");
    // A first visit can put a help window on top, which has to go before the top screen is read.
    if (player.Sees("help_close")) Do(player, "help_close");
    EXPECT_EQ(UIViewFlow::GetTop()->GetObject().Name(), screen);
    // Without this the next command would start on top of the screen just reached.
    LobbyMode::instance->Screens().CloseAllUI();
    player.Settle();
  }
}

TEST(Tasks, TheCupboardIsFoundAfterTenDifferentPlaces) {
  constexpr int kCupboard = 70019;
  PlayerInLobby player;
  // Walks through the buttons in turn and closes everything again. With an empty list it only
  // closes what is open, which is needed after look().
  const auto visit = [&](std::initializer_list<const char*> way) {
    for (const char* button : way) {
      Do(player, button);
      if (player.Sees("help_close")) Do(player, "help_close");
    }
    LobbyMode::instance->Screens().CloseAllUI();
    player.Settle();
  };
  const auto look = [&] { Follow(player, R"({"type": 2, "param1": 4, "pArray1": [70019]})"); };
  // The gifts are opened twice, a repeat in a task that counts different places.
  for (const char* door :
       {"lobby_gifts", "lobby_gifts", "lobby_friends", "lobby_guild", "lobby_voyage"}) {
    visit({door});
  }
  visit({"lobby_market"});
  visit({"campaign_casino", "casino_dice"});
  look();
  EXPECT_TRUE(player.Sees("8/10"));
  visit({});
  visit({"lobby_campaign", "campaign_ranking"});
  Follow(player, R"({"type": 10, "strParam1": "playercpu"})");
  visit({});
  look();
  Take(player, Claim(kCupboard));
  EXPECT_TRUE(WasTaken(kCupboard));
}

TEST(Tasks, WhatGoesByHoursIsOverForToday) {
  PlayerInLobby player;
  // Integer division drops the time of day, so the clock stands at twelve hours, and hours 1 to 2
  // are past whenever the test runs.
  ServerUtil::SetServerTime(ServerTime() / kDay * kDay + kDay / 2);  // noon
  ASSERT_TRUE(TableFile::Fill("TaskGroup.json", R"([{"id": 1, "name": {"en": "Early Fish"},
      "category": 1, "hourBegin": 1, "hourEnd": 2}])"));
  // Both kinds of limit are set: task 70527 carries its own hours, while 70401 has none and
  // depends on those of its group.
  ASSERT_TRUE(TableFile::Fill("Task.json", R"([
      {"id": 70527, "name": {"en": "Buy a herring"}, "type": "achievement", "condition": "battle",
       "amount": 12000, "hourBegin": 1, "hourEnd": 2},
      {"id": 70401, "name": {"en": "Buy two"}, "type": "limit", "condition": "battle",
       "amount": 2, "groupID": 1}])"));
  Follow(player, R"({"type": 2, "param1": 4})");
  player.Picture("tasks-over");
  EXPECT_NE(player.AllText().find(" Over\n"), std::string::npos) << player.AllText();
  player.PressBack();
  player.Settle();
  Follow(player, R"({"type": 103, "param1": 1})");
  player.Picture("task-group-over");
  EXPECT_EQ(player.Read("plate/open"), "Over");
}

TEST(Tasks, ARewardWhoseAnswerWasLostIsStillSeen) {
  PlayerInLobby player([](Account& account) { account.Count("cardenhance", "kizuna"); });
  const int candles = Held(kCandles);
  Do(player, "lobby_tasks");
  // The server carries out the claim but its answer arrives empty, so the player gets a failure to
  // confirm instead of a reward window.
  player.Server().Misbehave({.path = "ReceiveTaskGift", .times = -1, .empty = true});
  Do(player, "task_all");
  Do(player, "popup_ok");
  EXPECT_FALSE(player.Sees("task_all"));
  // The three candles still arrive, though the answer to the claim itself never did.
  EXPECT_EQ(Held(kCandles), candles + 3);
}

TEST(Tasks, ARefusedClaimLeavesTheScreenUsable) {
  PlayerInLobby player(Wins(3));
  Do(player, "lobby_tasks");
  // Changes only the server's side after the list was drawn: the client still offers the claim,
  // and the server refuses it.
  player.OnServer(
      [](Account& account) { account.Get("taskList", "id", kThreeWins).Set("count", 0); });
  Do(player, Claim(kThreeWins));
  EXPECT_TRUE(player.Sees("That is not done yet."));
  Do(player, "popup_ok");
  // Claiming all must leave out the task whose count was reset.
  Take(player, "task_all");
  EXPECT_TRUE(WasTaken(kSignIn));
  EXPECT_FALSE(WasTaken(kThreeWins));
}

TEST(TaskGroups, ThePassOpensTheSecondTrack) {
  PlayerInLobby player([](Account& account) {
    account.Remove("qualify", "id", kLanternPass);
    account.Count("battle", "win", 9);
  });
  Do(player, "lobby_taskGroups");
  player.Picture("task-group");
  EXPECT_EQ(player.Read("screens_UITaskGroup/plate/title"), "Lantern Week");
  EXPECT_FALSE(player.Sees(Claim(70401)));
  Take(player, Claim(70410));
  // A node goes as a whole.
  Take(player, Claim(70403));
  // The press on 70403 takes 70423 with it but leaves 70413 alone.
  EXPECT_TRUE(WasTaken(70423));
  EXPECT_FALSE(WasTaken(70413));
  player.Picture("task-group-pass");
  player.ScrollTo("screens_UITaskGroup/board/view", "Win 21 quests");
  player.Picture("task-group-end");
  Do(player, "Market Days");
  EXPECT_EQ(player.Read("screens_UITaskGroup/plate/title"), "Market Days");
  Do(player, "Any time");
  EXPECT_EQ(player.Read("screens_UITaskGroup/plate/title"), "New in Town");
  Take(player, "task_all");
  EXPECT_TRUE(WasTaken(70461));
  player.PressBack();
  player.Settle();

  // Opened for one group by command, the screen shows that group and does not offer the heading
  // "Any time".
  Follow(player, R"({"type": 103, "param1": 2})");
  EXPECT_EQ(player.Read("screens_UITaskGroup/plate/title"), "Market Days");
  EXPECT_FALSE(player.Sees("Any time"));
}

TEST(TaskGroups, APassHasAScreenOfItsOwnThatForgetsIt) {
  PlayerInLobby player([](Account& account) {
    account.Give(Json::Object({{"id", kLanternPass}, {"amount", 10080}}));
    account.Remove("qualify", "id", 40001);
    account.Count("battle", "win", 7);
  });
  // Left open at the end: each use adds the pass's id and the closing brace.
  const std::string command =
      R"({"type": 101, "strParam1": "screens", "strParam2": "UITaskPanel_campaign", "param1": )";
  Follow(player, command + "40002}");
  player.Picture("task-pass");
  EXPECT_TRUE(player.Sees("Yours. Until"));
  EXPECT_TRUE(player.Sees("Seven lamps"));
  const int wickEnds = Held(kWickEnd);
  Take(player, "task_all");
  // One press claims both rewards, of 1 and 2 wick ends.
  EXPECT_EQ(Held(kWickEnd), wickEnds + 1 + 2);
  player.PressBack();
  player.Settle();

  // The same screen is opened for another pass, one the account does not hold, so nothing of the
  // first may remain.
  Follow(player, command + "40001}");
  EXPECT_TRUE(player.Sees("Early Customer"));
  EXPECT_FALSE(player.Sees("Yours. Until"));
  EXPECT_FALSE(player.Sees("Seven lamps"));
  player.PressBack();
  player.Settle();
  Follow(player, command + "0}");
  EXPECT_FALSE(player.Sees("task_all"));
}

TEST(TaskViewer, AnyClaimButtonClaimsAll) {
  PlayerInLobby player(Wins(3));
  Do(player, "lobby_tasks");
  Object& board = *player.Find("board");
  // The board's own list is hidden and a bare one put in its place; refreshing the panels makes it
  // part of the screen before it is filled.
  player.Find("board/list")->SetActive(false);
  auto* viewer = FileManager::OpenUI("tasks", "list", &board)->Get<UITaskGroupViewer>();
  UIViewFlow::GetTop()->RefreshViewFlowPanels();
  viewer->Init(TaskData::GetInstance().GetTaskDataInfos({kSignIn, kThreeWins, kOneGift}),
               [](int) {});
  player.Settle();
  // Claiming one of the three tasks also takes the sign-in, which is done as well.
  Take(player, Claim(kThreeWins));
  EXPECT_TRUE(WasTaken(kSignIn));
  EXPECT_FALSE(player.Sees(Claim(kSignIn)));
}

TEST(CardTasks, HerProfileListsThem) {
  constexpr int kOmara = 10102, kHerPage = 70102, kHerLimits = 70302;
  // Declared before the player, because its constructor runs the change that fills this in through
  // a reference.
  std::string assetID;
  PlayerInLobby player([&](Account& account) {
    assetID = account.Get("card", "id", kOmara).Set("limit", 6)["assetID"].ToText();
  });
  Follow(player, R"({"type": 5, "param1": 10102, "strParam1": ")" + assetID + "\"}");
  EXPECT_TRUE(player.Sees("profile_tasks/news"));
  Do(player, "profile_tasks");
  player.Picture("tasks-of-card");
  Take(player, Claim(kHerLimits));
  Take(player, Claim(kHerPage));
  EXPECT_TRUE(WasTaken(kHerLimits));
  EXPECT_TRUE(WasTaken(kHerPage));
  EXPECT_FALSE(player.Sees(Claim(kHerLimits)));
}

TEST(CardTasks, AnOpponentHasAPageToo) {
  constexpr int kPurseGull = 19001;
  PlayerInLobby player;
  // Opened by id alone, without the asset id that goes with a card the player holds.
  LobbyMode::instance->Panels().ShowProfile(kPurseGull);
  player.Settle();
  Do(player, "profile_tasks");
  player.Picture("tasks-of-opponent");
  EXPECT_TRUE(player.Sees("Old Acquaintance"));
  EXPECT_FALSE(player.Sees("First Names"));
}

}  // namespace
