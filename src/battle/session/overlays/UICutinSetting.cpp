/*
 * Keeps three toggles in step with one number in the client's settings. Opening the panel marks
 * the toggle for the stored number, and switching a toggle on stores its own.
 */
#include "battle/session/overlays/UICutinSetting.h"

#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "engine/widgets/Toggle.h"

REGISTER_COMPONENT(UICutinSetting);

namespace {
constexpr const char* kKey = ClientConfigKey::ForNumber::system_battle_cutin;
}

UICutinSetting::CutinSettingType UICutinSetting::Current() {
  // The enum's values are what is stored, so renumbering them would change the meaning of settings
  // already saved.
  return static_cast<CutinSettingType>(ClientConfig::Get<int>(kKey));
}

void UICutinSetting::enabled() {
  using enum CutinSettingType;
  onceToggle->SetValueQuietly(Current() == Once);
  onToggle->SetValueQuietly(Current() == On);
  offToggle->SetValueQuietly(Current() == Off);
}

void UICutinSetting::OnToggleValueChange() {
  using enum CutinSettingType;
  const Toggle* changed = Toggle::Current();
  // A toggle that goes off stores nothing; the choice is written by the one that goes on.
  if (!changed || !changed->Value()) return;
  const CutinSettingType chosen = changed == onToggle.Get()    ? On
                                  : changed == offToggle.Get() ? Off
                                                               : Once;
  ClientConfig::Set(kKey, static_cast<int>(chosen));
}
