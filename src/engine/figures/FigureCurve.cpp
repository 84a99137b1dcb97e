/*
 * Turns keys into a smooth curve over time. The constructor sorts the keys and gives each a speed
 * of arriving and of leaving; At() blends values and speeds between two neighbours. Shifted()
 * yields keys for a moved and scaled cycle, meant for a new curve, since their speeds are still
 * the old ones.
 */
#include "engine/figures/FigureCurve.h"

#include <algorithm>
#include <cmath>

namespace {

using Key = FigureCurve::Key;

float Slope(const Key& a, const Key& b) {
  // Two keys at one moment have no slope either, which avoids a division by zero.
  if (b.reach == FigureCurve::Reach::Hold) return 0;
  return b.time > a.time ? (b.value - a.value) / (b.time - a.time) : 0;
}

// The speed at a key between two stretches: none at a turning point, else one that does not
// overshoot either stretch.
float Through(float before, float after) {
  if (before * after <= 0) return 0;
  // The harmonic mean stays near the gentler slope: 1 and 3 give 1.5, not 2.
  return 2 * before * after / (before + after);
}

void SetStretch(Key& from, Key& to) {
  // The key at the end of a stretch says how it is reached. For In, going from 0 to 10 in 2
  // seconds has slope 5, so it starts at speed 0 and arrives at 10, which makes a plain parabola:
  // 2.5 at half time.
  float slope = Slope(from, to);
  switch (to.reach) {
    case FigureCurve::Reach::Line:
      from.leaving = to.arriving = slope;
      break;
    case FigureCurve::Reach::In:
      from.leaving = 0, to.arriving = 2 * slope;
      break;
    case FigureCurve::Reach::Out:
      from.leaving = 2 * slope, to.arriving = 0;
      break;
    default:
      break;
  }
}

}  // namespace

FigureCurve::FigureCurve(std::vector<Key> keys, bool cycle) : keys_(std::move(keys)) {
  std::ranges::sort(keys_, {}, &Key::time);
  if (keys_.size() < 2) return;
  size_t last = keys_.size() - 1;
  for (size_t i = 1; i < last; ++i) {
    float speed = Through(Slope(keys_[i - 1], keys_[i]), Slope(keys_[i], keys_[i + 1]));
    keys_[i].leaving = keys_[i].arriving = speed;
  }
  // First and last key are one moment of a cycle, so they share a speed and the seam does not
  // show.
  if (cycle && keys_.front().value == keys_.back().value) {
    float speed = Through(Slope(keys_[last - 1], keys_[last]), Slope(keys_[0], keys_[1]));
    keys_.front().leaving = keys_.back().arriving = speed;
  }
  // Must come last, as it replaces the smooth speeds where a key asks for another reach.
  for (size_t i = 0; i < last; ++i) SetStretch(keys_[i], keys_[i + 1]);
}

float FigureCurve::At(float time) const {
  if (keys_.empty()) return 0;
  // The first key after this time, so the span below is never 0, and a held value jumps exactly at
  // its key.
  auto next = std::ranges::upper_bound(keys_, time, {}, &Key::time);
  if (next == keys_.begin()) return keys_.front().value;
  if (next == keys_.end()) return keys_.back().value;
  const Key& from = next[-1];
  const Key& to = *next;
  if (to.reach == Reach::Hold) return from.value;
  float span = to.time - from.time;
  float t = (time - from.time) / span;
  float s = 1 - t;
  // A cubic Hermite curve; speeds are per second and t runs from 0 to 1, hence the factor span.
  return s * s * (1 + 2 * t) * from.value + t * t * (3 - 2 * t) * to.value +
         t * s * span * (s * from.leaving - t * to.arriving);
}

std::vector<Key> FigureCurve::Shifted(float seconds, float length, float factor) const {
  if (keys_.empty() || length <= 0) return {};
  auto wrap = [&](float time) { return time - std::floor(time / length) * length; };
  // The old moment that lands on 0. With length 2 and a shift of 0.5 it is 1.5, and a key at 1.75
  // moves to 0.25.
  float start = wrap(-seconds);
  std::vector<Key> keys{{0, At(start) * factor}};
  for (Key key : keys_) {
    key.time = wrap(key.time + seconds);
    key.value *= factor;
    // The end and the beginning of a cycle are one moment.
    bool known = std::ranges::any_of(
        keys, [&](const Key& other) { return std::abs(other.time - key.time) < 1e-4f; });
    if (!known && key.time < length - 1e-4f) keys.push_back(key);
  }
  // Ends on the starting value, as the constructor requires of a cycle.
  keys.push_back({length, keys.front().value});
  std::ranges::sort(keys, {}, &Key::time);
  return keys;
}

bool FigureCurve::ParseReach(std::string_view name, Reach& reach) {
  constexpr std::string_view kNames[] = {"smooth", "line", "hold", "in", "out"};
  const auto* found = std::ranges::find(kNames, name);
  if (found == std::end(kNames)) return false;
  // The position becomes the value, so the names must keep the order of Reach.
  reach = static_cast<Reach>(found - std::begin(kNames));
  return true;
}
