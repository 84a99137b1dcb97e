#include "engine/values/Color.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>

namespace {
uint32_t ToByte(float part) {
  return static_cast<uint32_t>(std::lround(std::clamp(part, 0.f, 1.f) * 255));
}
}  // namespace

bool Color::Parse(std::string_view text, Color& color) {
  if (text.starts_with('#')) text.remove_prefix(1);
  if (text.size() != 6 && text.size() != 8) return false;
  uint32_t value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  if (text.size() == 6) value = value << 8 | 0xff;
  auto part = [value](int shift) { return static_cast<float>(value >> shift & 0xff) / 255; };
  color = {part(24), part(16), part(8), part(0)};
  return true;
}

std::string Color::ToHex() const {
  char text[10];
  std::snprintf(text, sizeof text, "%02X%02X%02X", ToByte(r), ToByte(g), ToByte(b));
  if (ToByte(a) != 255) std::snprintf(text + 6, 3, "%02X", ToByte(a));
  return text;
}

uint32_t Color::Packed() const {
  return ToByte(r) | ToByte(g) << 8 | ToByte(b) << 16 | ToByte(a) << 24;
}
