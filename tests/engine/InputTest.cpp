/*
 * Checks how posted events become the state of a frame. Post only queues; BeginFrame takes events
 * in and moves touches and keys on by one step, so a test posts, begins a frame and then looks.
 */
#include <gtest/gtest.h>

#include "engine/input/Input.h"

namespace {
InputEvent At(InputEvent::Kind kind, int64_t finger, Vec2 position) {
  return {.kind = kind, .finger = finger, .position = position};
}
}  // namespace

// Down, up and down again wait in the queue together. One finger takes one phase per frame, so the
// three spread over three frames and a quick tap is not lost.
TEST(Input, AQuickTapIsSeenInTwoFrames) {
  Input input;
  input.Post(At(InputEvent::TouchDown, 7, {10, 10}));
  input.Post(At(InputEvent::TouchUp, 7, {12, 10}));
  input.Post(At(InputEvent::TouchDown, 7, {50, 10}));

  input.BeginFrame();
  ASSERT_EQ(input.Touches().size(), 1u);
  EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Began);
  EXPECT_EQ(input.Touches()[0].position, (Vec2{10, 10}));
  input.BeginFrame();
  EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Ended);
  EXPECT_EQ(input.Touches()[0].movement, (Vec2{2, 0}));
  input.BeginFrame();
  EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Began);
  EXPECT_EQ(input.Touches()[0].position, (Vec2{50, 10}));
}

TEST(Input, FingersAreCountedFromTheFirstThatIsFree) {
  Input input;
  for (int64_t device : {70, 80}) input.Post(At(InputEvent::TouchDown, device, {}));
  input.BeginFrame();
  EXPECT_EQ(input.Touches()[1].finger, 1);
  input.Post(At(InputEvent::TouchUp, 70, {}));
  // The first frame shows the lifted finger as ended, the second drops it.
  input.BeginFrame();
  input.BeginFrame();
  ASSERT_EQ(input.Touches().size(), 1u);
  EXPECT_EQ(input.Touches()[0].finger, 1);
  // Device 80 keeps number 1, so the new finger gets the freed 0, though it stands second in the
  // list.
  input.Post(At(InputEvent::TouchDown, 90, {}));
  input.BeginFrame();
  EXPECT_EQ(input.Touches()[1].finger, 0);
}

TEST(Input, KeysStandForOneFrame) {
  Input input;
  input.Post({.kind = InputEvent::KeyDown, .key = Key::Back});
  input.Post({.kind = InputEvent::KeyUp, .key = Key::Back});
  // Pressed and let go within one frame, the key is reported as released but never as held.
  input.BeginFrame();
  EXPECT_TRUE(input.IsReleased(Key::Back));
  EXPECT_FALSE(input.IsHeld(Key::Back));
  input.BeginFrame();
  EXPECT_FALSE(input.IsReleased(Key::Back));
}

TEST(Input, LosingTheWindowCancelsTouches) {
  Input input;
  input.Post(At(InputEvent::TouchDown, 1, {}));
  input.BeginFrame();
  input.Post({.kind = InputEvent::FocusLost});
  // The canceled touch stays for this one frame, so that its users can see the end.
  input.BeginFrame();
  EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Canceled);
  input.BeginFrame();
  EXPECT_TRUE(input.Touches().empty());
}
