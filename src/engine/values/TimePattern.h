// Takes a date or time pattern such as "yyyy/M/d HH:mm" apart; shared by writing and reading.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// A run of one pattern letter, or a piece of text that stands for itself (`letter` is then 0).
struct PatternPiece {
  char letter = 0;
  int count = 0;
  std::string_view text;
};

// Takes the next piece off the front of `pattern`; `letters` are those that mean something.
// Quotes and backslashes protect text.
PatternPiece NextPiece(std::string_view& pattern, std::string_view letters);

void AppendPadded(std::string& text, int64_t number, int digits);
// So many digits of the fraction of a second; `trimmed` drops its trailing zeros.
void AppendFraction(std::string& text, int64_t ticks, int digits, bool trimmed);
