/*
 * Keeps widgets in step with flags of ClientConfig. SettingSwitch reads its flag when enabled,
 * writes it when toggled, and hides its row if kSwitches does not offer the key. PowerSavingSwitch
 * is given its state through Show, and stores a change after the player has agreed to a restart.
 * UIShadowMode just reads its flag on being enabled, so a widget already on screen keeps its
 * colour until it is enabled again.
 */
#include "settings/menu/Switches.h"

#include <algorithm>
#include <string_view>

#include "core/settings/ClientConfig.h"
#include "core/settings/ProjectConfig.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Toggle.h"
#include "settings/menu/UISystem.h"
#include "ui/framework/screens/Dialogs.h"

REGISTER_COMPONENT(SettingSwitch);
REGISTER_COMPONENT(PowerSavingSwitch);
REGISTER_COMPONENT(UIShadowMode);

namespace {
using Key = ClientConfigKey::ForBool;

bool Always() { return true; }

// Decides which rows may be seen. A key without an entry counts as not offered, so a new
// SettingSwitch needs a line here or its row hides itself.
constexpr struct {
  std::string_view key;
  bool (*isOffered)();
} kSwitches[] = {
    {Key::system_shadowMode,
     [] { return ProjectConfig::isAdult != ProjectConfig::EVENT_TYPE::NORMAL; }},
    {Key::system_mosaicMode,
     [] { return ProjectConfig::SKIN_TYPE == ProjectConfig::SKIN_TYPE_::ADULT; }},
    {Key::system_NPCMaleEventShadowMode, Always},
    {Key::system_NPCFemaleEventShadowMode, Always},
    {Key::system_skipad, Always},
    {Key::system_playEventWhenMainStory, Always},
    {Key::system_MainCharGhostMode, Always},
    {Key::system_CrossSectionMode, Always},
};

bool IsOffered(std::string_view key) {
  return std::ranges::any_of(kSwitches,
                             [key](const auto& row) { return row.key == key && row.isOffered(); });
}
}  // namespace

void SettingSwitch::enabled() {
  const bool isOn = ClientConfig::Get<bool>(key);
  GetComponent<Toggle>()->SetValueQuietly(isOn);
  UISystem::RefreshMODEUI(look.Get(), isOn);
  if (!IsOffered(key)) SetActive(false);
}

void SettingSwitch::Switch() {
  const bool isOn = GetComponent<Toggle>()->Value();
  // A report of the value already stored ends here, without flipping the look or writing again.
  if (isOn == ClientConfig::Get<bool>(key)) return;
  UISystem::RefreshMODEUI(look.Get(), isOn);
  ClientConfig::Set(key, isOn);
}

// ---- Power saving

void PowerSavingSwitch::Show(bool isOn) {
  // Changes the display alone; the stored flag stays as it is.
  GetComponent<Toggle>()->SetValueQuietly(isOn);
  UISystem::RefreshMODEUI(powerSaving_btn.Get(), isOn);
  SetShown(powerSaving_SelectHint, isOn);
}

void PowerSavingSwitch::SwitchPowerSavingMode() {
  const bool isOn = GetComponent<Toggle>()->Value();
  // Also ends the matter when a refused change has put the toggle back to the stored value.
  if (isOn == ClientConfig::Get<bool>(Key::system_powerSavingMode)) return;
  StartRoutine(AskAndRestart(isOn));
}

Routine PowerSavingSwitch::AskAndRestart(bool isOn) {
  const std::string question =
      isOn ? Caption::Get("2_lobby_system_restartWhenSwitchPowerSavingMode_on")
           : Caption::Get("2_lobby_system_restartWhenSwitchPowerSavingMode_off");
  // The question is asked only when isOn differs from the stored flag, so !isOn is the stored
  // state. If the mode was off and the player declines to turn it on, this shows off again.
  if (!co_await Confirm(Caption::Get("uipop_system"), question)) co_return Show(!isOn);
  // Stored before the scene changes, since the quality level and the cached setting are both taken
  // from this flag.
  ClientConfig::Set(Key::system_powerSavingMode, isOn);
  UISystem::RestartAtTitle();
}

// ---- The shadow mode

void UIShadowMode::created() {
  if (!target) target = GetComponent<Widget>();
  // Taken once at creation, before enabled can paint the widget. Read later, it might already be
  // black and the real colour would be lost.
  if (target) originColor = target->Color();
}

void UIShadowMode::enabled() {
  if (!target) return;
  target->SetColor(ClientConfig::Get<bool>(Key::system_shadowMode) ? Color{0, 0, 0, 1}
                                                                   : originColor);
}
