// Tweens of what labels, bars, pictures and cameras show. Each works on the one that it names, or
// else on that of its own object.
#pragma once

#include <string>

#include "engine/tweens/AxisTweens.h"
#include "engine/tweens/BareTweens.h"
#include "engine/widgets/ColorTweens.h"

class Camera;
class Label;
class ProgressBar;
class Slider;

class TweenColorValue : public BareTween<TweenColorValue, Color> {
  FIELDS(TweenColorValue, Tweener, from, to, OnValueChangedFunName)
};

class TweenCameraSize : public ValueTween<TweenCameraSize, float> {
 public:
  float Value() const override;
  void SetValue(const float& size) override;

  Ref<Camera> camera;

 private:
  FIELDS(TweenCameraSize, Tweener, from, to, camera)
};

// ---- The lower left corner of the part that a Picture shows of its texture.

class TweenUV : public ValueTween<TweenUV, Vec2> {
 public:
  Vec2 Value() const override;
  void SetValue(const Vec2& corner) override;

 private:
  FIELDS(TweenUV, Tweener, from, to)
};

class TweenU : public RandomTween<TweenU> {
 public:
  float Value() const override;
  void SetValue(const float& u) override;

 private:
  FIELDS(TweenU, Tweener, from, to, isRandom)
};

class TweenV : public RandomTween<TweenV> {
 public:
  float Value() const override;
  void SetValue(const float& v) override;

 private:
  FIELDS(TweenV, Tweener, from, to, isRandom)
};

// ---- These never go beyond their ends, whatever the ease.

template <typename Kind>
class ClampedTween : public ValueTween<Kind, float> {
 protected:
  void OnUpdate(float factor, bool) override {
    this->SetValue(Mix(this->from, this->to, std::fmax(0.f, std::fmin(factor, 1.f))));
  }
};

class TweenProgress : public ClampedTween<TweenProgress> {
 public:
  static TweenProgress& Begin(ProgressBar& bar, float duration, float to);
  float Value() const override;
  void SetValue(const float& value) override;

  Ref<ProgressBar> progressBar;

 private:
  FIELDS(TweenProgress, Tweener, from, to, progressBar)
};

class TweenUISlider : public ClampedTween<TweenUISlider> {
 public:
  TweenUISlider() { to = 1; }
  float Value() const override;
  void SetValue(const float& value) override;

  Ref<Slider> CurrentUISlider;

 private:
  FIELDS(TweenUISlider, Tweener, from, to, CurrentUISlider)
};

// Counts, without the fraction.
class TweenNumberLabel : public Tweener {
 public:
  // From the number that the label shows; where it shows more than that, from the last one set.
  static TweenNumberLabel& Begin(Object& object, float duration, int newNumber);
  // From the number that is shown to so much more than the present goal.
  void AddToNumberAndReset(int addNumber);
  int Number() const { return number_; }
  void SetNumber(int number);
  void SetTextColor(const Color& color);

  Ref<Label> CurrentLable;
  double from = 0, to = 1;
  // A format with "{0}", or empty for the number alone.
  std::string parseText;

 protected:
  void OnUpdate(float factor, bool) override;

 private:
  int number_ = 0;

  FIELDS(TweenNumberLabel, Tweener, CurrentLable, from, to, parseText)
  OPERATIONS(TweenNumberLabel, AddToNumberAndReset)
};

// Shows a text letter by letter.
class TweenShowLabel : public Tweener {
 public:
  static TweenShowLabel& Begin(Object& object, float duration, std::string targetText);
  // How many letters are shown.
  int CurrentIndex() const { return currentIndex_; }
  void SetCurrentIndex(int count);

  Ref<Label> CurrentLable;
  std::string CurrentText;
  int from = 0, to = 0;

 protected:
  void OnUpdate(float factor, bool) override;

 private:
  int currentIndex_ = 0;

  FIELDS(TweenShowLabel, Tweener, CurrentLable, CurrentText, from, to)
};
