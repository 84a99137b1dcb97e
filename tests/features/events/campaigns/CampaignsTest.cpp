// Campaigns, from the hall's strip to their battles and back.
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/values/Clock.h"
#include "features/events/campaigns/CampaignRules.h"
#include "features/events/campaigns/UIPreCheckCampaignEnter.h"
#include "lobby/AfterRefresh.h"
#include "lobby/LobbyMode.h"
#include "lobby/commands/CommandManager.h"
#include "localserver/ServerTime.h"
#include "masterdata/quests/BattleMapData.h"
#include "model/account/Benefit.h"
#include "model/battle/Team.h"
#include "net/ServerUtil.h"
#include "player/PlayerOnQuests.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/framework/animated/RefreshButton.h"

namespace {
// The first is an area of quests, the other two are items whose amounts the tests compare.
constexpr int kLanterns = 92001, kWickEnd = 20025, kOldNewspaper = 20058;

// Has read the help pages, and needs no lesson in battle.
struct Visitor : PlayerOnQuests {
  explicit Visitor(const Change& change = {})
      : PlayerOnQuests([&](Account& account) {
          for (const char* help :
               {"lantern-week", "button-night", "the-queue", "the-big-wash", "the-wall-walks"}) {
            // A campaign whose flag is missing opens its help page over its own screen, and the
            // buttons beneath could not be used.
            account["flags"].Add(std::string("help_") + help);
          }
          account["flags"].Add(ProjectConfig::TUTORIAL_BATTLE_GUILD_SKILL);
          // Runs last, so that a test's own change has the final word over the flags set above. It
          // is empty by default and must be checked before the call.
          if (change) change(account);
        }) {}
  void Walk(std::initializer_list<std::string_view> buttons) {
    for (const std::string_view button : buttons) Use(button);
  }
};

// Opens a campaign's screen by command instead of by a button, so that a test can name a key for
// which no campaign exists.
void OpenCampaign(const std::string& screen, const std::string& key, int questID) {
  CommandData command(CommandType::CAMPAIGN_UI, -1, questID);
  command.strParam1 = "campaigns";
  command.strParam2 = screen;
  command.strParam3 = key;
  CommandManager::Execute(command);
}

TEST(Strip, ListsRunningCampaignsFirstAndLeadsToTheirPages) {
  Visitor player;
  player.Picture("campaigns_strip");
  EXPECT_EQ(player.Read("strip/main/name"), "Lantern Week");
  player.Walk({"campaign_thursday-market", "web_back", "campaign_casino"});
  EXPECT_EQ(MusicManager::current(), "casino");
  player.Picture("campaigns_casino");
  player.PressBack();
  player.Settle();

  // A reference to the client's own list: replacing its contents changes what the lobby shows, not
  // just a copy.
  auto& campaigns = ClientData::instance().campaignInfo;
  campaigns = {};
  const auto add = [&](const char* key, int order, int begin, int end, int viewEnd) {
    // Counts in whole days from the server's present time, so the cases below hold on whatever day
    // the test runs.
    const auto day = [](int days) { return ServerDate(ServerTime() + days * kDay); };
    // The list owns the new campaign; the reference only serves to fill it in.
    auto& campaign = *(campaigns[key] = std::make_shared<CampaignInfo>());
    campaign.entranceOrder = order;
    campaign.dateBegin = day(begin);
    campaign.dateEnd = day(end);
    campaign.viewDateEnd = day(viewEnd);
  };
  add("over", 9, -9, -2, 2);
  add("low", 3, -2, 2, 2);
  add("unlisted", 0, -2, 2, 2);
  add("coming", 8, 2, 4, 4);
  add("gone", 7, -9, -4, -2);
  add("high", 5, -2, 2, 2);
  // "over" has the highest order, 9, but comes last because it has ended and can merely still be
  // viewed. "unlisted" drops out for its order of 0, "coming" because it begins in two days, and
  // "gone" because its viewing time has passed too.
  EXPECT_EQ(CampaignRules::Listed(campaigns, ServerUtil::serverTime()),
            (std::vector<std::string>{"high", "low", "over"}));
  campaigns = {};
  // The strip does not follow the list by itself here; it has to be told to build its buttons
  // again.
  LobbyMode::instance->Refresh().RefreshCampaigns();
  EXPECT_FALSE(player.Sees("lobby_campaign"));
}

TEST(Strip, LeadsToTheTasksOfAHeldPassAndToTheGroups) {
  Visitor player;
  EXPECT_FALSE(player.Sees("lobby_pass"));
  player.OnServer(
      [](Account& account) { account.Give(Json::Object({{"id", 40002}, {"amount", 600}})); });
  // The pass was given on the server alone. The client must fetch the account first, and only then
  // can the strip be rebuilt with the new button.
  player.Refresh();
  LobbyMode::instance->Refresh().RefreshCampaigns();
  player.Settle();
  player.Picture("campaigns_stripWithPass");
  player.Use("lobby_pass");
  EXPECT_TRUE(player.Sees("Lamp 1"));
  player.PressBack();
  player.Settle();
  player.Use("lobby_taskGroups");
  EXPECT_TRUE(player.Sees("screens_UITaskGroup"));
}

TEST(Hub, OpensItsWaysAboveItselfAndIsStillThereAfterThem) {
  Visitor player;
  player.Use("lobby_campaign");
  const ClientData& account = ClientData::instance();
  // The list holds pointers; a projection onto a member works through them as it does on objects.
  const auto bonus = std::ranges::find(account.benefit, 101, &Benefit::id);
  ASSERT_NE(bonus, account.benefit.end());
  EXPECT_EQ((*bonus)->dateEnd, account.campaignInfo.Get("lantern-week")->dateEnd);

  // Kept for its address alone: finding the same pointer on top again proves that the hub was
  // kept, not closed and opened anew.
  const UIViewFlow* screen = UIViewFlow::GetTop();
  for (const std::string way : {"tasks", "groups", "shop"}) {
    player.Use("campaign_" + way);
    EXPECT_NE(UIViewFlow::GetTop(), screen) << way;
    // The page reached may bring up help of its own, which would take the back button meant for
    // the page.
    if (player.Sees("help_close")) player.Use("help_close");
    player.Picture("campaigns_way_" + way);
    player.PressBack();
    player.Settle();
    EXPECT_EQ(UIViewFlow::GetTop(), screen) << way;
    // A page may play its own music, so the hub has to put its own back when it is uncovered.
    EXPECT_EQ(MusicManager::current(), "force") << way;
  }
  player.Walk({"campaign_tasks", "Go there"});
  EXPECT_TRUE(player.Sees("Lamps One to Five"));
}

TEST(Hub, ShowsThePlayersRankAndWhatItBrings) {
  // A quest can be swept only once it has been won, so one victory is entered beforehand. It
  // brings no points, which is why the rank still reads "?" below.
  Visitor player([](Account& account) { account.WinQuests(kLanterns, 1); });
  player.Use("lobby_campaign");
  EXPECT_EQ(player.Read("front/rank/place/number"), "?");
  player.Walk({"campaign_setOut", "Lamps One to Five", "team_done", "prepare_sweep", "popup_yes"});
  player.CloseResult();
  // After a sweep the quest is entered again by itself. Without waiting for that second request
  // the next button would be sought too early.
  player.WaitUntil([&] { return player.TimesAsked("EnterPVE") == 2; }, "the new entry");
  player.Settle();
  player.Use("team_done");
  // One step back leaves the preparation, the other the list of quests, and the hub lies beneath
  // both.
  for (int layer = 0; layer < 2; ++layer) {
    player.PressBack();
    player.Settle();
  }
  player.Picture("campaigns_ranked");
  EXPECT_EQ(player.Read("front/rank/points/number"), "30");
  player.Use("campaign_ranking");
  player.Picture("campaigns_rankRewards");
  EXPECT_TRUE(player.Sees("Caspar Dray"));
  player.PressBack();
  player.Settle();
  EXPECT_TRUE(player.CanUse("campaign_setOut"));
}

// Each gauge of action points asks when a point is due, or when its frames run ahead of the clock.
// A test's frames do, unless the clock is tied to them.
TEST(Hub, LeavesTheServerAloneWhileNothingHappens) {
  // Leaves 5 points, so that the gauge is not full and has a next point to wait for.
  Visitor player([](Account& account) { account.SpendPoints("ap", account.Points("ap") - 5); });
  player.Use("campaign_casino");
  DateTime now = Clock::UtcNow();
  const auto idle = [&](int tenths) {
    for (int i = 0; i < tenths; ++i) {
      // Moves the clock by the same tenth of a second that the frames are about to take, so
      // neither runs ahead of the other.
      Clock::Fix(now = now + TimeSpan::FromSeconds(0.1), Clock::Offset(now));
      player.Wait(0.1f);
    }
    return player.TimesAsked("GetUserData");
  };
  // The first four seconds may still bring requests from opening the page; the twenty after them
  // must bring none.
  const int asked = idle(40);
  EXPECT_EQ(idle(200), asked);
  // The clock is shared by all tests of the process, so it must not stay fixed beyond this one.
  Clock::Use({});
}

TEST(Hub, LeadsToItsDraw) {
  Visitor player;
  player.Walk({"lobby_campaign", "campaign_draw"});
  player.WaitFor("gacha_back");
  player.Use("gacha_back");
  // The draw lies outside the lobby, so the way back has to be waited for before the test ends.
  player.WaitUntil(LobbyMode::IsInLobby, "lobby");
  player.Settle();
}

TEST(Hub, ExplainsItselfAndLeadsThroughABattleBackToItsQuests) {
  // Not a Visitor: without the flags the help page comes up by itself on the first visit, and
  // closing it is part of the test.
  PlayerOnQuests player;
  player.Use("lobby_campaign");
  player.Use("help_close");
  EXPECT_EQ(player.Read("cards"), "+50%");
  player.Picture("campaigns_hub");
  player.Use("campaign_intro");
  player.Picture("campaigns_intro");
  player.Use("help_close");
  player.Use("campaign_setOut");
  player.AllowFlaw("icon/lock");
  player.Picture("campaigns_list");
  player.Use("Lamps One to Five");
  EXPECT_EQ(player.Server().Told("EnterPVE")["id"], 101);
  player.Picture("campaigns_team");
  player.Use("team_done");
  player.Picture("campaigns_preparation");
  player.Tap("prepare_go");
  player.Win();
  // This quest follows the one just won, so its name shows that the battle led back to the list
  // and that the list moved on.
  player.WaitFor("The Draughty Corner");
  EXPECT_EQ(player.Server().Told("EnterBattle")["type"], "lantern-week");
  EXPECT_EQ(MusicManager::current(), "force");
  EXPECT_GE(ClientData::instance().GetItemAmount(kWickEnd), 4);

  // The hub lies beneath the list again although the battle replaced the lobby in between.
  player.PressBack();
  player.Settle();
  EXPECT_TRUE(player.Sees("campaign_setOut"));
  player.Use("campaign_setOut");
  player.Use("home");
  player.Use("lobby_campaign");
  EXPECT_TRUE(player.Sees("campaign_setOut")) << "it begins on the front page again";
}

TEST(Hub, EachSaysWhatItIsAndWhatToDo) {
  for (const std::string campaign : {"casino", "the-queue", "the-big-wash", "worldboss"}) {
    // A new player for each campaign, so that no page, story or music of the one before is left
    // over.
    Visitor player;
    player.Use("campaign_" + campaign);
    if (campaign == "worldboss") player.SkipStory();
    // Its chart lies above its page.
    if (campaign == "the-queue") player.PressBack();
    player.Settle();
    player.Picture("campaigns_page_" + campaign);
    // Two different buttons, yet both lead to a page with the same text field and the same button
    // to close it.
    for (const char* page : {"help", "campaign_intro"}) {
      player.Use(page);
      player.Picture("campaigns_" + std::string(page) + "_" + campaign);
      EXPECT_NE(player.Read("view/text"), "") << campaign;
      player.Use("help_close");
    }
  }
}

TEST(Hub, SweepsAndRepeatsItsQuests) {
  Visitor player([](Account& account) { account.WinQuests(kLanterns, 1); });
  player.Walk({"lobby_campaign", "campaign_setOut", "Lamps One to Five", "team_done"});
  player.Use("prepare_sweep");
  // The victory was written straight into the account, without a score. The sweep that follows
  // earns 30, and the second question has to name them.
  EXPECT_TRUE(player.Sees("Sweep this quest? Your best so far is 0 points."));
  player.Use("popup_yes");
  player.CloseResult();
  player.WaitUntil([&] { return player.TimesAsked("EnterPVE") == 2; }, "the new entry");
  player.Settle();
  player.Walk({"team_done", "prepare_sweep"});
  EXPECT_TRUE(player.Sees("Sweep this quest? Your best so far is 30 points."));
  player.Use("popup_no");
  // Refusing the sweep leaves the preparation open; this goes back to the list for the next quest.
  player.PressBack();
  player.Settle();

  // One step more makes it a series of two battles.
  player.Walk({"The Draughty Corner", "team_done", "stepper_more"});
  player.Tap("prepare_series");
  player.WinAndStay();
  // Nothing is tapped between the battles: the second request has to come from the series itself,
  // which needs the longer limit.
  player.WaitUntil([&] { return player.TimesAsked("EnterBattle") == 2; }, "second battle", 60);
  player.Win();
  player.WaitFor("Holding the Ladder");
}

TEST(Hub, IsReadyForAnotherTryAfterAnEntryThatFails) {
  Visitor player([](Account& account) { account.WinQuests(kLanterns, 1); });
  player.Walk({"lobby_campaign", "campaign_setOut"});
  // Spoils one answer only; the same request succeeds further down without anything being reset.
  player.Server().Misbehave({.path = "EnterPVE", .refusal = -1});
  player.Use("Lamps One to Five");
  EXPECT_TRUE(player.Sees("The team could not set out.\nNot today."));
  player.Use("popup_ok");

  // This answer claims success, but its map data breaks off in the middle, so the fault shows only
  // when the data is parsed.
  player.Server().Misbehave(
      {.path = "EnterPVE", .reply = R"({"errorCode": 0, "areaID": 92001, "mapData": "[{"})"});
  player.Use("Lamps One to Five");
  EXPECT_TRUE(player.Sees("Invalid server quest data."));
  // The broken answer must not have wiped out the map data already held, or the list would have
  // nothing to offer for another try.
  EXPECT_TRUE(BattleMapData::GetInstance().GetDataInfo(kLanterns, 0));
  player.Use("popup_ok");

  player.Walk({"Lamps One to Five", "team_done"});
  player.Server().Misbehave({.path = "MopUpBattle", .refusal = -1});
  player.Walk({"prepare_sweep", "popup_yes", "popup_ok"});
  player.Server().Misbehave({.path = "EnterBattle", .refusal = -1});
  player.Walk({"prepare_go", "popup_ok"});
  // Tapped once more after the refusal: the button must have come back to life, and this time the
  // battle begins.
  player.Tap("prepare_go");
  player.WaitForBattle();
}

TEST(Hub, ClosesWithItsScreenWhenThereIsNoCampaign) {
  Visitor player;
  // No campaign has this key, so the screen says so, and confirming the message must close the
  // screen as well.
  OpenCampaign("Queue", "last-year", 0);
  player.Settle();
  player.Use("popup_ok");
  EXPECT_EQ(UIViewFlow::GetTop(), nullptr);

  // A success that carries no campaigns at all. Here the screen has to go without a message to
  // confirm.
  player.Server().Misbehave({.path = "GetCampaignInfo", .reply = R"({"errorCode": 0})"});
  OpenCampaign("LanternWeek", "last-year", 0);
  player.Settle();
  EXPECT_EQ(UIViewFlow::GetTop(), nullptr);
  // The empty answer must not have spoiled the lobby: the real campaign still opens from its
  // button.
  player.Use("lobby_campaign");
  EXPECT_TRUE(player.Sees("campaign_setOut"));
}

TEST(Hub, LiesAboveTheListThatOpenedIt) {
  Visitor player;
  // Reaches the hub through the room's list instead of the hall's strip, so that more screens lie
  // beneath it.
  player.Walk({"lobby_room", "room_campaigns", "Lantern Week", "campaign_go"});
  player.Picture("campaigns_hubFromTheRoom");
  player.Use("campaign_setOut");
  player.AllowFlaw("icon/lock");
  player.Picture("campaigns_listFromTheRoom");
}

TEST(Chart, OpensByItselfAndMovesOnAfterABattle) {
  Visitor player;
  player.Use("campaign_the-queue");
  player.Picture("campaigns_chart");
  player.Use("node_92002_0");
  player.Tap("prepare_go");
  player.Win();
  // The second node appears only after the first quest is won, and the chart shows it without
  // being opened again.
  player.WaitFor("node_92002_1");
  EXPECT_EQ(MusicManager::current(), "map");
  // Closing the chart uncovers the campaign's page, which holds the stall.
  player.PressBack();
  player.Settle();
  player.Picture("campaigns_stall");
  player.Walk({"stall/1", "quantity_yes", "reward_ok"});
  EXPECT_EQ(ClientData::instance().GetItemAmount(kOldNewspaper), 0) << "the quest's three";
  player.Use("campaign_setOut");
  EXPECT_TRUE(player.Sees("node_92002_1"));
}

TEST(Hub, LeadsToAnAreaOfTheTown) {
  Visitor player;
  player.Use("campaign_the-big-wash");
  player.Picture("campaigns_wash");
  player.Use("campaign_extra");
  EXPECT_TRUE(player.Sees("Washing Day"));
}

TEST(Boss, TellsItsStoryOnceAndKeepsItsWounds) {
  Visitor player;
  // A slow machine must not outlast the pause between two looks.
  const DateTime now = Clock::UtcNow();
  Clock::Fix(now, Clock::Offset(now));
  player.Tap("campaign_worldboss");
  player.SkipStory();
  player.Wait(2);
  player.Settle();
  EXPECT_EQ(player.Read("of/now"), "2,000,000");
  player.Picture("campaigns_boss");

  const int fetches = player.TimesAsked("GetCampaignInfo");
  player.Use("refresh");
  EXPECT_TRUE(player.Sees("Somebody has only just been to look."));
  player.Use("popup_ok");
  // The clock stands still, so the time of the last look is moved back a minute instead. Nothing
  // else would end the pause.
  player.Find("refresh")->Get<RefreshButton>()->lastRefreshTicks -= TimeSpan::kPerMinute;
  player.Use("refresh");
  // One more, not two: the look that was turned away above must not have reached the server.
  EXPECT_EQ(player.TimesAsked("GetCampaignInfo"), fetches + 1);
  // The battle needs a clock that runs.
  Clock::Use({});

  const int gems = ClientData::instance().GetItemAmount(20022);
  player.Wait(0.5f);
  player.Walk({"campaign_setOut", "team_done"});
  player.Picture("campaigns_bossPreparation");
  player.Tap("prepare_go");
  player.WaitForBattle();
  // Gives the team time to wound the boss before the battle is ended.
  player.Wait(15);
  player.Win();
  player.WaitFor("of/now");
  player.Wait(1);
  EXPECT_FALSE(player.Sees("story_skip"));
  EXPECT_LT(std::stoi(player.Read("of/now")), 2000000);
  EXPECT_EQ(player.Read("points/number"), "4");
  EXPECT_EQ(ClientData::instance().GetItemAmount(20022), gems + 50) << "for the first fight";
}

TEST(Boss, RewardsTheLastBlowAndIsNoBoutOfTheArena) {
  constexpr int kLastBlow = 20009, kFriendlyBout = 70007;
  Visitor player([](Account& account) {
    account.WinQuests(6, 1);
    // The boss has 2,000,000 in all, so this leaves exactly 1 and any hit is the last blow.
    account["_bossDamage"].Set("worldboss", 1999999);
  });
  player.Use("campaign_worldboss");
  player.Wait(2);
  EXPECT_EQ(player.Read("of/now"), "1");
  const int before = ClientData::instance().GetItemAmount(kLastBlow);
  player.Walk({"campaign_setOut", "team_done"});
  player.Tap("prepare_go");
  player.WaitForBattle();
  player.Wait(15);
  player.Win();
  player.WaitFor("of/now");
  player.Wait(2);
  player.Picture("campaigns_bossRanked");
  EXPECT_EQ(ClientData::instance().GetItemAmount(kLastBlow), before + 1);
  // The fight must not count towards this task, so not even an empty record of progress may exist
  // for it.
  EXPECT_FALSE(ClientData::instance().GetTaskProgress(kFriendlyBout));
}

struct TeamCheck : Visitor {
  using Visitor::Visitor;
  void Open() {
    LobbyMode::instance->Screens()
        .OpenUIByConfig<UIPreCheckCampaignEnter>("20_precheck_entrance", false)
        ->Setup(arena, [this] { ++closings; });
    Settle();
  }
  static void Keep(Account& account, size_t heroines) {
    // Drops the cards from 15000 up and, of the others, all after the first few. With heroines at
    // 2, the first two lower the count to 0 and stay, and the third finds 0 and goes. The count is
    // captured by reference because the algorithm may copy the predicate, and the copies must
    // share it.
    std::erase_if(EntriesOf(account["card"]), [&](const Json& card) {
      return card["id"].ToInt() >= 15000 || heroines == 0 || (--heroines, false);
    });
    // Without saved teams the check has to deal one by itself.
    account["team"] = Json::Array();
  }

  // Looked up after the base class is built, when the player is in the lobby and the client has
  // its campaigns.
  std::shared_ptr<CampaignInfo> arena = ClientData::instance().campaignInfo.Get("player3v3");
  int closings = 0;
};

TEST(TeamCheck, DealsAFirstTeamRefusesAnEmptyBattleAndSendsOnClosing) {
  TeamCheck player([](Account& account) { TeamCheck::Keep(account, 4); });
  EXPECT_FALSE(UIPreCheckCampaignEnter::IsValidTeamData(player.arena.get()));
  player.Open();
  // Asks for the team anew at each call, so that the later comparison sees the present state and
  // not the first one.
  const auto members = [] { return ClientData::instance().GetTeam("player3v3", 0)->member; };
  const auto dealt = members();
  std::string places;
  for (const std::string& member : dealt) places += member.empty() ? '-' : 'x';
  // Twelve places, four to each of three battles. The four heroines are dealt one to each battle
  // first, and the fourth goes to the first battle again.
  EXPECT_EQ(places, "xx--x---x---");

  // The only member of the second battle, the fifth place in the string above; without her that
  // battle would be empty.
  player.Walk({"Second", "team_member0"});
  player.Tap("picker_remove");
  player.WaitFor("That would leave a bout with nobody in it.");
  EXPECT_EQ(members(), dealt);
  player.Settle();
  player.Use("team_done");
  player.Picture("campaigns_teamCheck");
  // The dealt team exists on the client alone until the check is closed.
  EXPECT_EQ(player.TimesAsked("UpdateTeam"), 0);
  player.Use("precheck_done");
  EXPECT_EQ(player.Server().Told("UpdateTeam")["team"]["member"].Size(), 12u);
  EXPECT_EQ(player.closings, 1);

  player.Open();
  // The second opening has to find the team already dealt and not add another of the same type.
  EXPECT_EQ(std::ranges::count(ClientData::instance().myTeams, "player3v3", &Team::type), 1);
}

TEST(TeamCheck, LetsGoWhoHasTooFewForThreeBattles) {
  TeamCheck player([](Account& account) { TeamCheck::Keep(account, 2); });
  player.Open();
  player.Walk({"team_done", "precheck_done"});
  EXPECT_EQ(player.closings, 1);
  // Two heroines cannot fill three battles, so the team is not fit to be sent, but the player must
  // still be able to leave.
  EXPECT_EQ(player.TimesAsked("UpdateTeam"), 0);
}
}  // namespace
