/*
 * Fades items in and out in turn, driven by the tweens themselves: each finished fade calls
 * CycleNextPlay, which starts the next one. The `to` of the current tween serves as the state, 1
 * for an item that is seen and 0 for one that has gone. The manual component switches its cycles
 * off and moves them all by one item at each call.
 */
#include "ui/framework/widgets/UIPlayCycle.h"

#include <algorithm>

#include "core/utilities/MiscUtilities.h"

REGISTER_COMPONENT(UIPlayCycle);
REGISTER_COMPONENT(UIPlayCycleManual);

namespace {
void FadeTo(float alpha, TweenAlpha* tween, float delay = 0) {
  if (!tween) return;
  tween->delay = delay;
  // `alpha` is 0 or 1, so the fade starts from the opposite end.
  tween->from = 1 - alpha;
  tween->to = alpha;
  tween->PlayForward();
  tween->ResetToBeginning();
}
}  // namespace

void UIPlayCycle::enabled() {
  playCycleTime = std::max(playCycleTime, 0.1f);
  isStart_ = true;
  RefreshUI();
  if (playDelaySec <= 0) return CycleNextPlay();
  firstStep_ =
      StartRoutine(MiscUtilities::DelayedLambda0Arg(playDelaySec, [this] { CycleNextPlay(); }));
}

void UIPlayCycle::disabled() {
  firstStep_.Stop();
  // Cleared before the refresh, which then removes the listeners instead of adding them.
  isStart_ = false;
  RefreshUI();
}

void UIPlayCycle::RefreshUI() {
  cycleIdx_ = 0;
  float alpha = 1;
  for (const Ref<TweenAlpha>& tween : playList) {
    if (!tween) continue;
    // The next step tells by `to` whether the item is seen.
    tween->to = alpha;
    tween->SetValue(alpha);
    tween->SetEnabled(false);
    alpha = 0;
    if (!isStart_) {
      tween->onFinished.Clear();
    } else if (!isListening_) {
      tween->onFinished.Add([self = Ref<UIPlayCycle>(this)] {
        if (self) self->CycleNextPlay();
      });
    }
  }
  isListening_ = isStart_;
}

TweenAlpha* UIPlayCycle::Current() const {
  return cycleIdx_ < playList.size() ? playList[cycleIdx_].Get() : nullptr;
}

void UIPlayCycle::CycleNextPlay() {
  if (!Current()) return;
  if (Current()->to <= 0.00001f) return FadeInNext();
  FadeTo(0, Current(), playCycleTime);
}

void UIPlayCycle::CycleNextManul() {
  if (playList.empty()) return;
  FadeTo(0, Current());
  FadeInNext();
}

void UIPlayCycle::FadeInNext() {
  // Both callers have ruled out an empty list, so the remainder is defined. After the last of
  // three items, 2 + 1 gives 0 again.
  cycleIdx_ = (cycleIdx_ + 1) % playList.size();
  FadeTo(1, Current());
}

void UIPlayCycleManual::Added(UIPlayCycle* target) {
  if (!target) return;
  list.push_back(target);
  target->SetEnabled(false);
  target->RefreshUI();
}

void UIPlayCycleManual::PlayNext() {
  for (const Ref<UIPlayCycle>& cycle : list) {
    if (cycle) cycle->CycleNextManul();
  }
}
