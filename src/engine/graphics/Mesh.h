// Vertices that stay from frame to frame. The graphics card keeps a copy; only what changed goes
// there again.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "engine/graphics/OnCard.h"
#include "engine/values/Vector.h"

struct Vertex {
  Vec2 at;
  // From 0 to 1, the picture's top row at 0.
  Vec2 uv;
  // Color::Packed.
  uint32_t color = 0xffffffff;
  // Away from the viewer. Only models have any.
  float z = 0;
};

class Mesh {
 public:
  std::vector<Vertex> vertices;
  // Three for each triangle. Without any, every four vertices are a quad (corners in a ring).
  std::vector<uint32_t> indices;

  Mesh() = default;
  Mesh(const Mesh&) = delete;
  Mesh& operator=(const Mesh&) = delete;

  // To be told after writing to the vertices.
  void Changed(size_t first, size_t count);
  void ChangedAll();

  // For the canvas: makes it what the next drawing reads.
  void Bind();
  // Two numbers that differ tell of different vertices or indices.
  uint64_t Fingerprint();

 private:
  void UploadVertices();

  OnCard array_{OnCard::Kind::VertexArray}, vertexBuffer_{OnCard::Kind::Buffer},
      indexBuffer_{OnCard::Kind::Buffer};
  size_t capacity_ = 0;
  size_t first_ = 0, last_ = 0;
  bool indicesChanged_ = true;
  uint64_t fingerprint_ = 0;
  bool fingerprintIsOld_ = true;
};
