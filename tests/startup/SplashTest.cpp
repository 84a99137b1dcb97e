// What stands before the title: pictures, each for its time.
#include <gtest/gtest.h>

#include "core/CoreTest.h"
#include "engine/input/Input.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "engine/objects/Template.h"

namespace {

// The step of simulated time; the tolerances below are wider than this, since times are measured
// in whole steps.
constexpr float kFrame = 0.1f;

struct SplashTest : CoreTest {
  SplashTest() {
    // Keeps the name of the scene asked for and builds nothing. It holds this, so the destructor
    // removes it.
    SceneManager::SetSource([this](const std::string& name) -> Object* {
      loaded = name;
      return nullptr;
    });
  }
  ~SplashTest() override { SceneManager::SetSource({}); }

  void Show(const std::string& scene) {
    std::vector<TemplateProblem> problems;
    Object& hidden = ReadTemplate(Json::Parse(scene), {}, problems);
    // A failed assertion leaves Show but not the test that called it. The first problem is read
    // only on failure, when there is one.
    ASSERT_TRUE(problems.empty()) << problems.front().text;
    // What is shown is a copy; the object read from the template serves just for copying and is
    // destroyed afterwards.
    shown = Object::Copy(hidden);
    hidden.Destroy();
  }
  // After how many seconds the next scene is asked for.
  float SecondsUntilNext() {
    // Needs loaded to be empty, or it answers 0 at once; hence the clear before a second Show.
    // Time counts from this call, not from Show. After about 20 seconds it gives up, which fails
    // the checks below.
    float seconds = 0;
    for (; loaded.empty() && seconds < 20; seconds += kFrame) FrameLoop::Step(kFrame);
    return seconds;
  }
  bool Sees(const char* name) const { return shown->Find(name)->IsActive(); }

  std::string loaded;
  Ref<Object> shown;
};

TEST_F(SplashTest, TheTitleFollowsTheLogoAndTheWarningThatThereAre) {
  Show(R"({"name": "splash", "InitialMode": {"logo": "logo", "warning": "warning"},
    "children": [{"name": "logo", "Widget": {}}, {"name": "warning", "Widget": {}}]})");
  // Logo and warning together take about 8.4 seconds and the warning alone about 4.6, so a missing
  // picture must cost no time. With neither, the title follows almost at once.
  EXPECT_NEAR(SecondsUntilNext(), 8.4f, 1);
  EXPECT_EQ(loaded, "0_Title");

  loaded.clear();
  Show(R"({"name": "splash", "InitialMode": {"warning": "warning"},
    "children": [{"name": "warning", "Widget": {}}]})");
  EXPECT_NEAR(SecondsUntilNext(), 4.6f, 0.7f);

  loaded.clear();
  Show(R"({"name": "splash", "InitialMode": {}})");
  EXPECT_LT(SecondsUntilNext(), 0.6f);
}

// The dollar sign is the place for the second picture's off switch. The pictures last 2 and 3
// seconds, and the last one is to be hidden at the end.
constexpr char kTwoPictures[] = R"({"name": "splash", "SplashSceneManager": {
    "splashList": ["first", "second"], "splashTimeList": [2, 3], "splashDisabledList": [false, $],
    "isInactiveLastSplash": true, "nextSceneName": "next"},
  "children": [{"name": "first"}, {"name": "second"}]})";
std::string TwoPictures(const char* isSecondOff) {
  std::string scene = kTwoPictures;
  return scene.replace(scene.find('$'), 1, isSecondOff);
}

TEST_F(SplashTest, PicturesTakeTurnsAndOneThatIsOffIsLeftOut) {
  Show(TwoPictures("false"));
  FrameLoop::Step(kFrame);
  EXPECT_TRUE(Sees("first") && !Sees("second"));
  // With the step above this makes 22 steps or 2.2 seconds, just past the first picture's 2. Of
  // the 5 seconds in all about 2.8 remain, which is within 0.3 of 3.
  for (int i = 0; i < 21; ++i) FrameLoop::Step(kFrame);
  EXPECT_TRUE(!Sees("first") && Sees("second"));
  EXPECT_NEAR(SecondsUntilNext(), 3, 0.3f);
  EXPECT_FALSE(Sees("second"));

  loaded.clear();
  Show(TwoPictures("true"));
  // With the second picture off, just the first one's 2 seconds are left.
  EXPECT_NEAR(SecondsUntilNext(), 2, 0.3f);
  EXPECT_EQ(loaded, "next");
}

TEST_F(SplashTest, ATouchSkipsThePictures) {
  Show(TwoPictures("false"));
  FrameLoop::Step(kFrame);
  Input::Main().Post({.kind = InputEvent::TouchDown, .finger = 1, .position = {5, 5}});
  // Without the touch almost 5 seconds would remain.
  EXPECT_LT(SecondsUntilNext(), 0.3f);
  // The finger is lifted and a frame run, so that no touch is left open at the end.
  Input::Main().Post({.kind = InputEvent::TouchUp, .finger = 1, .position = {5, 5}});
  FrameLoop::Step(kFrame);
}

}  // namespace
