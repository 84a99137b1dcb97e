/*
 * Redraws the widgets under the panel of the registered component, and does nothing if there is
 * none or its root or panel is unset.
 */
#include "ui/display/effects/refreshForEmoji.h"

#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"

REGISTER_COMPONENT(refreshForEmoji);

void refreshForEmoji::Refresh() {
  if (!instance_ || !instance_->uIRoot || !instance_->uIPanel) return;
  for (Widget* widget : instance_->uIPanel->GetObject().GetAllInChildren<Widget>())
    widget->Redraw();
}
