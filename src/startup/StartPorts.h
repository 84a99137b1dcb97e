// What the title asks of the settings above it (see core/Port.h).
#pragma once

#include <functional>

#include "core/Port.h"

struct StartPorts {
  static StartPorts& Current() { return FillPort<StartPorts>::Current(); }

  // Puts the stored power-saving mode in force.
  std::function<void()> applyPowerSaving = [] {};
  // Whether the title may show these without being asked.
  std::function<bool()> offersFirstSettings = [] { return false; };
  std::function<bool()> offersDailyNotices = [] { return false; };
};
