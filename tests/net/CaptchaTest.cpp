#include "engine/graphics/Window.h"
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
#include "net/UICaptcha.h"

namespace {
class Captcha : public NetTest {
 protected:
  Captcha() {
    BuiltInContent::OpenPackages();
    Object& root = Object::Create("interface");
    root.Add<InterfaceRoot>();
    root.Add<Panel>();
  }

  // Asks for something that needs a session, which the server gives after a puzzle alone.
  Outcome AskWithPuzzle(const std::string& offset) {
    server->Misbehave({.path = "CreateSession", .captcha = offset});
    Outcome outcome = Begin();
    ServerAPI::GetTransferID(Into(outcome));
    return outcome;
  }
  static UICaptcha* Puzzle() {
    EXPECT_TRUE(RunUntil(UICaptcha::isChecking));
    return UICaptcha::instance();
  }
  // Slides the piece to that place and confirms; then waits for the server's word.
  void Answer(float place) {
    UICaptcha& puzzle = *UICaptcha::instance();
    puzzle.slider->SetValue((place + 500) / 1000);
    puzzle.confirm->GetObject().Parent()->Get<Button>()->OnClick();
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
  EXPECT_EQ(puzzle->captchaImgRoot->Position().x, -620);
  EXPECT_EQ(Time::Scale(), 1);
  Answer(-300);
  EXPECT_EQ(puzzle->msgPop->Text(), "Not quite there. Try 1 of 3.");
  EXPECT_FALSE(outcome->has_value());
  // A lost answer costs no try, and the next one goes through.
  server->Misbehave({.path = "CheckCaptcha", .cut = true});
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
  EXPECT_EQ(puzzle->captchaImgRoot->Position().x, 550);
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

TEST_F(Captcha, SendsWhoeverIsLockedOutToANewSignIn) {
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
    const uint8_t* color = picture.At(static_cast<int>(hole.x), static_cast<int>(540 - hole.y));
    return std::vector<int>(color, color + 3);
  };
  puzzle->slider->SetValue(0);
  std::vector<int> open = seen();
  puzzle->slider->SetValue(0.62f);
  std::vector<int> closed = seen();
  puzzle->captchaImgRoot->SetActive(false);
  puzzle->baseImgPanel->GetObject().SetActive(false);
  std::vector<int> whole = seen();
  EXPECT_NE(open, whole);
  for (int i = 0; i < 3; ++i) EXPECT_NEAR(closed[i], whole[i], 3);
  Painter::ShowOn(nullptr);
}
