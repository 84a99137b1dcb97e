/*
 * Runs actions after a time or when another object's state changes. The first three components
 * count frame time, whereas UIWatchDog polls its target in fixed steps and hands each change to
 * CheckTarget, which reacts at once or through a delayed routine.
 */
#include "ui/framework/behaviours/Timers.h"

#include "core/utilities/MiscUtilities.h"
#include "engine/loop/Time.h"
#include "engine/objects/Object.h"

REGISTER_COMPONENT(DisactiveGameObjectAuto);
REGISTER_COMPONENT(DestroyGameObject);
REGISTER_COMPONENT(DelayAction);
REGISTER_COMPONENT(UIWatchDog);

void DisactiveGameObjectAuto::frame() {
  time_ += Time::Delta();
  if (time_ > Life) SetActive(false);
}

void DestroyGameObject::TriggerDestroy() { GetObject().Destroy(); }

void DestroyGameObject::frame() {
  if (delaySeconds <= 0) return;
  timer_ += Time::Delta();
  if (timer_ <= delaySeconds) return;
  // Ends the countdown, so that a further frame cannot trigger the destruction again.
  delaySeconds = 0;
  TriggerDestroy();
}

void DelayAction::Reset() {
  timer_.clear();
  for (const ActionContent& content : actions) timer_.push_back(content.delayTime);
}

void DelayAction::frame() {
  // The second bound matters when actions has become shorter since the last Reset.
  for (size_t i = 0; i < timer_.size() && i < actions.size(); ++i) {
    timer_[i] -= Time::Delta();
    if (timer_[i] < 0) actions[i].action.Invoke(GetObject());
  }
}

void UIWatchDog::SetTarget(Object* watched, bool forceCheckFirst) {
  if (!watched) return;
  target = watched;
  lastState_ = watched->IsActive();
  if (forceCheckFirst) CheckTarget();
}

void UIWatchDog::fixedStep() {
  if (!target) return;
  // The timer is not set back, so after this first wait the state is compared in every fixed step.
  if (timer_ < watchDogFrequencySec) {
    timer_ += Time::kFixedStep;
  } else if (target->IsActive() != lastState_) {
    lastState_ = !lastState_;
    CheckTarget();
  }
}

void UIWatchDog::CheckTarget() {
  // The state is copied, so a change during the delay does not swap the action. The reference is
  // tested because this component may be gone by then.
  const auto react = [self = Ref<UIWatchDog>(this), isShown = lastState_] {
    if (!self) return;
    (isShown ? self->actionWhenOnEnable : self->actionWhenOnDisable).Invoke(self->GetObject());
  };
  const float delay = lastState_ ? actionOnEnableDelaySec : actionOnDisableDelaySec;
  if (delay <= 0) return react();
  // Also when this object is hidden meanwhile.
  ::StartRoutine(MiscUtilities::DelayedLambda0Arg(delay, react));
}
