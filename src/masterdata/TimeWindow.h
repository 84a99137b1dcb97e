// When something is open, as records of tables and of the server carry it: in members of their own.
// A record derives from it and names TIME_WINDOW among its fields.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/time/TimePeriod.h"

#define TIME_WINDOW dateBegin, dateEnd, weekdays, hourBegin, hourEnd

struct TimeWindow {
  // Made from the members when first asked for.
  const TimePeriod& time() const;
  // At the server's time.
  bool IsInTime(bool ignoreHourAndWeek = false) const;

  std::string dateBegin, dateEnd;
  // 0 is Sunday; none: every day.
  std::vector<int> weekdays;
  // Outside 1 to 23: the whole day.
  int hourBegin = 0, hourEnd = 24;
  // Above 0: open for so many seconds.
  int duration = 0;

 private:
  mutable std::shared_ptr<const TimePeriod> time_;
};
