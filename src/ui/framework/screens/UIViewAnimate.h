// The base of every screen, dialog and panel that opens with an animation: the tweens of the
// objects it names, played anew whenever it is shown.
#pragma once

#include <vector>

#include "engine/objects/ComponentType.h"

class Tweener;

class UIViewAnimate : public Component {
 public:
  void ResetAnimate();
  // Without playing it.
  void ResetToBeginning();

  std::vector<Ref<Object>> startAnimate;
  bool resetAnimateOnEable = true;

  void enabled() override;

 private:
  std::vector<Ref<Tweener>> tweenerList;
  bool isTweenerInitialized = false;

  FIELDS(UIViewAnimate, Component, startAnimate, resetAnimateOnEable)
  OPERATIONS(UIViewAnimate, ResetAnimate, ResetToBeginning)
};
