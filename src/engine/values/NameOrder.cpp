/*
 * Compares two names, by value if both are whole numbers that fit 32 bits, otherwise byte by byte
 * through a table of weights built at compile time. Letter case is only remembered on the way and
 * decides last.
 */
#include "engine/values/NameOrder.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdint>
#include <optional>

namespace {
constexpr bool IsLower(unsigned char c) { return c >= 'a' && c <= 'z'; }
constexpr bool IsUpper(unsigned char c) { return c >= 'A' && c <= 'Z'; }

// From the first to the last: signs, digits, letters. Beyond ASCII by code point, which is the
// order of its bytes.
constexpr std::array<uint16_t, 256> MakeWeights() {
  std::array<uint16_t, 256> weights{};
  for (int c = 0; c < 256; ++c) {
    if (c >= '0' && c <= '9') {
      weights[c] = 0x100 + c;
    } else if (IsUpper(c) || IsLower(c)) {
      // Setting bit 0x20 gives both cases one weight: 'A' and 'a' are 0x261, above the digits at
      // 0x130 to 0x139.
      weights[c] = 0x200 + (c | 0x20);
    } else {
      weights[c] = c < 0x80 ? 2 + c : 0x300 + c;
    }
  }
  weights[' '] = 0;
  weights['_'] = 1;
  weights['-'] = 2;
  return weights;
}
constexpr std::array<uint16_t, 256> kWeights = MakeWeights();

std::optional<int32_t> WholeNumber(std::string_view text) {
  int32_t number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

int CompareTexts(std::string_view a, std::string_view b) {
  int byCase = 0;
  for (size_t i = 0; i < std::min(a.size(), b.size()); ++i) {
    unsigned char c = a[i], d = b[i];
    if (c == d) continue;
    if (kWeights[c] != kWeights[d]) return kWeights[c] < kWeights[d] ? -1 : 1;
    // Only the first difference in case counts, lower before upper, and a difference in length
    // outranks it: "A" comes before "ab".
    if (byCase == 0) byCase = IsLower(c) ? -1 : 1;
  }
  if (a.size() != b.size()) return a.size() < b.size() ? -1 : 1;
  return byCase;
}
}  // namespace

int CompareNames(std::string_view a, std::string_view b) {
  auto first = WholeNumber(a);
  // Different spellings of one value, such as "7" and "07", give 0.
  auto second = first ? WholeNumber(b) : std::nullopt;
  if (!second) return CompareTexts(a, b);
  return *first < *second ? -1 : *first > *second ? 1 : 0;
}
