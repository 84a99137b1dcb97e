/*
 * Both functions go by the kind that the period hands back beside its rest text.
 */
#include "core/time/TimeLeft.h"

#include "core/texts/Caption.h"
#include "core/time/TimePeriod.h"

bool HasTimeLimit(const TimePeriod& period) {
  TimePeriod::RestTimeType kind;
  period.GetTC_RestTime(kind);
  return kind != TimePeriod::RestTimeType::NO_LIMIT;
}

std::string TimeLeftText(const TimePeriod& period, std::string_view caption) {
  using enum TimePeriod::RestTimeType;
  TimePeriod::RestTimeType kind = NO_LIMIT;
  const std::string rest = period.GetTC_RestTime(kind);
  // Hours of the day may be over until tomorrow.
  const bool isOver = rest == Caption::Get("ui_passed_expired");
  // A window by hour or weekday reports IS_NOT_ARRIVED even when its text says it is over, so the
  // text is compared as well.
  const bool isCounting = (kind == NORMAL || kind == IS_NOT_ARRIVED) && !isOver;
  return isCounting ? Caption::Get(caption, rest) : rest;
}
