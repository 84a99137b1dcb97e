// The base of everything on an object that answers to touches. Of all objects under a finger only
// the topmost is touched, and all its targets hear of it: the press, then drags, the release, and
// at last the click. The release goes to the object that took the press, wherever the finger is.
#pragma once

#include "engine/objects/ActiveList.h"
#include "engine/objects/Object.h"
#include "engine/values/VectorFields.h"

class TouchTarget : public Component {
 public:
  virtual void OnPress(bool isDown) {}
  // The same for the pressed object and everything above it, before that one hears of it.
  virtual void OnTouchInside(bool isDown) {}
  virtual void OnClick() {}
  virtual void OnDoubleClick() {}
  // Held still for a while. Answering true takes the place of the click.
  virtual bool OnLongPress() { return false; }

  // Whether it follows a finger that moves off that way, in pixels. The first that does, from the
  // pressed object upwards, takes the drag, and there will be no click.
  virtual bool TakesDrag(Vec2 direction) const { return false; }
  virtual void OnDragStart() {}
  // Also tells the pressed object when another one took the drag. In pixels.
  virtual void OnDrag(Vec2 movement) {}
  virtual void OnDragEnd() {}
  // What is dragged comes over this one, leaves it, or is let go on it.
  virtual void OnDragOver(Object& dragged) {}
  virtual void OnDragOut(Object& dragged) {}
  virtual void OnDrop(Object& dragged) {}

  // Only the mouse hovers.
  virtual void OnHover(bool isOver) {}
  // The object that was pressed last is selected.
  virtual void OnSelect(bool isSelected) {}
  // The mouse wheel. Answering false leaves it to the objects above.
  virtual bool OnScroll(Vec2 notches) { return false; }

  // False for what only shows something: touches then pass through it.
  virtual bool TakesTouches() const { return true; }
  // A control answers a little around itself too, where nothing else to press lies.
  virtual bool IsControl() const { return false; }

  // All that can be touched now.
  static ActiveList<TouchTarget>& Shown();
  // Grows with each one made.
  uint64_t Serial() const { return serial_; }
  // By Time::SeenNow.
  double ShownSince() const { return shownSince_; }

  int activeSlot = -1;

 private:
  void JoinLists() final;
  void LeaveLists() final;

  static inline uint64_t made_ = 0;
  uint64_t serial_ = ++made_;
  double shownSince_ = 0;

  FIELDS(TouchTarget, Component)
};

// An area that takes touches without doing anything: it covers what lies behind it, or makes the
// other targets of its object larger or smaller than what is seen.
class TouchArea : public TouchTarget {
 public:
  // In the object's own space. Without a size it is what the object's widget covers.
  Rect area;

 private:
  FIELDS(TouchArea, TouchTarget, area)
};
