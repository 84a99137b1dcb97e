/*
 * Collects a widget's vertices, four to a quad, and notes where each texture's part ends. Use must
 * come before anything is added, since Grow moves the end of the last part.
 */
#include "engine/widgets/Quads.h"

#include <algorithm>

void Quads::Clear() {
  vertices_.clear();
  parts_.clear();
}

void Quads::Use(const std::shared_ptr<Texture>& texture) {
  if (!parts_.empty() && parts_.back().texture == texture) return;
  parts_.push_back({texture, static_cast<uint32_t>(vertices_.size())});
}

void Quads::Add(const Rect& area, Vec2 uvTopLeft, Vec2 uvBottomRight, uint32_t color) {
  vertices_.push_back({{area.Left(), area.Bottom()}, {uvTopLeft.x, uvBottomRight.y}, color});
  vertices_.push_back({{area.Right(), area.Bottom()}, uvBottomRight, color});
  vertices_.push_back({{area.Right(), area.Top()}, {uvBottomRight.x, uvTopLeft.y}, color});
  vertices_.push_back({{area.Left(), area.Top()}, uvTopLeft, color});
  Grow();
}

// A fan around the first corner. Five corners give 0 1 2 3 and 0 3 4 4, the repeated corner making
// a triangle.
void Quads::AddShape(const Vertex* corners, size_t count) {
  for (size_t i = 1; i + 1 < count; i += 2) {
    vertices_.push_back(corners[0]);
    vertices_.push_back(corners[i]);
    vertices_.push_back(corners[i + 1]);
    vertices_.push_back(corners[std::min(i + 2, count - 1)]);
  }
  Grow();
}
