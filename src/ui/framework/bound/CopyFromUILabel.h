// Takes over the text of another label whenever it is shown.
// Source: BoundLabels.cpp
#pragma once

#include "engine/objects/ComponentType.h"

class Label;

class CopyFromUILabel : public Component {
 public:
  struct CopyTarget {
    Ref<Label> target;
    FIELDS(CopyTarget, void, target)
  };

  // The one on the same object unless set.
  Ref<Label> thisLabel;
  CopyTarget content;

  void enabled() override;

 private:
  FIELDS(CopyFromUILabel, Component, thisLabel, content)
};
