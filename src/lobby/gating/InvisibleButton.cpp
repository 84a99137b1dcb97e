/*
 * Decides from one record whether a button shows, and writes the end of its time window beside it
 * while that window is open.
 */
#include "lobby/gating/InvisibleButton.h"

#include "engine/widgets/Label.h"
#include "masterdata/lobby/InvisibleButtonData.h"

REGISTER_COMPONENT(InvisibleButton);

void InvisibleButton::created() {
  Apply(InvisibleButtonData::GetInstance().GetDataInfo(key).get());
}

void InvisibleButton::Apply(const InvisibleButtonInformation* info) {
  SetTimeHint("");
  if (!info) return SetActive(false);
  const bool hasDates = !info->dateBegin.empty() && !info->dateEnd.empty();
  // A window turns the button's usual state round outside of it.
  const bool isOutside = hasDates && !info->IsInTime(true);
  if (hasDates && !isOutside) SetTimeHint(info->time().GetTC_DateEnd());
  // With invisible false, the button shows inside the window (false == false) and hides outside
  // (false == true). With invisible true it is the reverse. Without both dates isOutside is false,
  // so the flag alone decides.
  SetActive(info->invisible == isOutside);
}

void InvisibleButton::SetTimeHint(const std::string& content) {
  if (restTime) restTime->SetText(content);
}
