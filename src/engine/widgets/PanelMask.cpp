/*
 * Registers both masks; TextureClipAdder switches itself off on starting without a panel.
 */
#include "engine/widgets/PanelMask.h"

#include "engine/widgets/Panel.h"

REGISTER_COMPONENT(PanelMask);
REGISTER_COMPONENT(TextureClipAdder);

void TextureClipAdder::started() {
  if (!GetComponent<Panel>()) SetActive(false);
}
