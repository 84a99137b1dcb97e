// The server's own clock, which the client's tests do not touch.
#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/values/DateTime.h"

// Milliseconds since 1970.
inline int64_t ServerTime() {
  auto now = std::chrono::system_clock::now().time_since_epoch();
  return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
}

inline constexpr int64_t kMinute = 60'000;
inline constexpr int64_t kDay = 1440 * kMinute;
inline constexpr const char* kDatePattern = "yyyy-MM-ddTHH:mm:ss.fffZ";

// As records write dates.
inline std::string ServerDate(int64_t time = ServerTime()) {
  return DateTime::FromUnixMilliseconds(time).ToString(kDatePattern);
}
// 0 for a text that is no date.
inline int64_t FromServerDate(std::string_view date) {
  auto read = DateTime::ParseExact(date, kDatePattern);
  return read ? read->UnixMilliseconds() : 0;
}
