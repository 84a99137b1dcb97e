// A decoded picture in memory: eight bits each of red, green, blue and opacity, top row first.
// Colours are not multiplied by the opacity.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct Pixels {
  // Larger pictures fit no graphics card, and a damaged header can ask for any size.
  static constexpr int kLargestSide = 16384;

  int width = 0, height = 0;
  std::vector<uint8_t> rgba;

  Pixels() = default;
  Pixels(int width, int height);
  uint8_t* At(int x, int y) { return &rgba[(static_cast<size_t>(y) * width + x) * 4]; }
  const uint8_t* At(int x, int y) const { return const_cast<Pixels*>(this)->At(x, y); }

  // PNG, JPEG, or SVG whose `width` and `height` are pixels. Damaged bytes give none.
  static std::optional<Pixels> Decode(std::string_view file);
  // SVG drawn to fit the given size, whatever its own is.
  static std::optional<Pixels> DecodeSvg(std::string_view file, int width, int height);
  std::string EncodePng() const;
};
