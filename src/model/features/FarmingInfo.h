// A plot of the farm and what grows there.
#pragma once

#include <string>

#include "engine/values/DateTime.h"
#include "engine/values/Fields.h"

struct FarmingInfo {
  // When it is ripe; the smallest date for an empty plot.
  DateTime endDateTime() const;

  int slotID = 0;
  std::string endTime;
  // The item planted; -1: none.
  int seedID = 0;
  FIELDS(FarmingInfo, void, slotID, endTime, seedID)
};
