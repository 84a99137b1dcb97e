// What the machine's clock shows, by UTC. Everything else asks the Clock.
#pragma once

#include <chrono>

#include "engine/values/DateTime.h"

namespace SystemTime {

// Set by test programs before they begin, so that no day ends while they run.
inline TimeSpan ahead;

inline DateTime Now() {
  const auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
  const auto microseconds = std::chrono::duration_cast<std::chrono::microseconds>(sinceEpoch);
  return DateTime::FromUnixMilliseconds(0) + TimeSpan{microseconds.count() * 10} + ahead;
}

}  // namespace SystemTime
