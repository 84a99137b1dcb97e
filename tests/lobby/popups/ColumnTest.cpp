// The carousel, the campaigns and the benefits of the lobby, and its sparks.
#include <gtest/gtest.h>

#include "engine/widgets/Camera.h"
#include "features/events/campaigns/LobbyCampaignUI.h"
#include "lobby/LobbyMode.h"
#include "lobby/SpiritGatherEffectIdleGame.h"
#include "lobby/banners/UIBanner.h"
#include "lobby/banners/UIBannerPanel.h"
#include "lobby/benefits/BenefitRules.h"
#include "model/ClientData.h"
#include "model/features/CampaignInfo.h"
#include "player/PlayerInLobby.h"
#include "ui/framework/Ports.h"

namespace {

// Looked up anew at each call and taken to exist, so it needs a lobby that is already running.
UIBannerPanel& Carousel() {
  return *LobbyMode::instance->GetObject().GetInChildren<UIBannerPanel>();
}

TEST(Carousel, GoesToAndFroAndGoesOnFromWhereItWasDragged) {
  PlayerInLobby player;
  player.Picture("lobby-column");
  std::vector<int> shown;
  for (int move = 0; move < 4; ++move) {
    // Remembered before the wait, so that the wait ends on a change whichever way the carousel
    // moves.
    const int before = Carousel().activeIndex;
    player.WaitUntil([&] { return Carousel().activeIndex != before; }, "next banner");
    player.Wait(1.1f);
    // Reads the banner that the player finds, not the panel's own index, so both have to agree.
    shown.push_back(player.Find("lobby_banner")->Get<UIBanner>()->GetIndex());
  }
  // Three banners, starting on 0: at the last one the carousel turns back through 1 and does not
  // jump to the start.
  EXPECT_EQ(shown, (std::vector{1, 2, 1, 0}));

  const Vec2 middle = LobbyMode::instance->GetComponent<Camera>()->WorldToScreen(
      Carousel().GetObject().WorldPosition());
  // From 150 right of the middle to 150 left of it, which pulls the next banner in: from 0 to 1.
  player.Drag(middle + Vec2{150, 0}, middle - Vec2{150, 0}, 0.6f);
  player.Wait(2);
  EXPECT_EQ(Carousel().activeIndex, 1);
  player.Picture("lobby-column-dragged");
  player.Tap("lobby_banner");
  player.WaitFor("web_back");
  player.Tap("web_back");

  // Brings the carousel back to the first banner. That one leads to the campaigns, while the
  // second led to a web page.
  Carousel().ForceOpen();
  player.Settle();
  EXPECT_EQ(Carousel().activeIndex, 0);
  player.Tap("lobby_banner");
  player.WaitFor("campaign_row");
}

TEST(Campaigns, NeverStandInTheHallWithoutWords) {
  PlayerInLobby player;
  player.WaitFor("A lamp for each evening.");
  // While a campaign has a message, the message stands there in place of the name.
  EXPECT_FALSE(player.Sees("Lantern Week"));
  for (const auto& [key, campaign] : ClientData::instance().campaignInfo) {
    campaign->lobby_message.clear();
  }
  // The texts were changed behind the button's back, so it has to be told to read them again.
  player.Find("strip/main")->Get<CampaignButton>()->RefreshUI();
  EXPECT_TRUE(player.Sees("Lantern Week"));
}

TEST(CampaignList, ShowsTheChosenOneAndBeginsOnTheFirstEachTime) {
  PlayerInLobby player;
  player.Tap("lobby_room");
  player.Tap("room_campaigns");
  player.Settle();
  // Read from the screen and not written here, so the order of the campaigns may change.
  const std::string first = player.Read("detail/title");
  player.Tap("Thursday on the Quay");
  player.Settle();
  EXPECT_EQ(player.Read("detail/title"), "Thursday on the Quay");
  EXPECT_TRUE(player.Read("detail/content").starts_with("Kaia has brought up"));
  player.Picture("campaign-list");
  player.Tap("campaign_go");
  player.Tap("web_back");

  // Closes the list while another campaign is chosen; opened again, it must not remember that
  // choice.
  player.PressBack();
  player.Tap("room_campaigns");
  player.Settle();
  EXPECT_EQ(player.Read("detail/title"), first);
}

TEST(Benefits, ANewcomersLeadFromTheLobbyToTheirDetails) {
  PlayerInLobby player(PlayerInLobby::Newcomer);
  player.Tap("lobby_benefits");
  player.Settle();
  EXPECT_EQ(player.FindAll("benefit_row").size(), 3u);
  player.Picture("benefits");
  player.Tap("Comes with: Visitor's Pass");
  player.Settle();
  EXPECT_EQ(player.Read("window/source"), "Comes with: Visitor's Pass");
  player.Picture("benefit");
  // Once for the details and once for the list below them.
  player.PressBack();
  player.PressBack();
  player.Settle();
  EXPECT_FALSE(player.Sees("benefit_row"));
}

TEST(Benefits, AreFilteredAndLeadToTheFirstQuestOfTheirArea) {
  // Checks the filter on a list made for it, and then where a benefit leads. The rows differ in
  // one respect at a time: 4 is held back by its displayRule, 5 has run out, and 6 has run out too
  // but is shown because of its displayRule.
  PlayerInLobby player;
  Benefit::List all;
  ASSERT_TRUE(ReadJson(R"([
    {"id": 1, "condition": "times", "paramType": "battle", "param1": 90001, "param2": 20},
    {"id": 2, "condition": "times", "paramType": "battle", "paramArray1": [4, 5], "param2": -1},
    {"id": 3, "condition": "cost", "paramType": "battle", "param1": -1, "param2": -1},
    {"id": 4, "condition": "free", "paramType": "shop", "displayRule": 2},
    {"id": 5, "condition": "free", "paramType": "shop", "dateEnd": "2020-01-01T00:00:00.000Z"},
    {"id": 6, "condition": "free", "paramType": "shop", "dateEnd": "2020-01-01T00:00:00.000Z",
     "displayRule": 1}])",
                       all));
  using Amount = BenefitFilter::Amount;
  // In a benefit, -1 matches any value asked for. With param1 = 5, row 1 fails on 90001, row 2 has
  // 5 in its array and row 3 takes anything, which gives 2 and 3. In the last case row 1 fits by
  // its area but has 20 where 21 is asked. With OneOfEachCondition the first row of each condition
  // stays: 1 for times, 3 for cost and 6 for free.
  const struct {
    BenefitFilter filter;
    Amount amount;
    std::vector<int> ids;
  } cases[] = {
      {{}, Amount::All, {1, 2, 3, 6}},
      {{}, Amount::OneOfEachCondition, {1, 3, 6}},
      {{.paramType = "battle"}, Amount::All, {1, 2, 3}},
      {{.paramType = "battle", .param1 = 5}, Amount::OneOfEachCondition, {2, 3}},
      {{.paramType = "battle", .paramArray1 = {90001, 9}}, Amount::All, {1, 3}},
      {{.paramType = "battle", .paramArray1 = {90001, 4}, .param2 = 21}, Amount::All, {2, 3}},
  };
  for (const auto& [filter, amount, ids] : cases) {
    std::vector<int> picked;
    for (const auto& benefit : filter.Pick(all, amount)) picked.push_back(benefit->id);
    EXPECT_EQ(picked, ids);
  }

  const auto way = SpeedAccessOf(*all[0]);
  EXPECT_EQ(way->param1, 90001);
  // Not the param2 of the benefit, which is 20, but a quest looked up for the area 90001.
  EXPECT_EQ(way->param2, 14);
  // Row 4 is never picked above, yet it still has a way to the shop, for the way does not ask
  // whether a benefit is shown.
  EXPECT_EQ(SpeedAccessOf(*all[3])->type, CommandType::SHOP);
}

TEST(Hall, ItsBonusesAreListedAndLeadToWhereTheyApply) {
  PlayerInLobby player;
  // Each name serves both as the button to tap and as the name of the picture.
  for (const char* step : {"lobby_benefits", "benefit_row"}) {
    player.Tap(step);
    player.Settle();
    player.Picture(step);
  }
  player.Tap("benefit_go");
  player.Settle();
  EXPECT_TRUE(player.Sees("quests_sweepArea"));
}

TEST(Hall, ItsSparksFlyToThePurse) {
  PlayerInLobby player;
  UIPorts::Current().playGatherEffect();
  // Long enough for the sparks to be on their way when the picture is taken.
  player.Wait(0.9f);
  player.Picture("lobby-gather");
  player.WaitFor("flash", 3);
  const Object& purse = *SpiritGatherEffectIdleGame::ins->targetPoint;
  // The flash marks the end of the flight, so it has to lie less than one unit from the target.
  EXPECT_LT((player.Find("flash")->WorldPosition() - purse.WorldPosition()).Length(), 1);
}

}  // namespace
