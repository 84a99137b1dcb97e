// Sits on an attack's effect and tells the battle when the blow has landed.
#pragma once

#include "engine/objects/ComponentType.h"

class EffectController : public Component {
 public:
  // Now, for a clip's event.
  void OnHit() { isHit = true; }

  // One effect serves all targets of the attack.
  bool IsSingleton = false;
  // Seconds after which it has landed by itself.
  float HitTime = 1.5f;
  bool isHit = false;

  void frame() override;

 private:
  float life_ = 0;

  FIELDS(EffectController, Component, IsSingleton, HitTime)
  OPERATIONS(EffectController, OnHit)
};
