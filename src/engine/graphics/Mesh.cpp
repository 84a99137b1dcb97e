/*
 * Sends vertices and indices to OpenGL buffers, as little as a change needs. Changed and
 * ChangedAll widen one range of vertices that wait; Bind makes whatever objects are missing,
 * uploads that range and leaves the vertex array bound for drawing. Changed says nothing of
 * indices, so writing to those calls for ChangedAll. Meshes without indices share one index buffer
 * for quads.
 */
#include "engine/graphics/Mesh.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <functional>
#include <string_view>
#include <utility>

namespace {
// One list of indices serves all meshes made of quads; it grows with the largest.
void BindQuadIndices(size_t quads) {
  // Never destroyed, so no OpenGL call comes from it at the end of the program.
  static OnCard& buffer = *new OnCard(OnCard::Kind::Buffer);
  static size_t made = 0;
  if (!buffer) {
    buffer.Make();
    made = 0;
  }
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffer.Name());
  if (quads <= made) return;
  // Half as many again, so that slow growth does not rebuild the list each time: 5000 quads make
  // 7500.
  made = std::max<size_t>(quads + quads / 2, 4096);
  std::vector<uint32_t> indices;
  indices.reserve(made * 6);
  for (uint32_t corner = 0; corner < made * 4; corner += 4) {
    for (uint32_t step : {0u, 1u, 2u, 0u, 2u, 3u}) indices.push_back(corner + step);
  }
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(uint32_t)),
               indices.data(), GL_STATIC_DRAW);
}

template <typename Item>
uint64_t HashOf(const std::vector<Item>& items) {
  static_assert(sizeof(Vertex) == 24, "no gaps, which would hold anything");
  const auto* bytes = reinterpret_cast<const char*>(items.data());
  return std::hash<std::string_view>()({bytes, items.size() * sizeof(Item)});
}

const void* Offset(size_t bytes) { return reinterpret_cast<const void*>(bytes); }

void DescribeVertex() {
  constexpr GLsizei stride = sizeof(Vertex);
  for (GLuint part = 0; part < 4; ++part) glEnableVertexAttribArray(part);
  glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, stride, Offset(offsetof(Vertex, at)));
  glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, stride, Offset(offsetof(Vertex, uv)));
  glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride, Offset(offsetof(Vertex, color)));
  glVertexAttribPointer(3, 1, GL_FLOAT, GL_FALSE, stride, Offset(offsetof(Vertex, z)));
}
}  // namespace

void Mesh::Changed(size_t first, size_t count) {
  fingerprintIsOld_ = true;
  // An empty range means that nothing waits. Otherwise both join into one: 10 to 20 and 50 to 60
  // become 10 to 60, with what lies between.
  if (first_ == last_) {
    first_ = first;
    last_ = first + count;
  } else {
    first_ = std::min(first_, first);
    last_ = std::max(last_, first + count);
  }
}

void Mesh::ChangedAll() {
  first_ = 0;
  last_ = vertices.size();
  indicesChanged_ = true;
  fingerprintIsOld_ = true;
}

uint64_t Mesh::Fingerprint() {
  if (!std::exchange(fingerprintIsOld_, false)) return fingerprint_;
  return fingerprint_ = HashOf(vertices) * 31 + HashOf(indices);
}

void Mesh::Bind() {
  if (!array_) {
    glBindVertexArray(array_.Make());
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_.Make());
    DescribeVertex();
    // The new buffer holds nothing yet; 0 makes the check below send all vertices, even if none
    // changed.
    capacity_ = 0;
  }
  glBindVertexArray(array_.Name());
  if (first_ != last_ || capacity_ < vertices.size()) UploadVertices();
  if (indices.empty()) return BindQuadIndices(vertices.size() / 4);
  // A buffer just made, at first or after the card lost the old one, has to be filled even if the
  // indices are unchanged.
  const bool isNew = !indexBuffer_;
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, isNew ? indexBuffer_.Make() : indexBuffer_.Name());
  if (!indicesChanged_ && !isNew) return;
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(uint32_t)),
               indices.data(), GL_DYNAMIC_DRAW);
  indicesChanged_ = false;
}

void Mesh::UploadVertices() {
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_.Name());
  // Of 100 vertices, 50 changed ones go alone, while 51 bring all the others along.
  bool whole = capacity_ < vertices.size() || (last_ - first_) * 2 > vertices.size();
  if (whole) {
    // New memory each time: the card may still be drawing from the old one.
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(Vertex)),
                 vertices.data(), GL_DYNAMIC_DRAW);
    capacity_ = vertices.size();
  } else {
    glBufferSubData(GL_ARRAY_BUFFER, static_cast<GLintptr>(first_ * sizeof(Vertex)),
                    static_cast<GLsizeiptr>((last_ - first_) * sizeof(Vertex)), &vertices[first_]);
  }
  first_ = last_ = 0;
}
