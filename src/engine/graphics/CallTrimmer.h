// Leaves out of the screen's draw calls whatever would not change the picture: what is clear, and
// what lies below something opaque. Large quads are cut to what is seen of them, in squares of the
// screen. A veil over the whole screen is not drawn either: it tints all that lies below it.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/graphics/Mesh.h"
#include "engine/graphics/Scenery.h"

class CallTrimmer {
 public:
  // The new calls are good until the next time. `screen` is in pixels. Returns the veil that lies
  // over the background.
  Color Trim(std::vector<Scenery>& sceneries, Vec2 screen);

  struct Range {
    int from, to;
  };

 private:
  class TilesOf;
  struct Frame;
  struct Quad;
  // From and to which; the last ones do not count.
  struct Squares {
    int left, bottom, right, top;
    size_t Count() const { return static_cast<size_t>((right - left) * (top - bottom)); }
  };

  void Take(const DrawCall& call, const View& view);
  // False when it is none.
  bool TakeVeil(const DrawCall& call, const Quad& quad);
  void Cut(const DrawCall& call, const Quad& quad);
  void AddPieces(const Quad& quad, const Squares& squares);
  void EndCall(const DrawCall& call);

  Vec2 screen_;
  // Pixels along the side of a square, and how many squares there are.
  int square_ = 1, columns_ = 0, rows_ = 0;
  // For each square whether something opaque covers it, and how many are left.
  std::vector<uint8_t> covered_;
  int uncovered_ = 0;
  Color veil_;
  // How many calls that are still to come add light. Where that reaches full white, a veil on top
  // is not the same as a tint.
  std::ptrdiff_t glowing_ = 0;

  // From the last to the first, as the vertices are.
  std::vector<DrawCall> calls_;
  std::vector<Vertex> vertices_;
  size_t firstOfCall_ = 0;
  bool isCut_ = false;
  Mesh mesh_;

  // Of the quad that is being cut: whether it is seen in the squares that it touches, row by row;
  // what its picture is like in one row; and what of that each column reads.
  std::vector<uint8_t> seen_, tiles_;
  std::vector<Range> tilesOfColumns_;
};
