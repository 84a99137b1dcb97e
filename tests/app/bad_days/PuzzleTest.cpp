// A session can begin anywhere, and its puzzle with it.
#include <gtest/gtest.h>

#include "core/scenes/AndroidBackManager.h"
#include "net/AccountAPI.h"
#include "net/UICaptcha.h"
#include "player/PlayerInLobby.h"

namespace {

// Ends the session and asks for something, so that the next one wants a puzzle solved.
void MeetAPuzzle(PlayerInLobby& player, const char* button) {
  player.AllowError("401");
  player.Server().Misbehave({.path = "GetGiftList", .error = "401"});
  player.Server().Misbehave({.path = "CreateSession", .captcha = "120"});
  player.Tap(button);
  player.WaitUntil(UICaptcha::isChecking, "the puzzle");
  player.Wait(1);
}

TEST(Puzzle, LiesAboveTheCoverOfTheScreenThatAsked) {
  PlayerInLobby player;
  MeetAPuzzle(player, "lobby_gifts");
  player.Picture("puzzle-in-the-lobby");
  player.PressBack();
  // Where the piece is in its hole.
  player.TapAt({722, 155});
  player.Tap("captcha_confirm");
  player.WaitFor("gift_all");
  player.Settle();
  EXPECT_EQ(AndroidBackManager::GetInstance().islock(), 0);
}

TEST(Puzzle, GivesWayToWhatSendsThePlayerAway) {
  PlayerInLobby player;
  MeetAPuzzle(player, "lobby_gifts");
  player.AllowError("800");
  player.Server().Misbehave({.path = "SetFlag", .error = "800"});
  ServerAPI::SetFlag("Anything");
  player.WaitFor("You have signed in on another device.");
  player.Tap("relogin_ok");
}

}  // namespace
