// Does something when it is tapped. Its sprite shows the pictures NAME, NAME-pressed and
// NAME-disabled, as far as its atlas has them. What stands on a button sinks with it.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/objects/EventList.h"
#include "engine/packages/AssetField.h"
#include "engine/sound/AudioClip.h"
#include "engine/widgets/TouchTarget.h"

class Widget;

class Button : public TouchTarget {
 public:
  EventList onClick;
  // The finger comes down and goes up again, wherever that is.
  EventList onPress, onRelease;
  // Held for half a second. With anything in here no click follows it.
  EventList onLongPress;

  // One that cannot be used still takes its touches, so that nothing behind it gets them.
  bool IsInteractable() const { return interactable_; }
  void SetInteractable(bool interactable);
  // One that is not ready looks like one that cannot be used, but is still clicked: to tell what is
  // missing.
  bool IsReady() const { return isReady_; }
  void SetReady(bool ready);

  // Heard at each click.
  std::shared_ptr<AudioClip> clickSFX;
  bool playAudioSFX = true;

  // What tutorials and tests know the button by.
  std::string buttonID;
  // Enters the button in the list below; without an id nothing happens. To be called when code has
  // set the id.
  void RegisterID();
  static const std::vector<Ref<Button>>& EventButtons() { return eventButtons_; }

  // The disabled one is laid over what stands on the button.
  Color normalColor, disabledColor{1, 1, 1, 0.45f};
  // The button's own lock, shown while it is disabled.
  Ref<Object> lockerHint;
  std::vector<Ref<Object>> sameColorWeight;
  // Switches the button together with a lock and with objects that take its colour.
  void SetStateCustom(bool active, Object* lock = nullptr,
                      const std::vector<Ref<Object>>& objects = {});

  void created() override;
  void disabled() override;
  void OnPress(bool isDown) override;
  void OnClick() override;
  bool OnLongPress() override;
  void OnDrag(Vec2 movement) override;
  bool IsControl() const override { return true; }

 private:
  struct Faded {
    Ref<Widget> widget;
    Color before;
    FIELDS(Faded, void, widget, before)
  };

  bool interactable_ = true;
  bool isReady_ = true;
  bool isSunk_ = false;
  // What it took down with it, and to which height.
  std::vector<std::pair<Ref<Object>, float>> sunk_;
  std::vector<Faded> faded_;  // a copy of a disabled button must find its way back too
  static inline std::vector<Ref<Button>> eventButtons_;

  // Shows the sprite's picture with that ending; false when its atlas has none.
  bool ShowPicture(std::string_view ending);
  bool IsLit() const { return interactable_ && isReady_; }
  void ShowState();
  void Sink(bool down);
  void Fade(Object& object);
  void RestoreColors();

  FIELDS(Button, TouchTarget, onClick, onPress, onRelease, onLongPress, interactable_, isReady_,
         clickSFX, playAudioSFX, buttonID, normalColor, disabledColor, lockerHint, sameColorWeight,
         faded_)
};
