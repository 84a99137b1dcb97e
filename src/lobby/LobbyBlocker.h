// The black sheet over the whole lobby that hides how scenes and great screens change. One fade
// runs at a time; a later one takes its place, and what was to happen at its end does not. Only a
// change of scene that waits for the dark cannot be overtaken.
#pragma once

#include <functional>

#include "engine/objects/ComponentType.h"
#include "engine/tweens/Motion.h"

class Sprite;
class UIViewAnimate;

class LobbyBlocker : public Component {
 public:
  using Action = std::function<void()>;

  // To black where `isBeginingAtAlphaZero`, else to clear. Without a blocker the end comes at once.
  void CustomBlockerStart(bool isBeginingAtAlphaZero, Action endCallback,
                          bool needCloseBlockerWhenEnd, float duration, bool isSkipUIAnimate);
  void FadeToBlack(float duration, Action endCallback = {}) {
    CustomBlockerStart(true, std::move(endCallback), false, duration, false);
  }
  void FadeToClear(float duration, Action endCallback = {}) {
    CustomBlockerStart(false, std::move(endCallback), true, duration, false);
  }
  // `leave` changes the scene.
  void FadeToLeave(float duration, Action leave);

  void GetCustomBlockerState(bool& isActive, bool& isBlack) const;
  // From the start of a fade to its end.
  bool isBlockerInAction() const { return isBlockerInAction_; }

  Ref<Sprite> customBlackBlocker;
  // Plays with the blocker.
  Ref<UIViewAnimate> customUIAnimate;

 private:
  void Finish(bool closes);

  Motion fadeSequence_;
  bool isBlockerInAction_ = false;
  bool isLeaving_ = false;

  FIELDS(LobbyBlocker, Component, customBlackBlocker, customUIAnimate)
};
