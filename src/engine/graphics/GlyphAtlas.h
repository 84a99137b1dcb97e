// Pictures of glyphs, drawn at the very size in pixels at which they show and kept on pages that
// are added as texts need them.
#pragma once

#include <cstdint>
#include <memory>

#include "engine/values/Vector.h"

class Texture;

struct GlyphKey {
  uint32_t glyph = 0;
  bool bold = false;
  // In eighths of a pixel: the size of the type, and the width of an outline around the glyph.
  uint16_t size = 0, outline = 0;
  // Quarters of a pixel to the right, so that letters keep their distances.
  uint8_t shift = 0;

  friend bool operator==(const GlyphKey&, const GlyphKey&) = default;
};

struct GlyphImage {
  // None for what leaves no mark, such as a space.
  std::shared_ptr<Texture> page;
  Vec2 uvTopLeft, uvBottomRight;
  // In pixels from the pen on the base line.
  int left = 0, top = 0, width = 0, height = 0;
};

class GlyphAtlas {
 public:
  static const GlyphImage& Find(const GlyphKey& key);

  // Counts up whenever every image given out before is gone.
  static int Version();
  // Starts afresh once there are too many pages or the font changed; call between frames.
  static void Tidy();
};
