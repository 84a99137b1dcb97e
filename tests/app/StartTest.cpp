/*
 * Plays a newcomer's first run in one pass, and then a second start by the same player. A single
 * Player goes through portal, title, treaty, download and hall in this order, waiting for a view
 * before it answers it, and takes numbered pictures on the way. The public id is read from
 * ClientData before the restart and compared afterwards, which shows that the account was kept.
 */
#include <gtest/gtest.h>

#include "model/ClientData.h"
#include "model/account/UserInfo.h"
#include "player/Player.h"

namespace {

// What a new player sees, from the first picture to the lobby.
TEST(Start, ANewPlayerComesFromThePortalToTheLobby) {
  Player player;
  player.WaitFor("portal_enter");
  player.Picture("road-1-portal");
  player.Tap("name");
  player.Type("Yun Hai");
  player.Tap("portal_enter");
  player.WaitFor("warning");
  player.Wait(2.5f);
  player.Picture("road-2-logo");
  player.Wait(3.5f);
  player.Picture("road-3-warning");
  player.WaitFor("title_start", 40);
  player.Wait(0.5f);
  player.Picture("road-4-title");
  player.Tap("title_start");
  player.WaitFor("treaty_ok");
  player.Tap("treaty_agree");
  player.Wait(0.5f);
  player.Picture("road-5-treaty");
  player.Tap("treaty_ok");
  player.WaitFor("popup_ok", 20);
  player.Wait(0.5f);
  player.Picture("road-6-download");
  player.Tap("popup_ok");
  player.Wait(1);
  player.Picture("road-7-progress");
  player.WaitFor("download_goOn", 60);
  player.Tap("download_goOn");
  player.WaitFor("lobby_setOut");
  player.Wait(1.5f);
  player.Picture("road-8-lobby");
  EXPECT_FALSE(player.Sees("lobby_character")) << "she comes when the tutorials are over";

  player.Tap("lobby_gems");
  player.WaitFor("Together: 3,000", 1);
  player.Wait(0.3f);
  player.Picture("road-9-gems");
  player.Tap("popup_ok");
  // The same button hides the rest of the hall and brings it back, so it is tapped twice.
  player.Tap("lobby_view");
  EXPECT_FALSE(player.Sees("lobby_gems"));
  player.Tap("lobby_view");
  EXPECT_TRUE(player.Sees("lobby_gems"));

  player.PressBack();
  player.WaitFor("Leave the quay?", 1);
  player.Tap("popup_no");
  EXPECT_FALSE(player.TheGame().IsOver());

  // The next time the same player is signed in without a question.
  const std::string player1 = ClientData::instance().myProfile->publicID;
  player.StartAgain();
  player.WaitFor("title_start", 40);
  player.Tap("title_start");
  // The condition is asked again and again and does work of its own: it fails the test whenever
  // the portal or the treaty shows up, and it taps the download away if there is one.
  player.WaitUntil(
      [&] {
        EXPECT_FALSE(player.Sees("portal_enter") || player.Sees("treaty_ok"));
        if (player.Sees("download_goOn")) player.Tap("download_goOn");
        return player.Sees("lobby_setOut");
      },
      "lobby", 40);
  EXPECT_EQ(ClientData::instance().myProfile->publicID, player1);
}

}  // namespace
