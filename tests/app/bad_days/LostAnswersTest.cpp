// Nobody knows what has become of a request whose answer was lost. So the account is fetched anew,
// and whatever lies open shows it.
#include <gtest/gtest.h>

#include "features/gacha_shop/draw/GachaMode.h"
#include "lobby/LobbyBattle.h"
#include "lobby/LobbyMode.h"
#include "model/ClientData.h"
#include "net/ServerAPI.h"
#include "player/PlayerOnQuests.h"
#include "player/SteppedTime.h"

namespace {

struct Case {
  const char* name;
  // "<" for the back key.
  std::vector<const char*> way;
  const char* request;
  // What can be read, or touched, once the player has read that no answer came; and what no longer.
  const char *shown, *gone;
};
void PrintTo(const Case& test, std::ostream* out) { *out << test.name; }

constexpr auto kToTheDress = {"campaign_the-queue", "<", "help_close", "Night Survey",
                              "quantity_yes"};

void Follow(PlayerInLobby& player, std::vector<const char*> way) {
  for (const std::string_view step : way) {
    step == "<" ? player.PressBack() : player.Tap(step);
    player.Settle();
  }
}

struct LostAnswer : testing::TestWithParam<Case> {};

TEST_P(LostAnswer, ShowsWhatTheServerHasDone) {
  const Case& test = GetParam();
  PlayerInLobby player;
  player.AllowError(player.Server().Address());
  player.Server().Misbehave({.path = test.request, .cut = true});
  Follow(player, test.way);
  if (player.Sees("popup_ok")) player.Tap("popup_ok");
  player.Settle();
  player.Picture(std::string("lost-answer-") + test.name);
  EXPECT_TRUE(player.Sees(test.shown)) << player.AllText();
  EXPECT_FALSE(player.Sees(test.gone));
}

INSTANTIATE_TEST_SUITE_P(
    Screens, LostAnswer,
    testing::Values(Case{"RoomInTheBag",
                         {"lobby_gear", "bag_store", "store_room", "increase_yes"},
                         "UseItem",
                         "350 → ",
                         "340 → "},
                    Case{"ARound",
                         {"lobby_round", "dropdown", "Evening Market", "round_start", "popup_yes"},
                         "StartExpedition",
                         "The crew is on its round",
                         "Nobody goes this way"},
                    Case{"ASoldPiece",
                         {"lobby_gear", "gear_more", "piece_sell"},
                         "DoAction",
                         "gear_more",
                         "piece_sell"},
                    Case{"ADressOnACampaignsPage", kToTheDress, "BuyGoods", "Sold out", "popup_ok"},
                    Case{"TheBonusOfACampaign",
                         {"lobby_campaign", "popup_ok", "lobby_campaign"},
                         "GetCampaignInfo",
                         "120% more",
                         "popup_ok"}),
    [](const auto& test) { return test.param.name; });

// The purse asks by itself now and then, and what it asks for brings along whatever is in doubt.
TEST(LostAnswer, ShowsWhatTheServerHasDoneBeforeASlowerRefreshComes) {
  const SteppedTime time(DateTime(2024, 9, 4, 18), SteppedTime::Blank);
  PlayerInLobby player;
  SteppedTime::server = &player.Server();
  player.AllowError(player.Server().Address());
  player.Server().Misbehave({.path = "BuyGoods", .cut = true});
  Follow(player, kToTheDress);
  player.Server().Misbehave({.path = "GetUserData", .lag = 20});
  ServerAPI::GetUserData({"UserData"}, {.needRetryWhenFailed = true});
  player.Wait(0.5f);
  player.Tap("popup_ok");
  player.Settle();
  EXPECT_TRUE(player.Sees("Sold out")) << player.AllText();
}

constexpr int kGem = 20022;
constexpr char kWayToTheTitle[] = "Your account could not be loaded";

// Whoever entered the hall by themselves would miss what they have drawn.
TEST(LostAnswer, OfADrawLeavesThePlayerAtTheWayToTheTitle) {
  PlayerInLobby player;
  player.AllowError(player.Server().Address());
  Follow(player, {"lobby_draw"});
  player.Server().Misbehave({.path = "Gacha", .cut = true});
  player.Server().Misbehave({.path = "GetUserData", .times = -1, .cut = true});
  Follow(player, {"gacha_one", "popup_yes", "popup_ok"});
  player.WaitFor(kWayToTheTitle);
  player.Wait(4);
  EXPECT_TRUE(player.Sees(kWayToTheTitle));
  EXPECT_TRUE(GachaMode::IsOpen());
}

// The line is away for a while, but the battle needs none.
TEST(LostAnswer, IsMadeUpForInTheHallAfterABattle) {
  PlayerOnQuests player;
  player.AllowError(player.Server().Address());
  LobbyMode::instance->Battle().EnterBattleInit({.areaID = PlayerOnQuests::kQuay, .questID = 1});
  player.WaitForBattle();
  player.OnServer([](Account& account) {
    account.Give(Json::Object({{"id", kGem}, {"amount", 7}}));
  });
  const int before = ClientData::instance().GetAmount(kGem);
  player.Server().Misbehave({.path = "GetUserData", .times = -1, .cut = true});
  bool hasGoneOn = false;
  ServerAPI::GetUserData({"Item"}, {.needRetryWhenFailed = true}, [&] { hasGoneOn = true; });
  player.WaitUntil([&] { return hasGoneOn; }, "the last try");
  player.Wait(0.5f);
  EXPECT_FALSE(player.Sees("popup_ok"));
  EXPECT_EQ(ClientData::instance().GetAmount(kGem), before);
  player.Server().Behave();
  player.Win();
  EXPECT_GE(ClientData::instance().GetAmount(kGem), before + 7);
}

}  // namespace
