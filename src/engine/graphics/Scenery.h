// What one camera shows.
#pragma once

#include <memory>
#include <vector>

#include "engine/graphics/DrawCall.h"
#include "engine/values/Color.h"
#include "engine/values/Vector.h"

class RenderTexture;

// What part of the world is seen: `size` interface units around the middle of `place`. With a
// distance it is seen in perspective, along the z of `place`, and `size` is what is seen there.
struct View {
  Affine place;
  Vec2 size{1920, 1080};
  float distance = 0;
  // Nothing is seen in perspective that is nearer or farther.
  float nearest = 0.3f, farthest = 10000;

  bool IsFlat() const { return distance <= 0; }
  friend bool operator==(const View&, const View&) = default;
};

struct Scenery {
  View view;
  std::vector<DrawCall> calls;
  // Null for the screen.
  std::shared_ptr<RenderTexture> target;
  Color background;

  friend bool operator==(const Scenery&, const Scenery&) = default;
};
