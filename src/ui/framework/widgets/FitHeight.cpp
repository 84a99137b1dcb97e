#include "ui/framework/widgets/FitHeight.h"

#include <algorithm>
#include <cmath>

#include "engine/widgets/Areas.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/ScrollView.h"

REGISTER_COMPONENT(FitHeight);

namespace {
// An anchor may miss a height by a rounding error, which must not throw a list back to its start.
constexpr float kSame = 0.5f;
}  // namespace

float FitHeight::Needed() const {
  if (const ScrollView* view = GetComponent<ScrollView>()) return view->Bounds().size.y;
  if (!content) return most_;
  if (auto* arrangement = content->Get<Arrangement>()) arrangement->Reposition();
  const auto area = ContentArea(GetObject(), *content);
  return area ? area->size.y + room : most_;
}

void FitHeight::Fit() {
  const Vec2 size = GetObject().Size();
  if (most_ == 0) most_ = size.y;
  const float height = std::min(most_, Needed());
  if (std::abs(height - size.y) < kSame) return;
  GetObject().SetSize({size.x, height});
  if (ScrollView* view = GetComponent<ScrollView>()) view->ResetPosition();
}
