// Text with marks, taken apart: "[FFD95F]gold[-]" colours, "[b]bold[/b]" thickens,
// "[url=https://...]here[/url]" is a link, and a token such as "<5001>" stands for a small picture
// when the game knows one for it. Whatever is no such mark is shown as it stands.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/Color.h"
#include "engine/values/Vector.h"

class Texture;

struct TextPicture {
  std::shared_ptr<Texture> texture;
  // In pixels of the texture, from its upper left corner.
  Vec2 topLeft, size;
};

struct RichText {
  // A stretch of letters that look alike. A picture has a stretch of its own, without letters.
  struct Stretch {
    size_t end = 0;
    // Takes the place of the label's own colour; `hasColor` tells whether it does.
    Color color;
    bool hasColor = false;
    bool bold = false;
    int link = -1;
    int picture = -1;
  };

  // Without the marks.
  std::string letters;
  std::vector<Stretch> stretches;
  std::vector<std::string> links;
  std::vector<TextPicture> pictures;

  static RichText Parse(std::string_view text);
  // As typed: players must not be able to paint, link or fake what the game says.
  static RichText Plain(std::string_view text);

  // `token` is what stands between the angle brackets.
  using PictureLookup = std::function<std::optional<TextPicture>(std::string_view token)>;
  static void SetPictureLookup(PictureLookup lookup);
};

// The text without its marks, to count or search what a player sees.
std::string StripMarks(std::string_view text);
