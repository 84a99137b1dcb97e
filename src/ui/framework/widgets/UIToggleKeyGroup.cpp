/*
 * Gives the listed toggles one common group number at the start, and switches itself off if that
 * number is zero or the keys don't match.
 */
#include "ui/framework/widgets/UIToggleKeyGroup.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/widgets/Toggle.h"
#include "ui/framework/widgets/ToggleType.h"

REGISTER_COMPONENT(UIToggleKeyGroup);
REGISTER_COMPONENT(ToggleType);

void UIToggleKeyGroup::started() {
  if (group == 0) {
    LogWarning("Group cannot be zero.");
    return SetEnabled(false);
  }
  size_t count = 0;
  for (const Ref<Toggle>& toggle : list) {
    if (!toggle) continue;
    toggle->group = group;
    ++count;
  }
  // Missing toggles are not counted, so three keys with one of three toggles missing do not match.
  if (count == key.size()) return;
  LogWarning("Key and list size not match");
  SetEnabled(false);
}
