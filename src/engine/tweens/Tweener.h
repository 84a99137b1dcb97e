// The base of the tweens that sit on an object, one of each kind: each frame it moves on between 0
// and 1 and hands that to its kind. It runs in real time unless told otherwise, and switches itself
// off at its end.
#pragma once

#include "engine/loop/FrameLoop.h"
#include "engine/objects/EventList.h"
#include "engine/objects/Object.h"
#include "engine/tweens/AnimationCurve.h"
#include "engine/tweens/Ease.h"

enum class TweenStyle : uint8_t { Once, Loop, PingPong };
constexpr std::string_view kTweenStyleNames[] = {"once", "loop", "pingPong"};
constexpr auto& NamesOf(TweenStyle) { return kTweenStyleNames; }

class Tweener : public Component {
 public:
  // From where it stands, on or back.
  void PlayForward() { Play(true); }
  void PlayBackward() { Play(false); }
  void Play(bool forward);
  // To the start of the way it is going, which shows at once.
  void ResetToBeginning();
  // How far it is, from 0 to 1, before easing.
  float Factor() const { return factor_; }
  void SetFactor(float factor) { factor_ = factor; }
  // Shows that point of the way.
  void Sample(float factor, bool isFinished);

  float duration = 1, delay = 0;
  Ease ease = Ease::Linear;
  AnimationCurve curve;  // takes the place of `ease` where it has points
  TweenStyle style = TweenStyle::Once;
  bool ignoreTimeScale = true;
  // Who hears of it by messages, where the kind sends any.
  Ref<Object> eventReceiver;
  // After the last sample. A listener may start the tween again.
  EventList onFinished;

  int activeSlot = -1;

 protected:
  // Applies the eased factor, which may leave 0 to 1. The last sample of a single run is finished.
  virtual void OnUpdate(float factor, bool isFinished) = 0;

  // The object's tween of that kind, made when missing, at the start of a single forward run.
  template <typename T>
  static T& Restart(Object& object, float duration) {
    T& tween = object.GetOrAdd<T>();
    tween.BeginRun(duration);
    return tween;
  }
  // With no time to run in, the end stands at once.
  void EndIfInstant();

 private:
  float factor_ = 0;
  float waited_ = 0;
  bool forward_ = true;
  bool hasStarted_ = false;

  void JoinLists() final;
  void LeaveLists() final;
  void BeginRun(float newDuration);
  void Step();
  void Finish();
  static const InPhase phase_;

  FIELDS(Tweener, Component, duration, delay, ease, curve, style, ignoreTimeScale, eventReceiver,
         onFinished)
  OPERATIONS(Tweener, PlayForward, PlayBackward, ResetToBeginning)
};

template <typename T>
T Mix(const T& from, const T& to, float factor) {
  return from * (1 - factor) + to * factor;
}

// A tween between two values of something that can be read and written.
template <typename Kind, typename T>
class ValueTween : public Tweener {
 public:
  T from{}, to{};

  // From the present value.
  static Kind& Begin(Object& object, float duration, const T& to) {
    Kind& tween = Restart<Kind>(object, duration);
    tween.from = tween.Value();
    tween.to = to;
    tween.EndIfInstant();
    return tween;
  }

  virtual T Value() const = 0;
  virtual void SetValue(const T& value) = 0;

 protected:
  void OnUpdate(float factor, bool) override { SetValue(Mix(from, to, factor)); }
};
