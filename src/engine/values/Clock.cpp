#include "engine/values/Clock.h"

#include <ctime>
#include <utility>

#include "engine/values/SteadyClock.h"
#include "engine/values/SystemTime.h"

namespace {
Clock::Source& CurrentSource() {
  static Clock::Source source;
  return source;
}

std::function<DateTime()>& SteadySource() {
  static std::function<DateTime()> source;
  return source;
}

// The standard library's steady clock stands still while the device sleeps.
TimeSpan SinceBoot() {
  timespec time{};
  clock_gettime(CLOCK_BOOTTIME, &time);
  return {time.tv_sec * TimeSpan::kPerSecond + time.tv_nsec / 100};
}

TimeSpan DeviceOffset(DateTime utc) {
  time_t seconds = utc.UnixMilliseconds() / 1000;
  tm parts{};
  localtime_r(&seconds, &parts);
  return {parts.tm_gmtoff * TimeSpan::kPerSecond};
}
}  // namespace

DateTime Clock::UtcNow() {
  if (CurrentSource().utcNow) return CurrentSource().utcNow();
  return SystemTime::Now();
}

TimeSpan Clock::Offset(DateTime utc) {
  return CurrentSource().offset ? CurrentSource().offset(utc) : DeviceOffset(utc);
}

DateTime Clock::ToLocal(DateTime utc) { return utc + Offset(utc); }

DateTime Clock::ToUtc(DateTime local) {
  // The offset belongs to the moment in UTC, which the first guess finds except close to a change
  // between summer and winter time.
  DateTime guess = local - Offset(local);
  return local - Offset(guess);
}

TimeSpan Clock::Between(DateTime from, DateTime to) {
  const auto isDate = [](DateTime time) {
    return time != DateTime::MinValue && time != DateTime::MaxValue;
  };
  return isDate(from) && isDate(to) ? ToUtc(to) - ToUtc(from) : to - from;
}

void Clock::Use(Source source) { CurrentSource() = std::move(source); }

void Clock::Fix(DateTime utcNow, TimeSpan offset) {
  Use({[utcNow] { return utcNow; }, [offset](DateTime) { return offset; }});
}

DateTime SteadyClock::Now() {
  if (SteadySource()) return SteadySource()();
  if (CurrentSource().utcNow) return CurrentSource().utcNow();
  static const DateTime boot = Clock::UtcNow() - SinceBoot();
  return boot + SinceBoot();
}

void SteadyClock::Use(std::function<DateTime()> now) { SteadySource() = std::move(now); }
