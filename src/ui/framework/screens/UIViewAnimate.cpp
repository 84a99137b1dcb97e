#include "ui/framework/screens/UIViewAnimate.h"

#include "engine/objects/Object.h"
#include "engine/tweens/Tweener.h"

REGISTER_COMPONENT(UIViewAnimate);

void UIViewAnimate::enabled() {
  if (resetAnimateOnEable) ResetAnimate();
}

void UIViewAnimate::ResetAnimate() {
  if (!isTweenerInitialized) {
    isTweenerInitialized = true;
    for (const Ref<Object>& object : startAnimate) {
      if (!object) continue;
      for (Tweener* tween : object->GetAll<Tweener>()) tweenerList.emplace_back(tween);
    }
  }
  for (const Ref<Tweener>& tween : tweenerList) {
    if (!tween) continue;
    // First the direction, which decides where the beginning is.
    tween->PlayForward();
    tween->ResetToBeginning();
  }
}

void UIViewAnimate::ResetToBeginning() {
  for (const Ref<Tweener>& tween : tweenerList) {
    if (tween) tween->ResetToBeginning();
  }
}
