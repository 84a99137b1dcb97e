#include "lobby/LobbyBlocker.h"

#include "engine/objects/Object.h"
#include "engine/widgets/Sprite.h"
#include "ui/framework/screens/UIViewAnimate.h"

REGISTER_COMPONENT(LobbyBlocker);

void LobbyBlocker::CustomBlockerStart(bool isBeginingAtAlphaZero, Action endCallback,
                                      bool needCloseBlockerWhenEnd, float duration,
                                      bool isSkipUIAnimate) {
  if (isLeaving_) return;
  fadeSequence_.Cancel();
  if (!customBlackBlocker) {
    if (endCallback) endCallback();
    return;
  }
  isBlockerInAction_ = true;
  const float target = isBeginingAtAlphaZero ? 1 : 0;
  if (!customBlackBlocker->IsActive()) {
    customBlackBlocker->SetAlpha(1 - target);
    customBlackBlocker->SetActive(true);
  }
  const float start = customBlackBlocker->Alpha();
  const bool isThere = start == target;
  const bool animates = customUIAnimate && !isSkipUIAnimate;
  if (animates && isBeginingAtAlphaZero) customUIAnimate->ResetToBeginning();
  if (animates && !isBeginingAtAlphaZero && !isThere) customUIAnimate->ResetAnimate();

  Ref<LobbyBlocker> self = this;
  auto end = [=] {
    self->Finish(needCloseBlockerWhenEnd);
    if (animates && isThere && needCloseBlockerWhenEnd) self->customUIAnimate->ResetAnimate();
    if (endCallback) endCallback();
  };
  if (duration <= 0) {
    customBlackBlocker->SetAlpha(target);
    return end();
  }
  fadeSequence_ = Motion::Between<float>(start, target, duration,
                                         [blocker = customBlackBlocker](float alpha) {
                                           if (blocker) blocker->SetAlpha(alpha);
                                         })
                      .SetEase(Ease::InOutSine)
                      .TieTo(&GetObject())
                      .OnEnd(end);
}

void LobbyBlocker::Finish(bool closes) {
  isBlockerInAction_ = false;
  if (closes && customBlackBlocker) customBlackBlocker->SetActive(false);
}

void LobbyBlocker::FadeToLeave(float duration, Action leave) {
  Ref<LobbyBlocker> self = this;
  FadeToBlack(duration, [self, leave = std::move(leave)] {
    self->isLeaving_ = false;
    leave();
  });
  // Without a blocker, or without a wait, it is over already.
  isLeaving_ = isBlockerInAction_;
}

void LobbyBlocker::GetCustomBlockerState(bool& isActive, bool& isBlack) const {
  isActive = customBlackBlocker && customBlackBlocker->IsActive();
  isBlack = customBlackBlocker && customBlackBlocker->Alpha() != 0;
}
