// A window of time of something that players still see for a while after it has closed.
#pragma once

#include <memory>
#include <string>

#include "masterdata/TimeWindow.h"

struct ViewedWindow : TimeWindow {
  // When it is listed.
  const TimePeriod& viewTime() const;

  // Empty: as `dateEnd`.
  std::string viewDateEnd;

 private:
  mutable std::shared_ptr<const TimePeriod> viewTime_;
};
