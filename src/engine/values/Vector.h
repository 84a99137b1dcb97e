// Points, directions, turns and transforms, all in single precision.
#pragma once

#include <cmath>

struct Vec2 {
  float x = 0, y = 0;

  friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend Vec2 operator*(Vec2 a, float f) { return {a.x * f, a.y * f}; }
  friend bool operator==(const Vec2&, const Vec2&) = default;
  float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vec3 {
  float x = 0, y = 0, z = 0;

  friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  friend Vec3 operator*(Vec3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
  friend Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
  friend bool operator==(const Vec3&, const Vec3&) = default;
  float Length() const { return std::sqrt(x * x + y * y + z * z); }
  Vec2 XY() const { return {x, y}; }
};

// A linear map with a shift: columns x, y, z and the origin. What a transform matrix holds,
// without the row that is always 0 0 0 1.
struct Affine {
  Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

  Vec3 Point(Vec3 p) const { return x * p.x + y * p.y + z * p.z + origin; }
  Vec3 Direction(Vec3 d) const { return x * d.x + y * d.y + z * d.z; }
  friend Affine operator*(const Affine& a, const Affine& b) {
    return {a.Direction(b.x), a.Direction(b.y), a.Direction(b.z), a.Point(b.origin)};
  }
  friend bool operator==(const Affine&, const Affine&) = default;
  // The map back. A map that flattens space has none; its flat directions then give 0.
  Affine Inverse() const;
  // Place, turn (degrees about x, then y, then z as artwork is tilted) and scale in one.
  static Affine FromPlace(Vec3 position, Vec3 degrees, Vec3 scale);
};

// A rectangle by its middle and its whole size, as widgets and panels use it.
struct Rect {
  Vec2 center, size;

  float Left() const { return center.x - size.x / 2; }
  float Right() const { return center.x + size.x / 2; }
  float Bottom() const { return center.y - size.y / 2; }
  float Top() const { return center.y + size.y / 2; }
  bool Contains(Vec2 p) const {
    return p.x >= Left() && p.x <= Right() && p.y >= Bottom() && p.y <= Top();
  }
  friend bool operator==(const Rect&, const Rect&) = default;
};
