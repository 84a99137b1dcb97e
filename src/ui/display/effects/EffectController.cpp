/*
 * Adds up frame times and sets isHit once they exceed HitTime.
 */
#include "ui/display/effects/EffectController.h"

#include "engine/loop/Time.h"

REGISTER_COMPONENT(EffectController);

void EffectController::frame() {
  life_ += Time::Delta();
  if (life_ > HitTime) OnHit();
}
