// When an event in the player's life last happened; FlagTime names such events.
#pragma once

#include <string>

#include "engine/values/DateFields.h"

struct FlagTimeData {
  std::string flag;
  DateTime lastupdate;
  FIELDS(FlagTimeData, void, flag, lastupdate)
};
