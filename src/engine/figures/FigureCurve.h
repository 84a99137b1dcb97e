// One changing number of an animation, smooth through its keys: it comes to rest at every turning
// point and passes the others without a halt. A key may say how it is reached: "line", "hold" (it
// jumps), "in" (ever faster), "out" (ever slower).
#pragma once

#include <string_view>
#include <vector>

class FigureCurve {
 public:
  enum class Reach { Smooth, Line, Hold, In, Out };
  struct Key {
    float time = 0, value = 0;
    Reach reach = Reach::Smooth;
    // Change per second when leaving it and when arriving; worked out from its neighbours.
    float leaving = 0, arriving = 0;
  };

  FigureCurve() = default;
  // `cycle` makes the end flow into the beginning.
  FigureCurve(std::vector<Key> keys, bool cycle);

  float At(float time) const;
  // The same keys later by `seconds` and times `factor`, in a cycle that takes `length`.
  std::vector<Key> Shifted(float seconds, float length, float factor) const;
  const std::vector<Key>& Keys() const { return keys_; }

  static bool ParseReach(std::string_view name, Reach& reach);

 private:
  std::vector<Key> keys_;
};
