// Switches one group of the device's reminders (NotificationData.h) on and off.
#pragma once

#include <string>

#include "engine/objects/ComponentType.h"
#include "engine/values/VectorFields.h"

class Toggle;
class TweenColor;

class NotificationToggle : public Component {
 public:
  // The player has moved the switch.
  void NotificationChange();
  void ApplyResult();

  std::string group;
  // In front of the group it names the setting, which is true while the reminders are off.
  std::string prefix;
  Ref<Toggle> toggle;
  Ref<Object> onHint, offHint;
  Ref<TweenColor> tweenColor;
  Color colorOFF, colorON;

  void created() override;
  void enabled() override;

 private:
  bool IsOff() const;
  void ShowHints(bool isOff);

  bool isInit = false;

  FIELDS(NotificationToggle, Component, group, prefix, toggle, onHint, offHint, tweenColor,
         colorOFF, colorON)
  OPERATIONS(NotificationToggle, NotificationChange)
};
