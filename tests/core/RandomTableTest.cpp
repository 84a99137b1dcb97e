/*
 * Pins down the order in which random numbers and coroutines come. Tables built from the same seed
 * have to give the same numbers again, and a pipeline has to move its coroutines on side by side
 * instead of one after another.
 */
#include "core/CoreTest.h"
#include "core/scenes/CoRoutinePipeline.h"
#include "core/utilities/RandomTable.h"

namespace {
using RandomTableTest = CoreTest;
using CoRoutinePipelineTest = CoreTest;

Routine Count(int* steps, int waits) {
  for (int i = 0; i < waits; ++i) {
    ++*steps;
    co_await NextFrame();
  }
}
}  // namespace

// With three entries the third call already starts over at the first number and logs it. A size of
// 0 gives 2000 entries.
TEST_F(RandomTableTest, RepeatsItsNumbers) {
  RandomTable table(7, 3);
  float first = table.GetNextRandomNum(), second = table.GetNextRandomNum();
  EXPECT_NE(first, second);
  EXPECT_EQ(table.GetNextRandomNum(), first);
  EXPECT_EQ(Logged("Exhausted random numbers."), 1);
  table.OverrideIdx(3);
  EXPECT_EQ(Logged("Invalid rand idx"), 1);
  table.OverrideIdx(1);
  EXPECT_EQ(table.GetNextRandomNum(), second);
  EXPECT_EQ(RandomTable(7, 3).GetNextRandomNum(), first);
  EXPECT_EQ(RandomTable(7, 0).Size(), 2000);
}

TEST_F(RandomTableTest, TakesBoundsInEitherOrder) {
  RandomTable table(1), same(1);
  for (int i = 0; i < 100; ++i) {
    int number = table.Range(5, 1);
    EXPECT_EQ(same.Range(1, 5), number);
    EXPECT_TRUE(number >= 1 && number < 5);
  }
}

TEST_F(CoRoutinePipelineTest, RunsSideBySide) {
  int few = 0, many = 0;
  CoRoutinePipeline pipeline;
  pipeline.AddCoroutine(Count(&few, 2));
  pipeline.AddCoroutine(Count(&many, 4));
  RoutineHandle run = StartRoutine(pipeline.Run());
  // After three frames the longer count stands at 4 but still waits for its fourth frame, so the
  // pipeline runs on.
  for (int frame = 0; frame < 3; ++frame) FrameLoop::Step(0.02f);
  EXPECT_EQ(few, 2);
  EXPECT_EQ(many, 4);
  EXPECT_TRUE(run.IsRunning());
  for (int frame = 0; frame < 2; ++frame) FrameLoop::Step(0.02f);
  EXPECT_FALSE(run.IsRunning());
}
