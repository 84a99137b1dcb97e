// Tweens of what is drawn.
#pragma once

#include "engine/tweens/Tweener.h"
#include "engine/values/VectorFields.h"

inline Color Mix(const Color& from, const Color& to, float factor) {
  return {Mix(from.r, to.r, factor), Mix(from.g, to.g, factor), Mix(from.b, to.b, factor),
          Mix(from.a, to.a, factor)};
}

// Fades a panel with all it draws, or a widget with all it holds.
class TweenAlpha : public ValueTween<TweenAlpha, float> {
 public:
  float Value() const override;
  void SetValue(const float& alpha) override;

 private:
  FIELDS(TweenAlpha, Tweener, from, to)
};

class TweenColor : public ValueTween<TweenColor, Color> {
 public:
  Color Value() const override;
  void SetValue(const Color& color) override;

 private:
  FIELDS(TweenColor, Tweener, from, to)
};
