// Holds an object's edges to its parent, to another object or to the part of the screen that no
// notch covers. Each edge names a share of the target's width or height and a distance:
//
//   "Anchor": { "left": [0, 48], "right": [1, -48] }       as wide as the parent without 48 each
//   side "Anchor": { "left": [1, 16], "target": "head/name" }   16 to the right of that object
//   "Anchor": { "top": [1, 0], "safeArea": true }          under the notch
//
// An edge alone moves the object, two opposite ones stretch it; without any it is left alone.
#pragma once

#include <optional>

#include "engine/objects/ActiveList.h"
#include "engine/objects/Object.h"
#include "engine/values/VectorFields.h"

class Anchor : public Component {
 public:
  // Share and distance, in the parent's space.
  std::optional<Vec2> left, right, bottom, top;
  // The nearest object above that has a size, where nothing else is named.
  Ref<Object> target;
  bool safeArea = false;

  // Also done for all in each frame, before anything is arranged.
  void Hold();
  static void HoldAll();

  void enabled() override { Hold(); }

  int activeSlot = -1;

 private:
  void JoinLists() final;
  void LeaveLists() final;
  // In the space of the object's parent.
  Rect TargetArea() const;

  FIELDS(Anchor, Component, left, right, bottom, top, target, safeArea)
  OPERATIONS(Anchor, Hold)
};
