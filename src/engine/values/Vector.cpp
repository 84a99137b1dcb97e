/*
 * Builds transforms from place, turn and scale, and inverts them by way of cross products.
 */
#include "engine/values/Vector.h"

namespace {
Vec3 Cross(Vec3 a, Vec3 b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
}  // namespace

Affine Affine::Inverse() const {
  Vec3 yz = Cross(y, z), zx = Cross(z, x), xy = Cross(x, y);
  // The determinant; the cross products divided by it are the rows of the inverse.
  float volume = x.x * yz.x + x.y * yz.y + x.z * yz.z;
  float f = volume == 0 ? 0 : 1 / volume;
  Affine back{{yz.x * f, zx.x * f, xy.x * f},
              {yz.y * f, zx.y * f, xy.y * f},
              {yz.z * f, zx.z * f, xy.z * f},
              {}};
  // Needs the three columns of `back` filled already, since the old origin is sent through them.
  back.origin = back.Direction(origin) * -1;
  return back;
}

Affine Affine::FromPlace(Vec3 position, Vec3 degrees, Vec3 scale) {
  if (degrees == Vec3{}) {
    return {{scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}, position};
  }
  constexpr float kRadians = 3.14159265358979f / 180;
  float sx = std::sin(degrees.x * kRadians), cx = std::cos(degrees.x * kRadians);
  float sy = std::sin(degrees.y * kRadians), cy = std::cos(degrees.y * kRadians);
  float sz = std::sin(degrees.z * kRadians), cz = std::cos(degrees.z * kRadians);
  // The columns of Rz * Ry * Rx: 90 degrees about z turn `right` to about (0, 1, 0).
  Vec3 right{cy * cz, cy * sz, -sy};
  Vec3 up{sx * sy * cz - cx * sz, sx * sy * sz + cx * cz, sx * cy};
  Vec3 near{cx * sy * cz + sx * sz, cx * sy * sz - sx * cz, cx * cy};
  return {right * scale.x, up * scale.y, near * scale.z, position};
}
