// A value over time, drawn through a few points. In data a point is [time, value], through which
// the curve passes smoothly, or [time, value, slope before, slope behind]:
//   "curve": [[0, 0], [0.6, 1.2], [1, 1]]
#pragma once

#include <vector>

#include "engine/values/Fields.h"

class AnimationCurve {
 public:
  struct Key {
    float time = 0, value = 0;
    float slopeBefore = 0, slopeBehind = 0;
  };

  AnimationCurve() = default;
  explicit AnimationCurve(std::vector<Key> keys) : keys_(std::move(keys)) {}
  // From lists of two or four numbers; false when one of them is neither.
  static bool FromPoints(const std::vector<std::vector<float>>& points, AnimationCurve& curve);

  bool IsEmpty() const { return keys_.empty(); }
  const std::vector<Key>& Keys() const { return keys_; }
  // Before the first and after the last point the value stays as it is there.
  float At(float time) const;

 private:
  std::vector<Key> keys_;  // by time
};

template <>
struct ValueTraits<AnimationCurve> {
  static bool Read(AnimationCurve& curve, JsonCursor& json) {
    std::vector<std::vector<float>> points;
    return ValueTraits<decltype(points)>::Read(points, json) &&
           AnimationCurve::FromPoints(points, curve);
  }
  static void Write(const AnimationCurve& curve, std::string& json) {
    std::vector<std::vector<float>> points;
    for (const auto& key : curve.Keys())
      points.push_back({key.time, key.value, key.slopeBefore, key.slopeBehind});
    ValueTraits<decltype(points)>::Write(points, json);
  }
};
