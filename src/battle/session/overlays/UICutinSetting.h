// Lets the player say how often the cut-in of an ultimate skill is shown.
#pragma once

#include "engine/objects/ComponentType.h"

class Toggle;

class UICutinSetting : public Component {
 public:
  // The first: once for each since the game was started.
  enum class CutinSettingType { Once = 0, On = 1, Off = 2 };
  static CutinSettingType Current();

  // Called by each of the toggles.
  void OnToggleValueChange();

  void enabled() override;

 private:
  Ref<Toggle> onceToggle, onToggle, offToggle;

  FIELDS(UICutinSetting, Component, onceToggle, onToggle, offToggle)
  OPERATIONS(UICutinSetting, OnToggleValueChange)
};
