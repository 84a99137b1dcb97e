/*
 * Builds the listing window once, from `viewDateEnd` or else `dateEnd`, and without the record's
 * `duration`.
 */
#include "masterdata/ViewedWindow.h"

const TimePeriod& ViewedWindow::viewTime() const {
  if (!viewTime_) {
    viewTime_ = std::make_shared<const TimePeriod>(
        dateBegin, viewDateEnd.empty() ? dateEnd : viewDateEnd, weekdays, hourBegin, hourEnd, 0);
  }
  return *viewTime_;
}
