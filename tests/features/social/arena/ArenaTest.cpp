/*
 * Plays the arena and its rankings through the client's own screens against a local server, and
 * compares the page, the client's data and the server's accounts. Contender holds the shared
 * moves: visiting, setting out, and waiting for a result. An account is prepared by a change
 * handed to the constructor, before the player starts; later the server can be told to refuse or
 * alter a reply. Where both sides of a bout matter, a second player sends requests to the same
 * server without any screens. The last tests open the ranking lists directly from the lobby.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "battle/rules/BattleDataCache.h"
#include "features/social/rankings/RewardLists.h"
#include "features/social/rankings/UIRankInfo.h"
#include "features/social/rankings/UIRankList.h"
#include "lobby/LobbyMode.h"
#include "localserver/LocalServer.h"
#include "localserver/Rankings.h"
#include "masterdata/items/Item.h"
#include "masterdata/quests/BattleMapData.h"
#include "model/ClientData.h"
#include "model/battle/Team.h"
#include "model/features/CampaignInfo.h"
#include "model/social/PlayerData.h"
#include "model/social/Ranking.h"
#include "player/PlayerInLobby.h"
#include "player/SecondPlayer.h"
#include "story/EventMode.h"
#include "ui/framework/cells/UICard.h"

namespace {
class Contender : public PlayerInLobby {
 public:
  using PlayerInLobby::PlayerInLobby;

  // Settles after the tap, so that the next check reads a finished screen. Setting out for a bout
  // uses Tap and then waits for something named instead.
  void Use(std::string_view what) {
    Tap(what);
    Settle();
  }
  // Has to start in the lobby, where the first button is.
  void Visit(std::string_view arena) {
    Use("lobby_arena");
    Use(arena);
  }
  // The cards that the first row of a list shows in that grid.
  std::vector<int> Crew(std::string_view grid) const {
    std::vector<int> ids;
    // A grid that is not on the page makes at() throw, so a missing list cannot pass for an empty
    // crew.
    for (Object* child : FindAll(grid).at(0)->Children()) {
      // Inactive cells are no members. A defence of two cards therefore compares equal to a list
      // of two ids.
      if (child->IsActive()) ids.push_back(child->Get<UICard>()->id);
    }
    return ids;
  }
  // Auto battle is switched on first, because FightItOut only waits and gives no orders during the
  // bout.
  void SetOut() {
    Use("Auto battle");
    Tap("prepare_go");
    WaitFor("battle_pause", 60);
  }
  void FightItOut() {
    // A result closes with one of two buttons, so either of them ends the wait, and the one that
    // is there is tapped.
    WaitUntil([this] { return Sees("result_home") || Sees("result_close"); }, "a result", 600);
    Wait(4);
    Tap(Sees("result_home") ? "result_home" : "result_close");
    // The caller gets control back on the page of opponents, where points and places can be read.
    WaitFor("arena_challenge");
    Settle();
  }
};

// Membership opens the arena of three, and without its teams the player has to go through the
// check of the team first.
void InAGuildWithoutCrews(Account& account) {
  account["userdata"].Set("knightUID", "K-LAMPS");
  account.Remove("team", "type", "player3v3");
}

PlayerInLobby::Change WithPoints(std::string type, int points) {
  // Copies type and points, since the change is run after this function has returned. The ranking
  // is reviewed last, when the new points are already in it.
  return [=](Account& account) {
    RankingOf(account, type).Set("point", points).Set("team_type", "normal").Set("rank", 9);
    ReviewRanking(account, type);
  };
}

TEST(Arena, TheFirstVisitTellsAStoryAndThenExplains) {
  Contender player([](Account& account) {
    // Both flags have to go to make this a first visit: one belongs to the story, the other to the
    // explanation.
    for (const char* flag : {"FirstArenaEventEnd", "help_arena"}) Remove(account["flags"], flag);
  });
  player.Use("lobby_arena");
  player.Picture("arena_choice");
  player.Tap("arena_single");
  player.WaitFor("story_skip");
  // While the story runs the explanation must still count as unseen, or it would not follow.
  EXPECT_FALSE(ClientData::instance().HasFlag("help_arena"));
  player.Use("story_skip");
  player.WaitFor("Bouts");
  player.Settle();
  player.Picture("arena_help");
  EXPECT_TRUE(ClientData::instance().HasFlag("FirstArenaEventEnd"));
}

TEST(Arena, NewOpponentsComeAfterAPause) {
  Contender player(WithPoints("playercpu", 1240));
  player.Visit("arena_single");
  player.Picture("arena");
  EXPECT_EQ(player.FindAll("arena_challenge").size(), 4U);
  EXPECT_EQ(player.Read("screens_UIPvP/rank/name"), "Fencer");
  EXPECT_EQ(player.Read("rank/next/number"), "140");
  EXPECT_EQ(player.Read("rates/blows"), "Blows 50%");
  EXPECT_FALSE(player.Sees("arena_counted"));

  player.Use("arena_refresh");
  player.Wait(1);
  player.Picture("arena_pause");
  // The first refresh went through; this one falls into the pause after it and is answered with
  // words instead of opponents.
  player.Use("arena_refresh");
  EXPECT_TRUE(player.Sees("The next ones are taking their coats off."));
}

TEST(Arena, ARefusedChallengeLeavesThePageOpen) {
  // Five is all the bouts a fresh account has, so none is left for the challenge.
  Contender player([](Account& account) { account.SpendPoints("tp_playercpu", 5); });
  player.Visit("arena_single");
  player.Use("arena_challenge");
  // The sentence is only part of what the page says, hence the search through all the text.
  EXPECT_NE(player.AllText().find("The bout could not be arranged."), std::string::npos);
  player.PressBack();
  player.Settle();
  const std::string name = player.Read("list/view/rows");
  // The name read from the first row is also what is held. That the profile opens shows that the
  // list still works after the refusal.
  player.Hold(name);
  player.Settle();
  EXPECT_TRUE(player.Sees("screens_ProfilePersonal"));
}

TEST(Arena, AMembersStoriesWaitWhileABoutIsPrepared) {
  Contender player;
  player.Visit("arena_single");
  player.Use("arena_challenge");
  player.Hold("team_member0");
  player.Settle();
  player.Use("profile_stories");
  player.Picture("arena_profile_stories");
  // The profile was reached from the team of a challenge already made, and a story begun here
  // would interrupt it.
  player.Tap("story_row");
  player.Settle();
  EXPECT_TRUE(player.Sees("The crew is waiting. These will keep."));
  EXPECT_FALSE(player.Sees("story_skip"));
  // The refused story must leave the preparation as it was: the team can be confirmed and the bout
  // begins.
  player.Use("back");
  player.Use("team_done");
  player.Tap("prepare_go");
  player.WaitFor("battle_pause", 60);
}

TEST(Arena, TwoPlayersFightEachOthersDefence) {
  Contender player;
  SecondPlayer robin(player.Server(), "[b]Robin", SecondPlayer::Seasoned);
  const Json cards = robin.Ask("GetUserData")["card"];
  // Two of the four places stay empty and the cards are not in their own order. The checks on
  // defenders thus show that gaps are dropped and the order of places is kept.
  const Json::List defence{cards.At(2)["assetID"], "", cards.At(1)["assetID"], ""};
  robin.Ask(
      "UpdateTeam",
      {{"team", Json::Object({{"type", "playercpudefence"}, {"id", 0}, {"member", defence}})}});
  const std::vector<int> defenders{cards.At(2)["id"].ToInt(), cards.At(1)["id"].ToInt()};
  const Json::Members challenge{{"type", "playercpu"}, {"targetUID", PlayerInLobby::kUID}};
  // Try hands back the refusal that is expected here. The same challenge is sent again below, once
  // the player has been to the arena, and then it brings a map.
  EXPECT_LT(robin.Try("EnterPVP", challenge)["errorCode"].ToInt(), 0) << "no defence yet";

  player.Visit("arena_single");
  EXPECT_EQ(player.Read("list/view/rows"), "[b]Robin");
  EXPECT_EQ(player.Crew("crew"), defenders);
  player.Use("arena_defence");
  player.Picture("arena_defence");
  player.Use("back");

  player.Use("arena_challenge");
  player.Picture("arena_team");
  player.Use("back");
  player.Picture("arena_preparation");
  // Arranging a bout costs nothing yet: the server still counts 5 here, and the page shows 4 after
  // the fight.
  player.OnServer([](Account& account) { EXPECT_EQ(account.Points("tp_playercpu"), 5); });
  player.SetOut();
  // Read once the battle has begun: its map must hold the second player's cards as enemies.
  EXPECT_EQ(
      BattleMapData::GetInstance().GetDataInfo(5, 0)->GetMembers(BattleMapPoint::PointType::Enemy),
      defenders);
  player.FightItOut();
  player.Picture("arena_after");
  EXPECT_EQ(player.Read("points/max/slash/point"), "4");
  EXPECT_EQ(player.Read("rank/points/number"), "100");
  EXPECT_EQ(player.Read("rank/place/change"), "new");
  EXPECT_EQ(ClientData::instance().GetRanking("playercpu", 201)->levelLog, std::vector({1, 2}));

  const Json list = robin.Ask("GetPVPInfo", {{"type", "playercpu"}});
  EXPECT_EQ(list["battleList"]["playercpu"].At(0)["UID"], PlayerInLobby::kUID);
  // The map travels as text within the reply, a list with the map as its first entry, so it is
  // parsed a second time.
  const Json map = Json::Parse(robin.Ask("EnterPVP", challenge)["mapData"].ToText()).At(0);
  std::vector<std::string> met;
  for (const Json& point : map["pointObject"].Items()) {
    if (point["_type"] == 1) met.push_back(point["assetID"].ToText());
  }
  // A copy, so that dropping the empty places leaves the client's own team alone.
  auto left = ClientData::instance().GetTeam("playercpudefence", 0)->member;
  std::erase(left, "");
  EXPECT_EQ(met, left);

  // The second loses, and the first finds them in the standings with the points for trying.
  Json::Members bout{
      {"areaID", map["areaID"]}, {"questID", map["questID"]}, {"type", "playercpu"}, {"teamID", 0}};
  robin.Ask("EnterBattle", bout);
  // Joins the request only after the battle was entered, because the result belongs to ExitBattle.
  bout.emplace_back("result", static_cast<int>(BATTLE_RESULT::LOSE));
  EXPECT_EQ(robin.Ask("ExitBattle", bout)["finalRewards"]["point"], 20);
  constexpr int kFightOnce = 70007, kWinFive = 70011;
  // Gives 0 for a task that is missing as well as for one without progress.
  const auto counted = [&](const std::string& uid, int taskID) {
    int count = 0;
    player.Server().ChangeAccount(uid, [&](Account& account) {
      if (const Json* progress = account.Find("taskList", "id", taskID)) {
        count = (*progress)["count"].ToInt();
      }
    });
    return count;
  };
  // The player's win counts towards the five wins. The second player's defeat counts as a fight
  // but not as a win.
  EXPECT_EQ(counted(PlayerInLobby::kUID, kWinFive), 1);
  EXPECT_EQ(counted(robin.UID, kFightOnce), 1);
  EXPECT_EQ(counted(robin.UID, kWinFive), 0);
  // Asks the server anew at each call, for the user data only.
  const auto boutsLeft = [&] {
    const Json reply = robin.Ask("GetUserData", {{"collectionList", Json::List{"UserData"}}});
    return reply["userdata"]["point"]["tp_playercpu"].ToInt();
  };
  EXPECT_EQ(boutsLeft(), 4);
  // Entering is what spends a bout, 4 becoming 3, even though no EnterPVP came before it this
  // time.
  robin.Ask("EnterBattle", bout);
  EXPECT_EQ(boutsLeft(), 3) << "also without a challenge before it";
  player.Use("arena_ranking");
  const ClientData& account = ClientData::instance();
  // Opening the standings brought the second player's ranking to this client. Its 20 points are
  // those that ExitBattle gave for the defeat.
  EXPECT_EQ(account.GetRanking("playercpu", 201, &account.GetPlayerInfo(robin.UID)->ranking)->point,
            20);
}

TEST(Arena, ATeamThatIsTooDearSetsOutOnceItIsChanged) {
  Contender player;
  // A real reply serves as the pattern, asked for by somebody else so that the player's own
  // challenge is still to come.
  Json entry = SecondPlayer(player.Server(), "Robin", SecondPlayer::Seasoned)
                   .Ask("EnterPVP", {{"type", "playercpu"}, {"targetUID", "U-CASPAR"}});
  Json map = Json::Parse(entry["mapData"].ToText()).At(0);
  // One below what the team costs: a team of 40 would meet a limit of 39, the narrowest way to be
  // too dear.
  map.Set("teamCostMax", ClientData::instance().GetTeam("playercpu", 0)->GetTotalCost() - 1);
  // Packed as it came, a list written out as text, because the client unpacks it in that form.
  entry.Set("mapData", Json(Json::List{map}).Write());
  player.Server().Misbehave({.path = "EnterPVP", .reply = entry.Write()});
  player.Visit("arena_single");
  player.Use("arena_challenge");
  player.Use("back");
  player.Picture("arena_dear");
  EXPECT_FALSE(player.CanUse("prepare_go"));
  player.Use("prepare_change");
  // The automatic choice has to find a crew within the limit, and the preparation must notice the
  // change on the way back.
  player.Use("team_auto");
  player.Use("auto_ok");
  player.Use("back");
  EXPECT_TRUE(player.CanUse("prepare_go"));
}

TEST(Arena, LeadsToItsStallAndOutlastsALostRankingButNotALostList) {
  Contender player;
  player.Visit("arena_single");
  player.Use("arena_stall");
  EXPECT_TRUE(player.Sees("Two lemons"));
  player.Use("back");

  // The standings can do without one reply: the window stays, and leaving the tab and returning
  // brings the list.
  player.Server().Misbehave({.path = "GetRankingList", .refusal = -1});
  player.Use("arena_ranking");
  player.Use("popup_ok");
  player.Use("For places");
  player.Use("Standings");
  EXPECT_TRUE(player.Sees("Willa Pym"));
  player.Use("back");

  // Without opponents there is no page to show, so this refusal closes the arena. The next visit
  // must find four of them again.
  player.Server().Misbehave({.path = "RefreshPVPInfo", .refusal = -1});
  player.Use("arena_refresh");
  player.Use("popup_ok");
  EXPECT_FALSE(player.Sees("screens_UIPvP"));
  player.Visit("arena_single");
  EXPECT_EQ(player.FindAll("arena_challenge").size(), 4U);
}

TEST(ArenaOfThree, IsForMembersOfGuilds) {
  Contender player;
  player.Visit("arena_single");
  // This account belongs to no guild, so it gets an explanation and stays on the page for single
  // players.
  player.Use("arena_three");
  EXPECT_NE(player.AllText().find("Guilds send the teams"), std::string::npos);
  EXPECT_TRUE(player.Sees("screens_UIPvP"));
}

TEST(ArenaOfThree, ChecksTheTeamCountsNewListsAndIsFought) {
  Contender player(InAGuildWithoutCrews);
  player.Visit("arena_single");
  player.Use("arena_three");
  // With no crews the opponents do not show at once; they come only after the player has gone back
  // and finished the check.
  EXPECT_FALSE(player.Sees("arena_challenge"));
  player.Use("back");
  player.Use("precheck_done");
  player.WaitFor("arena_challenge");
  player.Settle();
  player.Picture("arena_three");
  EXPECT_FALSE(player.Sees("screens_UIPvP"));
  EXPECT_FALSE(player.Sees("arena_defence"));

  const std::vector<int> first = player.Crew("crew");
  // Three steps go once round, from the second bout to the third and back to the first, and only
  // there may the first crew return.
  for (const char* bout : {"Bout 2", "Bout 3", "Bout 1"}) {
    player.Use("arena_next");
    EXPECT_EQ(player.Read("bout"), bout);
    // One side is made a string so that the texts are compared and not the pointers.
    EXPECT_EQ(player.Crew("crew") == first, bout == std::string("Bout 1"));
  }

  const auto gems = [] { return ClientData::instance().GetItem(20022)->amount; };
  const int before = gems();
  // Lists 1 and 2 are free and list 3 costs 10 gems, so 10 is the whole difference afterwards. The
  // free ones have to be confirmed as well.
  for (int list = 1; list <= 3; ++list) {
    EXPECT_EQ(player.Sees("counted/free"), list <= 2);
    player.Use("arena_counted");
    if (list == 3) player.Picture("arena_counted");
    player.Use("purchase_yes");
  }
  EXPECT_EQ(gems(), before - 10);

  player.Use("arena_challenge");
  player.Use("back");
  player.Picture("arena_three_preparation");
  player.SetOut();
  player.FightItOut();
  // Only that there are points is checked; how many is left open.
  EXPECT_NE(player.Read("rank/points/number"), "0");

  player.Use("arena_ranking");
  // Kept before the switch, since the first crew is gone from the page once the second wave shows.
  const std::vector<int> opening = player.Crew("crew1");
  player.Use("waves/2");
  EXPECT_FALSE(player.Sees("crew1"));
  EXPECT_NE(player.Crew("crew2"), opening);
  player.Picture("ranking_three");
  player.Use("back");
  player.Use("arena_guilds");
  player.Picture("ranking_guilds");
  EXPECT_TRUE(player.Sees("The Late Lamps"));
  // Guilds are ranked without the tab of rewards for points.
  EXPECT_FALSE(player.Sees("For points"));
}

TEST(Rankings, ShowStandingsAndRewardsAndBeginOnTheFirstTab) {
  Contender player(WithPoints("playercpu", 1240));
  player.Visit("arena_single");
  player.Use("arena_ranking");
  player.Picture("ranking");
  EXPECT_EQ(player.Read("ranking/view/rows"), "1");
  // Waves are for the arena of three; a single crew has nothing to switch between.
  EXPECT_FALSE(player.Sees("waves/2"));

  player.Use("For places");
  player.Picture("ranking_places");
  EXPECT_TRUE(player.Sees("Place 1") && player.Sees("Places 2 to 3"));
  player.Use("For points");
  player.Picture("ranking_points");
  EXPECT_EQ(player.Read("points/view/rows"), "Steady Hand") << "what is still to come is first";
  // Rewards already received come after those still to be earned, so they have to be scrolled to.
  player.ScrollTo("points/view", "Received");

  player.Use("back");
  player.Use("arena_ranking");
  // The window was closed on the tab for points. Crews are shown in the standings, so seeing one
  // means that it began there again.
  EXPECT_TRUE(player.Sees("crew1"));
  player.Hold("crew1/0");
  player.Settle();
  player.Picture("ranking_card");
}

TEST(Rankings, PlacesArePaidOnceWhenTheSeasonIsOver) {
  Contender player(WithPoints("playercpu", 1240));
  const auto count = [&] {
    long parcels = 0;
    // The callback returns nothing, so the count leaves it through the captured variable.
    player.OnServer([&](Account& account) {
      // Spoken first, because the sender is compared by the English name.
      const Json gifts = account.Spoken(account["giftList"]);
      parcels = std::ranges::count_if(gifts.Items(), [](const Json& gift) {
        return gift["from"] == "The Blades' Yard" && gift["amount"] == 7500;
      });
    });
    return parcels;
  };
  EXPECT_EQ(count(), 0);
  // Moves the server's record of the season, so that the next refresh finds the old one over.
  player.OnServer(
      [](Account& account) { account.Server().Records().Edit("seasons", "playercpu") = 1; });
  player.Refresh();
  // The second refresh is the point of the test: it must not send the parcel again.
  player.Refresh();
  EXPECT_EQ(count(), 1) << "what the fourth place brings";
  player.Visit("arena_single");
  // The 1240 points that made a Fencer do not carry over into the new season.
  EXPECT_EQ(player.Read("screens_UIPvP/rank/name"), "Spectator");
}

TEST(Rankings, TheListsOpenByThemselves) {
  Contender player;
  // Opened straight from the lobby, so the lists cannot lean on an arena page that is open beneath
  // them.
  UIRewardPointList::Open("playercpu", {1, 3});
  player.Settle();
  EXPECT_EQ(player.Read("points/view/rows"), "Holds Coats");
  player.Use("back");
  UIRewardRankList::Open("playercpu");
  player.Settle();
  EXPECT_TRUE(player.Sees("Place 1") && !player.Sees("Holds Coats"));
  player.Use("back");
  UIRankList::Open(ClientData::instance().campaignInfo.Get("worldboss"));
  player.Settle();
  EXPECT_TRUE(player.Sees("Willa Pym"));
}

TEST(Rankings, AChangeOfPlaceHasAWord) {
  // The place now, the place before, and the word. A smaller number is better, so 3 after 5 rises;
  // 0 is no place, so 4 after 0 is new, while losing a place or keeping it gets no word.
  const std::tuple<int, int, std::string> cases[] = {{3, 5, "20_ranking_hint_rising"},
                                                     {5, 3, "20_ranking_hint_declining"},
                                                     {4, 0, "20_ranking_hint_new"},
                                                     {0, 0, ""},
                                                     {4, 4, ""},
                                                     {0, 4, ""}};
  for (const auto& [now, before, word] : cases) {
    EXPECT_EQ(UIRankInfo::ChangeCaption(now, before), word) << now << " after " << before;
  }
}
}  // namespace
