/*
 * Writes bytes as % and two hex digits, and reads them back. Both encoders share Encode and differ
 * only in the test for what stays as it is; text is handled byte by byte, so a character of
 * several bytes becomes several escapes where it is escaped at all.
 */
#include "engine/web/PercentEncoding.h"

namespace {
int HexDigit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  // Setting this bit makes capitals small: 'A' (0x41) becomes 'a' (0x61).
  c |= 0x20;
  return c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
}

template <typename Stays>
std::string Encode(std::string_view text, Stays stays) {
  std::string encoded;
  // Unsigned, or bytes from 0x80 up would give negative indexes below.
  for (unsigned char c : text) {
    if (stays(c)) {
      encoded += static_cast<char>(c);
      continue;
    }
    encoded += '%';
    encoded += "0123456789ABCDEF"[c >> 4];
    encoded += "0123456789ABCDEF"[c & 15];
  }
  return encoded;
}
}  // namespace

std::string PercentEncode(std::string_view text) {
  return Encode(text, [](unsigned char c) {
    const bool isLetter = (c | 0x20) >= 'a' && (c | 0x20) <= 'z';
    return isLetter || (c >= '0' && c <= '9') || c == '-' || c == '.' || c == '_' || c == '~';
  });
}

std::string PercentEncodeOnly(std::string_view text, std::string_view special) {
  return Encode(text, [special](unsigned char c) {
    // Bytes from 0x80 up stay, unlike in PercentEncode.
    return c > ' ' && c != 0x7f && special.find(static_cast<char>(c)) == special.npos;
  });
}

std::string PercentDecode(std::string_view text) {
  std::string decoded;
  for (size_t i = 0; i < text.size(); ++i) {
    // A % without two hex digits after it is kept as text: "100%" stays "100%".
    bool isEscape = text[i] == '%' && i + 2 < text.size() && HexDigit(text[i + 1]) >= 0 &&
                    HexDigit(text[i + 2]) >= 0;
    if (isEscape) {
      decoded += static_cast<char>(HexDigit(text[i + 1]) * 16 + HexDigit(text[i + 2]));
      i += 2;
    } else {
      decoded += text[i];
    }
  }
  return decoded;
}
