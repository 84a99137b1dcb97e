#include "ui/display/character/SpeechBubble.h"

#include <algorithm>

#include "engine/widgets/ColorTweens.h"
#include "engine/widgets/Widget.h"

namespace {
constexpr float kOpeningTime = 0.25f, kClosingTime = 0.5f;
constexpr float kRise = 40;

constexpr float kShortestLine = 3;
constexpr float kLettersPerSecond = 18;
}  // namespace

void SpeechBubble::Stop() {
  opening_.Cancel();
  if (closing_) closing_->SetEnabled(false);
}

void SpeechBubble::Open(Widget& widget) {
  Stop();
  Object& object = widget.GetObject();
  if (!place_) place_ = object.Position();
  // One that still stands there only changes its text.
  const float shown = widget.Alpha();
  opening_ = Motion::Between<float>(
                 shown, 1, kOpeningTime * (1 - shown),
                 [bubble = Ref(widget), place = *place_](float alpha) {
                   bubble->SetAlpha(alpha);
                   bubble->GetObject().SetPosition(place - Vec3{0, kRise * (1 - alpha), 0});
                 })
                 .SetEase(Ease::OutCubic)
                 .TieTo(Ref<Instance>(&widget));
}

void SpeechBubble::FadeOut(Widget& widget) {
  Stop();
  if (!closing_) closing_ = widget.GetObject().Get<Tweener>();
  if (!closing_) {
    closing_ = TweenAlpha::Begin(widget.GetObject(), kClosingTime, 0);
    return;
  }
  if (auto* fade = ComponentAs<TweenAlpha>(closing_.Get())) fade->from = widget.Alpha();
  closing_->ResetToBeginning();
  closing_->PlayForward();
}

void SpeechBubble::Hide(Widget& widget) {
  Stop();
  widget.SetAlpha(0);
}

float SpeechBubble::ReadingTime(const std::string& line) {
  auto letters = std::ranges::count_if(line, [](char c) { return (c & 0xC0) != 0x80; });
  return std::max(kShortestLine, 1 + static_cast<float>(letters) / kLettersPerSecond);
}
