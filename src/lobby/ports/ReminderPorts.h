// What the lobby asks of the device's reminders (see core/Port.h).
#pragma once

#include <functional>

#include "core/Port.h"
#include "engine/values/DateTime.h"

struct ReminderPorts {
  static ReminderPorts& Current() { return FillPort<ReminderPorts>::Current(); }

  // After each refresh of the account.
  std::function<void()> start = [] {};
  // The smallest date while no action point is missing.
  std::function<void(DateTime time)> tellWhenPointsAreFull = [](DateTime) {};
};
