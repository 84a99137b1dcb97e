// Colours the label of a new value by whether it is more or less than the old one beside it.
// Source: BoundLabels.cpp
#pragma once

#include "engine/objects/ComponentType.h"
#include "engine/values/VectorFields.h"

class Label;

class CompareValue_ChangeColor : public Component {
 public:
  void Init();
  void Compare();

  // The old and the new one.
  Ref<Label> value1, value2;
  // A layout on paper gives its ink for `Same`.
  Color MoreThan, LessThan, Same;
  bool moreThanColorUseConfig = false, lessThanColorUseConfig = false;

  void started() override { Init(); }
  void frame() override { Compare(); }

 private:
  FIELDS(CompareValue_ChangeColor, Component, value1, value2, MoreThan, moreThanColorUseConfig,
         LessThan, lessThanColorUseConfig, Same)
};
