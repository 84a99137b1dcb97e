/*
 * Tells whether a moment lies in a window and writes the window's bounds and remaining time for
 * the player. Dates stay texts and are parsed at each question; a missing or unreadable one
 * becomes the smallest or largest date, so plain comparisons give the right answer. The questions
 * about a moment are handed theirs, while the texts take it from the server's clock. Windows by
 * hour or weekday are first turned into a plain window of two dates, which is then measured like
 * others.
 */
#include "core/time/TimePeriod.h"

#include <algorithm>
#include <set>

#include "core/Ports.h"
#include "core/texts/Caption.h"
#include "core/time/Dates.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/values/Clock.h"
#include "engine/values/DateNames.h"
#include "engine/values/TextFormat.h"

namespace {
constexpr int kDaysOfYear = 365;

DateTime ServerTime() { return CorePorts::Current().serverTime(); }

// `unreadable` closes the window. Each text is complained about once: windows are asked every
// frame.
DateTime Read(const std::string& text, DateTime unreadable) {
  if (auto date = DateTime::Parse(text)) return *date;
  // Shared by all windows: the same text in two of them is logged once.
  static std::set<std::string> known;
  if (known.insert(text).second) LogWarning("This is no date, so its window is closed: " + text);
  return unreadable;
}

std::string WithNumber(std::string_view caption, int number) {
  return Caption::Get(caption, std::to_string(number));
}

std::string AllUnits(TimeSpan span) {
  // Exactly 365 days still count as days, while 400 days become 1 year and 35 days.
  bool hasYears = span.Days() > kDaysOfYear;
  struct Unit {
    int count;
    const char* caption;
  };
  const Unit units[] = {{hasYears ? span.Days() / kDaysOfYear : 0, "ui_time_passed_years"},
                        {hasYears ? span.Days() % kDaysOfYear : span.Days(), "ui_time_passed_days"},
                        {span.Hours(), "ui_time_passed_hours"},
                        {span.Minutes(), "ui_time_passed_minutes"},
                        {span.Seconds(), "ui_time_passed_seconds"}};
  std::string text;
  for (const Unit& unit : units) {
    // Units of 0 are left out, so less than a second gives an empty text.
    if (unit.count > 0) text += std::to_string(unit.count) + Caption::Get(unit.caption);
  }
  return text;
}
}  // namespace

TimePeriod::TimePeriod(std::string dateBegin, std::string dateEnd, int duration)
    : dateBegin(std::move(dateBegin)), dateEnd(std::move(dateEnd)), durationSec(duration) {}

TimePeriod::TimePeriod(std::string dateBegin, std::string dateEnd, std::vector<int> weekdays,
                       int hourBegin, int hourEnd, int duration)
    : TimePeriod(std::move(dateBegin), std::move(dateEnd), std::max(duration, 0)) {
  // An hour that fails this test leaves the default, 0 or 24, and that side of the check in
  // IsInTime then holds at any hour.
  auto isHour = [](int hour) { return hour >= 1 && hour <= 23; };
  this->weekdays = std::move(weekdays);
  if (isHour(hourBegin)) this->hourBegin = hourBegin;
  if (isHour(hourEnd)) this->hourEnd = hourEnd;
}

DateTime TimePeriod::GetBeginTime() const {
  // An unreadable begin becomes the largest date. No moment is later than that, so IsArrivedTime
  // stays false.
  return dateBegin.empty() ? DateTime::MinValue : Read(dateBegin, DateTime::MaxValue);
}

DateTime TimePeriod::GetEndTime() const {
  // A duration is counted from the begin and goes before `dateEnd`. Where the begin is missing or
  // unreadable there is nothing to count from, and the largest date comes back before a sum could
  // run past the calendar.
  if (durationSec > 0) {
    const DateTime begin = dateBegin.empty() ? DateTime::MaxValue : GetBeginTime();
    if (begin == DateTime::MaxValue) return begin;
    // The seconds are added in UTC, so a change to or from summer time in between does not stretch
    // or shorten the window.
    return Clock::ToLocal(Clock::ToUtc(begin) + TimeSpan::FromSeconds(durationSec));
  }
  // An unreadable end becomes the smallest date, which any later moment has passed.
  return dateEnd.empty() ? DateTime::MaxValue : Read(dateEnd, DateTime::MinValue);
}

bool TimePeriod::IsArrivedTime(DateTime now) const {
  // The comparison is strict: at the very moment of the begin the window has not arrived yet.
  return dateBegin.empty() || GetBeginTime() < now;
}

// At the very moment of the end the window is not expired yet.
bool TimePeriod::IsExpiredTime(DateTime now) const { return HasEndDate() && GetEndTime() < now; }

bool TimePeriod::IsInTime(DateTime now, bool ignoreHourAndWeek) const {
  bool hasBothDates = !dateBegin.empty() && !dateEnd.empty();
  if (hasBothDates && (IsExpiredTime(now) || !IsArrivedTime(now))) return false;
  if (ignoreHourAndWeek) return true;
  bool isOnWeekday = weekdays.empty() ||
                     std::find(weekdays.begin(), weekdays.end(), now.DayOfWeek()) != weekdays.end();
  // Hours 9 to 17 are open from 9:00 until 16:59:59; at 17:00 the second comparison fails.
  return isOnWeekday && hourBegin <= now.Hour() && now.Hour() < hourEnd;
}

TimeSpan TimePeriod::GetRestTime() const {
  return dateEnd.empty() ? TimeSpan() : Clock::Between(ServerTime(), GetEndTime());
}

bool TimePeriod::IsToday(DateTime target) {
  DateTime now = ServerTime();
  return GetTodaysBegin(now) <= target && target <= GetTodaysEnd(now);
}

std::string TimePeriod::GetTC_HourBegin() const {
  return WithNumber("ui_time_hourBegin", hourBegin);
}

std::string TimePeriod::GetTC_HourEnd() const {
  return WithNumber(hourEnd == 24 ? "ui_time_hourEnd_24" : "ui_time_hourEnd", hourEnd);
}

std::string TimePeriod::GetTC_DateBegin(std::string_view format) const {
  if (dateBegin.empty()) return Caption::Get("ui_time_dateBegin_empty");
  return GetTimeFormat(format.empty() ? Caption::Get("ui_time_dateBegin") : std::string(format),
                       GetBeginTime());
}

std::string TimePeriod::GetTC_DateEnd(std::string_view format, int emptyType) const {
  if (!HasEndDate()) return Caption::Get("ui_time_dateEnd_empty_" + std::to_string(emptyType));
  DateTime end = GetEndTime();
  // Checked before the caller's format, so an end 365 or more days ahead is not written as a date.
  // That covers the largest date as well.
  if ((end - ServerTime()).TotalDays() >= kDaysOfYear) {
    return Caption::Get("ui_time_dateEnd_tooLong");
  }
  if (!format.empty()) return GetTimeFormat(format, end);
  // Without a begin its year is that of the smallest date, so an ordinary end takes the caption
  // `ui_time_dateEnd_y`.
  bool isSameYear = GetBeginTime().Year() == end.Year();
  return GetTimeFormat(Caption::Get(isSameYear ? "ui_time_dateEnd_m" : "ui_time_dateEnd_y"), end);
}

std::string TimePeriod::GetTC_RestTime() const {
  RestTimeType ignored;
  return GetTC_RestTime(ignored);
}

std::string TimePeriod::GetTC_RestTime(RestTimeType& type) const {
  DateTime now = ServerTime();
  if (!IsInTime(now) && IsExpiredTime(now)) {
    type = RestTimeType::IS_EXPIRED;
    return Caption::Get("ui_passed_expired");
  }
  // The window made here has neither hours nor weekdays, so the inner call does not come back to
  // this branch. Its own kind is dropped: the caller gets IS_NOT_ARRIVED even when the text says
  // that today's hours are over.
  if (hourBegin != 0 || !weekdays.empty()) {
    std::string text = RestOfToday(now).GetTC_RestTime();
    type = RestTimeType::IS_NOT_ARRIVED;
    return text;
  }
  DateTime end = GetEndTime();
  // Tested before measuring, since the largest date stands for no end and would otherwise show as
  // a huge number of days.
  if (end == DateTime::MaxValue) {
    type = RestTimeType::NO_LIMIT;
    return Caption::Get("ui_passed_noLimit");
  }
  type = RestTimeType::NORMAL;
  return GetTimePassed(Clock::Between(now, end), false);
}

// Windows by hour end today, those by weekday on the coming Sunday. Their clock is that of the
// game's home, whatever the device's zone is.
TimePeriod TimePeriod::RestOfToday(DateTime now) const {
  // `hourBegin` goes before the weekdays. On a Wednesday (3) the end of a weekday window lies 7 -
  // 3 = 4 days ahead, on a Sunday (0) 7 days.
  DateTime endDay = hourBegin != 0 ? now : now + TimeSpan::FromDays(7 - now.DayOfWeek());
  // The end hour itself is closed, so the last second lies in the hour before: 17 gives 16:59:59
  // and 24 gives 23:59:59. An end of 0 stays at hour 0 instead of becoming -1.
  int lastHour = std::max(hourEnd - 1, 0);
  return TimePeriod(
      Format("{0}/{1}/{2} {3}:00+08:00", now.Year(), now.Month(), now.Day(), hourBegin),
      Format("{0}/{1}/{2} {3}:59:59+08:00", endDay.Year(), endDay.Month(), endDay.Day(), lastHour),
      0);
}

std::string TimePeriod::GetTimeFormat(std::string_view format, DateTime dateTime) {
  return Format(cultureInfo(), format.empty() ? "{0:yyyy/M/d}" : format, dateTime);
}

std::string TimePeriod::GetTimePassed(TimeSpan span, bool isShowAll) {
  if (isShowAll) return AllUnits(span);
  // Tested from the largest unit down, and the rest is cut off: 2 days 23 hours shows as 2 days.
  // 365 days still show as days, 366 as the caption for a year, which takes no number.
  if (span.Days() > kDaysOfYear) return Caption::Get("ui_passed_year");
  if (span.Days() >= 1) return WithNumber("ui_passed_days", span.Days());
  if (span.Hours() >= 1) return WithNumber("ui_passed_hours", span.Hours());
  if (span.Minutes() >= 1) return WithNumber("ui_passed_minutes", span.Minutes());
  return Caption::Get("ui_passed_notEnoughMins");
}

const DateNames& TimePeriod::cultureInfo() {
  struct Culture {
    DateNames names = DateNames::TraditionalChinese();
  };
  DateNames& names = Singleton<Culture>().names;
  // The captions are written into the one shared table at each call, so they do not stay in the
  // language of the first call. The result refers to that table, which the next call overwrites.
  for (size_t day = 0; day < names.shortDays.size(); ++day) {
    names.shortDays[day] = Caption::Get("ui_weekly_" + std::to_string(day));
  }
  return names;
}
