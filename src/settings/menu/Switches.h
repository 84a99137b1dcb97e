// The switches of the settings menu and of the title's panel. Each stands on the row that shows it:
//
//   { "include": "options/switch", "SettingSwitch": { "key": "system_skipad" },
//     "Toggle": { "onChange": "SettingSwitch.Switch" } }
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"
#include "engine/values/Color.h"

class SwitchGOButton;
class Widget;

// A flag of ClientConfig that needs no restart. Its row hides where the edition has no use for it.
class SettingSwitch : public Component {
 public:
  void Switch();

  void enabled() override;

 private:
  std::string key;
  // Optional: shows the state besides the toggle.
  Ref<SwitchGOButton> look;

  FIELDS(SettingSwitch, Component, key, look)
  OPERATIONS(SettingSwitch, Switch)
};

// Asks first, for the mode comes into force with a new start at the title.
class PowerSavingSwitch : public Component {
 public:
  void Show(bool isOn);
  void SwitchPowerSavingMode();

 private:
  Routine AskAndRestart(bool isOn);

  // Both are optional.
  Ref<SwitchGOButton> powerSaving_btn;
  Ref<Object> powerSaving_SelectHint;

  FIELDS(PowerSavingSwitch, Component, powerSaving_btn, powerSaving_SelectHint)
  OPERATIONS(PowerSavingSwitch, SwitchPowerSavingMode)
};

// Paints a widget black while the shadow mode is on.
class UIShadowMode : public Component {
 public:
  void created() override;
  void enabled() override;

 private:
  // The one on this object unless set.
  Ref<Widget> target;
  Color originColor;

  FIELDS(UIShadowMode, Component, target)
};
