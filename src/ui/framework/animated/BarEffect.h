// The trail behind a bar's filling, which shows for a moment how much was lost. It sits on a widget
// of its own whose pivot is its left edge.
// Source: Gains.cpp
#pragma once

#include "engine/objects/ComponentType.h"

class ProgressBar;
class Widget;

class BarEffect : public Component {
 public:
  // The filling; the bar is its parent.
  Ref<Widget> FollowObj;

  void started() override;
  void frame() override;

 private:
  void Follow();

  Ref<ProgressBar> bar;
  Ref<Widget> Obj;
  // Until the trail may move, in seconds.
  float delay = 0;
  bool isFirst = true;
  // It has waited already.
  bool noDelay = false;

  FIELDS(BarEffect, Component, FollowObj)
};
