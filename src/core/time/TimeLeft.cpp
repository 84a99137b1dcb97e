#include "core/time/TimeLeft.h"

#include "core/texts/Caption.h"
#include "core/time/TimePeriod.h"

std::string TimeLeftText(const TimePeriod& period) {
  using enum TimePeriod::RestTimeType;
  TimePeriod::RestTimeType kind = NO_LIMIT;
  const std::string rest = period.GetTC_RestTime(kind);
  // Windows by hour or weekday read as not arrived, also when today's is over.
  const bool isCounting =
      (kind == NORMAL || kind == IS_NOT_ARRIVED) && rest != Caption::Get("ui_passed_expired");
  return isCounting ? Caption::Get("ui_passed_title", rest) : rest;
}
