// Lets the figure of a title screen go over from its entrance to the animation "TA02".
// Source: Timers.cpp
#pragma once

#include "engine/objects/ComponentType.h"

class Figure;

class TitleAnimation : public Component {
 public:
  Ref<Figure> sa;

  void frame() override;

 private:
  float t = 0;

  FIELDS(TitleAnimation, Component, sa)
};
