// On a lesson's tap area: a touch within the frame is also one for the control that it lies round.
// Once for each control, since the first touch may only complete the line. A switch is offered, and
// framed, while its sign "on" is hidden.
#pragma once

#include <string>

#include "engine/widgets/TouchTarget.h"

class TutorialAnchor;

class TutorialOffer : public TouchTarget {
 public:
  void OnPress(bool isDown) override;
  void OnClick() override;
  void afterFrame() override;
  void disabled() override;

 private:
  // The control under the finger, unless it is only to be looked at or has been used.
  Object* Offered() const;

  Ref<TutorialAnchor> pointer;
  // Hidden while the lesson only shows something.
  Ref<Object> rim;

  Ref<Object> pressed_;
  std::string used_;

  FIELDS(TutorialOffer, TouchTarget, pointer, rim)
};
