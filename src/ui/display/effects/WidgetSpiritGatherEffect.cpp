/*
 * Play starts one routine that releases the sparks at intervals, and each spark then flies in a
 * routine of its own. Bursts share no counters, so several can overlap. When the last spark is
 * out, the first routine waits and sets off the final effect.
 */
#include "ui/display/effects/WidgetSpiritGatherEffect.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Time.h"
#include "engine/values/Random.h"
#include "engine/widgets/Widget.h"

REGISTER_COMPONENT(WidgetSpiritGatherEffect);

namespace {
float Within(float most) { return Random::Shared().Range(-most, most); }
}  // namespace

void WidgetSpiritGatherEffect::enabled() {
  // Goes through a copy of the list, since destroying children may change the original. Inactive
  // children stay, as the hidden templates may be among them.
  for (Object* child : std::vector<Object*>(GetObject().Children())) {
    if (child->IsActiveSelf()) child->Destroy();
  }
}

void WidgetSpiritGatherEffect::Play() {
  if (!IsActive() || !particlePrefab || !targetPoint) return;
  if (ifTargetDisactiveDoNotPlay && !targetPoint->IsActive()) return;
  StartRoutine(SpawnParticles());
}

Routine WidgetSpiritGatherEffect::SpawnParticles() {
  for (int i = 0; i < particleCount && targetPoint; ++i) {
    const Vec3 offset{Within(randomOffset.x), Within(randomOffset.y)};
    StartRoutine(MoveToTarget(Spawn(*particlePrefab, StartPoint(i) + offset)));
    co_await Seconds(spawnDelay);
  }
  // With the default 1.5 seconds this waits 1.125, so the flash comes before the last spark
  // arrives.
  co_await Seconds(0.75f * gatherDuration);
  if (finalEffectPrefab && targetPoint) Spawn(*finalEffectPrefab, targetPoint->WorldPosition());
}

Vec3 WidgetSpiritGatherEffect::StartPoint(int index) const {
  if (useRandomUIArea && randomAreaWidget) {
    const Rect area = randomAreaWidget->Area();
    return randomAreaWidget->GetObject().ToWorld(
        {area.center.x + Within(area.size.x / 2), area.center.y + Within(area.size.y / 2)});
  }
  const int count = static_cast<int>(sourcePoints.size());
  if (count == 0) return {};
  const Ref<Object>& source =
      sourcePoints[index < count ? index : Random::Shared().Range(0, count)];
  return source ? source->WorldPosition() : Vec3();
}

Object& WidgetSpiritGatherEffect::Spawn(const Object& original, Vec3 place) {
  Object& copy =
      Object::Copy(original, {.parent = &GetObject(), .active = Object::CopyOptions::Active::No});
  copy.SetRotation({});
  copy.SetWorldPosition(place);
  copy.SetActive(true);
  return copy;
}

Routine WidgetSpiritGatherEffect::MoveToTarget(Ref<Object> particle) {
  particle->SetRotation({0, 0, Within(randomAngel)});
  const Vec3 up = Affine::FromPlace({}, particle->Rotation(), {1, 1, 1}).y;
  // The end is fixed at the start; a target that moves later is not followed.
  const Vec3 start = particle->WorldPosition(), end = targetPoint->WorldPosition();
  for (float time = 0; time < gatherDuration && particle; time += Time::Delta()) {
    const float share = time / gatherDuration;
    particle->SetWorldPosition(start + (end - start) * std::clamp(moveCurve.At(share), 0.f, 1.f));
    // The line above sets the place afresh each frame, so the arc's height does not add up. It is
    // 0 at the start, forcePower halfway and about 0 at the end.
    particle->SetPosition(particle->Position() + up * (forcePower * std::sin(3.14f * share)));
    co_await NextFrame();
  }
  if (particle) particle->Destroy();
}
