// Brings the player's touches to the objects they are meant for, once per frame.
#pragma once

#include "engine/objects/Ref.h"
#include "engine/values/Vector.h"

class Object;
class TouchTarget;
struct Touch;

// Whether the release of a touch makes a click.
enum class ClickMode { Never, UnlessDragged, Always };

// A finger on the screen and what it does there.
struct ObjectTouch {
  int finger = 0;
  Vec2 position, start;  // in pixels
  ClickMode clickMode = ClickMode::UnlessDragged;
  Ref<Object> pressed;    // took the press and gets the release
  Ref<Object> dragged;    // took the drag; none until one does
  Ref<Object> over;       // what lies under the finger while something is dragged
  bool hasMoved = false;  // too far for a finger that only trembles
  bool wasHeld = false;
  // What lies there has come too lately to be meant; the finger can only drag it.
  bool isTooEarly = false;
  double since = 0;
};

class EventSystem {
 public:
  // The touch whose event is being handled, or was handled last. A handler may change its click
  // mode.
  static ObjectTouch& CurrentTouch();

  // Where it lies, in that object's own space.
  static Vec2 CurrentPlaceOn(const Object& object);
  // Whether it would make a click if it ended now.
  static bool WouldClick();

  // The topmost object there that answers to touches; null where there is none.
  static Object* ObjectAt(Vec2 screen);
  // Where a touch meets the middle of that object.
  static Vec2 ScreenPlaceOf(const Object& object);

  // A finger takes a while to come down. So what has been shown or uncovered there less than that
  // ago, in seconds, takes no touch.
  static bool IsTooEarlyFor(Vec2 screen);
  static inline float unnoticed = 0.25f;
  // Tells of a target that is about to go.
  static void NoteHidden(const TouchTarget& target);

  static Object* Hovered();
  static Object* Selected();
  static void Select(Object* object);
};
