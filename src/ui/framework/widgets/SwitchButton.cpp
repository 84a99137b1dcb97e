/*
 * Keeps one flag and activates one of two sprites by it.
 */
#include "ui/framework/widgets/SwitchButton.h"

#include "engine/widgets/Sprite.h"

REGISTER_COMPONENT(SwitchButton);

void SwitchButton::Switch() {
  active = !active;
  UpdateUI();
}

void SwitchButton::UpdateUI() {
  if (open) open->SetActive(active);
  if (close) close->SetActive(!active);
}
