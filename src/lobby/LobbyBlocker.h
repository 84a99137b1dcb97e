// The black sheet over the whole lobby that hides how scenes and great screens change. One fade
// runs at a time, and a later one takes its place. But what leads on, by an action at its end, is
// not overtaken: another such fade waits for its turn, and a mere one is passed over. Only a change
// of scene comes before everything.
#pragma once

#include <deque>
#include <functional>

#include "engine/objects/ComponentType.h"
#include "engine/tweens/Motion.h"

class Sprite;
class UIViewAnimate;

class LobbyBlocker : public Component {
 public:
  using Action = std::function<void()>;

  void FadeToBlack(float duration, Action end = {}) {
    CustomBlockerStart({.toBlack = true, .duration = duration, .end = std::move(end)});
  }
  void FadeToClear(float duration, Action end = {}) {
    CustomBlockerStart({.closes = true, .duration = duration, .end = std::move(end)});
  }
  // Any other fade.
  struct Fade {
    // Else to clear.
    bool toBlack = false;
    // The sheet is hidden at the end.
    bool closes = false;
    bool skipsAnimate = false;
    float duration = 0;
    // Comes at once without a blocker.
    Action end;
  };
  void CustomBlockerStart(Fade fade);
  // `leave` changes the scene. Of several the last one does.
  void FadeToLeave(float duration, Action leave);

  void GetCustomBlockerState(bool& isActive, bool& isBlack) const;
  // From the start of a fade to its end.
  bool isBlockerInAction() const { return isBlockerInAction_; }

  Ref<Sprite> customBlackBlocker;
  // Plays with the blocker.
  Ref<UIViewAnimate> customUIAnimate;

 private:
  void Begin(Fade fade);
  void Finish(const Fade& fade, bool wasThere);

  Motion fadeSequence_;
  std::deque<Fade> waiting_;
  bool leadsOn_ = false;
  bool isBlockerInAction_ = false;
  bool isLeaving_ = false;

  FIELDS(LobbyBlocker, Component, customBlackBlocker, customUIAnimate)
};
