/*
 * Cuts a pattern into pieces from the left and writes the padded numbers that such pieces ask for.
 * Each NextPiece call shortens the caller's view, and the piece's text points into the same
 * characters, which must stay alive.
 */
#include "engine/values/TimePattern.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <utility>

#include "engine/values/TimeSpan.h"

namespace {
PatternPiece Literal(std::string_view& pattern, size_t start, size_t length, size_t taken) {
  PatternPiece piece{.text = pattern.substr(start, length)};
  pattern.remove_prefix(std::min(taken, pattern.size()));
  return piece;
}
}  // namespace

PatternPiece NextPiece(std::string_view& pattern, std::string_view letters) {
  // The pattern must not be empty here.
  char first = pattern.front();
  if (first == '\\') return Literal(pattern, 1, 1, 2);
  // A percent sign marks a lone letter as a pattern and not as the name of a standard one.
  if (first == '%') return Literal(pattern, 0, 0, 1);
  if (first == '\'' || first == '"') {
    // Without a closing quote the text runs to the end, and Literal limits what is removed.
    size_t end = std::min(pattern.find(first, 1), pattern.size());
    return Literal(pattern, 1, end - 1, end + 1);
  }
  if (letters.find(first) == std::string_view::npos) return Literal(pattern, 0, 1, 1);

  size_t count = std::min(pattern.find_first_not_of(first), pattern.size());
  pattern.remove_prefix(count);
  return {.letter = first, .count = static_cast<int>(count)};
}

void AppendPadded(std::string& text, int64_t number, int digits) {
  std::string plain = std::to_string(number);
  if (std::cmp_less(plain.size(), digits)) text.append(digits - plain.size(), '0');
  text += plain;
}

void AppendFraction(std::string& text, int64_t ticks, int digits, bool trimmed) {
  std::string fraction;
  AppendPadded(fraction, std::abs(ticks % TimeSpan::kPerSecond), 7);
  // Digits are cut, not rounded: "0500000" to three digits is "050", trimmed "05".
  fraction.resize(std::min(digits, 7));
  // When all are zeros, npos + 1 wraps to 0 and nothing is left.
  if (trimmed) fraction.resize(fraction.find_last_not_of('0') + 1);
  text += fraction;
}
