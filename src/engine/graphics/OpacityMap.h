// Where a picture is empty, opaque or white, in small tiles. What is empty need not be drawn, and
// what is opaque hides whatever lies below it.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/graphics/Pixels.h"

class OpacityMap {
 public:
  static constexpr int kSide = 4;
  enum Trait : uint8_t { Empty = 1, Opaque = 2, White = 4 };

  explicit OpacityMap(const Pixels& pixels);
  // The same all over, whatever the picture's size.
  explicit OpacityMap(Trait trait) : columns_(1), rows_(1), traits_{trait} {}

  int Columns() const { return columns_; }
  int Rows() const { return rows_; }
  // The traits that hold for all of each tile.
  std::span<const uint8_t> Row(int row) const {
    return std::span(traits_).subspan(static_cast<size_t>(row) * columns_, columns_);
  }

 private:
  int columns_, rows_;
  std::vector<uint8_t> traits_;
};
