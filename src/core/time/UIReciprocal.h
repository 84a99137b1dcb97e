// Counts down to the next daily, weekly or monthly reset.
#pragma once

#include "core/time/EndTimeType.h"
#include "engine/objects/ComponentType.h"
#include "engine/values/DateTime.h"

class Label;
class TableLayout;

class UIReciprocal : public Component {
 public:
  using EndTimeType = ::EndTimeType;

  // None hides the object.
  void Setup(EndTimeType kind);
  void UpdateUI();

  void enabled() override;
  void fixedStep() override;

  Ref<Label> timeLabel;
  EndTimeType timeType = EndTimeType::None;
  // Follows the length of the text.
  Ref<TableLayout> table;

 private:
  DateTime NextReset() const;

  // The smallest date: not computed yet.
  DateTime endTime_;
  int updateSecond_ = 1;
  float timerSecond_ = 0;
  // The countdown ran out once and began anew; the next time it hides.
  bool hasRestarted_ = false;

  FIELDS(UIReciprocal, Component, timeLabel, timeType, table)
};
