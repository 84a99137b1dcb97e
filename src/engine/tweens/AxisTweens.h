// Tweens of one axis of an object's place or turn; the other axes stay as they are.
#pragma once

#include <cmath>

#include "engine/tweens/Tweener.h"
#include "engine/values/Random.h"

// With `isRandom` each run goes to somewhere between -`to` and `to`, which is then the new `to`.
template <typename Kind>
class RandomTween : public ValueTween<Kind, float> {
 public:
  bool isRandom = false;

 protected:
  void OnUpdate(float factor, bool isFinished) override {
    if (isRandom && !hasDrawn_) {
      this->to = Random::Shared().Range(-this->to, this->to);
      hasDrawn_ = true;
    }
    ValueTween<Kind, float>::OnUpdate(factor, isFinished);
    if (isFinished) hasDrawn_ = false;
  }

 private:
  bool hasDrawn_ = false;
};

template <typename Kind, float Vec3::*kAxis>
class AxisTween : public RandomTween<Kind> {
 public:
  float Value() const override { return this->GetObject().Position().*kAxis; }
  void SetValue(const float& value) override {
    Vec3 position = this->GetObject().Position();
    position.*kAxis = value;
    this->GetObject().SetPosition(position);
  }
};

class TweenX : public AxisTween<TweenX, &Vec3::x> {
  FIELDS(TweenX, Tweener, from, to, isRandom)
};
class TweenY : public AxisTween<TweenY, &Vec3::y> {
  FIELDS(TweenY, Tweener, from, to, isRandom)
};
class TweenZ : public AxisTween<TweenZ, &Vec3::z> {
  FIELDS(TweenZ, Tweener, from, to, isRandom)
};

// Turns like the hand of a clock: from its angle, read as 0 to 360, to minus `to`.
template <typename Kind, float Vec3::*kAxis>
class HandTween : public ValueTween<Kind, float> {
 public:
  float Value() const override {
    const float degrees = this->GetObject().Rotation().*kAxis;
    return degrees - 360 * std::floor(degrees / 360);
  }
  void SetValue(const float& degrees) override {
    Vec3 turn = this->GetObject().Rotation();
    turn.*kAxis = degrees;
    this->GetObject().SetRotation(turn);
  }

 protected:
  void OnUpdate(float factor, bool) override { SetValue(Mix(this->from, -this->to, factor)); }
};

class TweenClock : public HandTween<TweenClock, &Vec3::z> {
  FIELDS(TweenClock, Tweener, from, to)
};
class TweenClockY : public HandTween<TweenClockY, &Vec3::y> {
  FIELDS(TweenClockY, Tweener, from, to)
};
