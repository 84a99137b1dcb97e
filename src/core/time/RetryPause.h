// The pauses between the tries of something that is tried until it succeeds: 1, 2 and 4 seconds,
// then 8 each time.
#pragma once

#include <algorithm>

#include "engine/loop/Routine.h"

class RetryPause {
 public:
  RealSeconds Next() {
    float seconds = seconds_;
    seconds_ = std::min(2 * seconds_, 8.0f);
    return RealSeconds(seconds);
  }

 private:
  float seconds_ = 1;
};
