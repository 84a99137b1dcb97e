// A mark for what is new, which goes some days after a date.
// Source: BoundMarks.cpp
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"

class HintNewTimeUI : public Component {
 public:
  void RefreshUI();

  // Without a date the mark is hidden.
  std::string startTime;
  int timeSpanLessThanDay = 8;

  void enabled() override { RefreshUI(); }

 private:
  FIELDS(HintNewTimeUI, Component, startTime, timeSpanLessThanDay)
};
