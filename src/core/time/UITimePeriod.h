// Shows when something begins and ends.
#pragma once

#include <optional>

#include "core/time/TimePeriod.h"
#include "engine/objects/ComponentType.h"

class Label;

class UITimePeriod : public Component {
 public:
  // Without a window the object is hidden.
  void Setup(std::optional<TimePeriod> period);
  void RefreshUI();

  Ref<Label> dateBegin, dateEnd;
  std::optional<TimePeriod> time;
  // How both dates are written; as the language has it when empty.
  std::string format;
  // Which caption a window without an end has.
  int endEmptyType = 0;

  FIELDS(UITimePeriod, Component, dateBegin, dateEnd, format, endEmptyType)
};
