#include "ui/framework/widgets/FitHeight.h"

#include <algorithm>

#include "engine/objects/Object.h"
#include "engine/widgets/ScrollView.h"

REGISTER_COMPONENT(FitHeight);

void FitHeight::Fit() {
  ScrollView* view = GetComponent<ScrollView>();
  if (!view) return;
  const Vec2 size = GetObject().Size();
  if (most_ == 0) most_ = size.y;
  const float height = std::min(most_, view->Bounds().size.y);
  if (height == size.y) return;
  GetObject().SetSize({size.x, height});
  view->ResetPosition();
}
