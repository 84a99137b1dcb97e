/*
 * Turns touches into events and shows the button's state by picture, shader, colour and height.
 * Two conditions, interactable and ready, together decide whether it looks lit, but only the first
 * one blocks its events. ShowState brings the looks in line after a change. Sinking and fading
 * each keep a list of what they altered, so that it can be undone without overwriting what other
 * code has changed since.
 */
#include "engine/widgets/Button.h"

#include <algorithm>

#include "engine/widgets/ClickSound.h"
#include "engine/widgets/ColorTweens.h"
#include "engine/widgets/EventSystem.h"
#include "engine/widgets/PressGate.h"
#include "engine/widgets/Sprite.h"

REGISTER_COMPONENT(Button);

namespace {
constexpr float kSink = 6;
constexpr std::string_view kEndings[] = {"-pressed", "-disabled"};

// Gives the base name that an ending is put on: "play-pressed" becomes "play". Without this,
// endings would pile up as in "play-pressed-disabled".
std::string_view WithoutEnding(std::string_view name) {
  for (std::string_view ending : kEndings)
    if (name.ends_with(ending)) return name.substr(0, name.size() - ending.size());
  return name;
}
}  // namespace

void Button::created() {
  RegisterID();
  // A copy of a disabled button brings the list of faded widgets along, so ShowState first
  // restores their colours and does not fade them twice.
  if (!IsLit()) ShowState();
}

// A button that is switched off while it is held down would otherwise stay sunk.
void Button::disabled() { Sink(false); }

void Button::SetInteractable(bool interactable) {
  if (interactable_ == interactable) return;
  interactable_ = interactable;
  ShowState();
}

void Button::SetReady(bool ready) {
  if (isReady_ == ready) return;
  isReady_ = ready;
  ShowState();
}

void Button::ShowState() {
  // Sinking and fading are undone first, so that the fade starts from the true colours. Fading
  // twice would turn an alpha of 1 into 0.45 and then into about 0.2.
  Sink(false);
  RestoreColors();
  // Where the atlas has no disabled picture, the current one stays and the greyscale shader shows
  // the state instead.
  const bool hasPicture = ShowPicture(IsLit() ? "" : "-disabled");
  if (Widget* own = GetComponent<Widget>())
    own->SetShader(IsLit() || hasPicture ? Shader() : Shader("greyscale"));
  if (IsLit()) return;
  for (Object* child : GetObject().Children()) Fade(*child);
}

bool Button::ShowPicture(std::string_view ending) {
  Sprite* sprite = GetComponent<Sprite>();
  if (!sprite || !sprite->GetAtlas()) return false;
  const std::string name = std::string(WithoutEnding(sprite->SpriteName())) + std::string(ending);
  if (!sprite->GetAtlas()->Find(name)) return false;
  sprite->SetSpriteName(name);
  return true;
}

void Button::Sink(bool down) {
  // Drags call this again and again; without the check each call would move the button further
  // down.
  if (isSunk_ == down) return;
  isSunk_ = down;
  if (!down) {
    ShowPicture("");
    // An object at 100 went down to 94 and was noted with 94. It goes back to 100 only if it still
    // stands at exactly 94.
    for (const auto& [object, height] : std::exchange(sunk_, {})) {
      // Unless someone gave it another place meanwhile.
      if (object && object->Position().y == height)
        object->SetPosition(object->Position() + Vec3{0, kSink});
    }
    return;
  }
  auto sink = [this](Object& object) {
    object.SetPosition(object.Position() - Vec3{0, kSink});
    // Notes the height after the move, since that is what the way back compares with.
    sunk_.emplace_back(object, object.Position().y);
  };
  // The pressed picture is drawn lower already; without one the whole button moves.
  if (!ShowPicture("-pressed")) return sink(GetObject());
  for (Object* child : GetObject().Children()) sink(*child);
}

// A widget fades what stands on it too.
void Button::Fade(Object& object) {
  // The lock hint is there to be seen while the button is disabled, so it and what lies below it
  // keep their colours.
  if (lockerHint == &object) return;
  if (Widget* widget = object.Get<Widget>()) {
    faded_.push_back({widget, widget->Color()});
    return widget->SetColor(widget->Color() * disabledColor);
  }
  for (Object* child : object.Children()) Fade(*child);
}

void Button::RestoreColors() {
  for (const auto& [widget, before] : std::exchange(faded_, {})) {
    // Unless someone gave it another colour meanwhile.
    if (widget && widget->Color() == before * disabledColor) widget->SetColor(before);
  }
}

void Button::OnPress(bool isDown) {
  if (!interactable_) return Sink(false);
  // A button that is not ready stays up, but its press and release events still fire.
  Sink(isDown && isReady_);
  (isDown ? onPress : onRelease).Invoke(GetObject(), isDown);
}

void Button::OnClick() {
  // The gate is asked only after the button's own state, so a disabled button does not reach it.
  if (!interactable_ || !PressGate::Allows(GetObject(), buttonID)) return;
  if (playAudioSFX) PlayClick(clickSFX);
  onClick.Invoke(GetObject());
}

bool Button::OnLongPress() {
  if (!interactable_ || onLongPress.IsEmpty()) return false;
  if (PressGate::Allows(GetObject(), buttonID)) onLongPress.Invoke(GetObject());
  // Also true when the gate refuses: the long press counts as taken, and no click is to follow
  // from it.
  return true;
}

void Button::OnDrag(Vec2) {
  // Follows the finger: the button comes up while letting go would not click, and sinks again when
  // it would.
  if (interactable_) Sink(isReady_ && EventSystem::WouldClick());
}

void Button::RegisterID() {
  if (buttonID.empty()) return;
  // Destroyed buttons are cleared out at each entry, which keeps the list from growing. A button
  // that is already in it is not entered twice.
  std::erase_if(eventButtons_, [](const Ref<Button>& button) { return !button; });
  if (std::find(eventButtons_.begin(), eventButtons_.end(), this) == eventButtons_.end())
    eventButtons_.push_back(this);
}

void Button::SetStateCustom(bool active, Object* lock, const std::vector<Ref<Object>>& objects) {
  SetInteractable(active);
  // Locks are shown exactly when the button is not active.
  if (lock) lock->SetActive(!active);
  if (lockerHint) lockerHint->SetActive(!active);
  const Color& color = active ? normalColor : disabledColor;
  auto take = [&](const Ref<Object>& object) {
    // Empty references are passed over, in the given objects as well as in the button's own list.
    if (object) TweenColor::Begin(*object, 0, color);
  };
  std::for_each(objects.begin(), objects.end(), take);
  std::for_each(sameColorWeight.begin(), sameColorWeight.end(), take);
}
