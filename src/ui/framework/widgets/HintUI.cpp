/*
 * Turns counts into a badge. The derived classes work out `count` from the account and then call
 * the base, which does the showing; fixedStep repeats this, so a changed counter needs no notice.
 */
#include "ui/framework/widgets/HintUI.h"

#include <algorithm>

#include "core/texts/Caption.h"
#include "engine/widgets/Label.h"
#include "model/ClientData.h"

REGISTER_COMPONENT(HintUI);
REGISTER_COMPONENT(HintUISetByKey);
REGISTER_COMPONENT(HintUISetByKeyList);

void HintUI::RefreshUI() {
  const bool isLocked = relevantLocker && relevantLocker->IsActive();
  const bool isShown = count > 0 && !isLocked;
  if (ui) ui->SetActive(isShown);
  if (!countLabel || isLocked) return;
  // Already as wanted: shown with a text, or hidden without one. This spares setting the text at
  // every step.
  if (countLabel->GetObject().IsActiveSelf() == isShown && countLabel->Text().empty() != isShown) {
    return;
  }
  countLabel->SetText(isShown ? Caption::Get("2_lobby_hint_Over_Limit") : "");
  countLabel->SetActive(isShown);
}

void HintUISetByKey::RefreshUI() {
  const ClientData& account = ClientData::instance();
  count = key.empty() ? 0 : account.myHints.Get(key);
  // A set flag adds one: a counter of 2 makes 3.
  if (!flag.empty() && std::count(account.flags.begin(), account.flags.end(), flag)) ++count;
  HintUI::RefreshUI();
}

void HintUISetByKeyList::RefreshUI() {
  const ClientData& account = ClientData::instance();
  count = 0;
  for (const std::string& flag : flagList) count += account.HasFlag(flag);
  // Two set flags with counters 1 and 5 give 5, not a sum.
  for (const std::string& key : keyList) count = std::max(count, account.myHints.Get(key));
  HintUI::RefreshUI();
}
