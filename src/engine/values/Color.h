// A colour with its opacity, each part from 0 to 1.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  friend Color operator*(Color c, Color d) { return {c.r * d.r, c.g * d.g, c.b * d.b, c.a * d.a}; }
  friend bool operator==(const Color&, const Color&) = default;
  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

  // "RRGGBB" or "RRGGBBAA", with or without "#". What is no colour leaves `color` alone.
  static bool Parse(std::string_view text, Color& color);
  std::string ToHex() const;
  // Red in the lowest byte, as vertices carry it.
  uint32_t Packed() const;
};
