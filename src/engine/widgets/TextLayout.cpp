/*
 * Sets rich text into lines: it shapes letters and pictures into one list of glyphs, breaks that
 * list at the given width, cuts it at the allowed number of lines and gives the glyphs their
 * places. Lines are ranges in that list, the end not included, and lie below each other at falling
 * y. The order of the steps matters, because breaking needs the advances and placing needs the
 * finished lines.
 */
#include "engine/widgets/TextLayout.h"

#include <algorithm>
#include <string_view>

#include "engine/graphics/Font.h"

namespace {
// Stands in the glyph list where the text has a line feed. It ends a line and belongs to none.
constexpr uint32_t kNewLine = 0xffffffff;

// Puts a letter together from its UTF-8 bytes; those past the end of the text count as 0. The
// bytes E4 B8 AD carry 4, 38 and 2D, which join to 4E2D.
char32_t CharacterAt(std::string_view text, size_t at) {
  auto byte = [&](size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
  char32_t lead = byte(at);
  if (lead < 0x80) return lead;
  char32_t second = byte(at + 1) & 0x3f;
  if (lead < 0xe0) return (lead & 0x1f) << 6 | second;
  char32_t third = byte(at + 2) & 0x3f;
  if (lead < 0xf0) return (lead & 0x0f) << 12 | second << 6 | third;
  return (lead & 0x07) << 18 | second << 12 | third << 6 | (byte(at + 3) & 0x3f);
}

// Scripts written without spaces. Korean has them.
bool IsIdeographic(char32_t letter) {
  return (letter >= 0x2e80 && letter < 0xa000) || (letter >= 0xf900 && letter < 0xfb00) ||
         (letter >= 0xff00 && letter < 0xffa0) || (letter >= 0x20000 && letter < 0x40000);
}

bool IsAmong(char32_t letter, std::u32string_view letters) {
  return letters.find(letter) != std::u32string_view::npos;
}

bool NeverBeginsLine(char32_t letter) {
  return IsAmong(
      letter,
      U"、。，．・：；？！）」』】〕〉》｝］〟ー々ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮ"
      U"…‥―,.:;?!)]}%”’～");
}

bool NeverEndsLine(char32_t letter) { return IsAmong(letter, U"（「『【〔〈《｛［〝([{“‘"); }

bool IsSpace(char32_t letter) { return letter == ' ' || letter == 0x3000 || letter == '\t'; }

bool MayBreak(char32_t before, char32_t after) {
  // The order counts. No break comes before a space, so spaces hang at the end of the line above;
  // after a space a line may break even before a mark that otherwise never begins one.
  if (IsSpace(after)) return false;
  if (IsSpace(before)) return true;
  if (NeverBeginsLine(after) || NeverEndsLine(before)) return false;
  return IsIdeographic(before) || IsIdeographic(after) || before == '-';
}
}  // namespace

float TextStyle::LinePitch() const { return size * Font::kLinePitch + lineGap; }

TextLayout::TextLayout(std::shared_ptr<const RichText> text, const TextStyle& style, float width,
                       int lines, TextAlign align)
    : text_(std::move(text)), style_(style) {
  Shape();
  Break(width, static_cast<size_t>(std::max(0, lines)));
  Place(width, align);
}

void TextLayout::Shape() {
  std::string_view letters = text_->letters;
  size_t begin = 0;
  for (uint32_t index = 0; index < text_->stretches.size(); ++index) {
    const RichText::Stretch& stretch = text_->stretches[index];
    bool bold = style_.bold || stretch.bold;
    if (stretch.picture >= 0) {
      const TextPicture& picture = text_->pictures[static_cast<size_t>(stretch.picture)];
      // At a size of 20 the picture is 22 high, and one of 30 by 20 becomes 33 wide.
      float height = style_.size * 1.1f;
      glyphs_.push_back({{},
                         height * picture.size.x / picture.size.y,
                         0,
                         index,
                         static_cast<uint32_t>(begin),
                         bold,
                         height});
    }
    while (begin < stretch.end) {
      size_t end = std::min(letters.find('\n', begin), stretch.end);
      for (const ShapedGlyph& shaped : Font::Shape(letters.substr(begin, end - begin), bold)) {
        Glyph glyph;
        glyph.at = Vec2{shaped.x, shaped.y} * style_.size;
        glyph.advance = shaped.advance * style_.size + style_.letterGap;
        glyph.glyph = shaped.glyph;
        glyph.stretch = index;
        glyph.byte = static_cast<uint32_t>(begin) + shaped.byte;
        glyph.bold = bold;
        glyphs_.push_back(glyph);
      }
      if (end < stretch.end) {
        glyphs_.push_back({{}, 0, kNewLine, index, static_cast<uint32_t>(end)});
        ++end;
      }
      begin = end;
    }
  }
}

char32_t TextLayout::LetterOf(const Glyph& glyph) const {
  // A picture counts as an ideograph, so a line may break on either side of it unless a mark there
  // forbids it.
  return glyph.pictureHeight > 0 ? U'中' : CharacterAt(text_->letters, glyph.byte);
}

void TextLayout::Break(float width, size_t lines) {
  Line line;
  // Where the line could end, and how wide it is up to there.
  size_t breakAt = 0;
  float breakWidth = 0, inkWidth = 0;
  char32_t before = ' ';
  auto end = [&](size_t last, float ink, size_t next) {
    line.last = last;
    line.width = ink;
    lines_.push_back(line);
    line = {next, next, 0};
    breakAt = next;
    before = ' ';
  };
  float pen = 0;
  for (size_t i = 0; i < glyphs_.size(); ++i) {
    const Glyph& glyph = glyphs_[i];
    if (glyph.glyph == kNewLine) {
      end(i, inkWidth, i + 1);
      pen = inkWidth = 0;
      continue;
    }
    const char32_t letter = LetterOf(glyph);
    if (i > line.first && MayBreak(before, letter)) {
      breakAt = i;
      breakWidth = inkWidth;
    }
    // The gap behind the last letter needs no room, and the 0.01 forgives rounding.
    bool isTooWide = width > 0 && pen + glyph.advance - style_.letterGap > width + 0.01f;
    // A space may stick out, and a line's first glyph stays even when it is too wide, or the loop
    // would never get past it.
    if (isTooWide && !IsSpace(letter) && i > line.first) {
      // A word longer than the line is broken where the line ends.
      bool hasBreak = breakAt > line.first;
      size_t next = hasBreak ? breakAt : i;
      end(next, hasBreak ? breakWidth : inkWidth, next);
      pen = inkWidth = 0;
      // Goes back so that the letters behind the break are measured again from the new line's
      // start. With advances of 10, no letter gap and a width of 45, "aa bb" overflows at the last
      // b; the first line ends with a width of 20 and the loop goes on at the first b.
      i = next - 1;
      continue;
    }
    pen += glyph.advance;
    if (!IsSpace(letter)) inkWidth = pen - style_.letterGap;
    before = letter;
  }
  // Empty text and text that ends in a line feed also get a last line, so there is at least one.
  // That lines_ is empty is noticed before back() is asked of an empty glyph list.
  if (line.first < glyphs_.size() || lines_.empty() || glyphs_.back().glyph == kNewLine) {
    end(glyphs_.size(), inkWidth, glyphs_.size());
  }
  const bool isTooLong = lines > 0 && lines_.size() > lines;
  if (isTooLong) lines_.resize(lines);
  for (size_t i = 1; i < lines_.size() && !style_.isTyped; ++i) {
    // Where the next line does not begin right at this one's end, a line feed lies between them
    // and this line ends a paragraph.
    const bool isLast = i + 1 == lines_.size() || lines_[i + 1].first > lines_[i].last;
    if (isLast) GiveCompany(lines_[i], lines_[i - 1], width);
  }
  // Comes last since it drops the glyphs behind the line.
  if (isTooLong) Cut(lines_.back(), width);
}

// A single letter of Chinese or Japanese on a paragraph's last line: the one before comes along.
void TextLayout::GiveCompany(Line& last, Line& above, float width) {
  const auto mayBreakAt = [&](size_t at) {
    return MayBreak(LetterOf(glyphs_[at - 1]), LetterOf(glyphs_[at]));
  };
  const auto isLetter = [&](size_t at) {
    return glyphs_[at].pictureHeight == 0 && IsIdeographic(LetterOf(glyphs_[at]));
  };
  if (last.first == last.last || above.last != last.first || !isLetter(last.first)) return;
  // A place to break further on means that more than one letter stands here already. A closing
  // mark as in 字。 allows none, so that letter still counts as alone.
  for (size_t at = last.first + 1; at < last.last; ++at) {
    if (mayBreakAt(at)) return;
  }
  size_t next = above.last - 1;
  while (next > above.first && !mayBreakAt(next)) --next;
  // Nor may that one leave a letter alone. A number comes along too, but no word.
  const char32_t first = LetterOf(glyphs_[next]);
  const bool isNumber = first >= '0' && first <= '9';
  if (next < above.first + 2 || !(isLetter(next) || isNumber)) return;
  const float taken = InkWidth(next, last.last);
  if (width > 0 && taken > width) return;
  above.last = last.first = next;
  above.width = InkWidth(above.first, above.last);
  last.width = taken;
}

// Without the spaces at its end.
float TextLayout::InkWidth(size_t first, size_t last) const {
  while (last > first && IsSpace(LetterOf(glyphs_[last - 1]))) --last;
  // A letter's advance contains the gap behind it, and the last gap does not count: three of 12
  // with a gap of 2 are 34 wide.
  float width = first < last ? -style_.letterGap : 0;
  for (size_t i = first; i < last; ++i) width += glyphs_[i].advance;
  return width;
}

void TextLayout::Cut(Line& line, float width) {
  isCut_ = true;
  bool bold = line.last > line.first && glyphs_[line.last - 1].bold;
  const std::vector<ShapedGlyph>& shaped = Font::Shape("…", bold);
  if (shaped.empty()) return;
  Glyph dots;
  dots.glyph = shaped[0].glyph;
  dots.advance = shaped[0].advance * style_.size;
  dots.bold = bold;
  if (line.last > line.first) {
    dots.stretch = glyphs_[line.last - 1].stretch;
    dots.byte = glyphs_[line.last - 1].byte;
  }
  line.width = 0;
  for (size_t i = line.first; i < line.last; ++i) line.width += glyphs_[i].advance;
  // Takes glyphs away until the dots fit and no space stands before them. With five of 10, dots of
  // 10 and a width of 50, one goes. If none can stay, the dots stand alone.
  while (line.last > line.first && ((width > 0 && line.width + dots.advance > width) ||
                                    IsSpace(LetterOf(glyphs_[line.last - 1])))) {
    line.width -= glyphs_[--line.last].advance;
  }
  glyphs_.resize(line.last);
  glyphs_.push_back(dots);
  ++line.last;
  line.width += dots.advance;
}

void TextLayout::Place(float width, TextAlign align) {
  for (const Line& line : lines_) width_ = std::max(width_, line.width);
  float room = width > 0 ? width : width_;
  for (size_t i = 0; i < lines_.size(); ++i) {
    // With a room of 100, a line of 60 and an align value of 1, the line begins at 20.
    float pen = (room - lines_[i].width) * static_cast<float>(align) / 2;
    for (size_t g = lines_[i].first; g < lines_[i].last; ++g) {
      glyphs_[g].at = glyphs_[g].at + Vec2{pen, BaseLine(i)};
      pen += glyphs_[g].advance;
    }
  }
}

void TextLayout::EndAfter(const RichText& beginning) {
  const auto isLeftOut = [&](const Glyph& glyph) {
    // A picture carries the byte of the letter after it, so its stretch decides instead.
    return glyph.pictureHeight > 0 ? glyph.stretch >= beginning.stretches.size()
                                   : glyph.byte >= beginning.letters.size();
  };
  const auto end = static_cast<size_t>(std::ranges::find_if(glyphs_, isLeftOut) - glyphs_.begin());
  while (lines_.size() > 1 && lines_.back().first >= end) lines_.pop_back();
  // Places are left alone, so what remains stays where the whole text has it.
  lines_.back().last = std::min(lines_.back().last, end);
}

// Capitals and Chinese characters both stand in the middle of their line.
float TextLayout::BaseLine(size_t line) const {
  return -(static_cast<float>(line) + 0.5f) * style_.LinePitch() -
         style_.size * Font::kCapitals / 2;
}

int TextLayout::StretchAt(Vec2 point) const {
  auto line = static_cast<ptrdiff_t>(std::floor(-point.y / style_.LinePitch()));
  if (line < 0 || line >= static_cast<ptrdiff_t>(lines_.size())) return -1;
  for (size_t g = lines_[static_cast<size_t>(line)].first;
       g < lines_[static_cast<size_t>(line)].last; ++g) {
    float from = glyphs_[g].at.x;
    if (point.x >= from && point.x < from + glyphs_[g].advance) {
      return static_cast<int>(glyphs_[g].stretch);
    }
  }
  return -1;
}
