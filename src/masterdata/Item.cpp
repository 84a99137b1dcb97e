/*
 * Parses the end time when first asked and keeps it; MinValue marks it as not yet parsed, so
 * unreadable text is tried again.
 */
#include "masterdata/Item.h"

DateTime Item::GetEndTime() const {
  if (endTime_ == DateTime::MinValue && !endTime.empty()) {
    endTime_ = DateTime::Parse(endTime).value_or(DateTime::MinValue);
  }
  return endTime_;
}
