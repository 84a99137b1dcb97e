#include "ui/framework/screens/FadedWhileCovered.h"

#include "engine/widgets/Widget.h"
#include "ui/framework/screens/UIViewFlow.h"

REGISTER_COMPONENT(FadedWhileCovered);

void FadedWhileCovered::frame() {
  const auto& open = UIViewFlow::openingViewFlowList();
  const int top = UIViewFlow::openingIndex();
  const bool isKnown = top >= 0 && top < std::ssize(open);
  const auto* screen = GetObject().GetInParents<UIViewFlow>();
  const bool isCovered = isKnown && open[static_cast<size_t>(top)]->viewFlow != screen;
  GetObject().Get<Widget>()->SetAlpha(isCovered ? 0 : 1);
}
