// Says what the back key does while its object is shown. Without actions of its own it does what
// the button on the same object does.
#pragma once

#include "engine/objects/ComponentType.h"
#include "engine/objects/EventList.h"

class AndroidBackComponent : public Component {
 public:
  EventList backAction;
  bool IgnoreButtonOnClick = false;

  void ExcuteBack();

  void enabled() override;

 private:
  FIELDS(AndroidBackComponent, Component, backAction, IgnoreButtonOnClick)
};
