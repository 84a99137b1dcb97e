// The base of every screen, dialog and panel that opens with an animation: the tweens of the
// objects it names, played anew whenever it is shown.
#pragma once

#include <vector>

#include "core/scenes/EventNote.h"
#include "engine/objects/ComponentType.h"

class Tweener;

class UIViewAnimate : public Component {
 public:
  void ResetAnimate();
  // Without playing it.
  void ResetToBeginning();

  std::vector<Ref<Object>> startAnimate;
  bool resetAnimateOnEable = true;

  void enabled() override;
  // The account has been fetched anew, since nobody knew what had become of a request (Ask.h). Who
  // shows something of it draws that anew.
  virtual void AccountFetched() {}

 private:
  void JoinLists() final;
  void LeaveLists() final;
  void HearAccountFetched(const EventNote::IEventData* data);

  std::vector<Ref<Tweener>> tweenerList;
  bool isTweenerInitialized = false;

  FIELDS(UIViewAnimate, Component, startAnimate, resetAnimateOnEable)
  OPERATIONS(UIViewAnimate, ResetAnimate, ResetToBeginning)
};
