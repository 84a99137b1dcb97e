// How large a PNG or JPEG picture says it is. A few bytes can ask for gigabytes, so this is read
// before anything is decoded.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

struct PictureHeader {
  // None for a file of any other kind, and for one that breaks off before it has told.
  static std::optional<PictureHeader> Read(std::string_view file);
  // Whether there is a use for it: none is for a picture of more than 128 MB.
  bool Fits(int64_t side) const {
    constexpr int64_t kMostPixels = 1 << 25;
    return width > 0 && height > 0 && width <= side && height <= side &&
           width * height <= kMostPixels;
  }

  int64_t width = 0, height = 0;
  // Whether the file has its end too.
  bool isWhole = false;
};
