#include "engine/tweens/TweenShake.h"

#include "engine/loop/Time.h"
#include "engine/values/Random.h"

REGISTER_COMPONENT(TweenShake);

TweenShake& TweenShake::Begin(Object& object, float duration, float radius, int period) {
  TweenShake& tween = Restart<TweenShake>(object, duration);
  tween.fPosRadius = radius;
  tween.playPeriod = period;
  tween.stopAfterSec = duration;
  tween.totalTime_ = 0;
  tween.EndIfInstant();
  return tween;
}

Vec3 TweenShake::Origin() {
  SetOrigin(GetObject().Position());
  return *origin_;
}

void TweenShake::OnUpdate(float, bool isFinished) {
  const float passed = ignoreTimeScale ? Time::UnscaledDelta() : Time::Delta();
  const Vec3 origin = Origin();
  totalTime_ += passed;
  if (isFinished || passed <= 0 || totalTime_ >= stopAfterSec) {
    return GetObject().SetPosition(origin);
  }
  bool moves = false;
  for (int i = Time::Sixtieths(); i > 0; --i) {
    const bool isDue = counter_ >= playPeriod;
    counter_ = isDue ? 1 : counter_ + 1;
    moves = moves || isDue;
  }
  if (!moves) return;
  const auto offset = [this](bool shakes) {
    return shakes ? Random::Shared().Range(-fPosRadius, fPosRadius) : 0;
  };
  GetObject().SetPosition(origin + Vec3{offset(shakeX), offset(shakeY)});
}
