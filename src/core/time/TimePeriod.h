// When something is open: between two dates, on some days of the week, at some hours. Dates are
// those of the device's time zone.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/DateTime.h"
#include "engine/values/Fields.h"

struct DateNames;

class TimePeriod {
 public:
  enum class RestTimeType { NORMAL, IS_EXPIRED, IS_NOT_ARRIVED, NO_LIMIT };

  // Open at all times.
  TimePeriod() = default;
  TimePeriod(std::string dateBegin, std::string dateEnd, int duration);
  // Hours outside 1 to 23 and a duration below 1 mean no such limit.
  TimePeriod(std::string dateBegin, std::string dateEnd, std::vector<int> weekdays, int hourBegin,
             int hourEnd, int duration);

  // Without a date: the first or the last of the calendar. An unreadable one, which is logged,
  // closes the window.
  DateTime GetBeginTime() const;
  DateTime GetEndTime() const;
  bool HasEndDate() const { return !dateEnd.empty() || durationSec > 0; }

  // `now` is the server's time.
  bool IsArrivedTime(DateTime now) const;
  bool IsExpiredTime(DateTime now) const;
  // Dates count only where both are given.
  bool IsInTime(DateTime now, bool ignoreHourAndWeek = false) const;
  TimeSpan GetRestTime() const;
  static bool IsToday(DateTime target);

  // Texts for the player. A format is one as "{0:yyyy/M/d}"; an empty one is that of the language.
  std::string GetTC_HourBegin() const;
  std::string GetTC_HourEnd() const;
  std::string GetTC_Weeks() const { return {}; }
  std::string GetTC_DateBegin(std::string_view format = {}) const;
  // `emptyType` chooses among the captions for a window without an end.
  std::string GetTC_DateEnd(std::string_view format = {}, int emptyType = 0) const;
  std::string GetTC_RestTime(RestTimeType& type) const;
  std::string GetTC_RestTime() const;
  static std::string GetTimeFormat(std::string_view format, DateTime dateTime);
  // The largest unit alone, or all of them.
  static std::string GetTimePassed(TimeSpan span, bool isShowAll);

  std::string dateBegin, dateEnd;
  // 0 is Sunday; an empty list means every day.
  std::vector<int> weekdays;
  // From this hour on, up to but not including that one.
  int hourBegin = 0, hourEnd = 24;
  // Above 0: ends so long after its begin, whatever `dateEnd` says.
  int durationSec = 0;
  FIELDS(TimePeriod, void, dateBegin, dateEnd, weekdays, hourBegin, hourEnd, durationSec)

 private:
  // A window by hour or weekday as dates, to measure what remains of it.
  TimePeriod RestOfToday(DateTime now) const;
  // With the names of the weekdays in the player's language.
  static const DateNames& cultureInfo();
};
