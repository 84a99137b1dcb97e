// A number that counts from 0 to its target, quickly at first.
// Source: Gains.cpp
#pragma once

#include "engine/objects/ComponentType.h"

class Label;

class NumAnimation : public Component {
 public:
  void Setup(int t);
  void ForceUpdateUI();

  // The one on the same object unless set.
  Ref<Label> num;
  int current = 0, target = 0;
  // In each 60th of a second it goes one `gap`th of what is left, but at least `speed` a second.
  float speed = 5000;
  int gap = 5;

  void enabled() override;
  void frame() override;

 private:
  FIELDS(NumAnimation, Component, num, current, target, speed, gap)
};
