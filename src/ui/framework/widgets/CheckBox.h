// A box that the player ticks.
#pragma once

#include <functional>

#include "engine/objects/ComponentType.h"

class Sprite;

class CheckBox : public Component {
 public:
  void SwitchStatus();
  bool GetStatus() const { return active; }

  Ref<Sprite> tick;
  bool active = false;
  // Called by SwitchStatus with the new value, once the tick is updated. Setting `active` directly
  // does not call it.
  std::function<void(bool active)> clkCB;

  void enabled() override;

 private:
  FIELDS(CheckBox, Component, tick, active)
  OPERATIONS(CheckBox, SwitchStatus)
};
