/*
 * Animates one widget at a time. Opening and fading out first adopt the widget, which stores its
 * resting place and its own closing tween, then stop what still runs and start anew from the
 * present state. The resting place is read only when the widget changes, so a bubble reopened
 * halfway up still aims at the right spot.
 */
#include "ui/display/character/SpeechBubble.h"

#include <algorithm>

#include "engine/tweens/Tweener.h"
#include "engine/widgets/Widget.h"

namespace {
constexpr float kOpeningTime = 0.25f, kClosingTime = 0.5f;
constexpr float kRise = 40;

constexpr float kShortestLine = 3;
constexpr float kLettersPerSecond = 18;
}  // namespace

void SpeechBubble::Take(Widget& widget) {
  if (widget_ == &widget) return;
  Stop();
  widget_ = widget;
  place_ = widget.GetObject().Position();
  closing_ = widget.GetObject().Get<Tweener>();
}

void SpeechBubble::Stop() {
  motion_.Cancel();
  if (!closing_ || !closing_->IsEnabled()) return;
  closing_->Sample(0, false);
  closing_->SetEnabled(false);
}

void SpeechBubble::Fade(Widget& widget, float alpha, float seconds) {
  motion_ = Motion::Between<float>(widget.Alpha(), alpha, seconds, [&widget](float now) {
              widget.SetAlpha(now);
            }).TieTo(Ref<Instance>(&widget));
}

void SpeechBubble::Open(Widget& widget) {
  Take(widget);
  // One that still stands there only changes its text.
  const float shown = widget.Alpha();
  // Rewinding a running closing tween can change the alpha, so the alpha read before is put back.
  Stop();
  widget.SetAlpha(shown);
  // A half visible bubble needs half the time: at alpha 0.5 it takes 0.125 seconds and starts 20
  // below its place.
  Fade(widget, 1, kOpeningTime * (1 - shown));
  motion_.SetEase(Ease::OutCubic).OnUpdate([&widget, place = place_] {
    widget.GetObject().SetPosition(place - Vec3{0, kRise * (1 - widget.Alpha()), 0});
  });
}

void SpeechBubble::FadeOut(Widget& widget) {
  Take(widget);
  Stop();
  if (!closing_) return Fade(widget, 0, kClosingTime);
  closing_->ResetToBeginning();
  closing_->PlayForward();
}

void SpeechBubble::Hide(Widget& widget) {
  Stop();
  widget.SetAlpha(0);
}

float SpeechBubble::ReadingTime(const std::string& line) {
  // Counts characters, not bytes, by leaving out the continuation bytes of UTF-8. 72 letters give
  // 1 + 4 = 5 seconds; up to 36 give the shortest time.
  auto letters = std::ranges::count_if(line, [](char c) { return (c & 0xC0) != 0x80; });
  return std::max(kShortestLine, 1 + static_cast<float>(letters) / kLettersPerSecond);
}
