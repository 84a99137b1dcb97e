/*
 * Sizes the knob by the seen share of the content and leaves the rest of the showing to Slider.
 */
#include "engine/widgets/ScrollBar.h"

#include <algorithm>

REGISTER_COMPONENT(ScrollBar);

namespace {
// Shorter ones could not be taken hold of.
constexpr float kShortestKnob = 60;
}  // namespace

void ScrollBar::SetBarSize(float share) {
  barSize_ = std::clamp(share, 0.0f, 1.0f);
  ShowValue();
}

void ScrollBar::ShowValue() {
  if (knob) {
    const Rect track = Track();
    const float whole = IsUpright() ? track.size.y : track.size.x;
    // On a track of 400 a share of 0.1 would give 40 and is raised to 60; a track of 50 caps it at
    // 50.
    const float length = std::min(whole, std::max(whole * barSize_, kShortestKnob));
    const Vec2 size = knob->Size();
    knob->SetSize(IsUpright() ? Vec2{size.x, length} : Vec2{length, size.y});
    knob->SetActive(barSize_ < 1);
  }
  Slider::ShowValue();
}
