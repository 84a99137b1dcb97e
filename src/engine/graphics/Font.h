// The game's one type family, regular and bold, with Latin, Greek, Cyrillic, Chinese, Japanese and
// Korean in the same two files. Shaping is in ems, so a text breaks alike on every screen.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct ShapedGlyph {
  uint32_t glyph = 0;
  // Where the characters begin that it stands for.
  uint32_t byte = 0;
  float advance = 0, x = 0, y = 0;
};

class Font {
 public:
  static constexpr const char* kRegular = "NotoSansCJK-Regular.ttc";
  static constexpr const char* kBold = "NotoSansCJK-Bold.ttc";

  // Where the two files lie; Debian's place at first.
  static void SetFolder(const std::string& folder);
  // Chinese, Japanese and Korean readers expect other shapes for the same characters. Takes tags
  // such as "ja", "ko", "zh-Hans", "zh-TW".
  static void SetLanguage(std::string_view tag);

  // One line of UTF-8 text from left to right. The answer stays until the next call.
  static const std::vector<ShapedGlyph>& Shape(std::string_view text, bool bold);

  // Parts of an em: how far capitals reach up, and the pitch of lines.
  static constexpr float kCapitals = 0.733f;
  static constexpr float kLinePitch = 1.3f;
};
