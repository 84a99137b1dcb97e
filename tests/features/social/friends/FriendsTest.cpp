// The friends and the supporter picker, from the lobby.
#include <gtest/gtest.h>

#include "battle/rules/BattleDataCache.h"
#include "battle/rules/BattleReplayLog.h"
#include "engine/widgets/Label.h"
#include "features/social/friends/PlayerList.h"
#include "features/social/guild/GuildAPI.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "masterdata/quests/BattleMapData.h"
#include "model/ClientData.h"
#include "player/SecondPlayer.h"
#include "player/Sociable.h"
#include "ui/framework/screens/Ask.h"

namespace {
using IDs = std::vector<std::string>;
constexpr int kCandles = 20020;

// Past the presents of the day.
void OpenFriends(Sociable& player) { player.Use({"lobby_friends", "reward_ok"}); }

// The way is the caption of the kind of search, by name or by passage number; the text answers the
// question that follows.
void Search(Sociable& player, const char* way, const std::string& text) {
  player.Use({"friends_search", way});
  player.Answer(text);
}

TEST(Friends, APlayerGoesThroughTheFourTabs) {
  Sociable player;
  // Counted before the screen opens, because the day's presents are added on the way in.
  const int candles = ClientData::instance().GetAmount(kCandles);
  OpenFriends(player);
  EXPECT_EQ(ClientData::instance().GetAmount(kCandles), candles + 3);
  EXPECT_EQ(player.Listed(), "Tamsin Oswin Petra ");
  EXPECT_TRUE(player.Sees("1 d ago"));
  player.Use({"friends_give"});
  player.Picture("friends");
  EXPECT_FALSE(player.Sees("reward_ok"));
  EXPECT_EQ(player.Read("presents/left"), "27");
  EXPECT_EQ(player.FindAll("marks/given").size(), 3u);
  // All three friends were served by the first round, so a second one finds nobody left.
  player.Use({"friends_give"});
  EXPECT_TRUE(player.Sees("Everybody has had one today."));
  player.Use({"popup_ok", "confirmlist"});
  player.Picture("friends-asking");
  player.UseInRow("U-CASPAR", "player_apply");
  player.UseInRow("U-IDA", "player_reject");
  player.Picture("friends-none");
  EXPECT_TRUE(player.Sees("Nobody at the door"));

  player.Use({"recommandlist", "friends_others"});
  // Who is recommended is not fixed, so the test takes whoever stands in the first row.
  const std::string stranger = player.Rows().front()->myUID;
  player.UseInRow(stranger, "player_apply");
  player.Picture("friends-request");
  player.Use({"popup_yes"});
  player.Picture("friends-recommended");
  player.UseInRow(stranger, "player_reject");
  // Turning down somebody who has been asked withdraws the request, so the server must be told the
  // list of requests and not that of recommendations.
  EXPECT_EQ(player.Server().Told("DeleteFriend")["type"], "applylist");
  EXPECT_TRUE(ClientData::instance().socialList["applylist"].empty());

  player.Use({"mylist", "list_order"});
  EXPECT_EQ(player.Listed(), "Petra Oswin Tamsin Caspar ");
  player.UseInRow("U-OSWIN", "player_reject");
  // Saying no must leave the friend in place: Oswin is still listed after Petra has gone.
  player.Use({"popup_no"});
  player.UseInRow("U-PETRA", "player_reject");
  player.Use({"popup_yes"});
  EXPECT_EQ(player.Listed(), "Oswin Tamsin Caspar ");
  EXPECT_TRUE(player.Read("plate/size").starts_with("3/"));
}

TEST(Friends, ASearchHasNoTabAndNoAnswerClosesTheScreen) {
  Sociable player;
  OpenFriends(player);
  Search(player, "A name", "fenni");
  EXPECT_EQ(player.Listed(), "Ida ");
  player.UseInRow("U-IDA", "player_reject");
  // Found by searching, Ida belongs to no open tab. The list must follow from how she stands to
  // the player, and she was asking.
  EXPECT_EQ(player.Server().Told("DeleteFriend")["type"], "confirmlist");
  Search(player, "A passage no.", "M00R0004");
  EXPECT_EQ(player.Listed(), "Hilda ");
  // Closing the screen forgets the search. No presents are closed this time, since they were taken
  // on the first opening.
  player.Use({"back", "lobby_friends"});
  EXPECT_EQ(player.Listed(), "Tamsin Oswin Petra ");

  player.AllowError("500");
  // Fails every time, so the screen has nothing to show and closes once the message is confirmed.
  player.Server().Misbehave({.path = "GetFriendList", .times = -1, .status = 500});
  player.Use({"applylist", "popup_ok"});
  EXPECT_FALSE(player.Sees("friends_search"));
}

TEST(Friends, TwoPlayersBecomeFriendsAndChat) {
  Sociable player;
  SecondPlayer robin(player.Server(), "Robin");
  OpenFriends(player);
  Search(player, "A passage no.", robin.publicID);
  player.UseInRow(robin.UID, "player_apply");
  player.Answer("Tea?");
  EXPECT_EQ(player.Listed(), "Robin ");
  // From here the second player's side goes through requests: finding the wish with its words,
  // accepting it, sending a present and writing.
  const Json door = robin.Ask("GetFriendList", {{"type", Json::List{"confirmlist"}}});
  EXPECT_EQ(door["socialList"]["confirmlist"].Items().back()["applyMsg"], "Tea?");
  robin.Ask("AddFriend", {{"targetUID", player.kUID}, {"type", "confirmlist"}});
  robin.Ask("SendFriendsGift", {{"targetUIDs", Json::List{player.kUID}}});
  robin.Chat("personal", player.kUID, "[b]Gladly.");

  // The present just sent is what has to be confirmed here.
  player.Use({"mylist", "reward_ok"});
  player.UseInRow(robin.UID, "player_chat");
  EXPECT_TRUE(player.Sees("With Robin"));
  // The message begins with a markup tag, which must be shown as typed and not be obeyed.
  EXPECT_TRUE(player.Find("said")->Get<Label>()->IsPlain());
  player.Type("At nine, then.");
  player.Use({"chat_write"});
  player.Picture("chat-personal");
  EXPECT_EQ(robin.Chat("personal", player.kUID), "At nine, then.");
  player.Use({"chat_close"});

  // Nothing of it is left in the next conversation.
  player.UseInRow("U-TAMSIN", "player_chat");
  EXPECT_FALSE(player.Sees("At nine, then."));
  player.Picture("chat-empty");
  player.Use({"chat_close"});
  player.UseInRow(robin.UID, "player_reject");
  player.Use({"popup_yes"});
  // Ending a friendship takes it from both lists, not just from that of the player who ended it.
  EXPECT_EQ(robin.List("mylist"), IDs());
}

TEST(Friends, ListsHoldNoMoreThanTheirCountersSay) {
  constexpr int kMoreThanFit = 100;
  Sociable player;
  SecondPlayer robin(player.Server(), "Robin");
  // Replaces the whole list with invented players, U-0 and onwards; a size of 0 empties it.
  const auto fill = [&](const char* list, int size) {
    player.OnServer([=](Account& account) {
      Json strangers = Json::Array();
      for (int i = 0; i < size; ++i) strangers.Add("U-" + std::to_string(i));
      account["_friends"].Set(list, strangers);
    });
  };
  const Json::Members wish{{"targetUID", PlayerInLobby::kUID}, {"applyMsg", "Tea?"}};
  fill("confirmlist", kMoreThanFit);
  EXPECT_EQ(robin.Try("AddFriend", wish)["result"], "Their list is full.");
  // Room is made so that the wish gets through. Only then is the player's own list filled, to test
  // the other end.
  fill("confirmlist", 0);
  robin.Ask("AddFriend", wish);

  fill("mylist", kMoreThanFit);
  player.Use({"lobby_friends", "confirmlist"});
  player.UseInRow(robin.UID, "player_apply");
  EXPECT_TRUE(player.Sees("Your list is full."));
  player.Use({"popup_ok"});
  // A refused acceptance must not use up the request: it still waits in the list.
  EXPECT_EQ(player.Listed(), "Robin ");
}

TEST(PlayerList, TicksKeepToTheirLimitAndEndWithASorting) {
  Sociable player;
  OpenFriends(player);
  PlayerList& list = *player.Find("board/list")->Get<PlayerList>();
  list.Show({.players = ClientData::instance().GetPlayerInfoByType("mylist"),
             .displayType = "SocialPanel"});
  list.BeginSelection(2);
  player.UseInRow("U-PETRA", "player_tick");
  // The limit is 2 and Petra is already ticked, so only one more fits: Tamsin, the first in the
  // list. Oswin is left out.
  list.SelectAll();
  EXPECT_EQ(list.Selected(), (IDs{"U-PETRA", "U-TAMSIN"}));
  EXPECT_EQ(player.FindAll("tick/on").size(), 2u);
  // Sorting ends the selection and clears the ticks with it.
  player.Use({"list_order"});
  EXPECT_FALSE(list.IsSelecting());
  EXPECT_EQ(list.Selected(), IDs());
}

TEST(Supporter, IsPickedAmongFriendsAndTheGuildAndFights) {
  constexpr int kArea = 90000, kQuest = 12;
  Sociable player;
  // Joins the guild through the client's own request, so that its members can be offered beside
  // the friends.
  StartRoutine([]() -> Routine {
    co_await Ask(FailureCaptions{}, ServerAPI::SendKnightApply, "K-LAMPS", "");
  }());
  player.Settle();
  CommandManager::Execute(CommandData(CommandType::QUEST, kArea, kQuest));
  player.Settle();
  player.Use({BattleMapData::GetInstance().GetQuestName(kArea, kQuest)});
  player.Use({"prepare_change", "team_ask", "reward_ok"});
  player.Picture("supporter");
  EXPECT_TRUE(player.Sees("Guild"));
  EXPECT_EQ(player.Rows().size(), 5u);
  EXPECT_TRUE(player.Listed().ends_with("Tamsin "));
  player.Use({"list_order"});
  // Turning the order round must not move Tamsin from the end.
  EXPECT_TRUE(player.Listed().ends_with("Tamsin "));
  player.ScrollTo("list/view", "ring/left");
  player.Settle();
  player.Picture("supporter-resting");
  // Only the beginning is compared, because the time left keeps running while the test does.
  EXPECT_TRUE(player.Read("ring/left").starts_with("59")) << player.Read("ring/left");

  player.UseInRow("U-TAMSIN", "player_apply");
  EXPECT_TRUE(player.Sees("A friend's"));
  // Asking again and choosing nobody takes the supporter off the team, before another one is
  // picked for the fight.
  player.Use({"team_ask", "supporter_none"});
  EXPECT_FALSE(player.Sees("A friend's"));
  player.Use({"team_ask"});
  player.UseInRow("U-OSWIN", "player_apply");
  player.Use({"team_done"});
  player.Tap("prepare_go");
  player.WaitFor("battle_pause", 60);
  player.Wait(3);
  player.Picture("supporter-battle");
  EXPECT_EQ(BattleDataCache::battleReplayLog->supportData->profile->UID, "U-OSWIN");
  // The server notes a supporter who has fought; the test below expects no such note for one who
  // was picked but did not fight.
  player.OnServer(
      [](Account& account) { EXPECT_TRUE(account["_supporters"]["U-OSWIN"].IsText()); });
}

TEST(Supporter, HelpsOnlyWhereHeWasAsked) {
  constexpr int kArea = 90000, kQuest = 12;
  Sociable player;
  CommandManager::Execute(CommandData(CommandType::QUEST, kArea, kQuest));
  player.Settle();
  player.Use({BattleMapData::GetInstance().GetQuestName(kArea, kQuest)});
  player.Use({"prepare_change", "team_ask", "reward_ok"});
  player.UseInRow("U-OSWIN", "player_apply");
  EXPECT_TRUE(player.Sees("A friend's"));

  // Goes from the quest's team straight to an arena challenge, with Oswin still picked for the
  // quest. He must not come along.
  player.Use({"home", "lobby_arena", "arena_single", "arena_challenge"});
  EXPECT_FALSE(player.Sees("A friend's"));
  player.Use({"team_done"});
  player.Picture("supporter-not-in-the-arena");
  player.Tap("prepare_go");
  player.WaitFor("battle_pause", 60);
  // What the client sent matters as well as what it showed: the battle is entered without naming a
  // supporter.
  EXPECT_EQ(player.Server().Told("EnterBattle")["supporterUID"].ToText(), "");
  player.OnServer(
      [](Account& account) { EXPECT_FALSE(account["_supporters"]["U-OSWIN"].IsText()); });
}
}  // namespace
