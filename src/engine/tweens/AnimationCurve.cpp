/*
 * Builds a curve from points and evaluates it as cubic Hermite pieces between neighbouring keys.
 * Evaluation is a binary search, so the keys must be in order of time; FromPoints refuses lists
 * that are not.
 */
#include "engine/tweens/AnimationCurve.h"

#include <algorithm>

namespace {
// Level at both ends, elsewhere as steep as the line between the neighbours.
void Smooth(std::vector<AnimationCurve::Key>& keys, size_t i) {
  if (i == 0 || i + 1 == keys.size()) return;
  const auto &before = keys[i - 1], &behind = keys[i + 1];
  const float span = behind.time - before.time;
  keys[i].slopeBefore = keys[i].slopeBehind = span > 0 ? (behind.value - before.value) / span : 0;
}
}  // namespace

bool AnimationCurve::FromPoints(const std::vector<std::vector<float>>& points,
                                AnimationCurve& curve) {
  std::vector<Key> keys;
  for (const auto& point : points) {
    if (point.size() != 2 && point.size() != 4) return false;
    // Equal times are allowed and make a jump.
    if (!keys.empty() && point[0] < keys.back().time) return false;
    keys.push_back({point[0], point[1]});
    if (point.size() == 4) keys.back().slopeBefore = point[2], keys.back().slopeBehind = point[3];
  }
  // A second pass, since a slope needs the key behind as well. `curve` is changed only after every
  // point has been accepted.
  for (size_t i = 0; i < points.size(); ++i)
    if (points[i].size() == 2) Smooth(keys, i);
  curve.keys_ = std::move(keys);
  return true;
}

float AnimationCurve::At(float time) const {
  if (keys_.empty()) return 0;
  // Finds the first key later than `time`, so `span` is above 0 even at a jump, where the later
  // key counts. With the points 0/0, 0.6/1.2 and 1/1 the middle slope is 1, and At(0.3) gives 0.6
  // - 0.075 = 0.525.
  const auto behind = std::upper_bound(keys_.begin(), keys_.end(), time,
                                       [](float t, const Key& key) { return t < key.time; });
  if (behind == keys_.begin()) return keys_.front().value;
  if (behind == keys_.end()) return keys_.back().value;
  const Key &a = behind[-1], &b = *behind;
  const float span = b.time - a.time, t = (time - a.time) / span, t2 = t * t, t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.slopeBehind +
         (3 * t2 - 2 * t3) * b.value + (t3 - t2) * span * b.slopeBefore;
}
