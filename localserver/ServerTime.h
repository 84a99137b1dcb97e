// The server's own clock, apart from the client's. Tests may set it.
#pragma once

#include <atomic>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/values/DateTime.h"
#include "engine/values/SystemTime.h"

// Where a test has set this, the clock stands there until the next time; 0 is the machine's clock.
inline std::atomic<int64_t> fixedServerTime = 0;

// Milliseconds since 1970.
inline int64_t ServerTime() {
  if (const int64_t fixed = fixedServerTime) return fixed;
  return SystemTime::Now().UnixMilliseconds();
}

inline constexpr int64_t kMinute = 60'000;
inline constexpr int64_t kDay = 1440 * kMinute;
inline constexpr const char* kDatePattern = "yyyy-MM-ddTHH:mm:ss.fffZ";

// As records write dates.
inline std::string ServerDate(int64_t time = ServerTime()) {
  return DateTime::FromUnixMilliseconds(time).ToString(kDatePattern);
}
// The last moment before that time: a day's end reads as 23:59, not as the next day's 00:00.
inline std::string ServerDateBefore(int64_t time) { return ServerDate(time - 1); }
// 0 for a text that is no date.
inline int64_t FromServerDate(std::string_view date) {
  auto read = DateTime::ParseExact(date, kDatePattern);
  return read ? read->UnixMilliseconds() : 0;
}
