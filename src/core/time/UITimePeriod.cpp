/*
 * Keeps a window and writes its begin and end into whichever of the two labels are set.
 */
#include "core/time/UITimePeriod.h"

#include "engine/widgets/Label.h"

REGISTER_COMPONENT(UITimePeriod);

void UITimePeriod::Setup(std::optional<TimePeriod> period) {
  time = std::move(period);
  RefreshUI();
}

void UITimePeriod::RefreshUI() {
  if (!time) return SetActive(false);
  if (dateBegin) dateBegin->SetText(time->GetTC_DateBegin(format));
  if (dateEnd) dateEnd->SetText(time->GetTC_DateEnd(format, endEmptyType));
}
