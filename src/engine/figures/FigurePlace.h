// Where a part of a figure is: a shift, turn and stretch in the plane.
#pragma once

#include <cmath>
#include <numbers>

#include "engine/values/Vector.h"

struct FigurePlace {
  Vec2 x{1, 0}, y{0, 1}, origin;

  Vec2 Point(Vec2 p) const { return Direction(p) + origin; }
  Vec2 Direction(Vec2 d) const { return x * d.x + y * d.y; }
  // How far it turns, counter-clockwise.
  float Degrees() const { return std::atan2(x.y, x.x) * 180 / std::numbers::pi_v<float>; }

  friend FigurePlace operator*(const FigurePlace& a, const FigurePlace& b) {
    return {a.Direction(b.x), a.Direction(b.y), a.Point(b.origin)};
  }
  // Turns and stretches about a point, then moves.
  static FigurePlace About(Vec2 point, float degrees, Vec2 scale, Vec2 move) {
    float angle = degrees * std::numbers::pi_v<float> / 180;
    float cosine = std::cos(angle), sine = std::sin(angle);
    FigurePlace place{{cosine * scale.x, sine * scale.x}, {-sine * scale.y, cosine * scale.y}, {}};
    place.origin = point + move - place.Direction(point);
    return place;
  }
};
