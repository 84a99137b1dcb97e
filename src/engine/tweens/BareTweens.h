// Tweens of a value that belongs to nothing: they keep it and tell whoever listens.
//
//   TweenFloatValue::Begin(object, 0.5f, 0, 1).OnValueChanged = [](float value) { ... };
#pragma once

#include <string>

#include "engine/tweens/Tweener.h"
#include "engine/values/VectorFields.h"

template <typename Kind, typename T>
class BareTween : public ValueTween<Kind, T> {
 public:
  const T& CurrentValue() const { return current_; }
  T Value() const override { return current_; }
  void SetValue(const T& value) override {
    current_ = value;
    const auto where = [this] { return this->GetObject().Path() + " (tween)"; };
    // One that fails would fail in every frame.
    if (!OnValueChanged.Tell(where, value)) this->SetEnabled(false);
    if (this->eventReceiver && !OnValueChangedFunName.empty()) {
      this->eventReceiver->SendMessage(OnValueChangedFunName, Ref<Object>(this->GetObject()));
    }
  }

  Signal<const T&> OnValueChanged;
  // The operation of the event receiver that is called with the tween's object.
  std::string OnValueChangedFunName;

 private:
  T current_{};
};

struct Vec4 {
  float x = 0, y = 0, z = 0, w = 0;

  friend Vec4 operator+(Vec4 a, Vec4 b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }
  friend Vec4 operator*(Vec4 a, float f) { return {a.x * f, a.y * f, a.z * f, a.w * f}; }
  friend bool operator==(const Vec4&, const Vec4&) = default;
  FIELDS(Vec4, void, x, y, z, w)
};

class TweenFloatValue : public BareTween<TweenFloatValue, float> {
 public:
  using BareTween::Begin;
  static TweenFloatValue& Begin(Object& object, float duration, float from, float to);

 private:
  FIELDS(TweenFloatValue, Tweener, from, to, OnValueChangedFunName)
};
class TweenVector2 : public BareTween<TweenVector2, Vec2> {
  FIELDS(TweenVector2, Tweener, from, to, OnValueChangedFunName)
};
class TweenVector3 : public BareTween<TweenVector3, Vec3> {
  FIELDS(TweenVector3, Tweener, from, to, OnValueChangedFunName)
};
class TweenVector4 : public BareTween<TweenVector4, Vec4> {
  FIELDS(TweenVector4, Tweener, from, to, OnValueChangedFunName)
};

// A timer: all it does is finish, and never at once.
class TweenNull : public Tweener {
 public:
  static TweenNull& Begin(Object& object, float duration) {
    return Restart<TweenNull>(object, duration);
  }

 protected:
  void OnUpdate(float, bool) override {}

 private:
  FIELDS(TweenNull, Tweener)
};
