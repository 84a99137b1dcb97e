/*
 * Flips a stored flag, shows it through the tick and reports each flip to an optional callback.
 */
#include "ui/framework/widgets/CheckBox.h"

#include "engine/widgets/Sprite.h"

REGISTER_COMPONENT(CheckBox);

void CheckBox::enabled() {
  if (!tick) return SetActive(false);
  tick->SetActive(active);
}

void CheckBox::SwitchStatus() {
  active = !active;
  if (tick) tick->SetActive(active);
  if (clkCB) clkCB(active);
}
