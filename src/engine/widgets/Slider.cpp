/*
 * Turns touches into the value of a progress bar and keeps the knob where that value stands. A
 * press settles whether the knob was gripped, and the drag or click that follows builds on this
 * through the stored grip.
 */
#include "engine/widgets/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/widgets/EventSystem.h"

REGISTER_COMPONENT(Slider);

Rect Slider::Way() const {
  Rect way = Track();
  if (!knob) return way;
  float& length = IsUpright() ? way.size.y : way.size.x;
  length = std::max(0.0f, length - (IsUpright() ? knob->Size().y : knob->Size().x));
  return way;
}

void Slider::ShowValue() {
  ProgressBar::ShowValue();
  if (!knob) return;
  const Vec2 at = PartOfTrack(Way(), Value(), Value()).center;
  knob->SetPosition({at.x, at.y, knob->Position().z});
}

bool Slider::TakesDrag(Vec2 way) const {
  return isInteractable && IsUpright() == (std::fabs(way.y) > std::fabs(way.x));
}

void Slider::OnPress(bool isDown) {
  if (!isDown) return;
  const Vec2 place = EventSystem::CurrentPlaceOn(GetObject());
  const Vec2 reach = knob ? knob->Size() * 0.75f : Vec2();
  const Vec2 beside = knob ? place - knob->Position().XY() : Vec2();
  // Reach is 0.75 of the knob's size to each side of its middle, so a knob 40 wide is gripped less
  // than 30 away. Without a knob both are 0 and nothing is gripped.
  isGripped_ = std::fabs(beside.x) < reach.x && std::fabs(beside.y) < reach.y;
  grip_ = isGripped_ ? ShareAt(Way(), place) - Value() : 0;
}

void Slider::OnDrag(Vec2) {
  if (EventSystem::CurrentTouch().dragged == &GetObject()) Follow();
}

void Slider::OnClick() {
  if (isInteractable && !isGripped_) Follow();
}

void Slider::Follow() {
  SetValue(ShareAt(Way(), EventSystem::CurrentPlaceOn(GetObject())) - grip_);
}
