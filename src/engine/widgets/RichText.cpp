/*
 * Takes marked text apart in one pass: letters are copied, marks change the current look and
 * picture tokens are looked up. Whenever the look is about to change, Close ends the running
 * stretch, so each stretch keeps the look its letters were read with. "a[b]c" becomes "ac" with a
 * plain stretch ending at 1 and a bold one ending at 2.
 */
#include "engine/widgets/RichText.h"

#include <algorithm>

namespace {
// Longer ones are ordinary text in brackets.
constexpr size_t kLongestToken = 32;

// Kept within the function so that it exists at the first call, even one from another static
// object.
RichText::PictureLookup& Pictures() {
  static RichText::PictureLookup lookup;
  return lookup;
}

class Parser {
 public:
  explicit Parser(std::string_view text) : text_(text) {}

  // Moves the result out, so a parser serves for one text.
  RichText Take() {
    result_.letters.reserve(text_.size());
    while (at_ < text_.size()) {
      char letter = text_[at_];
      if (letter == '[' && TakeMark()) continue;
      if (letter == '<' && TakePicture()) continue;
      result_.letters += letter;
      ++at_;
    }
    Close();
    return std::move(result_);
  }

 private:
  // What stands between the letter at `at_` and the next `end`.
  std::optional<std::string_view> Inside(char end, size_t longest) const {
    size_t close = text_.find(end, at_);
    if (close == std::string_view::npos || close - at_ - 1 > longest) return {};
    return text_.substr(at_ + 1, close - at_ - 1);
  }

  bool TakeMark() {
    // Far longer than a picture token may be, to leave room for links.
    std::optional<std::string_view> mark = Inside(']', 2000);
    if (!mark || !Apply(*mark)) return false;
    // The two brackets count as well.
    at_ += mark->size() + 2;
    return true;
  }

  bool Apply(std::string_view mark) {
    Color color;
    if (mark == "-") {
      Close();
      // Colours nest, so this returns to the one before; with none open the mark is still
      // swallowed.
      if (!colors_.empty()) colors_.pop_back();
    } else if (mark == "b" || mark == "/b") {
      Close();
      bold_ = mark == "b";
    } else if (mark.starts_with("url=")) {
      Close();
      link_ = static_cast<int>(result_.links.size());
      result_.links.emplace_back(mark.substr(4));
    } else if (mark == "/url") {
      Close();
      link_ = -1;
    } else if (!mark.starts_with('#') && Color::Parse(mark, color)) {
      // Close comes before the new colour, or the letters already read would take it on.
      Close();
      colors_.push_back(color);
    } else {
      return false;
    }
    return true;
  }

  bool TakePicture() {
    std::optional<std::string_view> token = Inside('>', kLongestToken);
    if (!token || token->empty() || !Pictures()) return false;
    std::optional<TextPicture> picture = Pictures()(*token);
    if (!picture || !picture->texture || picture->size.y <= 0) return false;
    Close();
    RichText::Stretch stretch = Current();
    // The index the picture gets in the next line.
    stretch.picture = static_cast<int>(result_.pictures.size());
    result_.pictures.push_back(std::move(*picture));
    result_.stretches.push_back(stretch);
    at_ += token->size() + 2;
    return true;
  }

  RichText::Stretch Current() const {
    RichText::Stretch stretch;
    stretch.end = result_.letters.size();
    stretch.hasColor = !colors_.empty();
    if (stretch.hasColor) stretch.color = colors_.back();
    stretch.bold = bold_;
    stretch.link = link_;
    return stretch;
  }

  // A stretch begins where the last one ends. Without new letters nothing is added, so marks in a
  // row leave no empty stretches.
  void Close() {
    size_t begin = result_.stretches.empty() ? 0 : result_.stretches.back().end;
    if (result_.letters.size() > begin) result_.stretches.push_back(Current());
  }

  std::string_view text_;
  size_t at_ = 0;
  RichText result_;
  std::vector<Color> colors_;
  bool bold_ = false;
  int link_ = -1;
};
}  // namespace

RichText RichText::Parse(std::string_view text) {
  if (text.find_first_of("[<") == std::string_view::npos) return Plain(text);
  return Parser(text).Take();
}

RichText RichText::Plain(std::string_view text) {
  RichText result;
  result.letters = text;
  // Sets only the end; the look stays at its defaults.
  if (!text.empty()) result.stretches.push_back({text.size()});
  return result;
}

void RichText::SetPictureLookup(PictureLookup lookup) { Pictures() = std::move(lookup); }

std::string StripMarks(std::string_view text) { return RichText::Parse(text).letters; }
