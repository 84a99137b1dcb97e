/*
 * Connects tweens to the cameras, pictures, bars, sliders and labels they drive. Most read and
 * write one float or corner through Value and SetValue, and find their target anew at each call.
 * The two label tweens work in whole steps instead: OnUpdate turns the factor into a number or a
 * count of letters and sets the label's text. Their Begin sets both ends before EndIfInstant,
 * since OnUpdate reckons from them.
 */
#include "engine/widgets/WidgetTweens.h"

#include <algorithm>
#include <charconv>
#include <utility>

#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Slider.h"

REGISTER_COMPONENT(TweenColorValue);
REGISTER_COMPONENT(TweenCameraSize);
REGISTER_COMPONENT(TweenUV);
REGISTER_COMPONENT(TweenU);
REGISTER_COMPONENT(TweenV);
REGISTER_COMPONENT(TweenProgress);
REGISTER_COMPONENT(TweenUISlider);
REGISTER_COMPONENT(TweenNumberLabel);
REGISTER_COMPONENT(TweenShowLabel);

namespace {
// Throws when there is none, which switches the tween off.
template <typename T>
T& Driven(const Tweener& tween, const Ref<T>& named = {}) {
  return named ? *named : *Ref<T>(tween.GetComponent<T>());
}

Vec2 Corner(const Tweener& tween) {
  const Rect& part = Driven<Picture>(tween).Part();
  return {part.Left(), part.Bottom()};
}

void SetCorner(const Tweener& tween, Vec2 corner) {
  Picture& picture = Driven<Picture>(tween);
  // A Rect is made from its centre, so half the size is added: corner (0.25, 0) with size (0.5, 1)
  // gives centre (0.5, 0.5).
  picture.SetPart({corner + picture.Part().size * 0.5f, picture.Part().size});
}

int WholeBetween(double from, double to, float factor) {
  // An ease that overshoots is held at the ends: from 10 to 20, factor 0.5 gives 15 and 1.2 gives
  // 20. Reckoning in double keeps the difference of two far apart ints from overflowing.
  return SaturatingCast<int>(from + (to - from) * std::clamp(factor, 0.f, 1.f));
}

// In UTF-8 the bytes after the first of a character have the top bits 10. "é" has two bytes and
// counts once.
bool BeginsLetter(char byte) { return (byte & 0xc0) != 0x80; }
}  // namespace

float TweenCameraSize::Value() const { return Driven(*this, camera).size; }
void TweenCameraSize::SetValue(const float& size) { Driven(*this, camera).size = size; }

Vec2 TweenUV::Value() const { return Corner(*this); }
void TweenUV::SetValue(const Vec2& corner) { SetCorner(*this, corner); }
float TweenU::Value() const { return Corner(*this).x; }
// Writes the whole corner, with the other coordinate as it stands now, so that a TweenV on the
// same picture is not undone.
void TweenU::SetValue(const float& u) { SetCorner(*this, {u, Corner(*this).y}); }
float TweenV::Value() const { return Corner(*this).y; }
void TweenV::SetValue(const float& v) { SetCorner(*this, {Corner(*this).x, v}); }

TweenProgress& TweenProgress::Begin(ProgressBar& bar, float duration, float to) {
  // The bar is named before the tween begins, so that reads and writes of the value reach this
  // one.
  bar.GetObject().GetOrAdd<TweenProgress>().progressBar = bar;
  return ClampedTween::Begin(bar.GetObject(), duration, to);
}

float TweenProgress::Value() const { return Driven(*this, progressBar).Value(); }
void TweenProgress::SetValue(const float& value) { Driven(*this, progressBar).SetValue(value); }

float TweenUISlider::Value() const { return Driven(*this, CurrentUISlider).Value(); }
void TweenUISlider::SetValue(const float& value) { Driven(*this, CurrentUISlider).SetValue(value); }

TweenNumberLabel& TweenNumberLabel::Begin(Object& object, float duration, int newNumber) {
  TweenNumberLabel& tween = Restart<TweenNumberLabel>(object, duration);
  const std::string& text = Driven(tween, tween.CurrentLable).Text();
  int shown = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), shown);
  // The whole text must be a number. "12" counts from 12, while "12/50", an empty text or one too
  // large for an int falls back to the last number set.
  const bool isNumber = error == std::errc() && end == text.data() + text.size();
  tween.SetNumber(isNumber ? shown : tween.number_);
  tween.from = tween.number_;
  tween.to = newNumber;
  tween.EndIfInstant();
  return tween;
}

void TweenNumberLabel::AddToNumberAndReset(int addNumber) {
  // Shown 30 on the way to 50, adding 20 counts from 30 to 70.
  from = number_;
  to += addNumber;
  PlayForward();
  ResetToBeginning();
}

void TweenNumberLabel::SetNumber(int number) {
  number_ = number;
  Driven(*this, CurrentLable)
      .SetText(parseText.empty() ? std::to_string(number) : Format(parseText, number));
}

void TweenNumberLabel::SetTextColor(const Color& color) {
  Driven(*this, CurrentLable).SetColor(color);
}

void TweenNumberLabel::OnUpdate(float factor, bool) { SetNumber(WholeBetween(from, to, factor)); }

TweenShowLabel& TweenShowLabel::Begin(Object& object, float duration, std::string targetText) {
  TweenShowLabel& tween = Restart<TweenShowLabel>(object, duration);
  tween.from = 0;
  // Has to be counted before the text is moved away below.
  tween.to = static_cast<int>(std::count_if(targetText.begin(), targetText.end(), BeginsLetter));
  tween.CurrentText = std::move(targetText);
  tween.SetCurrentIndex(0);
  tween.EndIfInstant();
  return tween;
}

void TweenShowLabel::SetCurrentIndex(int count) {
  // Kept first, because the search below uses up the count.
  currentIndex_ = count;
  // Stops at the first byte of the letter after the last one shown, so no character is split. For
  // "héy" and a count of 1 it passes "h" and stops before "é". A count of 0 or less shows nothing,
  // one beyond the length shows all.
  const auto end = std::find_if(CurrentText.begin(), CurrentText.end(),
                                [&count](char byte) { return BeginsLetter(byte) && count-- <= 0; });
  Driven(*this, CurrentLable).SetText({CurrentText.begin(), end}, {end, CurrentText.end()});
}

void TweenShowLabel::OnUpdate(float factor, bool) {
  SetCurrentIndex(WholeBetween(from, to, factor));
}
