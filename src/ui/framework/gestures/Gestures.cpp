/*
 * Turns presses, drags and raw touches into clicks, repeating long presses, swipes and the zooming
 * of a picture. For a long press, the press switches the touch's click off and starts a timed
 * routine, which a drag can disqualify; the release stops the routine and gives the click back
 * only if the touch neither dragged nor triggered. A swipe is judged once, at release. The zoom
 * needs no events: it compares the touches of each frame with those of the frame before.
 */
#include <algorithm>
#include <cmath>

#include "engine/input/Input.h"
#include "engine/values/Contains.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/PressGate.h"
#include "ui/framework/Ports.h"
#include "ui/framework/gestures/LongPressDetector.h"
#include "ui/framework/gestures/SwipeDetector.h"
#include "ui/framework/gestures/TouchZoom.h"

REGISTER_COMPONENT(LongPressDetector);
REGISTER_COMPONENT(SwipeDetector);
REGISTER_COMPONENT(TouchZoom);

namespace {
// How far two fingers part, in pixels, to add the picture's own size.
constexpr float kPixelsPerScale = 500;

void PlayClick(bool isWanted) {
  if (isWanted) UIPorts::Current().playSound("ui_click");
}
}  // namespace

// ---- LongPressDetector

void LongPressDetector::enabled() { RegisterID(); }

void LongPressDetector::disabled() {
  // No release reaches it any more.
  hold_.Stop();
  isPressed_ = false;
  std::erase(eventLongPress, Ref(this));
}

// An id that is set after enabling needs another call, since an empty one is not registered.
// Repeated calls add no second entry.
void LongPressDetector::RegisterID() {
  if (buttonID.empty()) return;
  std::erase_if(eventLongPress, [](const auto& detector) { return !detector; });
  if (!Contains(eventLongPress, Ref(this))) eventLongPress.emplace_back(this);
}

void LongPressDetector::Send(const std::string& message) {
  if (!message.empty()) (eventReceiver ? *eventReceiver : GetObject()).SendMessage(message);
}

void LongPressDetector::Press() {
  if (!GlobalEnabled) return;
  ObjectTouch& touch = EventSystem::CurrentTouch();
  mTouchPosition = touch.position;
  clickModeBefore_ = std::exchange(touch.clickMode, ClickMode::Never);
  isDrag = triggered = isLongRelease = false;
  isPressed_ = true;
  hold_.Stop();
  hold_ = StartRoutine(Hold());
}

void LongPressDetector::OnDrag(Vec2) {
  const ObjectTouch& touch = EventSystem::CurrentTouch();
  const Vec2 way = touch.position - mTouchPosition;
  const bool isTaken = touch.dragged && touch.dragged != &GetObject();
  // This holds until the next press, so a finger that wanders off and comes back gives neither a
  // long press nor a click. Once triggered is set it no longer matters, as Release looks at that
  // first.
  if (isTaken || std::abs(way.x) + std::abs(way.y) > CANCEL_PRESS_DISTANCE) isDrag = true;
}

void LongPressDetector::Release() {
  hold_.Stop();
  if (!std::exchange(isPressed_, false) || !GlobalEnabled) return;
  if (triggered) {
    isLongRelease = true;
    longPressReleaseEvent.Invoke(GetObject());
    Send(longReleaseFunctionName);
  } else if (!isDrag) {
    EventSystem::CurrentTouch().clickMode = clickModeBefore_;
  }
}

void LongPressDetector::OnClick() {
  if (clickFunctionName.empty() && clickEvent.IsEmpty()) return;
  if (!PressGate::Allows(GetObject(), buttonID)) return;
  PlayClick(playSFX_OnClick);
  Send(clickFunctionName);
  clickEvent.Invoke(GetObject());
}

Routine LongPressDetector::Hold() {
  co_await Seconds(noDelay ? 0 : LONG_PRESS_TIME);
  if (LongPressMethod()) co_await KeepPressProcessing();
}

bool LongPressDetector::LongPressMethod() {
  if (isDrag || !PressGate::Allows(GetObject(), buttonID)) return false;
  triggered = true;
  // Even with nobody to tell, the press counts: triggered is set, so no click follows and the
  // repeats begin.
  if (longPressFunctionName.empty() && longPressEvent.IsEmpty()) return true;
  PlayClick(playSFX_OnLongPress);
  Send(longPressFunctionName);
  longPressEvent.Invoke(GetObject());
  return true;
}

Routine LongPressDetector::KeepPressProcessing() {
  // The sum runs on over the stages and is not reset. By default the pause is 0.1 s until the sum
  // passes 1, 0.05 s until it passes 3, 0.02 s until it passes 5, and 0.001 s from then on, until
  // hold_ is stopped. An empty gapTimeList gives no repeats.
  float sum = 0;
  for (size_t stage = 0; stage < gapTimeList.size();) {
    const float gap = gapTimeList[stage];
    co_await Seconds(gap);
    PlayClick(playSFX_OnKeepPress);
    keepPressEvent.Invoke(GetObject());
    Send(keepPressFunctionName);
    sum += gap;
    const bool isOver = stage < gapDurationList.size() && sum > gapDurationList[stage];
    if (isOver && stage + 1 < gapTimeList.size()) ++stage;
  }
}

// ---- SwipeDetector

void SwipeDetector::OnPress(bool isDown) {
  const Vec2 position = EventSystem::CurrentTouch().position;
  const bool hadMoved = std::exchange(mHasMoved, false);
  if (isDown) mLastTouchPosition = position;
  // Only the way across counts. With a minSwipeDist of 50, a press at x 300 released at 240 gives
  // -60, a slide to the left.
  const float way = position.x - mLastTouchPosition.x;
  if (isDown || !hadMoved || std::abs(way) < minSwipeDist) return;
  Object& receiver = eventReceiver ? *eventReceiver : GetObject();
  receiver.SendMessage(way < 0 ? slideLeftFunctionName : slideRightFunctionName);
}

// ---- TouchZoom

void TouchZoom::Setup() {
  GetObject().SetPosition({});
  GetObject().SetScale({1, 1, 1});
  baseSize_ = GetObject().Size();
  // Makes the first frame with a finger a new gesture, so that positions from an earlier showing
  // are not used.
  fingers_ = 0;
}

void TouchZoom::frame() {
  const std::vector<Touch>& touches = Input::Main().Touches();
  // A finger that comes or goes starts a new gesture, so that the picture does not jump.
  const bool goesOn = std::exchange(fingers_, touches.size()) == touches.size() &&
                      std::ranges::count(touches, TouchPhase::Began, &Touch::phase) == 0;
  if (goesOn && fingers_ == 1) ProcessMove(touches[0]);
  if (goesOn && fingers_ == 2) ProcessZoom(touches[0], touches[1]);
  // Stored even when a gesture has only just begun, as the next frame measures from here.
  if (fingers_ >= 1) lastTouch1 = touches[0].position;
  if (fingers_ >= 2) lastTouch2 = touches[1].position;
}

void TouchZoom::ProcessMove(const Touch& touch) {
  FixPos(GetObject().Position().XY() + touch.position - lastTouch1);
}

void TouchZoom::ProcessZoom(const Touch& first, const Touch& second) {
  // Fingers that go from 200 to 300 pixels apart add 100 / 500, so a scale of 1 becomes 1.2.
  const float parted =
      (first.position - second.position).Length() - (lastTouch1 - lastTouch2).Length();
  const float wanted = GetObject().Scale().x + parted / kPixelsPerScale;
  const float scale = std::max(1.0f, std::min(wanted, maxScale));
  GetObject().SetScale({scale, scale, 1});
  // A smaller scale leaves less reach, so the place is clamped again; at scale 1 the reach is 0
  // and the picture is back in the middle.
  FixPos(GetObject().Position().XY());
}

void TouchZoom::FixPos(Vec2 place) {
  const Vec2 reach = baseSize_ * std::max(0.0f, GetObject().Scale().x - 1);
  GetObject().SetPosition(
      {std::clamp(place.x, -reach.x, reach.x), std::clamp(place.y, -reach.y, reach.y), 0});
}
