/*
 * Turns the date and hour members into one TimePeriod and asks it about the server's time.
 */
#include "masterdata/TimeWindow.h"

#include "masterdata/AccountPort.h"

const TimePeriod& TimeWindow::time() const {
  // Built once: members changed after the first call no longer count.
  if (!time_) {
    time_ = std::make_shared<const TimePeriod>(dateBegin, dateEnd, weekdays, hourBegin, hourEnd,
                                               duration);
  }
  return *time_;
}

bool TimeWindow::IsInTime(bool ignoreHourAndWeek) const {
  return time().IsInTime(AccountPort::Current().serverTime(), ignoreHourAndWeek);
}
