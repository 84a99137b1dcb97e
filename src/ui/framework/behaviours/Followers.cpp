/*
 * Keeps objects at the place of others and drops effects where a finger lands. UIFollower and
 * FollowingShadow read their target's position anew in every frame, while ScreenTapFX keeps one
 * shared instance in ins_ and copies its effect for each tap.
 */
#include "ui/framework/behaviours/Followers.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Camera.h"

REGISTER_COMPONENT(UIFollower);
REGISTER_COMPONENT(FollowingShadow);
REGISTER_COMPONENT(ScreenTapFX);

void UIFollower::afterFrame() {
  if (target) GetObject().SetWorldPosition(target->WorldPosition());
}

void FollowingShadow::frame() {
  if (!Following) return;
  Object& shadow = GetObject();
  shadow.SetWorldPosition(Following->WorldPosition());
  // Comes after the world position, so that x and z stay and only the height is replaced.
  shadow.SetPosition({shadow.Position().x, 0.001f, shadow.Position().z});
  // At height 0 the scale is 0.65, at 4 it is 0.39. The max keeps it from turning negative above
  // 10.
  const float scale = 0.065f * std::max(0.f, 10 - Following->Position().y);
  shadow.SetScale({scale, scale, scale});
}

void ScreenTapFX::started() {
  if (ins_) return GetObject().Destroy();
  if (Root) Root->KeepAcrossScenes();
  ins_ = this;
}

void ScreenTapFX::frame() {
  constexpr float kDepth = 4, kSeconds = 1.5f;
  if (!effectGo || !Camera) return;
  for (const Touch& touch : Input::Main().Touches()) {
    // Only the frame in which the first finger lands counts, so holding or dragging leaves no more
    // effects.
    if (touch.finger != 0 || touch.phase != TouchPhase::Began) continue;
    Object& effect = Object::Copy(*effectGo, {.active = Object::CopyOptions::Active::Yes});
    effect.SetWorldPosition(Camera->ScreenToWorld(touch.position) +
                            Camera->GetObject().World().Direction({0, 0, kDepth}));
    effect.DestroyAfter(kSeconds);
  }
}
