// Numbers as text, by the patterns that captions and cell names use: "0000", "0.##%", "#,##0",
// "0:0000000", "+0;-0", and the standard "D4", "X2", "N0", "F1", "P0", "E", "G". Always with a
// point for the fraction. A half is rounded away from zero, as a reader expects of 2.675.
#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

// Takes any integer; its width matters to "X", which writes a negative number's bits.
struct WholeNumber {
  template <std::integral Int>
  WholeNumber(Int value)
      : negative(value < 0),
        magnitude(negative ? 0 - static_cast<uint64_t>(value) : static_cast<uint64_t>(value)),
        bits(8 * sizeof(Int)) {}

  bool negative;
  uint64_t magnitude;
  int bits;
};

// An empty or unknown pattern gives the shortest text that reads back as the same number.
std::string FormatNumber(WholeNumber value, std::string_view pattern = {});
std::string FormatNumber(double value, std::string_view pattern = {});
std::string FormatNumber(float value, std::string_view pattern = {});
