/*
 * Looks up the first locked feature in every frame and shows it. The hint is written each time,
 * while name, description and icon change only with the feature. The two popup operations use what
 * the last frame left in nextHint and currentNextInfo.
 */
#include "lobby/gating/NextSystemManager.h"

#include "core/texts/Caption.h"
#include "core/texts/ReplaceAll.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "lobby/HelpPages.h"
#include "ui/framework/screens/UIPopUpNoReply.h"

REGISTER_COMPONENT(NextSystemManager);

void NextSystemManager::frame() {
  ProcessingData();
  RefreshUI();
}

void NextSystemManager::ProcessingData() {
  currentNextInfo = NextData::GetInstance().GetFirstLockedData(nextHint, true);
  // For a label of one line, "a\nb" becomes "a b".
  if (nextHintIsSingleLine) nextHint = ReplaceAll(nextHint, "\n", " ");
}

void NextSystemManager::RefreshUI() {
  if (!currentNextInfo) {
    // Forgetting the ID makes the next feature found fill in its name, description and icon again.
    currentNextID = -1;
    nextHint.clear();
    return SetActive(false);
  }
  const std::string hint =
      Caption::Get("2_Next_unlock_hint_format", {currentNextInfo->GetName(), nextHint});
  SetText(unlockHint_next, hint.empty() ? nextHint : hint);
  // The hint is written before this return because its text can change while the feature stays the
  // same.
  if (currentNextID == currentNextInfo->id) return;
  currentNextID = currentNextInfo->id;
  SetText(name_next, currentNextInfo->GetName());
  SetText(info_next, currentNextInfo->GetInfo());
  if (icon_next) currentNextInfo->GetSprite(icon_next.Get());
}

void NextSystemManager::TriggerUnlockHintPopup() {
  if (!nextHint.empty()) UIPopUpNoReply::Quick(nextHint);
}

void NextSystemManager::TriggerHelperPopup() {
  if (!currentNextInfo || currentNextInfo->helperKey.empty() || !helperPage) return;
  helperPage->Open(currentNextInfo->helperKey);
}
