// Sends a message when a finger is drawn across its object to the left or to the right.
// Source: Gestures.cpp
#pragma once

#include <string>

#include "engine/widgets/TouchTarget.h"

class SwipeDetector : public TouchTarget {
 public:
  // The own object unless set.
  Ref<Object> eventReceiver;
  std::string slideLeftFunctionName = "OnSlideLeft", slideRightFunctionName = "OnSlideRight";
  // In pixels.
  float minSwipeDist = 50;

  void OnPress(bool isDown) override;
  void OnDrag(Vec2) override { mHasMoved = true; }

 private:
  Vec2 mLastTouchPosition;
  bool mHasMoved = false;

  FIELDS(SwipeDetector, TouchTarget, eventReceiver, slideLeftFunctionName, slideRightFunctionName,
         minSwipeDist)
};
