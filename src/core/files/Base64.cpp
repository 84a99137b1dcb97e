#include "core/files/Base64.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <stdexcept>

namespace {
constexpr std::string_view kAlphabet =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr uint8_t kSpace = 254, kForeign = 255;

constexpr std::array<uint8_t, 256> MakeValues() {
  std::array<uint8_t, 256> values{};
  values.fill(kForeign);
  for (char space : {' ', '\t', '\r', '\n'}) values[space] = kSpace;
  for (size_t i = 0; i < kAlphabet.size(); ++i) {
    values[static_cast<unsigned char>(kAlphabet[i])] = static_cast<uint8_t>(i);
  }
  return values;
}
constexpr std::array<uint8_t, 256> kValues = MakeValues();

uint32_t ValueOf(char c) { return kValues[static_cast<unsigned char>(c)]; }

[[noreturn]] void Refuse() { throw std::invalid_argument("The text is not Base64"); }

// Reads the end of a text, and any text with white space in it.
void DecodeSlowly(std::string_view text, std::string& bytes) {
  uint32_t bits = 0;
  int characters = 0, padding = 0;
  for (char c : text) {
    uint32_t value = ValueOf(c);
    if (value == kSpace) continue;
    bool pads = c == '=' && (characters % 4 >= 2 || padding > 0);
    if (pads ? ++padding > 2 : value == kForeign || padding > 0) Refuse();
    bits = bits << 6 | (pads ? 0 : value);
    if (++characters % 4 != 0) continue;
    char group[] = {static_cast<char>(bits >> 16), static_cast<char>(bits >> 8),
                    static_cast<char>(bits)};
    bytes.append(group, 3 - padding);
  }
  if (characters % 4 != 0) Refuse();
}
}  // namespace

std::string ToBase64(std::string_view bytes) {
  std::string text((bytes.size() + 2) / 3 * 4, '=');
  char* out = text.data();
  for (size_t i = 0; i < bytes.size(); i += 3) {
    auto byte = [&](size_t at) -> uint32_t {
      return at < bytes.size() ? static_cast<unsigned char>(bytes[at]) : 0;
    };
    uint32_t bits = byte(i) << 16 | byte(i + 1) << 8 | byte(i + 2);
    // Two characters for the last byte, three for the last two; the padding stands there already.
    size_t characters = std::min<size_t>(bytes.size() - i, 3) + 1;
    for (size_t at = 0; at < characters; ++at) *out++ = kAlphabet[bits >> (18 - 6 * at) & 63];
  }
  return text;
}

std::string FromBase64(std::string_view text) {
  // Whole tables come this way, so the common case has a loop of its own, and there is room behind
  // the bytes for a JSON reader's padding, or it would have to copy them.
  constexpr size_t kPadding = 64;
  std::string bytes(text.size() / 4 * 3 + kPadding, '\0');
  char* out = bytes.data();
  while (text.size() > 4) {
    uint32_t a = ValueOf(text[0]), b = ValueOf(text[1]), c = ValueOf(text[2]), d = ValueOf(text[3]);
    if ((a | b | c | d) > 63) break;
    uint32_t bits = a << 18 | b << 12 | c << 6 | d;
    *out++ = static_cast<char>(bits >> 16);
    *out++ = static_cast<char>(bits >> 8);
    *out++ = static_cast<char>(bits);
    text.remove_prefix(4);
  }
  bytes.resize(out - bytes.data());
  DecodeSlowly(text, bytes);
  return bytes;
}
