// Lets two fingers enlarge a picture and one finger move it then, anywhere on the screen. Each time
// it is shown it starts in the middle at its own size.
// Source: Gestures.cpp
#pragma once

#include "engine/objects/ComponentType.h"
#include "engine/values/Vector.h"

struct Touch;

class TouchZoom : public Component {
 public:
  void Setup();

  float maxScale = 1.8f;

  void enabled() override { Setup(); }
  void frame() override;

 private:
  void ProcessMove(const Touch& touch);
  void ProcessZoom(const Touch& first, const Touch& second);
  // Moves it there, as far as its scale allows.
  void FixPos(Vec2 place);

  Vec2 lastTouch1, lastTouch2;
  Vec2 baseSize_;
  size_t fingers_ = 0;

  FIELDS(TouchZoom, Component, maxScale)
};
