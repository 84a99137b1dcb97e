// Shows one picture while it is on and another one while it is off.
#pragma once

#include "engine/objects/ComponentType.h"

class Sprite;

class SwitchButton : public Component {
 public:
  void Switch();
  void UpdateUI();

  Ref<Sprite> open, close;
  bool active = true;

  void enabled() override { UpdateUI(); }

 private:
  FIELDS(SwitchButton, Component, open, close, active)
  OPERATIONS(SwitchButton, Switch, UpdateUI)
};
