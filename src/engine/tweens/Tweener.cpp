#include "engine/tweens/Tweener.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Time.h"
#include "engine/objects/ActiveList.h"

REGISTER_COMPONENT(Tweener);

namespace {
ActiveList<Tweener>& Running() {
  static auto* running = new ActiveList<Tweener>;
  return *running;
}
}  // namespace

void Tweener::Play(bool forward) {
  forward_ = forward;
  SetEnabled(true);
}

void Tweener::ResetToBeginning() {
  hasStarted_ = false;
  factor_ = forward_ ? 0 : 1;
  Sample(factor_, false);
}

void Tweener::Sample(float factor, bool isFinished) {
  factor = std::clamp(factor, 0.0f, 1.0f);
  OnUpdate(curve.IsEmpty() ? Apply(ease, factor) : curve.At(factor), isFinished);
}

void Tweener::JoinLists() { Running().Add(*this); }
void Tweener::LeaveLists() {
  Running().Remove(*this);
  hasStarted_ = false;
}

void Tweener::BeginRun(float newDuration) {
  duration = newDuration;
  delay = 0;
  ease = Ease::Linear;
  curve = {};
  style = TweenStyle::Once;
  eventReceiver = nullptr;
  onFinished.Clear();
  factor_ = 0;
  forward_ = true;
  hasStarted_ = false;
  SetEnabled(true);
}

void Tweener::EndIfInstant() {
  if (duration > 0) return;
  Sample(1, true);
  SetEnabled(false);
}

void Tweener::Step() {
  const float passed = ignoreTimeScale ? Time::UnscaledDelta() : Time::Delta();
  if (!hasStarted_) {
    hasStarted_ = true;
    waited_ = 0;
  } else if (waited_ < delay) {
    waited_ += passed;
  } else {
    factor_ += (forward_ ? 1 : -1) * (duration > 0 ? passed / duration : 1);
  }
  if (waited_ < delay) return;

  const bool isPast = factor_ > 1 || factor_ < 0;
  if (style == TweenStyle::Loop) {
    factor_ -= std::floor(factor_);
  } else if (style == TweenStyle::PingPong && isPast) {
    forward_ = factor_ < 0;
    factor_ = std::fabs(std::remainder(factor_, 2.0f));
  } else if (forward_ ? factor_ >= 1 : factor_ <= 0) {
    return Finish();
  }
  Sample(factor_, false);
}

void Tweener::Finish() {
  factor_ = forward_ ? 1 : 0;
  Sample(factor_, true);
  // Off before anyone is told, so that a listener can start it again.
  SetEnabled(false);
  onFinished.Invoke(GetObject());
}

const InPhase Tweener::phase_(FramePhase::Tweens, [] {
  Running().ForEach([](Tweener& tween) {
    const auto where = [&] { return tween.GetObject().Path() + " (tween)"; };
    // One that fails would fail in every frame.
    if (!FrameLoop::Guard([&] { tween.Step(); }, where)) tween.SetEnabled(false);
  });
});
