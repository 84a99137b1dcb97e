/*
 * Checks easing, motions, sequences and curves by stepping time by hand. Motions register
 * themselves with the shared Motion state, which StepAll moves on; the first step after creation
 * only begins a motion and its seconds do not count. A test that leaves a motion unfinished has to
 * cancel it, since its callback refers to the test's locals.
 */
#include <gtest/gtest.h>

#include <memory>
#include <string>

#include "engine/tweens/AnimationCurve.h"
#include "engine/tweens/Motion.h"

TEST(Ease, GoesFromStartToEnd) {
  for (int ease = 0; ease <= static_cast<int>(Ease::InOutBounce); ++ease) {
    EXPECT_NEAR(Apply(Ease(ease), 0), 0, 1e-3) << ease;
    EXPECT_NEAR(Apply(Ease(ease), 1), 1, 1e-3) << ease;
  }
  EXPECT_FLOAT_EQ(Apply(Ease::InQuad, 0.5f), 0.25f);
  EXPECT_FLOAT_EQ(Apply(Ease::InOutSine, 0.5f), 0.5f);
  EXPECT_GT(Apply(Ease::OutBack, 0.8f), 1);
  EXPECT_LT(Apply(Ease::InBack, 0.2f), 0);
}

TEST(Motion, AppliesNothingDuringItsDelay) {
  float value = -1;
  int ends = 0;
  Motion::Between<float>(10, 20, 1, [&](float v) { value = v; }).SetDelay(0.5f).OnEnd([&] {
    ++ends;
  });
  Motion::StepAll(0.25f);  // begins
  Motion::StepAll(0.25f);
  EXPECT_EQ(value, -1);
  // One second has now counted: half of it was the delay, the rest brings the value halfway from
  // 10 to 20.
  Motion::StepAll(0.75f);
  EXPECT_FLOAT_EQ(value, 15);
  Motion::StepAll(9);
  Motion::StepAll(9);
  EXPECT_FLOAT_EQ(value, 20);
  EXPECT_EQ(ends, 1);
}

TEST(Motion, ASequencePlaysItsPartsInOrder) {
  std::string story;
  auto part = [&](char name, float seconds) {
    return Motion::Over(seconds, nullptr).OnEnd([&story, name] { story += name; });
  };
  Motion::Sequence()
      .Append(part('a', 1))
      .Join(part('b', 0.5f))
      .AppendDelay(1)
      .AppendCall([&] { story += 'c'; })
      .Append(part('d', 1))
      .OnEnd([&] { story += '.'; });
  // One entry for each half second, the first of which only begins. Part b ends at 0.5 and a at 1;
  // the delay lasts until 2, when c is called, and d ends at 3 together with the sequence.
  const char* told[] = {"", "b", "ba", "ba", "bac", "bac", "bacd."};
  for (const char* expected : told) {
    Motion::StepAll(0.5f);
    EXPECT_EQ(story, expected);
  }
}

TEST(Motion, EndsEarlyInThreeWays) {
  int ends = 0;
  float values[3] = {};
  auto owner = std::make_unique<Instance>();
  Motion motions[3];
  for (int i = 0; i < 3; ++i) {
    motions[i] = Motion::Between<float>(0, 10, 1, [&values, i](float v) { values[i] = v; });
    motions[i].OnEnd([&] { ++ends; });
  }
  motions[2].TieTo(*owner);
  Motion::StepAll(0);
  Motion::StepAll(0.5f);
  // Cancelling and losing the owner leave the value at 5 and call no end handler; completing jumps
  // to 10 and calls it. So ends is 1.
  motions[0].Cancel();
  motions[1].Complete();
  owner.reset();
  Motion::StepAll(0.25f);
  EXPECT_FLOAT_EQ(values[0], 5);
  EXPECT_FLOAT_EQ(values[1], 10);
  EXPECT_FLOAT_EQ(values[2], 5);
  EXPECT_EQ(ends, 1);
  for (auto& motion : motions) EXPECT_FALSE(motion.IsActive());
}

TEST(Motion, HoldsAndGoesOn) {
  float value = 0;
  auto motion = Motion::Between<float>(0, 10, 1, [&](float v) { value = v; });
  Motion::StepAll(0);
  motion.SetSpeed(0);
  Motion::StepAll(0.5f);
  EXPECT_EQ(value, 0);
  motion.SetSpeed(1);
  Motion::StepAll(0.5f);
  EXPECT_FLOAT_EQ(value, 5);
  // The motion is only half done and would go on writing to the local value.
  Motion::CancelAll();
}

TEST(AnimationCurve, PassesThroughItsPoints) {
  AnimationCurve curve;
  ASSERT_TRUE(ReadJson("[[0, 0], [0.5, 2], [1, 1]]", curve));
  EXPECT_FLOAT_EQ(curve.At(-1), 0);
  EXPECT_FLOAT_EQ(curve.At(0.5f), 2);
  EXPECT_FLOAT_EQ(curve.At(2), 1);
  // Straight lines would give 1.8 here, so the curve has to be smooth at its points.
  EXPECT_GT(curve.At(0.6f), 1.9f);
  ASSERT_TRUE(ReadJson("[[0, 0, 1, 1], [1, 1, 1, 1]]", curve));
  EXPECT_FLOAT_EQ(curve.At(0.3f), 0.3f);
  // A point needs at least two numbers, and the points must go forward in time.
  EXPECT_FALSE(ReadJson("[[0, 0], [1]]", curve));
  EXPECT_FALSE(ReadJson("[[1, 0], [0, 1]]", curve));
}
