/*
 * Ties a toggle to a stored setting that holds the opposite of the toggle's value. enabled()
 * brings toggle, hints and colour in line with the setting; NotificationChange writes it, and
 * ApplyResult reads it back to show the outcome.
 */
#include "lobby/widgets/NotificationToggle.h"

#include "core/settings/ClientConfig.h"
#include "engine/widgets/ColorTweens.h"
#include "engine/widgets/Toggle.h"

REGISTER_COMPONENT(NotificationToggle);

void NotificationToggle::created() {
  if (!toggle) toggle = GetComponent<Toggle>();
  if (prefix.empty()) prefix = "NotificationsManager_";
}

void NotificationToggle::enabled() {
  if (group.empty()) return;
  isInit = false;
  const bool isOff = IsOff();
  // Set quietly, so that showing the stored state is not taken for a move by the player.
  if (toggle) toggle->SetValueQuietly(!isOff);
  ShowHints(isOff);
  if (!tweenColor) return;
  tweenColor->from = colorOFF;
  tweenColor->to = colorON;
  tweenColor->SetValue(isOff ? colorOFF : colorON);
}

bool NotificationToggle::IsOff() const { return ClientConfig::Get<bool>(prefix + group); }

void NotificationToggle::ShowHints(bool isOff) {
  if (onHint) onHint->SetActive(!isOff);
  if (offHint) offHint->SetActive(isOff);
}

void NotificationToggle::NotificationChange() {
  if (!group.empty()) ClientConfig::Set(prefix + group, !toggle->Value());
  ApplyResult();
}

void NotificationToggle::ApplyResult() {
  const bool isOff = IsOff();
  ShowHints(isOff);
  // The first result after enabled() sets its colour at once; later ones play the change.
  if (tweenColor && isInit) {
    tweenColor->Play(!isOff);
  } else if (tweenColor) {
    tweenColor->SetValue(isOff ? colorOFF : colorON);
  }
  isInit = true;
}
