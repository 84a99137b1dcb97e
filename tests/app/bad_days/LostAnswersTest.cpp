// Nobody knows what has become of a request whose answer was lost. So the account is fetched anew,
// and whatever lies open shows it.
#include <gtest/gtest.h>

#include "net/ServerAPI.h"
#include "player/PlayerInLobby.h"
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

}  // namespace
