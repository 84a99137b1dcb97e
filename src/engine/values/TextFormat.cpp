/*
 * Copies plain text up to the next brace, then writes either that brace or the value of the place
 * that starts there. PlaceReader only parses the front of what is left and reports a length; the
 * loop in FormatValues decides whether to consume it. Texts are held as views, so they must
 * outlive the call.
 */
#include "engine/values/TextFormat.h"

#include <algorithm>
#include <charconv>
#include <optional>

#include "engine/values/DateNames.h"

namespace {
// Wider than any label; a larger number is a slip in the text and must not cost the memory.
constexpr int kWidest = 1000;

struct Place {
  size_t index = 0;
  int width = 0;  // negative: the text stands at the left
  std::string_view pattern;
  size_t length = 0;  // of the place in the text, with its braces
};

class PlaceReader {
 public:
  explicit PlaceReader(std::string_view text) : text_(text) {}

  std::optional<Place> Read() {
    Place place;
    // Skips the opening brace, which the caller has already checked.
    at_ = 1;
    // The index is unsigned, so from_chars refuses a minus sign here, while the signed width takes
    // one: "{0,-8}" gives width -8.
    if (!Number(place.index)) return {};
    if (Take(',') && (!Number(place.width) || std::abs(place.width) > kWidest)) return {};
    if (Take(':')) {
      // The pattern runs to the first closing brace, so it can't contain one. Its spaces are kept,
      // unlike those around the numbers.
      size_t end = text_.find('}', at_);
      if (end == std::string_view::npos) return {};
      place.pattern = text_.substr(at_, end - at_);
      at_ = end;
    }
    if (!Take('}')) return {};
    place.length = at_;
    return place;
  }

 private:
  template <class Int>
  bool Number(Int& number) {
    SkipSpaces();
    // from_chars skips no spaces itself, and a number too large for its type is an error, which
    // makes the whole place invalid.
    auto [end, error] = std::from_chars(text_.data() + at_, text_.data() + text_.size(), number);
    if (error != std::errc()) return false;
    at_ = end - text_.data();
    SkipSpaces();
    return true;
  }

  bool Take(char c) {
    if (at_ >= text_.size() || text_[at_] != c) return false;
    ++at_;
    return true;
  }

  void SkipSpaces() {
    while (Take(' ')) {
    }
  }

  std::string_view text_;
  size_t at_ = 0;
};

int CharacterCount(std::string_view text) {
  // UTF-8 continuation bytes have the form 10xxxxxx and aren't counted, so "é" is one character
  // although it takes two bytes.
  auto starts = [](char c) { return (c & 0xC0) != 0x80; };
  return static_cast<int>(std::count_if(text.begin(), text.end(), starts));
}

void AppendAligned(std::string& result, std::string_view text, int width) {
  // A text longer than the width is never cut: width 5 gives "abc" two spaces and "abcdef" none.
  int spaces = std::max(0, std::abs(width) - CharacterCount(text));
  if (width > 0) result.append(spaces, ' ');
  result += text;
  if (width < 0) result.append(spaces, ' ');
}

struct Writer {
  std::string_view pattern;
  const DateNames& names;

  std::string operator()(std::string_view text) const { return std::string(text); }
  std::string operator()(WholeNumber number) const { return FormatNumber(number, pattern); }
  std::string operator()(double number) const { return FormatNumber(number, pattern); }
  std::string operator()(float number) const { return FormatNumber(number, pattern); }
  std::string operator()(DateTime date) const { return date.ToString(pattern, names); }
  std::string operator()(TimeSpan span) const { return span.ToString(pattern); }
};
}  // namespace

std::string FormatValue::ToString(std::string_view pattern, const DateNames& names) const {
  return std::visit(Writer{pattern, names}, value_);
}

std::string FormatValues(std::string_view format, std::span<const FormatValue> values) {
  return FormatValues(format, values, DateNames::English());
}

std::string FormatValues(std::string_view format, std::span<const FormatValue> values,
                         const DateNames& names) {
  std::string result;
  result.reserve(format.size() + 16);
  while (!format.empty()) {
    size_t plain = std::min(format.find_first_of("{}"), format.size());
    result += format.substr(0, plain);
    format.remove_prefix(plain);
    if (format.empty()) break;

    // Doubled braces are tested before places, so "{{0}}" comes out as "{0}" without a look at the
    // values.
    bool doubled = format.size() > 1 && format[1] == format[0];
    std::optional<Place> place;
    if (!doubled && format[0] == '{') place = PlaceReader(format).Read();
    if (place && place->index < values.size()) {
      AppendAligned(result, values[place->index].ToString(place->pattern, names), place->width);
      format.remove_prefix(place->length);
      continue;
    }
    // For a refused place only its brace is written; the rest follows as plain text in later
    // rounds. With a single value, "{9}" thus stays "{9}".
    result += format[0];
    format.remove_prefix(doubled ? 2 : 1);
  }
  return result;
}
