/*
 * Registers the bare tweens as components and starts the float one between two given values.
 */
#include "engine/tweens/BareTweens.h"

REGISTER_COMPONENT(TweenFloatValue);
REGISTER_COMPONENT(TweenVector2);
REGISTER_COMPONENT(TweenVector3);
REGISTER_COMPONENT(TweenVector4);
REGISTER_COMPONENT(TweenNull);

TweenFloatValue& TweenFloatValue::Begin(Object& object, float duration, float from, float to) {
  TweenFloatValue& tween = Restart<TweenFloatValue>(object, duration);
  tween.from = from;
  tween.to = to;
  // Comes last, when both ends are already set.
  tween.EndIfInstant();
  return tween;
}
