// What the lobby asks of the screen that shows a login bonus day by day.
#pragma once

#include <functional>
#include <string>

class LoginCalendar {
 public:
  virtual ~LoginCalendar() = default;
  // Shows itself; false when there is nothing to show. `closed` may be empty.
  virtual bool Open(const std::string& campaignID, std::function<void()> closed) = 0;
};
