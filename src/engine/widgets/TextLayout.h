// Where each glyph of a text stands: lines are broken between words, and between the characters of
// Chinese and Japanese, whose punctuation never begins a line, and of which none stands alone on
// the last one.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/Vector.h"
#include "engine/widgets/RichText.h"

enum class TextAlign : uint8_t { Left, Center, Right };
constexpr std::string_view kTextAlignNames[] = {"left", "center", "right"};
constexpr auto& NamesOf(TextAlign) { return kTextAlignNames; }

struct TextStyle {
  float size = 34;
  bool bold = false;
  // Added between letters and between lines, in interface units.
  float letterGap = 0, lineGap = 0;
  // Lines are filled to the brim, so that no letter moves while somebody types.
  bool isTyped = false;

  float LinePitch() const;
  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

class TextLayout {
 public:
  struct Glyph {
    // The pen on the base line, from the upper left corner of the text.
    Vec2 at;
    float advance = 0;
    uint32_t glyph = 0;
    // Which of the text's stretches it belongs to, and the character it begins with.
    uint32_t stretch = 0, byte = 0;
    bool bold = false;
    // Of a picture: its height and width are `advance` and this.
    float pictureHeight = 0;
  };
  struct Line {
    size_t first = 0, last = 0;
    float width = 0;
  };

  // Breaks the text into lines no wider than `width`; 0 for any width. With `lines` above 0 what
  // does not fit into so many ends in "…".
  TextLayout(std::shared_ptr<const RichText> text, const TextStyle& style, float width, int lines,
             TextAlign align);

  Vec2 Size() const { return {width_, static_cast<float>(lines_.size()) * style_.LinePitch()}; }
  const std::vector<Glyph>& Glyphs() const { return glyphs_; }
  const std::vector<Line>& Lines() const { return lines_; }
  const RichText& Text() const { return *text_; }
  const TextStyle& Style() const { return style_; }
  bool IsCut() const { return isCut_; }
  // Leaves out what comes after the beginning that was told, and nothing moves.
  void EndAfter(const RichText& beginning);
  // The stretch under a point, measured from the upper left corner; -1 where there is none.
  int StretchAt(Vec2 point) const;

 private:
  void Shape();
  // A picture counts as a Chinese character.
  char32_t LetterOf(const Glyph& glyph) const;
  void Break(float width, size_t lines);
  void GiveCompany(Line& last, Line& above, float width);
  float InkWidth(size_t first, size_t last) const;
  void Cut(Line& line, float width);
  void Place(float width, TextAlign align);
  float BaseLine(size_t line) const;

  std::shared_ptr<const RichText> text_;
  TextStyle style_;
  std::vector<Glyph> glyphs_;
  std::vector<Line> lines_;
  float width_ = 0;
  bool isCut_ = false;
};
