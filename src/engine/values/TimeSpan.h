// A length of time in steps of 100 nanoseconds, negative when it points back. A sum beyond the
// range stops at its end.
#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

struct TimeSpan {
  int64_t ticks = 0;

  static TimeSpan FromDays(double days);
  static TimeSpan FromHours(double hours);
  static TimeSpan FromMinutes(double minutes);
  static TimeSpan FromSeconds(double seconds);
  static TimeSpan FromMilliseconds(double milliseconds);

  // What a clock would show: 26 hours have 1 in Days() and 2 in Hours().
  int Days() const { return static_cast<int>(ticks / kPerDay); }
  int Hours() const { return static_cast<int>(ticks / kPerHour % 24); }
  int Minutes() const { return static_cast<int>(ticks / kPerMinute % 60); }
  int Seconds() const { return static_cast<int>(ticks / kPerSecond % 60); }
  int Milliseconds() const { return static_cast<int>(ticks / kPerMillisecond % 1000); }

  // The whole span in one unit, with its fraction.
  double TotalDays() const { return static_cast<double>(ticks) / kPerDay; }
  double TotalHours() const { return static_cast<double>(ticks) / kPerHour; }
  double TotalMinutes() const { return static_cast<double>(ticks) / kPerMinute; }
  double TotalSeconds() const { return static_cast<double>(ticks) / kPerSecond; }
  double TotalMilliseconds() const { return static_cast<double>(ticks) / kPerMillisecond; }

  // Patterns of d, h, m, s and f, as "mm':'ss"; they write no sign. Without a pattern:
  // "-1.02:03:04.5000000", days and fraction only where there are any.
  std::string ToString(std::string_view pattern = {}) const;

  TimeSpan operator-() const;
  friend TimeSpan operator+(TimeSpan a, TimeSpan b);
  friend TimeSpan operator-(TimeSpan a, TimeSpan b);
  friend auto operator<=>(const TimeSpan&, const TimeSpan&) = default;

  static constexpr int64_t kPerMillisecond = 10'000;
  static constexpr int64_t kPerSecond = 1000 * kPerMillisecond;
  static constexpr int64_t kPerMinute = 60 * kPerSecond;
  static constexpr int64_t kPerHour = 60 * kPerMinute;
  static constexpr int64_t kPerDay = 24 * kPerHour;
};
