/*
 * Each frame shifts this object by the target's position times (scaling - 1): a target at x 3 with
 * scaling 2 moves it to 3.
 */
#include "battle/session/scene/ScalingLocalPosition.h"

REGISTER_COMPONENT(ScalingLocalPosition);

void ScalingLocalPosition::frame() {
  if (target) GetObject().SetPosition(target->Position() * scaling - target->Position());
}
