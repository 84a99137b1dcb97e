// How the lobby starts the device's reminders, which stand above it (see core/Port.h).
#pragma once

#include <functional>

#include "core/Port.h"

struct ReminderPort {
  static ReminderPort& Current() { return FillPort<ReminderPort>::Current(); }

  // After each refresh of the account.
  std::function<void()> start = [] {};
};
