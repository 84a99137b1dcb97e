#include "engine/values/Rounding.h"

double RoundHalfEven(double value, int decimals) {
  // From here on a real has no fraction left to round, and scaling it could overflow.
  constexpr double kWhole = 1e16;
  if (!(std::abs(value) < kWhole)) return value;
  double scale = std::pow(10.0, decimals);
  return std::nearbyint(value * scale) / scale;
}
