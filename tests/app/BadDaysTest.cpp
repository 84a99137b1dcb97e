// Whatever goes wrong on the way to the lobby ends in a message and a way on.
#include <gtest/gtest.h>

#include "core/files/Base64.h"
#include "engine/values/Clock.h"
#include "engine/values/Json.h"
#include "model/ClientData.h"
#include "model/account/LocalDataCacheObject.h"
#include "player/Road.h"
#include "player/SecondPlayer.h"

namespace {

TEST(BadDays, WithoutANetworkTheTitleAsksAgain) {
  Player player;
  player.ExpectError("GetClientInfo: 503");
  // The fault lasts until Behave, so that no further try gets through before the message is read.
  player.Server().Misbehave({.path = "GetClientInfo", .times = -1, .status = 503});
  GoToTitle(player);
  player.WaitFor("No word from the harbour", 60);
  player.Picture("bad-day-no-network");
  // The server recovers before the tap, because the tap starts the next try.
  player.Server().Behave();
  player.Tap("popup_ok");
  player.WaitFor("title_start", 40);
}

TEST(BadDays, ADamagedArchiveIsSentForAgain) {
  Player player;
  // The archive does arrive, but with nonsense in it, so this takes another way than a refused
  // request.
  player.Server().Misbehave({.path = "table/clientData.zip", .times = -1, .nonsense = true});
  GoToTitle(player);
  player.WaitFor("The download failed", 90);
  player.Picture("bad-day-archive");
  player.Server().Behave();
  // This box asks a question, so the way on is its yes.
  player.Tap("popup_yes");
  player.WaitFor("title_start", 40);
}

TEST(BadDays, ARefusedLoginBringsTheStartButtonBack) {
  Player player;
  GoToTitle(player);
  player.WaitFor("title_start", 40);
  player.ExpectError("Login: 500");
  // Set only when the title is there, so that the road to it stays undisturbed.
  player.Server().Misbehave({.path = "Login", .times = -1, .status = 500});
  player.Tap("title_start");
  player.WaitFor("treaty_ok");
  // A new player has to agree to the treaty first, so the failed login shows only after these
  // taps.
  player.Tap("treaty_agree");
  player.Tap("treaty_ok");
  player.WaitFor("The sign-in failed", 90);
  player.Server().Behave();
  player.Tap("popup_ok");
  player.WaitFor("title_start");
}

TEST(BadDays, WhoeverSignsInDuringMaintenanceReadsTheNotice) {
  Player player;
  GoToTitle(player);
  player.WaitFor("title_start", 40);
  // One text holds the notice in several languages, and the test looks for a piece of the English
  // one.
  const std::string words =
      R"(@{"en": "We are painting the quay until nine.", "zh-TW": "伺服器維護中"})";
  const Json notice = Json::Object({{"errorCode", -9}, {"result", words}});
  // The notice is wrapped twice: its Base64 text becomes `output`, and the object around that is
  // turned into Base64 again to travel as the error.
  const Json payload = Json::Object({{"output", ToBase64(notice.Write())}});
  player.Server().Misbehave({.path = "CreateSession", .error = ToBase64(payload.Write())});
  player.Tap("title_start");
  player.WaitFor("treaty_ok");
  player.Tap("treaty_agree");
  player.Tap("treaty_ok");
  player.WaitFor("painting the quay");
  player.Wait(0.5f);
  player.Picture("bad-day-maintenance");
  player.Tap("popup_ok");
  player.WaitFor("title_start");
}

TEST(BadDays, ASessionTakenOverElsewhereLeadsBackToTheTitle) {
  Player player;
  GoToDownload(player);
  const LocalDataCacheObject& own = *ClientData::instance().myLocalDataCache;
  // With the same two ids the second player signs in to the same account, which ends the first
  // one's session.
  const Json identity = Json::Object({{"seqID", own.seqID}, {"deviceID", own.deviceID}});
  SecondPlayer(player.Server(), "Robin").Ask("Login", {{"userCache", identity}});
  // Sends the first player on, and the lost session comes to light on the way.
  player.Tap("popup_ok");
  player.WaitFor("signed in on another device", 60);
  player.Picture("bad-day-elsewhere");
  player.Tap("relogin_ok");
  player.WaitFor("title_start", 40);
}

TEST(BadDays, ANewDayInTheLobbySignsThePlayerInAnew) {
  Player player;
  GoToDownload(player);
  GoToLobbyPastTheTutorials(player);
  player.Wait(2);
  // The day changes while the player is already in the lobby, and nothing is tapped before the
  // message is expected.
  Clock::Fix(Clock::UtcNow() + TimeSpan::FromDays(1));
  // The round notices it by itself.
  player.WaitFor("relogin_ok");
  player.Wait(0.5f);
  player.Picture("bad-day-new-day");
  player.Tap("relogin_ok");
  player.WaitFor("title_start", 40);
  player.Tap("title_start");
  // The treaty was accepted at the first sign-in, so the start button leads straight to the
  // download.
  player.WaitFor("download_goOn", 40);
  player.Tap("download_goOn");
  player.WaitFor("lobby_setOut");
  // The clock belongs to the whole program, so a fixed time would reach into the tests that
  // follow.
  Clock::Use({});
}

TEST(BadDays, APortalThatForgotThePlayerAsksForTheNameAgain) {
  Player player;
  GoToTitle(player);
  player.WaitFor("title_start", 40);
  // Set after the first sign-in, when the portal already knows the player; StartAgain then makes
  // the game come back to it.
  player.Server().Misbehave({.path = "portal/refresh", .status = 401});
  player.StartAgain();
  player.WaitFor("(Code:401)");
  player.Picture("bad-day-portal");
  player.Tap("portal_ok");
  // The message alone is not enough: the portal must offer its entry again.
  player.WaitFor("portal_enter");
  // Walks the whole road once more, to show that the player can still get in.
  GoToTitle(player);
  player.WaitFor("title_start", 40);
}

}  // namespace
