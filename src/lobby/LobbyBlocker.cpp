/*
 * Fades one blocker to black or clear and runs the action that follows. While a fade with an end
 * action runs, later ones queue if they have an action too and are dropped if not; Finish begins
 * the next. FadeToLeave empties the queue and shuts out further fades until it ends.
 */
#include "lobby/LobbyBlocker.h"

#include "engine/objects/Object.h"
#include "engine/widgets/Sprite.h"
#include "ui/framework/screens/UIViewAnimate.h"

REGISTER_COMPONENT(LobbyBlocker);

void LobbyBlocker::CustomBlockerStart(Fade fade) {
  if (isLeaving_) return;
  if (!leadsOn_) return Begin(std::move(fade));
  if (fade.end) waiting_.push_back(std::move(fade));
}

void LobbyBlocker::Begin(Fade fade) {
  fadeSequence_.Cancel();
  if (!customBlackBlocker) {
    // Without a blocker the action still runs, so whatever waits for it goes on.
    if (fade.end) fade.end();
    return;
  }
  isBlockerInAction_ = true;
  leadsOn_ = static_cast<bool>(fade.end);
  const float target = fade.toBlack ? 1 : 0;
  if (!customBlackBlocker->IsActive()) {
    // A hidden blocker starts from the opposite end: to black, the target is 1 and it starts at 0.
    // A visible one at 0.4 goes on from 0.4.
    customBlackBlocker->SetAlpha(1 - target);
    customBlackBlocker->SetActive(true);
  }
  const float start = customBlackBlocker->Alpha();
  const bool isThere = start == target;
  const bool animates = customUIAnimate && !fade.skipsAnimate;
  if (animates && fade.toBlack) customUIAnimate->ResetToBeginning();
  if (animates && !fade.toBlack && !isThere) customUIAnimate->ResetAnimate();
  if (fade.duration <= 0) {
    customBlackBlocker->SetAlpha(target);
    return Finish(fade, isThere);
  }
  fadeSequence_ = Motion::Between<float>(start, target, fade.duration,
                                         [blocker = customBlackBlocker](float alpha) {
                                           if (blocker) blocker->SetAlpha(alpha);
                                         })
                      .SetEase(Ease::InOutSine)
                      .TieTo(&GetObject())
                      .OnEnd([this, fade, isThere] { Finish(fade, isThere); });
}

void LobbyBlocker::Finish(const Fade& fade, bool wasThere) {
  // Cleared before the action runs, so a fade started inside it begins at once and is not queued.
  isBlockerInAction_ = leadsOn_ = false;
  if (fade.closes && customBlackBlocker) customBlackBlocker->SetActive(false);
  const bool animates = customUIAnimate && !fade.skipsAnimate;
  if (animates && wasThere && fade.closes) customUIAnimate->ResetAnimate();
  const Ref<LobbyBlocker> self = this;
  if (fade.end) fade.end();
  // The action may have destroyed this component or begun another fade that leads on; the queue
  // then has to wait.
  if (!self || leadsOn_ || waiting_.empty()) return;
  Fade next = std::move(waiting_.front());
  waiting_.pop_front();
  Begin(std::move(next));
}

void LobbyBlocker::FadeToLeave(float duration, Action leave) {
  waiting_.clear();
  leadsOn_ = isLeaving_ = false;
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
  // Any alpha above 0 counts as black, even halfway through a fade.
  isBlack = customBlackBlocker && customBlackBlocker->Alpha() != 0;
}
