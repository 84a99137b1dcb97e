// The server's own clock, which the client's tests do not touch.
#pragma once

#include <chrono>
#include <cstdint>
#include <string>

#include "engine/values/DateTime.h"

// Milliseconds since 1970.
inline int64_t ServerTime() {
  auto now = std::chrono::system_clock::now().time_since_epoch();
  return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
}

// As records write dates.
inline std::string ServerDate() {
  return DateTime::FromUnixMilliseconds(ServerTime()).ToString("yyyy-MM-ddTHH:mm:ss.fffZ");
}
