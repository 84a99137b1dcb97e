// Whatever happens while a lesson points at something, there is a way on, and nothing is left
// untaught.
#include <gtest/gtest.h>

#include "core/scenes/AndroidBackManager.h"
#include "lobby/AfterRefresh.h"
#include "lobby/LobbyMode.h"
#include "model/ClientData.h"
#include "net/AccountAPI.h"
#include "net/UICaptcha.h"
#include "player/PlayerInLobby.h"
#include "story/tutorial/TutorialSystem.h"

namespace {

// Begins with a newcomer's account in which several flags are already set, and wins its quests on
// the server instead of by battles.
struct Pupil : PlayerInLobby {
  explicit Pupil(int quest)
      : PlayerInLobby(Newcomer, [](Account& account) {
          account["flags"] = Json::List{"opened_voyages", "opened_market", "opened_garden",
                                        "opened_arena", "TutorialMission"};
          account["userdataprivate"].Set("isChangedProfileFirst", true);
        }) {
    Win(quest);
  }
  // The order matters: the server's account changes first, the client then fetches it, and only
  // after that does the lobby run what follows a refresh, which is where the lesson for that quest
  // can start.
  void Win(int quest) {
    OnServer([&](Account& account) { account.WinQuests(90000, quest); });
    Refresh();
    LobbyMode::instance->Refresh().MustTriggerAfterEveryGetUserData();
  }

  // Reads on until the hand lies on that control.
  void WaitForHandOn(const std::string& control) {
    // The condition acts as well as looks: each time the hand is not there yet, it taps the lesson
    // onwards if the lesson offers that. The control is compared first, so no such tap follows
    // once the hand has arrived.
    WaitUntil(
        [&] {
          const auto* lesson = TutorialSystem::GetInstance();
          if (!lesson) return false;
          if (lesson->GetCurrentWaittingEventID() == control) return true;
          if (Sees("tutorial_next")) TapAt({640, 360});
          return false;
        },
        "hand on " + control, 60);
  }

  // This only prepares the puzzle. The caller must then let some request fail with 401, so that a
  // new session is created.
  void ExpectPuzzle() {
    AllowError("401");
    Server().Misbehave({.path = "CreateSession", .captcha = "120"});
  }
  void SolvePuzzle() {
    WaitUntil(UICaptcha::isChecking, "the puzzle");
    // Longer than a lesson waits for what is missing.
    Wait(5);
    // This place goes with the captcha value given in ExpectPuzzle; PuzzleTest uses the same pair.
    TapAt({722, 155});
    Tap("captcha_confirm");
    WaitUntil([] { return !UICaptcha::isChecking(); }, "end of the puzzle");
    Settle();
  }
};

TEST(Lesson, LetsThePuzzleOfANewSessionBeSolved) {
  Pupil player(5);
  player.WaitForHandOn("lobby_gifts");
  player.ExpectPuzzle();
  // This request has nothing to do with the lesson, so the hand must lie on the same control
  // afterwards.
  player.Server().Misbehave({.path = "SetFlag", .error = "401"});
  ServerAPI::SetFlag("Anything");
  player.SolvePuzzle();
  player.WaitForHandOn("lobby_gifts");

  // The next one comes with the touch that the lesson waits for.
  player.ExpectPuzzle();
  // The touch itself asks for the gifts and meets the 401. That the hand moves on to gift_all
  // shows that neither the touch nor the request was lost.
  player.Server().Misbehave({.path = "GetGiftList", .error = "401"});
  player.Tap("lobby_gifts");
  player.SolvePuzzle();
  player.WaitForHandOn("gift_all");
}

TEST(Lesson, ComesAgainWhereItsSceneWasLost) {
  Pupil player(9);
  player.WaitForHandOn("lobby_draw");
  player.Server().Misbehave({.path = "GetGachaList", .refusal = -1});
  player.Tap("lobby_draw");
  player.Tap("popup_ok");
  player.WaitUntil([] { return !TutorialSystem::InTutorial(); }, "end of the lesson");
  // The lesson has ended without its flag, so it still counts as untaught and the next quest won
  // brings it back.
  EXPECT_FALSE(ClientData::instance().HasFlag("first_gacha"));

  player.Win(10);
  player.WaitForHandOn("lobby_draw");
  player.Tap("lobby_draw");
  player.WaitForHandOn("gacha_one");
}

}  // namespace
