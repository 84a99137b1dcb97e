/*
 * Turns queued events into the state that a frame reads: touches, held keys, keyboard events,
 * pointer and wheel. BeginFrame first ages what the last frame left, then offers each queued event
 * to Take. What Take refuses goes back into the queue, which only happens to touches.
 */
#include "engine/input/Input.h"

#include <algorithm>
#include <utility>

#include "engine/Singleton.h"

namespace {
bool IsOver(const Touch& touch) {
  return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
}
}  // namespace

Input& Input::Main() { return Singleton<Input>(); }

void Input::BeginFrame() {
  // Ended touches stay readable for their whole last frame. They must go before the loop below
  // would make them Stationary again.
  std::erase_if(touches_, IsOver);
  for (auto& touch : touches_) {
    touch.phase = TouchPhase::Stationary;
    touch.movement = {};
  }
  keyboard_.clear();
  wheel_ = {};

  std::vector<InputEvent> later;
  for (auto& event : std::exchange(queue_, {}))
    if (!Take(event)) later.push_back(std::move(event));
  queue_.insert(queue_.begin(), later.begin(), later.end());
}

// False when the event has to wait for the next frame.
bool Input::Take(const InputEvent& event) {
  switch (event.kind) {
    case InputEvent::TouchDown:
    case InputEvent::TouchMove:
    case InputEvent::TouchUp:
    case InputEvent::TouchCancel:
      return TakeTouch(event);
    case InputEvent::PointerMove:
      pointer_ = event.position;
      return true;
    case InputEvent::Wheel:
      wheel_ = wheel_ + event.position;
      return true;
    case InputEvent::KeyDown:
      // A repeated press is listed in keyboard_ again but is held only once.
      if (!IsHeld(event.key)) held_.push_back(event.key);
      keyboard_.push_back(event);
      return true;
    case InputEvent::KeyUp:
      std::erase(held_, event.key);
      keyboard_.push_back(event);
      return true;
    case InputEvent::Text:
    case InputEvent::Composition:
      keyboard_.push_back(event);
      return true;
    case InputEvent::FocusLost:
      LoseFocus();
      return true;
    case InputEvent::FocusGained:
      hasFocus_ = true;
      return true;
    case InputEvent::Quit:
      isQuitAsked_ = true;
      return true;
  }
  return true;
}

bool Input::TakeTouch(const InputEvent& event) {
  auto touch = std::find_if(touches_.begin(), touches_.end(),
                            [&](const Touch& t) { return t.device == event.finger; });
  if (touch == touches_.end()) {
    // Without a known touch only a down counts, so mouse moves with no button held are dropped
    // here.
    if (event.kind == InputEvent::TouchDown)
      touches_.push_back({FreeFinger(), TouchPhase::Began, event.position, {}, event.finger});
    return true;
  }
  // When a down and an up come together, the up waits here until the next frame. A new down also
  // waits while the finger's old touch is over but still listed.
  if (touch->phase == TouchPhase::Began || IsOver(*touch)) return false;
  // Several moves in one frame add up: from 10 to 14 to 20 gives 10.
  touch->movement = touch->movement + event.position - touch->position;
  touch->position = event.position;
  touch->phase = event.kind == InputEvent::TouchUp       ? TouchPhase::Ended
                 : event.kind == InputEvent::TouchCancel ? TouchPhase::Canceled
                                                         : TouchPhase::Moved;
  return true;
}

void Input::LoseFocus() {
  hasFocus_ = false;
  for (auto& touch : touches_) touch.phase = TouchPhase::Canceled;
  held_.clear();
}

// The lowest free number: with 0 and 2 in use it gives 1.
int Input::FreeFinger() const {
  int finger = 0;
  while (std::any_of(touches_.begin(), touches_.end(),
                     [&](const Touch& touch) { return touch.finger == finger; }))
    ++finger;
  return finger;
}

bool Input::IsHeld(Key key) const {
  return std::find(held_.begin(), held_.end(), key) != held_.end();
}

bool Input::Happened(InputEvent::Kind kind, Key key) const {
  return std::any_of(keyboard_.begin(), keyboard_.end(), [&](const InputEvent& event) {
    return event.kind == kind && event.key == key;
  });
}
