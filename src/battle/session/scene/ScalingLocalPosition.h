// Stretches the way of what stands on it: with a scaling of 2 its target is seen twice as far out.
#pragma once

#include "engine/objects/Object.h"
#include "engine/values/VectorFields.h"

class ScalingLocalPosition : public Component {
 public:
  void SetTarget(Ref<Object> object) { target = object; }

  Ref<Object> target;
  Vec3 scaling{1, 1, 1};

  void frame() override;

 private:
  FIELDS(ScalingLocalPosition, Component, target, scaling)
};
