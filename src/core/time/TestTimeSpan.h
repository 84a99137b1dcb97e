// A stopwatch for developers: tells in the log how long the steps of something took.
#pragma once

#include <string_view>

class TestTimeSpan {
 public:
  static void SetStart(std::string_view label = {});
  // The time since the start or the last point.
  static void SetPoint(std::string_view label = {});
};
