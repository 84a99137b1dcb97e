// The lobby's own buttons, from the player's side.
#include <gtest/gtest.h>

#include "core/settings/ConfigStringData.h"
#include "engine/files/Files.h"
#include "engine/values/Json.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "player/PlayerInLobby.h"
#include "player/Road.h"

namespace {

TEST(LobbyButtons, APlayerBuysActionPoints) {
  PlayerInLobby player(PlayerInLobby::Newcomer);
  const int gems = ClientData::instance().GetGemAmount(ItemData::Currency::GEM);
  const int points = ClientData::instance().myProfile->GetActionPoint();
  player.Tap("lobby_ap");
  player.Settle();
  player.Picture("lobby-buys-points");

  // A refusal leaves the dialog open for another try.
  player.ExpectError("RecoverPoint: 500");
  player.Server().Misbehave({.path = "RecoverPoint", .times = -1, .status = 500});
  player.Tap("purchase_yes");
  player.WaitFor("popup_ok", 60);
  player.Tap("popup_ok");
  player.Server().Behave();
  player.Tap("purchase_yes");
  player.WaitUntil([&] { return !player.Sees("purchase_yes"); }, "end of the purchase");
  EXPECT_GT(ClientData::instance().myProfile->GetActionPoint(), points);
  EXPECT_LT(ClientData::instance().GetGemAmount(ItemData::Currency::GEM), gems);
  EXPECT_EQ(player.Read("point"),
            std::to_string(ClientData::instance().myProfile->GetActionPoint()));
}

TEST(LobbyButtons, SheGreetsAndSpeaksWheneverSheIsTouched) {
  Player player;
  GoToDownload(player);
  GoToLobbyPastTheTutorials(player);
  player.WaitFor("Wenna", 5);
  player.WaitUntil([&] { return !player.Sees("Wenna"); }, "end of her greeting");
  player.Tap("lobby_character");
  player.WaitFor("Wenna", 1);
  EXPECT_GT(player.Read("line").size(), 10u);
}

TEST(LobbyButtons, TheRoomLeadsToTheTips) {
  PlayerInLobby player([](Account& account) { account["myQuestProgress"].Remove("90001"); });
  player.Picture("lobby");
  player.Tap("lobby_room");
  player.Settle();
  player.Picture("room");
  EXPECT_TRUE(player.Sees("Opens next"));
  player.Tap("room_tips");
  player.Settle();
  player.Picture("tips");
  const std::string first = player.Read("plate/text");
  EXPECT_NE(first, "");
  player.Tap(*player.FindAll("list/view/rows").front()->Children().end()[-3]);
  EXPECT_NE(player.Read("plate/text"), first);
  player.PressBack();
  EXPECT_TRUE(player.Sees("Your room"));
  player.Tap("room_tips");
  player.Tap("home");
  player.Settle();
  EXPECT_FALSE(player.Sees("Your room"));
  player.Tap("lobby_room");
}

TEST(LobbyButtons, ThePortalKnowsASeasonedPlayer) {
  Player player;
  GoToTitle(player, "Seasoned");
  GoFromTitleToDownload(player);
  GoToLobby(player);
  EXPECT_GT(ClientData::instance().myProfile->GetLevel(), 10);
}

// As it will look once every feature has its screen: any screen will do for them here.
TEST(LobbyButtons, EachShowsOnceItsScreenIsThere) {
  Player player;
  GoToDownload(player);
  player.Tap("popup_ok");
  player.WaitFor("download_goOn", 60);
  Json table;
  for (const auto& row : ConfigStringData::GetInstance().GetTable()) {
    const bool isScreen =
        row.key.find("_uiAsset") != row.key.npos && row.key.find("_popup") == row.key.npos;
    table.Add(Json::Object({{"key", row.key}, {"content", isScreen ? "QuickUse" : row.content}}));
  }
  ConfigStringData::GetInstance().SetDataInfo(table.Write());
  player.Tap("download_goOn");
  player.WaitFor("lobby_setOut");
  player.Wait(2);
  player.Picture("lobby-with-everything");
  for (const char* button : {"lobby_setOut", "lobby_arena", "lobby_voyage", "lobby_team",
                             "lobby_garden", "lobby_draw", "lobby_tasks"}) {
    EXPECT_TRUE(player.Sees(button)) << button;
  }
  // A new player has to win a quest before the market opens.
  player.Tap("lobby_market");
  player.Wait(0.3f);
  player.Picture("lobby-locked");
  EXPECT_NE(player.AllText().find("Quest first"), std::string::npos) << player.AllText();
}

}  // namespace
