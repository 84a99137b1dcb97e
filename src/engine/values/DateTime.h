// A calendar date with its time of day, in steps of 100 nanoseconds since the start of year 1. It
// carries no time zone: the game's dates are those of the device's zone, and Clock.h converts.
#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/values/TimeSpan.h"

struct DateNames;

class DateTime {
 public:
  // The smallest date also stands for "none yet".
  static const DateTime MinValue;
  // The last moment of year 9999.
  static const DateTime MaxValue;

  constexpr DateTime() = default;
  // Ticks and parts beyond the calendar are held to it: 30 February is the month's last day.
  explicit constexpr DateTime(int64_t ticks)
      : ticks_(ticks < 0           ? 0
               : ticks > kLastTick ? kLastTick
                                   : ticks) {}
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
           int millisecond = 0);

  // Reads "2021/12/1 0:00+08:00", "2021-12-01T00:00:00.000Z", "12/01/2021 13:05:00" and their kin:
  // year first or month first, the time of day optional. A text with an offset from UTC names that
  // instant and gives the device's local time for it.
  static std::optional<DateTime> Parse(std::string_view text);
  // Reads only what the pattern would write ("yyyy-MM-dd"); "d" and "M" take one or two digits.
  static std::optional<DateTime> ParseExact(std::string_view text, std::string_view pattern);
  // Milliseconds after 1970-01-01 00:00, in UTC.
  static DateTime FromUnixMilliseconds(int64_t milliseconds);
  int64_t UnixMilliseconds() const;

  // Patterns as "yyyy/MM/dd HH:mm:ss", "yyMMddHHmmss", "M/d ddd", "HH:mmzzz", "ffff"; a lone letter
  // names a standard pattern. The names of days and months are English unless given.
  std::string ToString(std::string_view pattern = "MM/dd/yyyy HH:mm:ss") const;
  std::string ToString(std::string_view pattern, const DateNames& names) const;

  int64_t Ticks() const { return ticks_; }
  int Year() const;
  int Month() const;
  int Day() const;
  int Hour() const { return TimeOfDay().Hours(); }
  int Minute() const { return TimeOfDay().Minutes(); }
  int Second() const { return TimeOfDay().Seconds(); }
  int Millisecond() const { return TimeOfDay().Milliseconds(); }
  // 0 is Sunday.
  int DayOfWeek() const { return static_cast<int>((ticks_ / TimeSpan::kPerDay + 1) % 7); }
  TimeSpan TimeOfDay() const { return {ticks_ % TimeSpan::kPerDay}; }
  // The day at 00:00.
  DateTime Date() const { return *this - TimeOfDay(); }

  // The same day of another month, or that month's last day where it is shorter.
  DateTime AddMonths(int months) const;
  static int DaysInMonth(int year, int month);

  // A sum beyond the calendar stops at its end.
  friend DateTime operator+(DateTime date, TimeSpan span);
  friend DateTime operator-(DateTime date, TimeSpan span);
  friend TimeSpan operator-(DateTime a, DateTime b) { return {a.ticks_ - b.ticks_}; }
  DateTime& operator+=(TimeSpan span) { return *this = *this + span; }
  DateTime& operator-=(TimeSpan span) { return *this = *this - span; }
  friend auto operator<=>(const DateTime&, const DateTime&) = default;

 private:
  static constexpr int64_t kLastTick = 3652059 * TimeSpan::kPerDay - 1;

  int64_t ticks_ = 0;
};
