// A privilege that the player holds for a time: a monthly pass, a trial.
#pragma once

#include <string>

#include "core/time/TimePeriod.h"
#include "engine/values/Fields.h"

struct Qualify {
  Qualify() = default;
  Qualify(int id, std::string endTime) : id(id), endTime(std::move(endTime)) {}

  // The player's; null when they were never given it. It may have run out.
  static const Qualify* Find(int id);

  TimePeriod GetTime() const { return TimePeriod({}, endTime, 0); }
  // The largest date when it never ends.
  DateTime GetEndTime() const { return GetTime().GetEndTime(); }
  // Whether it still holds at the server's time.
  bool HasQualify() const;
  bool IsNoEndTime() const { return endTime.empty(); }

  int id = 0;
  std::string endTime;
  FIELDS(Qualify, void, id, endTime)
};
