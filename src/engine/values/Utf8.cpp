#include "engine/values/Utf8.h"

#include <simdjson.h>

#include <string_view>

namespace {
struct Form {
  size_t length;                  // of the whole character
  unsigned char lowest, highest;  // what the second byte may be
};

// None longer than needed, no half of a UTF-16 pair, nothing beyond the last code point.
Form FormOf(unsigned char first) {
  if (first < 0x80) return {1, 0, 0};
  if (first < 0xC2) return {};
  if (first < 0xE0) return {2, 0x80, 0xBF};
  if (first == 0xE0) return {3, 0xA0, 0xBF};
  if (first == 0xED) return {3, 0x80, 0x9F};
  if (first < 0xF0) return {3, 0x80, 0xBF};
  if (first == 0xF0) return {4, 0x90, 0xBF};
  if (first < 0xF4) return {4, 0x80, 0xBF};
  if (first == 0xF4) return {4, 0x80, 0x8F};
  return {};
}

// How many bytes at the start belong together, and whether they are a whole character.
std::pair<size_t, bool> Measure(std::string_view text) {
  Form form = FormOf(text[0]);
  if (form.length == 0) return {1, false};
  for (size_t i = 1; i < form.length; ++i) {
    unsigned char lowest = i == 1 ? form.lowest : 0x80, highest = i == 1 ? form.highest : 0xBF;
    unsigned char byte = i < text.size() ? text[i] : 0;
    if (byte < lowest || byte > highest) return {i, false};
  }
  return {form.length, true};
}
}  // namespace

std::string ValidUtf8(std::string text) {
  if (simdjson::validate_utf8(text)) return text;
  std::string valid;
  for (std::string_view rest = text; !rest.empty();) {
    auto [length, whole] = Measure(rest);
    valid += whole ? rest.substr(0, length) : "\uFFFD";
    rest.remove_prefix(length);
  }
  return valid;
}
