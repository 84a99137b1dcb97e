// For how much real time lies between two moments. It goes on while the device sleeps, and takes no
// notice when the device's clock is set. Where a test has put its own Clock in place, it is that.
#pragma once

#include <functional>

#include "engine/values/DateTime.h"

class SteadyClock {
 public:
  // Only the difference between two readings means anything.
  static DateTime Now();
  // For tests in which the two clocks part. An empty function ends that.
  static void Use(std::function<DateTime()> now);
};
