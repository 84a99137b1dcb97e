// Sparks that fly in arcs from where a reward lay to where it is counted, and a flash there. They
// are copies of two hidden objects, and children of this one. Template: "interface/gather".
#pragma once

#include <vector>

#include "engine/objects/ComponentType.h"
#include "engine/tweens/AnimationCurve.h"
#include "engine/values/VectorFields.h"

class Widget;

class WidgetSpiritGatherEffect : public Component {
 public:
  // One more burst, beside those that still fly.
  void Play();

  Ref<Object> particlePrefab, finalEffectPrefab;
  // One spark from each in turn, then from any of them.
  std::vector<Ref<Object>> sourcePoints;
  // From anywhere on that widget instead.
  bool useRandomUIArea = false;
  Ref<Widget> randomAreaWidget;
  Ref<Object> targetPoint;
  float gatherDuration = 1.5f;
  AnimationCurve moveCurve{{{0, 0, 0, 0}, {1, 1, 0, 0}}};
  // A spark is tilted by up to so many degrees, and its arc rises so far in its own upward
  // direction.
  float randomAngel = 0, forcePower = 200;
  bool ifTargetDisactiveDoNotPlay = false;
  int particleCount = 20;
  float spawnDelay = 0.05f;
  Vec2 randomOffset{20, 20};

  // Clears away what was left in the air.
  void enabled() override;

 private:
  Routine SpawnParticles();
  Routine MoveToTarget(Ref<Object> particle);
  Vec3 StartPoint(int index) const;
  Object& Spawn(const Object& original, Vec3 place);

  FIELDS(WidgetSpiritGatherEffect, Component, particlePrefab, finalEffectPrefab, sourcePoints,
         useRandomUIArea, randomAreaWidget, targetPoint, gatherDuration, moveCurve, randomAngel,
         forcePower, ifTargetDisactiveDoNotPlay, particleCount, spawnDelay, randomOffset)
  OPERATIONS(WidgetSpiritGatherEffect, Play)
};
