#include "masterdata/TimeWindow.h"

const TimePeriod& TimeWindow::time() const {
  if (!time_) {
    time_ = std::make_shared<const TimePeriod>(dateBegin, dateEnd, weekdays, hourBegin, hourEnd,
                                               duration);
  }
  return *time_;
}
