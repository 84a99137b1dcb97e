/*
 * Keeps a toggle's value, its marks and sprite, and the rest of its group in step. Clicks pass the
 * press gate and go through SetValue, which guards the last one on, into Change. Change shows the
 * new value, turns off the shown toggles of the same group and then tells the listeners. Changes
 * made before started are shown but not told; started then tells once if the toggle is on.
 */
#include "engine/widgets/Toggle.h"

#include <utility>

#include "engine/widgets/ClickSound.h"
#include "engine/widgets/PressGate.h"
#include "engine/widgets/Sprite.h"

REGISTER_COMPONENT(Toggle);

namespace {
template <typename Visit>
void EachShownIn(int group, Visit visit) {
  TouchTarget::Shown().ForEach([&](TouchTarget& target) {
    Toggle* toggle = ComponentAs<Toggle>(&target);
    if (toggle && toggle->group == group) visit(*toggle);
  });
}
}  // namespace

void Toggle::SetValue(bool value) {
  if (value == value_) return;
  // A hidden toggle may be turned off even in a group that needs one on.
  const bool mustStayOn = group != 0 && !canBeNone && IsActiveAndEnabled();
  if (value || !mustStayOn) Change(value, true);
}

void Toggle::Change(bool value, bool tells) {
  if (value == value_) return;
  // Set before the group is visited, so that ActiveIn and nested calls see the new value. The
  // others get false, which visits no group, so this goes only one level deep.
  value_ = value;
  ShowValue();
  if (value && group != 0) {
    EachShownIn(group, [&](Toggle& other) {
      if (&other != this) other.Change(false, tells);
    });
  }
  // Before the start its value is only what it begins with.
  if (tells && hasStarted_) Tell();
}

Toggle* Toggle::ActiveIn(int group) {
  Toggle* active = nullptr;
  EachShownIn(group, [&](Toggle& toggle) {
    if (toggle.value_ && !active) active = &toggle;
  });
  return active;
}

// A sprite of its own shows NAME-on or NAME-off, as far as its atlas has them.
void Toggle::ShowValue() {
  if (onMark) onMark->SetActive(value_);
  if (offMark) offMark->SetActive(!value_);
  Sprite* sprite = GetComponent<Sprite>();
  if (!sprite || !sprite->GetAtlas()) return;
  // "tab-off" becomes "tab-on"; a name without a dash, or one the atlas lacks, leaves the sprite
  // alone.
  std::string name = sprite->SpriteName();
  const size_t ending = name.rfind('-');
  if (ending == std::string::npos) return;
  name.replace(ending, std::string::npos, value_ ? "-on" : "-off");
  if (sprite->GetAtlas()->Find(name)) sprite->SetSpriteName(name);
}

void Toggle::Tell() {
  // A listener may change another toggle, so the outer one is put back afterwards.
  const Ref<Toggle> before = std::exchange(current_, this);
  onChange.Invoke(GetObject(), value_);
  current_ = before;
}

void Toggle::created() { ShowValue(); }

void Toggle::enabled() {
  if (toggleID.empty()) return;
  std::erase_if(eventToggles_, [](const Ref<Toggle>& toggle) { return !toggle; });
  eventToggles_.push_back(this);
}

void Toggle::disabled() { std::erase(eventToggles_, Ref<Toggle>(this)); }

void Toggle::started() {
  hasStarted_ = true;
  if (value_) Tell();
}

void Toggle::OnClick() {
  if (!isInteractable || !PressGate::Allows(GetObject(), toggleID)) return;
  PlayClick(clickSFX);
  SetValue(!value_);
}
