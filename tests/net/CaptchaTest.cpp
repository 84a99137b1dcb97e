/*
 * Plays the sign-in puzzle with a finger on its slider, against a local server that demands it.
 * AskWithPuzzle() makes the server ask for a puzzle and sends a request that needs a session;
 * Puzzle() waits until it is open; Answer() drags the piece, confirms and waits for the reply. The
 * Outcome stays empty while the request waits, so the tests read from it whether the player was
 * let through. Puzzle() has to succeed before Answer(), which uses the instance unchecked.
 */
#include "engine/graphics/Window.h"
#include "engine/input/Input.h"
#include "engine/objects/Object.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Slider.h"
#include "net/NetTest.h"
#include "net/SignInAPI.h"
#include "net/UICaptcha.h"

namespace {
class Captcha : public NetTest {
 protected:
  Captcha() {
    BuiltInContent::OpenPackages();
    Painter::SetScreen({1920, 1080});
    Object& root = Object::Create("interface");
    root.Add<InterfaceRoot>();
    root.Add<Panel>();
  }

  // Asks for something that needs a session, which the server gives after a puzzle alone.
  Outcome AskWithPuzzle(const std::string& offset) {
    // Has to come before the request, which sets off CreateSession. The text is the hole's offset,
    // or a word such as NotPass with which the server refuses outright.
    server->Misbehave({.path = "CreateSession", .captcha = offset});
    Outcome outcome = Begin();
    ServerAPI::GetTransferID(Into(outcome));
    return outcome;
  }
  static UICaptcha* Puzzle() {
    EXPECT_TRUE(RunUntil(UICaptcha::isChecking));
    return UICaptcha::instance();
  }
  // A finger on the middle of the object, moved so far to the right.
  static void Touch(const Object& object, float way = 0) {
    constexpr float kSteps = 8;
    // World positions count from the middle of the screen, so half of the 1920 by 1080 set in the
    // constructor is added.
    Vec2 at = object.WorldPosition().XY() + Vec2{960, 540};
    // A frame follows each event, so that the widgets have dealt with it before the next one. A
    // way of 0 sends no moves and makes a tap.
    auto post = [&](InputEvent::Kind kind, float share) {
      Input::Main().Post({.kind = kind, .finger = 1, .position = at + Vec2{way * share, 0}});
      FrameLoop::Step(0.02f);
    };
    post(InputEvent::TouchDown, 0);
    for (float step = 1; way != 0 && step <= kSteps; ++step) {
      post(InputEvent::TouchMove, step / kSteps);
    }
    post(InputEvent::TouchUp, 1);
  }
  // Slides the piece to that place and confirms; then waits for the server's word.
  void Answer(float place) {
    UICaptcha& puzzle = *UICaptcha::instance();
    // To learn how far the knob has to travel, the slider is set to the place for a moment and
    // then put back, so that the finger does the real move.
    Vec2 before = puzzle.slider->knob->Position().XY();
    float value = puzzle.slider->Value();
    // Places from -500 to 500 become values from 0 to 1: -300 gives 0.2 and 120 gives 0.62.
    puzzle.slider->SetValue((place + 500) / 1000);
    float way = puzzle.slider->knob->Position().x - before.x;
    puzzle.slider->SetValue(value);
    Touch(*puzzle.slider->knob, way);
    EXPECT_NEAR(puzzle.captchaBorder->WorldPosition().x, place, 2);
    Touch(*puzzle.confirm->GetObject().Parent());
    // Has to be looked at before Settle(), which lets the reply in and may free the puzzle again.
    EXPECT_TRUE(puzzle.blocker->IsActive());
    Settle();
  }
};
}  // namespace

TEST_F(Captcha, GivesTheSessionToWhoeverPutsThePieceIntoItsHole) {
  Time::SetScale(2);
  Outcome outcome = AskWithPuzzle("120");
  UICaptcha* puzzle = Puzzle();
  ASSERT_TRUE(puzzle);
  // The start lies at -500 less the offset: -500 - 120 = -620.
  EXPECT_EQ(puzzle->captchaImgRoot->Position().x, -620);
  EXPECT_EQ(Time::Scale(), 1);
  Answer(-300);
  EXPECT_EQ(puzzle->msgPop->Text(), "Not quite there. Try 1 of 3.");
  EXPECT_FALSE(outcome->has_value());
  // A lost answer costs no try, and the next one goes through.
  server->Misbehave({.path = "CheckCaptcha", .cut = true});
  // Two units beside 120 still count as a hit. The reply is cut off, so the same place has to be
  // accepted when it is sent again.
  Answer(118);
  EXPECT_FALSE(puzzle->blocker->IsActive());
  Answer(118);
  ASSERT_TRUE(RunUntil([&] { return outcome->has_value(); }));
  EXPECT_FALSE((*outcome)->IsFailed);
  EXPECT_FALSE(puzzle->captchaRoot->IsActive());
  EXPECT_EQ(Time::Scale(), 2);
  Time::SetScale(1);
}

TEST_F(Captcha, EndsAfterThreeTriesAndStartsAnew) {
  Outcome outcome = AskWithPuzzle("-50");
  UICaptcha* puzzle = Puzzle();
  ASSERT_TRUE(puzzle);
  // With an offset below zero the start is on the other side: 500 + 50 = 550.
  EXPECT_EQ(puzzle->captchaImgRoot->Position().x, 550);
  // The hole is at -50, so 300 misses three times. The third miss leads to a new sign-in, and the
  // request that waited is dropped without a call to its callback.
  for (int i = 0; i < 3; ++i) Answer(300);
  EXPECT_EQ(reLogins, (std::vector<std::string>{"CaptchaFail 1"}));
  EXPECT_FALSE(outcome->has_value());
  EXPECT_FALSE(UICaptcha::isChecking());

  // Nothing is left that would hold up the next one.
  outcome = AskWithPuzzle("-50");
  ASSERT_EQ(Puzzle(), puzzle);
  Answer(-50);
  ASSERT_TRUE(RunUntil([&] { return outcome->has_value(); }));
}

// Everything else would wait for the puzzle, which lies over all scenes.
TEST_F(Captcha, ClosesWhenItsAnswerLeadsToANewSignIn) {
  Outcome outcome = AskWithPuzzle("120");
  UICaptcha* puzzle = Puzzle();
  ASSERT_TRUE(puzzle);
  server->Misbehave({.path = "CheckCaptcha", .status = 502});
  Answer(118);
  EXPECT_EQ(reLogins, (std::vector<std::string>{"502 1"}));
  EXPECT_FALSE(puzzle->captchaRoot->IsActive());
  EXPECT_FALSE(UICaptcha::isChecking());
  EXPECT_FALSE(outcome->has_value());
}

TEST_F(Captcha, SendsWhoeverIsLockedOutToANewSignIn) {
  // Both rounds share one fixture, so reLogins grows and its last entry is the one to compare.
  for (auto [how, reason] :
       {std::pair("NotPass", "CaptchaFail 201"), {"Expire", "CaptchaExpire 201"}}) {
    Outcome outcome = AskWithPuzzle(how);
    Settle();
    EXPECT_FALSE(outcome->has_value());
    EXPECT_EQ(reLogins.back(), reason);
  }
}

TEST_F(Captcha, ShowsAWholePictureWhenThePieceIsInPlace) {
  Window window("Captcha", 960, 540, false);
  Painter::ShowOn(&window);
  AskWithPuzzle("120");
  UICaptcha* puzzle = Puzzle();
  ASSERT_TRUE(puzzle);
  Vec2 hole = Camera::Sorted().front()->WorldToScreen(puzzle->targetHint->WorldPosition());
  auto seen = [&] {
    FrameLoop::Step(0.02f);
    Pixels picture = Painter::Capture();
    // The screen point counts its height from the bottom and the picture its rows from the top,
    // hence 540 less y.
    const uint8_t* color = picture.At(static_cast<int>(hole.x), static_cast<int>(540 - hole.y));
    return std::vector<int>(color, color + 3);
  };
  puzzle->slider->SetValue(0);
  std::vector<int> open = seen();
  // The value for place 120: (120 + 500) / 1000.
  puzzle->slider->SetValue(0.62f);
  std::vector<int> closed = seen();
  puzzle->captchaImgRoot->SetActive(false);
  puzzle->baseImgPanel->GetObject().SetActive(false);
  std::vector<int> whole = seen();
  // The open hole has to look different at this point, or the comparison of the closed one would
  // prove nothing.
  EXPECT_NE(open, whole);
  for (int i = 0; i < 3; ++i) EXPECT_NEAR(closed[i], whole[i], 3);
  // The window ends with the test, so the painter has to let go of it first.
  Painter::ShowOn(nullptr);
}
