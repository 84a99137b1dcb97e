/*
 * Holds one shape for each family of easing, written as its "In" form from 0 to 1. Apply gets the
 * "Out" form by turning the shape around and "InOut" by joining two halves, so a new family needs
 * just one function.
 */
#include "engine/tweens/Ease.h"

#include <cmath>

namespace {
constexpr float kPi = 3.14159265f;

float Sine(float t) { return 1 - std::cos(t * kPi / 2); }
float Quad(float t) { return t * t; }
float Cubic(float t) { return t * t * t; }
// The power is still about 0.001 at 0, so the start is set by hand.
float Expo(float t) { return t <= 0 ? 0 : std::pow(2.0f, 10 * (t - 1)); }
float Back(float t) {
  constexpr float kOvershoot = 1.70158f;
  return t * t * ((kOvershoot + 1) * t - kOvershoot);
}
float Elastic(float t) {
  if (t <= 0 || t >= 1) return t;
  return -std::pow(2.0f, 10 * (t - 1)) * std::sin((t - 1.075f) * 2 * kPi / 0.3f);
}
float Bounce(float t) {
  // Four kArcs of a falling ball, seen from its end: where each begins and how high it goes.
  constexpr float kArcs[][3] = {{1 / 2.75f, 0, 0},
                                {2 / 2.75f, 1.5f / 2.75f, 0.75f},
                                {2.5f / 2.75f, 2.25f / 2.75f, 0.9375f},
                                {2, 2.625f / 2.75f, 0.984375f}};
  const float left = 1 - t;
  // The last arc ends at 2 so that it also takes `left` = 1, where the result is 0.
  for (auto [end, middle, floor] : kArcs)
    if (left < end) return 1 - (7.5625f * (left - middle) * (left - middle) + floor);
  return 0;
}

using Shape = float (*)(float);
// Must follow the order of the families in Ease, each with In, Out and InOut: InOutQuad is 6, so
// index 5 gives shape 1 and side 2.
constexpr Shape kShapes[] = {Sine, Quad, Cubic, Expo, Back, Elastic, Bounce};
}  // namespace

float Apply(Ease ease, float factor) {
  if (ease == Ease::Linear) return factor;
  enum Side { In, Out, InOut };
  const int index = static_cast<int>(ease) - 1;
  const Shape shape = kShapes[index / 3];
  const int side = index % 3;
  if (side == In) return shape(factor);
  if (side == Out) return 1 - shape(1 - factor);
  // For Quad, 0.75 gives 1 - 0.25 / 2 = 0.875.
  return factor < 0.5f ? shape(2 * factor) / 2 : 1 - shape(2 - 2 * factor) / 2;
}
