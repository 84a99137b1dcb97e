/*
 * Derives the end of each period from the begin of the following one, less a millisecond.
 */
#include "core/time/Dates.h"

namespace {
DateTime LastMillisecondBefore(DateTime end) { return end - TimeSpan::FromMilliseconds(1); }
}  // namespace

DateTime GetTodaysBegin(DateTime now) { return now.Date(); }
DateTime GetTodaysEnd(DateTime now) {
  return LastMillisecondBefore(GetTodaysBegin(now) + TimeSpan::FromDays(1));
}

DateTime GetWeekStart(DateTime now) {
  // Turns Sunday = 0 into days since Monday: Wednesday gives (3 + 6) % 7 = 2, Sunday 6.
  return now.Date() - TimeSpan::FromDays((now.DayOfWeek() + 6) % 7);
}
DateTime GetWeekEnd(DateTime now) {
  return LastMillisecondBefore(GetWeekStart(now) + TimeSpan::FromDays(7));
}

DateTime GetMonthStart(DateTime now) { return DateTime(now.Year(), now.Month(), 1); }
DateTime GetMonthEnd(DateTime now) {
  return LastMillisecondBefore(GetMonthStart(now).AddMonths(1));
}

std::optional<DateTime> ParseDateTime(std::string_view dateString) {
  // The first pattern that fits wins: "12/25/2024" has no month 25, so it falls through to
  // "MM/dd/yyyy".
  for (const char* pattern :
       {"yyyy-MM-dd", "yyyy/MM/dd", "dd/MM/yyyy", "MM/dd/yyyy", "d/M/yyyy", "M/d/yyyy"}) {
    if (auto date = DateTime::ParseExact(dateString, pattern)) return date;
  }
  return {};
}
