/*
 * Sums up a picture's pixels in tiles of 4 by 4, rounding up, so 10 pixels across give 3 columns.
 */
#include "engine/graphics/OpacityMap.h"

#include <cstring>

OpacityMap::OpacityMap(const Pixels& pixels)
    : columns_((pixels.width + kSide - 1) / kSide),
      rows_((pixels.height + kSide - 1) / kSide),
      traits_(static_cast<size_t>(columns_) * rows_, Empty | Opaque | White) {
  for (int y = 0; y < pixels.height; ++y) {
    uint8_t* row = &traits_[static_cast<size_t>(y / kSide) * columns_];
    const uint8_t* at = pixels.At(0, y);
    for (int x = 0; x < pixels.width; ++x, at += 4) {
      uint32_t pixel;
      std::memcpy(&pixel, at, sizeof pixel);
      const int traits = (at[3] == 0 ? Empty : 0) | (at[3] == 255 ? Opaque : 0) |
                         (pixel == 0xffffffff ? White : 0);
      // Tiles start with every trait, and each pixel takes away those it lacks; one half-clear
      // pixel leaves none.
      row[x / kSide] &= static_cast<uint8_t>(traits);
    }
  }
}
