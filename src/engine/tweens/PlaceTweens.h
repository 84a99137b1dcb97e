// Tweens of where an object stands, how it is turned, and how large it is.
//
//   TweenPosition::Begin(card, 0.3f, {0, 120, 0}).ease = Ease::OutBack;
#pragma once

#include "engine/tweens/Tweener.h"
#include "engine/values/VectorFields.h"

class TweenPosition : public ValueTween<TweenPosition, Vec3> {
 public:
  // The way is on screen and not within the parent.
  bool inWorld = false;

  Vec3 Value() const override;
  void SetValue(const Vec3& position) override;

 private:
  FIELDS(TweenPosition, Tweener, from, to, inWorld)
};

// In degrees about each axis: from 350 to 10 it turns back by 340.
class TweenRotation : public ValueTween<TweenRotation, Vec3> {
 public:
  Vec3 Value() const override { return GetObject().Rotation(); }
  void SetValue(const Vec3& degrees) override { GetObject().SetRotation(degrees); }

 private:
  FIELDS(TweenRotation, Tweener, from, to)
};

class TweenScale : public ValueTween<TweenScale, Vec3> {
 public:
  Vec3 Value() const override { return GetObject().Scale(); }
  void SetValue(const Vec3& scale) override { GetObject().SetScale(scale); }

 private:
  FIELDS(TweenScale, Tweener, from, to)
};

class TweenSize : public ValueTween<TweenSize, Vec2> {
 public:
  Vec2 Value() const override { return GetObject().Size(); }
  void SetValue(const Vec2& size) override { GetObject().SetSize(size); }

 private:
  FIELDS(TweenSize, Tweener, from, to)
};
