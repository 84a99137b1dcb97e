// How a speech bubble comes and goes: it rises and fades in, and fades out by a tween of its own
// where its layout gives it one.
#pragma once

#include <string>

#include "engine/objects/Ref.h"
#include "engine/tweens/Motion.h"
#include "engine/values/Vector.h"

class Tweener;
class Widget;

class SpeechBubble {
 public:
  void Open(Widget& widget);
  void FadeOut(Widget& widget);
  void Hide(Widget& widget);
  // Of a line, so that it can be read to its end; in seconds.
  static float ReadingTime(const std::string& line);

 private:
  void Take(Widget& widget);
  void Stop();
  void Fade(Widget& widget, float alpha, float seconds);

  Motion motion_;
  Ref<Widget> widget_;
  // Where it rests.
  Vec3 place_;
  // The layout's own.
  Ref<Tweener> closing_;
};
