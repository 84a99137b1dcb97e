/*
 * Sets the widget's alpha to 0 or 1 each frame; without a screen among its parents it stays
 * visible.
 */
#include "ui/framework/screens/FadedWhileCovered.h"

#include "engine/widgets/Widget.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(FadedWhileCovered);

void FadedWhileCovered::frame() {
  const auto* screen = GetObject().GetInParents<UIViewFlow>();
  GetObject().Get<Widget>()->SetAlpha(screen && screen->IsCovered() ? 0 : 1);
}
