/*
 * Turns a value into a filling that covers that share of the track. SetValue stores the value,
 * shows it and then tells the listeners. Track and PartOfTrack work out the rectangle for
 * ShowValue, which hands it to Cover.
 */
#include "engine/widgets/ProgressBar.h"

#include <algorithm>

#include "engine/widgets/Sprite.h"

REGISTER_COMPONENT(ProgressBar);

// The size is set before the area is read, so that the middle fits the new size. Depth is kept.
void Cover(Object& object, const Rect& area) {
  object.SetSize(area.size);
  const Widget* widget = object.Get<Widget>();
  const Vec2 middle = widget ? widget->Area().center : Vec2();
  object.SetPosition({area.center.x - middle.x, area.center.y - middle.y, object.Position().z});
}

void ProgressBar::SetValue(float value) {
  // Written so that a NaN also ends as 0.
  value = value > 0 ? std::min(value, 1.0f) : 0;
  if (value == value_) return;
  value_ = value;
  ShowValue();
  onChange.Invoke(GetObject(), double{value_});
}

void ProgressBar::Show() { ShowValue(); }

void ProgressBar::ShowValue() {
  if (!fill) return;
  Sprite* sprite = fill->Get<Sprite>();
  if (sprite && sprite->Fill() == FillStyle::Around) return sprite->SetFillAmount(value_);
  Rect inside = Track();
  inside.size = {std::max(0.0f, inside.size.x - 2 * inset),
                 std::max(0.0f, inside.size.y - 2 * inset)};
  Cover(*fill, PartOfTrack(inside, 0, value_));
}

Rect ProgressBar::Track() const {
  const Widget* widget = GetComponent<Widget>();
  return widget ? widget->Area() : Rect{{}, GetObject().Size()};
}

// With a track of 200 around 0, the shares 0 to 0.25 give -100 to -50 when growing right, and 50
// to 100 when growing left.
Rect ProgressBar::PartOfTrack(const Rect& track, float from, float to) const {
  const bool isBackwards = direction == BarDirection::Left || direction == BarDirection::Down;
  const float middle = (from + to) / 2 - 0.5f;
  const float shift = isBackwards ? -middle : middle;
  Rect part = track;
  float& length = IsUpright() ? part.size.y : part.size.x;
  (IsUpright() ? part.center.y : part.center.x) += shift * length;
  // Only after the shift, which needs the whole length.
  length *= to - from;
  return part;
}

// Not held to 0 and 1: a place beyond the track gives a share outside them.
float ProgressBar::ShareAt(const Rect& track, Vec2 place) const {
  const float length = IsUpright() ? track.size.y : track.size.x;
  if (length <= 0) return 0;
  const float from = IsUpright() ? place.y - track.Bottom() : place.x - track.Left();
  const bool isBackwards = direction == BarDirection::Left || direction == BarDirection::Down;
  return isBackwards ? 1 - from / length : from / length;
}
