#include "engine/tweens/PlaceTweens.h"

REGISTER_COMPONENT(TweenPosition);
REGISTER_COMPONENT(TweenRotation);
REGISTER_COMPONENT(TweenScale);
REGISTER_COMPONENT(TweenSize);

Vec3 TweenPosition::Value() const {
  return inWorld ? GetObject().WorldPosition() : GetObject().Position();
}

void TweenPosition::SetValue(const Vec3& position) {
  if (inWorld) return GetObject().SetWorldPosition(position);
  GetObject().SetPosition(position);
}
