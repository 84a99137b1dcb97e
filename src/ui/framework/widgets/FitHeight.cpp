#include "ui/framework/widgets/FitHeight.h"

#include <algorithm>

#include "engine/widgets/Areas.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/ScrollView.h"

REGISTER_COMPONENT(FitHeight);

float FitHeight::Needed() const {
  if (const ScrollView* view = GetComponent<ScrollView>()) return view->Bounds().size.y;
  const auto area = content ? ContentArea(GetObject(), *content) : std::nullopt;
  return area ? area->size.y + room : most_;
}

void FitHeight::Fit() {
  const Vec2 size = GetObject().Size();
  if (most_ == 0) most_ = size.y;
  const float height = std::min(most_, Needed());
  if (height == size.y) return;
  GetObject().SetSize({size.x, height});
  if (ScrollView* view = GetComponent<ScrollView>()) view->ResetPosition();
  Object* parent = GetObject().Parent();
  if (auto* around = parent ? parent->GetInParents<Arrangement>() : nullptr) {
    around->RepositionLater();
  }
}
