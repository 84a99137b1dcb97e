// What one widget draws, in the space of its object: four-cornered pieces of pictures.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/graphics/Mesh.h"
#include "engine/values/Color.h"
#include "engine/values/Vector.h"

class Texture;

class Quads {
 public:
  // Pieces that follow each other and show the same picture.
  struct Part {
    std::shared_ptr<Texture> texture;
    uint32_t end = 0;  // in vertices
  };

  void Clear();
  // The picture of all that is added from here on.
  void Use(const std::shared_ptr<Texture>& texture);
  // The texture's corners (0 to 1) that come to the area's upper left and lower right.
  void Add(const Rect& area, Vec2 uvTopLeft, Vec2 uvBottomRight, uint32_t color);
  // A shape with straight edges that bends nowhere inwards.
  void AddShape(const Vertex* corners, size_t count);

  const std::vector<Vertex>& Vertices() const { return vertices_; }
  const std::vector<Part>& Parts() const { return parts_; }

 private:
  void Grow() { parts_.back().end = static_cast<uint32_t>(vertices_.size()); }

  std::vector<Vertex> vertices_;
  std::vector<Part> parts_;
};
