// Real numbers made whole, the same on every machine. What lies beyond the integer's range stops at
// its end, and what is no number gives 0.
#pragma once

#include <cmath>
#include <cstdint>
#include <limits>

// Drops the fraction.
template <class Int>
Int SaturatingCast(double value) {
  using Limits = std::numeric_limits<Int>;
  if (std::isnan(value)) return 0;
  if (value <= static_cast<double>(Limits::min())) return Limits::min();
  if (value >= static_cast<double>(Limits::max())) return Limits::max();
  return static_cast<Int>(value);
}

// To the nearest whole number, a half to the even one: 2.5 gives 2, 3.5 gives 4.
inline int32_t RoundToInt(double value) { return SaturatingCast<int32_t>(std::nearbyint(value)); }

// To so many decimals, a half to the even digit.
double RoundHalfEven(double value, int decimals);
