// One stretch of a mesh drawn with one picture and one shader. Lists of these are all that the
// canvas gets; they are built without a window.
#pragma once

#include <cstdint>

#include "engine/graphics/Shader.h"
#include "engine/values/Vector.h"

class Mesh;
class Texture;

struct DrawCall {
  Mesh* mesh = nullptr;
  Texture* texture = nullptr;
  // Vertices, or indices where the mesh has any.
  uint32_t first = 0, count = 0;
  Shader shader;
  // From the mesh's own space to the world.
  Affine place;
  Color tint;
  // Adds light instead of covering what is below.
  bool glowing = false;
  // Fades as a whole: what lies behind its own pieces does not show through them.
  bool solid = false;
  // A piece of a model: it hides what lies behind it in space, whichever is drawn first.
  bool deep = false;
  // Plain quads, such as particles, that may change places with the loose calls next to them.
  bool loose = false;
  // Moves and stretches the texture, from its lower left corner; it repeats beyond its edges.
  Vec2 textureOffset, textureScale{1, 1};
  // Only as much is drawn as this picture is opaque. It covers `maskArea` of the mesh's own space.
  Texture* mask = nullptr;
  Rect maskArea;
  // Nothing is drawn outside `clip`, which is in the world.
  bool clipped = false;
  Rect clip;
  // Where that reaches beyond `core`, it fades out towards its edge.
  Rect core{{}, {1e9f, 1e9f}};
  // A colour that lies over it, as much as that is opaque.
  Color veil{0, 0, 0, 0};

  friend bool operator==(const DrawCall&, const DrawCall&) = default;
};
