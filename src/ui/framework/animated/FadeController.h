// A curtain: clear at 0, opaque at 1. Fading in shows what lies behind it, as soon as its pictures
// are there. A fade takes the place of the one before, and goes on while the object is hidden.
// Source: Timers.cpp
#pragma once

#include "engine/objects/ComponentType.h"

class Widget;

class FadeController : public Component {
 public:
  void SetAlpha(float alpha);
  void FadeIn(float time, float delay = 0);
  void FadeOut(float time, float delay = 0);
  // Out, and in again.
  void Fade(float fadeOutTime, float fadeInTime, float keepTime, float delay = 0);
  // Jumps to the end of the fade.
  void ForceFinish();
  // Stops the fade and leaves the curtain as it looks.
  void Clear();
  bool IsFading() const { return isFading; }

  // What fades, with all that it holds.
  Ref<Widget> fadeAlpha;
  float alpha = 1;

  void destroyed() override { currentEnumerator.Stop(); }

 private:
  void Begin(float endAlpha, Routine fade);
  Routine Run(Routine fade);
  Routine Ramp(float to, float time, float delay);
  Routine OutAndIn(float fadeOutTime, float fadeInTime, float keepTime, float delay);
  void Apply(float value);

  float finalAlpha = 0;
  bool isFading = false;
  RoutineHandle currentEnumerator;

  FIELDS(FadeController, Component, fadeAlpha, alpha)
};
