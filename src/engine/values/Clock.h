// The wall clock and the time zone of the device. Tests and stepped runs put their own in place.
#pragma once

#include <functional>

#include "engine/values/DateTime.h"

class Clock {
 public:
  static DateTime UtcNow();
  // In the device's time zone, as every date of the game is.
  static DateTime Now() { return ToLocal(UtcNow()); }

  static DateTime ToLocal(DateTime utc);
  static DateTime ToUtc(DateTime local);
  // What passes from one date of the device's zone to another, also across a change between summer
  // and winter time.
  static TimeSpan Between(DateTime from, DateTime to);
  // What the device's zone is ahead of UTC at that moment.
  static TimeSpan Offset(DateTime utc);

  struct Source {
    std::function<DateTime()> utcNow;
    std::function<TimeSpan(DateTime utc)> offset;
  };
  // An empty function stands for the device's own.
  static void Use(Source source);
  // Stands still at that moment until the next call.
  static void Fix(DateTime utcNow, TimeSpan offset = {});
};
