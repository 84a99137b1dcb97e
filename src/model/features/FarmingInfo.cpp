/*
 * Reads when a plot is ripe; unreadable text gives DateTime::MinValue.
 */
#include "model/features/FarmingInfo.h"

DateTime FarmingInfo::endDateTime() const {
  return DateTime::Parse(endTime).value_or(DateTime::MinValue);
}
