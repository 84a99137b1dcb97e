// What the player does with the device, as it stands in this frame. Everything comes through one
// queue, whether a finger, the mouse or a test put it there.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/values/Vector.h"

// Keys with a character of their own are that character: Key{'a'}.
enum class Key : uint16_t {
  None = 0,
  Backspace = 8,
  Tab = 9,
  Enter = 13,
  Back = 27,  // the phone's back key, Escape on a keyboard
  A = 'a',
  C = 'c',
  V = 'v',
  X = 'x',
  Delete = 127,
  Left = 256,
  Right,
  Up,
  Down,
  Home,
  End,
  PageUp,
  PageDown,
};

struct InputEvent {
  enum Kind {
    TouchDown,
    TouchMove,
    TouchUp,
    TouchCancel,
    PointerMove,
    Wheel,
    KeyDown,
    KeyUp,
    Text,
    Composition,  // what is being put together from several keys, to be shown but not yet entered
    FocusLost,
    FocusGained,
    Quit,
  };
  Kind kind;
  int64_t finger = 0;
  Vec2 position;  // of the wheel: its notches
  Key key = Key::None;
  bool control = false, shift = false;  // held with the key
  std::string text;
};

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
  int finger = 0;  // 0 for the first one on the screen, 1 for the next
  TouchPhase phase = TouchPhase::Began;
  Vec2 position, movement;  // in pixels from the lower left corner
  int64_t device = 0;       // the finger's number in its events

  static constexpr int64_t kMouse = -1;
  bool IsMouse() const { return device == kMouse; }
};

class Input {
 public:
  // The player's. The widgets are touched through it.
  static Input& Main();

  void Post(InputEvent event) { queue_.push_back(std::move(event)); }
  // Takes what came since the last frame. A touch never begins and ends in the same frame: however
  // quick a tap was, whoever looks once per frame sees both.
  void BeginFrame();

  const std::vector<Touch>& Touches() const { return touches_; }
  // Where the mouse is, also while no button is held; none on a phone.
  std::optional<Vec2> Pointer() const { return pointer_; }
  Vec2 Wheel() const { return wheel_; }

  bool IsHeld(Key key) const;
  bool IsPressed(Key key) const { return Happened(InputEvent::KeyDown, key); }
  bool IsReleased(Key key) const { return Happened(InputEvent::KeyUp, key); }
  // Keys and text of this frame, in their order.
  const std::vector<InputEvent>& Keyboard() const { return keyboard_; }
  // False while the player is busy with another program.
  bool HasFocus() const { return hasFocus_; }
  bool IsQuitAsked() const { return isQuitAsked_; }

  // Where text is being typed on the screen; the system shows its keyboard while there is such a
  // place, and keeps it free.
  std::optional<Rect> textPlace;

  // How the device is held: the pull of the earth along its axes. None on a desktop.
  std::optional<Vec3> tilt;

 private:
  std::vector<InputEvent> queue_, keyboard_;
  std::vector<Touch> touches_;
  std::vector<Key> held_;
  std::optional<Vec2> pointer_;
  Vec2 wheel_;
  bool hasFocus_ = true;
  bool isQuitAsked_ = false;

  bool Take(const InputEvent& event);
  bool TakeTouch(const InputEvent& event);
  void LoseFocus();
  int FreeFinger() const;
  bool Happened(InputEvent::Kind kind, Key key) const;
};
