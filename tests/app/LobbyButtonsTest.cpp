// The lobby's own buttons, from the player's side.
#include <gtest/gtest.h>

#include <set>

#include "engine/device/Device.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InterfaceRoot.h"
#include "masterdata/lobby/DeviceInformationData.h"
#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "player/PlayerInLobby.h"
#include "player/Road.h"
#include "ui/framework/screens/UIViewFlow.h"

namespace {

// The amounts are compared with those from before the purchase, so the test depends on neither the
// price nor the number of points bought.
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
  // The server has to behave again before the second tap, or it would refuse that one too. The
  // dialog is not opened anew, so the tap succeeds only if the refusal left it standing.
  player.Server().Behave();
  player.Tap("purchase_yes");
  player.WaitUntil([&] { return !player.Sees("purchase_yes"); }, "end of the purchase");
  EXPECT_GT(ClientData::instance().myProfile->GetActionPoint(), points);
  EXPECT_LT(ClientData::instance().GetGemAmount(ItemData::Currency::GEM), gems);
  // The hall has to show the new number as well; a right account behind an old label is not
  // enough.
  EXPECT_EQ(player.Read("point"),
            std::to_string(ClientData::instance().myProfile->GetActionPoint()));
}

TEST(LobbyButtons, SheGreetsAndSpeaksWheneverSheIsTouched) {
  Player player;
  GoToDownload(player);
  GoToLobbyPastTheTutorials(player);
  player.WaitFor("Wenna", 5);
  // Her greeting must be gone before she is touched. Otherwise the wait after the tap could find
  // the name that still stands there from the greeting.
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
  // Counts from the end, so of eight rows this is the sixth. The list has to be there and hold at
  // least three rows. The text on the plate must then differ from the one shown at first.
  player.Tap(*player.FindAll("list/view/rows").front()->Children().end()[-3]);
  EXPECT_NE(player.Read("plate/text"), first);
  player.PressBack();
  EXPECT_TRUE(player.Sees("Your room"));
  // The back key led from the tips to the room; the home button has to lead past the room to the
  // hall, where lobby_room can be tapped again.
  player.Tap("room_tips");
  player.Tap("home");
  player.Settle();
  EXPECT_FALSE(player.Sees("Your room"));
  player.Tap("lobby_room");
}

TEST(LobbyButtons, TheServersSignTellsItsNews) {
  PlayerInLobby player;
  player.Tap("lobby_sign");
  player.WaitFor("the third step", 1);
  player.Settle();
  player.Picture("lobby-sign");
}

TEST(Screen, LeavesRoomForANotchThatOnlyTheTableKnows) {
  PlayerInLobby player;
  // Asks anew at each call, since the safe area is expected to change in between.
  const auto left = [] { return InterfaceRoot::First()->SafeArea().Left(); };
  const float before = left();
  // The name has to be the same as deviceModel in the table below, which is how the padding is
  // found.
  Device::Current().model = "Tall Phone 9";
  DeviceInformationData::GetInstance().SetDataInfo(
      R"([{"deviceModel": "Tall Phone 9", "paddingLeft": 120}])");
  // The new padding is not there at once; the game needs a moment to take it over.
  player.Wait(0.1f);
  EXPECT_NEAR(left(), before + 120, 0.5f);
}

TEST(LobbyButtons, ThePortalKnowsASeasonedPlayer) {
  Player player;
  GoToTitle(player, "Seasoned");
  GoFromTitleToDownload(player);
  GoToLobby(player);
  EXPECT_GT(ClientData::instance().myProfile->GetLevel(), 10);
}

TEST(LobbyButtons, ANewPlayerReadsWhatOpensTheMarket) {
  PlayerInLobby player(PlayerInLobby::Newcomer);
  player.Tap("lobby_market");
  player.Wait(0.3f);
  player.Picture("lobby-locked");
  EXPECT_NE(player.AllText().find("Finish first"), std::string::npos) << player.AllText();
}

// Those that can be touched now and lead somewhere.
std::vector<std::string> WaysNamed(std::string_view prefix) {
  // What these do stays in the hall, or leaves it for good.
  const std::set<std::string> others = {"lobby_character", "lobby_collect",   "lobby_music",
                                        "lobby_next",      "lobby_nextStage", "lobby_previous"};
  // Names are collected and not buttons, because the caller opens and closes screens while it goes
  // through them.
  std::vector<std::string> ways;
  for (const Ref<Button>& button : Button::EventButtons()) {
    const bool isWay = button && button->IsActive() && button->buttonID.starts_with(prefix) &&
                       !others.contains(button->buttonID);
    if (isWay) ways.push_back(button->buttonID);
  }
  // Without this a prefix that matches nothing would give an empty list, and the loops over it
  // would pass without a single tap.
  EXPECT_GT(ways.size(), 10u);
  return ways;
}

std::string TopScreen() {
  const UIViewFlow* top = UIViewFlow::GetTop();
  return top ? top->GetObject().Name() : "";
}

// Some screens greet with a dialog, which takes the first press of the back key.
void GoThereAndBack(PlayerInLobby& player, const std::string& way) {
  SCOPED_TRACE(way);
  // Taken anew for each way, so the same steps serve the hall and the room.
  const std::string home = TopScreen();
  const std::string before = player.AllText();
  player.Tap(way);
  player.Settle();
  EXPECT_NE(player.AllText(), before);
  // Presses once in any case, since a way may open something that leaves the top screen the same,
  // and three times at most. With a dialog over a new screen, the first press closes the dialog,
  // the second the screen, and the loop ends.
  for (int presses = 0; presses == 0 || (presses < 3 && TopScreen() != home); ++presses) {
    player.PressBack();
    player.Settle();
  }
  EXPECT_EQ(TopScreen(), home);
  // In the hall itself the back key asks this question, so seeing it means that one press was too
  // many.
  EXPECT_FALSE(player.Sees("Leave the quay?"));
}

TEST(LobbyButtons, EachLeadsOnAndTheBackKeyLeadsBack) {
  PlayerInLobby player;
  for (const std::string& way : WaysNamed("lobby_")) GoThereAndBack(player, way);
  player.Tap("lobby_room");
  player.Settle();
  // Only buttons that are active now are collected, so the room has to be open before its ways are
  // asked for.
  for (const std::string& way : WaysNamed("room_")) GoThereAndBack(player, way);
}

}  // namespace
