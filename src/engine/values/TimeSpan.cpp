/*
 * Makes spans from fractional units, adds and subtracts them, and writes them as text. The
 * factories meet in FromUnits, and sums and differences clamp instead of wrapping. ToString works
 * through its pattern piece by piece; without one, or with "c", it hands over to Plain, which
 * calls ToString again with fixed patterns of its own, so the two never circle.
 */
#include "engine/values/TimeSpan.h"

#include <cstdlib>
#include <limits>

#include "engine/values/Rounding.h"
#include "engine/values/TimePattern.h"

namespace {
constexpr int64_t kLongest = std::numeric_limits<int64_t>::max();
constexpr int64_t kLongestBack = std::numeric_limits<int64_t>::min();

TimeSpan FromUnits(double amount, int64_t ticksPerUnit) {
  // The product can land a hair beside the tick that was meant, so it is rounded: 1.5 milliseconds
  // give 15000.
  return {SaturatingCast<int64_t>(std::nearbyint(amount * static_cast<double>(ticksPerUnit)))};
}

std::string Plain(TimeSpan span) {
  std::string text = span.ticks < 0 ? "-" : "";
  if (span.Days() != 0) text += std::to_string(std::abs(span.Days())) + ".";
  text += span.ToString("hh:mm:ss");
  if (span.ticks % TimeSpan::kPerSecond != 0) text += span.ToString("'.'fffffff");
  return text;
}
}  // namespace

TimeSpan TimeSpan::FromDays(double days) { return FromUnits(days, kPerDay); }
TimeSpan TimeSpan::FromHours(double hours) { return FromUnits(hours, kPerHour); }
TimeSpan TimeSpan::FromMinutes(double minutes) { return FromUnits(minutes, kPerMinute); }
TimeSpan TimeSpan::FromSeconds(double seconds) { return FromUnits(seconds, kPerSecond); }
TimeSpan TimeSpan::FromMilliseconds(double milliseconds) {
  return FromUnits(milliseconds, kPerMillisecond);
}

// The lowest tick count has no positive twin; through the subtraction it becomes kLongest.
TimeSpan TimeSpan::operator-() const { return TimeSpan{} - *this; }

TimeSpan operator+(TimeSpan a, TimeSpan b) {
  TimeSpan sum;
  if (!__builtin_add_overflow(a.ticks, b.ticks, &sum.ticks)) return sum;
  // A sum overflows only when both signs agree, so either one tells the end.
  return {a.ticks > 0 ? kLongest : kLongestBack};
}

TimeSpan operator-(TimeSpan a, TimeSpan b) {
  TimeSpan difference;
  if (!__builtin_sub_overflow(a.ticks, b.ticks, &difference.ticks)) return difference;
  // The signs differ here. b decides, because a may be 0, as in 0 - kLongestBack.
  return {b.ticks < 0 ? kLongest : kLongestBack};
}

std::string TimeSpan::ToString(std::string_view pattern) const {
  if (pattern.empty() || pattern == "c") return Plain(*this);
  std::string text;
  while (!pattern.empty()) {
    PatternPiece piece = NextPiece(pattern, "dhmsfF");
    switch (piece.letter) {
      case 'd':
        // Division cuts toward zero, so a negative span has negative parts: -90 minutes are -1
        // hour and -30 minutes.
        AppendPadded(text, std::abs(Days()), piece.count);
        break;
      case 'h':
        AppendPadded(text, std::abs(Hours()), piece.count);
        break;
      case 'm':
        AppendPadded(text, std::abs(Minutes()), piece.count);
        break;
      case 's':
        AppendPadded(text, std::abs(Seconds()), piece.count);
        break;
      case 'f':
        AppendFraction(text, ticks, piece.count, false);
        break;
      case 'F':
        AppendFraction(text, ticks, piece.count, true);
        break;
      default:
        text += piece.text;
    }
  }
  return text;
}
