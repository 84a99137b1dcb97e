/*
 * Steps the frame loop by hand and checks where tweens, motions, shakes and sounds stand at known
 * times. Tweens run in real time, motions in scaled game time. Many tests call Pass(0) first,
 * which gives a new tween its first frame without using up time. The fixture clears the loop and
 * the singletons after each test.
 */
#include <gtest/gtest.h>

#include "engine/Singleton.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Time.h"
#include "engine/sound/AudioSource.h"
#include "engine/tweens/Motion.h"
#include "engine/tweens/PlaceTweens.h"
#include "engine/tweens/TweenShake.h"

namespace {
class Tweens : public ::testing::Test {
 protected:
  ~Tweens() override {
    FrameLoop::Reset();
    ResetSingletons();
  }
  Object& card = Object::Create("card");

  static void Pass(float seconds, int frames = 1) {
    for (int i = 0; i < frames; ++i) FrameLoop::Step(seconds / static_cast<float>(frames));
  }
};
}  // namespace

TEST_F(Tweens, RunFromThePresentValueInRealTime) {
  // Game time stands still, yet the tween must go on.
  Time::SetScale(0);
  card.SetPosition({10, 0, 0});
  TweenPosition::Begin(card, 1, {20, 0, 0});
  Pass(0);
  Pass(0.5f);
  EXPECT_FLOAT_EQ(card.Position().x, 15);
  // Begin takes over the tween already on the card and starts from the present 15, so halfway to 5
  // is 10.
  auto& tween = TweenPosition::Begin(card, 1, {5, 0, 0});
  EXPECT_EQ(card.GetAll<TweenPosition>().size(), 1u);
  Pass(0);
  Pass(0.5f);
  EXPECT_FLOAT_EQ(card.Position().x, 10);
  Pass(0.6f);
  EXPECT_FLOAT_EQ(card.Position().x, 5);
  EXPECT_FALSE(tween.IsEnabled());
}

TEST_F(Tweens, WithoutTimeTheEndStandsAtOnce) {
  // No frame is stepped here: Begin itself must set the end value and switch the tween off.
  for (float duration : {0.0f, -1.0f}) {
    card.SetScale({1, 1, 1});
    EXPECT_FALSE(TweenScale::Begin(card, duration, {2, 2, 1}).IsEnabled());
    EXPECT_EQ(card.Scale(), (Vec3{2, 2, 1}));
  }
}

TEST_F(Tweens, AListenerMayStartItAgain) {
  int ends = 0;
  auto& tween = TweenPosition::Begin(card, 0.5f, {10, 0, 0});
  // The restart happens inside the tween's own finish, which must not switch it off afterwards.
  // Runs of 0.5 in 2.1 seconds allow about four ends; three leave room for the frames that
  // restarting costs.
  tween.onFinished.Add([&] {
    ++ends;
    tween.ResetToBeginning();
    tween.PlayForward();
  });
  Pass(2.1f, 21);
  EXPECT_GE(ends, 3);
  EXPECT_TRUE(tween.IsEnabled());
}

TEST_F(Tweens, PlayForwardAndBack) {
  auto& tween = TweenPosition::Begin(card, 1, {10, 0, 0});
  Pass(2, 4);
  EXPECT_FLOAT_EQ(card.Position().x, 10);
  tween.PlayBackward();
  // The tween had ended, so the first of these three frames only starts its clock and the other
  // two bring it back by half. Turning round while it runs, as below, costs no such frame.
  Pass(0.75f, 3);
  EXPECT_FLOAT_EQ(card.Position().x, 5);
  tween.PlayForward();
  Pass(0.25f);
  EXPECT_FLOAT_EQ(card.Position().x, 7.5f);
}

TEST_F(Tweens, GoRoundOrBackAndForth) {
  auto& tween = TweenPosition::Begin(card, 1, {10, 0, 0});
  tween.style = TweenStyle::Loop;
  Pass(0);
  Pass(1.25f);
  EXPECT_FLOAT_EQ(card.Position().x, 2.5f);
  // The tween stands at 0.25. One second more makes 1.25, which is reflected to 0.75. It then runs
  // back to 0.5, and a further 0.75 passes zero and is reflected to 0.25.
  tween.style = TweenStyle::PingPong;
  Pass(1);
  EXPECT_FLOAT_EQ(card.Position().x, 7.5f);
  Pass(0.25f);
  EXPECT_FLOAT_EQ(card.Position().x, 5);
  Pass(0.75f);
  EXPECT_FLOAT_EQ(card.Position().x, 2.5f);
}

TEST_F(Tweens, AreAuthoredWithEaseCurveAndStyle) {
  auto& tween = card.Add<TweenPosition>();
  std::string problems;
  EXPECT_TRUE(ReadJson(R"({"to": [8, 0, 0], "duration": 2, "style": "pingPong", "ease": "inQuad"})",
                       tween, &problems))
      << problems;
  Pass(0);
  Pass(1);
  // Halfway through, inQuad gives 0.5 * 0.5 = 0.25, and a quarter of 8 is 2.
  EXPECT_FLOAT_EQ(card.Position().x, 2);
  // This curve is flat at 1, so the value is at its end from the start. Fields not named in the
  // JSON keep their values, as the style shows.
  ASSERT_TRUE(ReadJson(R"({"curve": [[0, 1, 0, 0], [1, 1, 0, 0]]})", tween));
  Pass(0);
  EXPECT_FLOAT_EQ(card.Position().x, 8);
  EXPECT_EQ(tween.style, TweenStyle::PingPong);
}

TEST_F(Tweens, WaitOutTheirDelayAndStopWithTheirObject) {
  card.SetPosition({3, 0, 0});
  auto& tween = TweenPosition::Begin(card, 1, {10, 0, 0});
  tween.delay = 0.5f;
  // The start is moved away from the card's place, so the check for 3 shows that not even the
  // start value is applied during the delay.
  tween.from = {};
  Pass(0.4f, 4);
  EXPECT_FLOAT_EQ(card.Position().x, 3);
  Pass(0.7f, 7);
  const float reached = card.Position().x;
  EXPECT_GT(reached, 4);
  card.SetActive(false);
  Pass(1, 4);
  EXPECT_EQ(card.Position().x, reached);
}

TEST_F(Tweens, MotionsRunInGameTimeAndEndWithWhatTheyAreTiedTo) {
  int ends = 0;
  float value = 0;
  Motion::Between<float>(0, 10, 1, [&](float v) { value = v; }).TieTo(card).OnEnd([&] { ++ends; });
  Pass(0);
  Time::SetScale(0.5f);
  Pass(1);
  EXPECT_FLOAT_EQ(value, 5);
  card.Destroy();
  // Long enough for the motion to finish had it lived. Ending with its object must not count as an
  // end.
  Pass(2);
  EXPECT_FLOAT_EQ(value, 5);
  EXPECT_EQ(ends, 0);
}

TEST_F(Tweens, AShakeGoesByTimeAndNotByFrames) {
  for (int rate : {30, 60, 144}) {
    auto& shake = TweenShake::Begin(card, 9, 10, 2);
    int moves = 0;
    for (int i = 0; i < rate; ++i) {
      const Vec3 before = card.Position();
      FrameLoop::Step(1 / static_cast<float>(rate));
      // One second is stepped at each rate, and the card must move about 30 times in it however
      // many frames there are.
      moves += card.Position() != before;
    }
    EXPECT_NEAR(moves, 30, 1) << "at " << rate << " frames a second";
    shake.SetEnabled(false);
  }
}

TEST_F(Tweens, ASourceIsSilentOnceItsObjectIsHidden) {
  auto& source = card.Add<AudioSource>();
  source.SetClip(AudioClip::FromSamples("bed", std::vector<float>(44100, 0.1f), 1, 44100));
  source.SetLooping(true);
  source.Play();
  // The clip lasts one second, so only looping can keep it playing after three.
  Pass(3);
  EXPECT_TRUE(source.IsPlaying());
  card.SetActive(false);
  // No frame has passed since the object was hidden, so the sound must stop at once.
  EXPECT_FALSE(source.IsPlaying());
  source.playWhenShown = true;
  card.SetActive(true);
  EXPECT_TRUE(source.IsPlaying());
  source.SetLooping(false);
  Pass(1.1f);
  EXPECT_FALSE(source.IsPlaying());
}
