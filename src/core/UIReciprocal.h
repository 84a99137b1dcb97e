// Counts down to the next daily, weekly or monthly reset.
#pragma once

#include "core/EndTimeType.h"
#include "engine/objects/ComponentType.h"
#include "engine/values/DateTime.h"

class Label;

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

 private:
  DateTime NextReset() const;

  // The smallest date: not computed yet.
  DateTime endTime_;
  int updateSecond_ = 1;
  float timerSecond_ = 0;
  // The countdown ran out once and began anew; the next time it hides.
  bool hasRestarted_ = false;

  FIELDS(UIReciprocal, Component, timeLabel, timeType)
};
