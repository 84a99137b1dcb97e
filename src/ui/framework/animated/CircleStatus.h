// A ring that fills to show how many of all there are. Any of its widgets may be missing.
// Source: Gains.cpp
#pragma once

#include "engine/objects/ComponentType.h"
#include "engine/tweens/Motion.h"

class Label;
class Sprite;

class CircleStatus : public Component {
 public:
  void Setup(int max, int current);
  // Fills it again from nothing.
  void Refresh();

  Ref<Label> label_current, label_max;
  // With "fill": "around".
  Ref<Sprite> sprite_circle;

 private:
  int max = 0, current = 0;
  float rate = 0;
  Motion filling_;

  FIELDS(CircleStatus, Component, label_current, label_max, sprite_circle)
};
