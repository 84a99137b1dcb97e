// Sits beside a button and lets it rest for a while after each click.
// Source: Timers.cpp
#pragma once

#include "engine/widgets/TouchTarget.h"

class Button;
class Sprite;

class UICoolDown : public TouchTarget {
 public:
  void SetButtonState(bool enable);
  void UpdateCDUI();

  // The one on the same object unless set.
  Ref<Button> button;
  // Drains meanwhile; may be missing.
  Ref<Sprite> coolDownUI;
  float coolDownSeconds = 1;
  bool isCDingWhenStart = false;

  void started() override;
  void frame() override;
  void OnClick() override;

 private:
  // What is left; below 0 while the button is ready.
  float timer_second = -1;

  FIELDS(UICoolDown, TouchTarget, button, coolDownUI, coolDownSeconds, isCDingWhenStart)
};
