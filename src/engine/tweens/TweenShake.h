// Jitters an object around its origin and ends exactly there. The origin is where the object stood
// at its first shake, also for all later ones.
#pragma once

#include <optional>

#include "engine/tweens/Tweener.h"

class TweenShake : public Tweener {
 public:
  static TweenShake& Begin(Object& object, float duration, float radius, int period);

  // Taken from the object when it is first asked for; it can be set only before that.
  Vec3 Origin();
  void SetOrigin(Vec3 origin) { origin_ = origin_.value_or(origin); }

  float fPosRadius = 10;
  // It moves once in so many 60ths of a second.
  int playPeriod = 1;
  float stopAfterSec = 999;
  bool shakeX = true, shakeY = true;

 protected:
  void OnUpdate(float factor, bool isFinished) override;

 private:
  int counter_ = 1;
  float totalTime_ = 0;
  std::optional<Vec3> origin_;

  FIELDS(TweenShake, Tweener, fPosRadius, playPeriod, stopAfterSec, shakeX, shakeY)
};
