// A switch that is on or off. Of a group of toggles one is on; turning it on turns the others off.
//
// Whoever listens is told of every change, also of one made by code, and once at the start when it
// begins on.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/EventList.h"
#include "engine/packages/AssetField.h"
#include "engine/sound/AudioClip.h"
#include "engine/widgets/TouchTarget.h"

class Toggle : public TouchTarget {
 public:
  EventList onChange;

  bool Value() const { return value_; }
  // The one that is on in a group cannot be turned off, unless none may be on.
  void SetValue(bool value);
  // Without telling anyone.
  void SetValueQuietly(bool value) { Change(value, false); }

  int group = 0;  // none
  bool canBeNone = false;
  bool isInteractable = true;
  // Shown while it is on, and while it is off.
  Ref<Object> onMark, offMark;
  // At each touch.
  std::shared_ptr<AudioClip> clickSFX;

  // The one whose change is being told.
  static Toggle* Current() { return current_.Get(); }
  // The one that is on in that group; null when none is.
  static Toggle* ActiveIn(int group);

  // What tutorials and tests know it by; entered in the list below while it is shown.
  std::string toggleID;
  static const std::vector<Ref<Toggle>>& EventToggles() { return eventToggles_; }

  void created() override;
  void enabled() override;
  void disabled() override;
  void started() override;
  void OnClick() override;
  bool IsControl() const override { return true; }

 private:
  bool value_ = false;
  bool hasStarted_ = false;
  static inline Ref<Toggle> current_;
  static inline std::vector<Ref<Toggle>> eventToggles_;

  void Change(bool value, bool tells);
  void ShowValue();
  void Tell();

  FIELDS(Toggle, TouchTarget, onChange, value_, group, canBeNone, isInteractable, onMark, offMark,
         clickSFX, toggleID)
};
