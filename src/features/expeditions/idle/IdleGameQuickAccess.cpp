/*
 * Shows a small view of the round and passes clicks on to the idle window, the quick panel and the
 * collection. UpdateExpdStatus runs when the component is enabled and in each frame, so it follows
 * the account's records and the clock without events. All actions rely on `currentExpeditionID`,
 * which it keeps up to date.
 */
#include "features/expeditions/idle/IdleGameQuickAccess.h"

#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/expeditions/ExpeditionClock.h"
#include "features/expeditions/collection/ExpeditionCollectionPanel.h"
#include "features/expeditions/idle/IdleGame.h"
#include "features/expeditions/idle/QuickIdleGamePanel.h"
#include "lobby/buttons/OpenLobbyUIButton.h"
#include "masterdata/quests/ExpeditionAreaData.h"
#include "masterdata/quests/ExpeditionData.h"
#include "model/features/Expedition.h"

REGISTER_COMPONENT(IdleGameQuickAccess);

void IdleGameQuickAccess::AutoSetup() {
  // When no round is running, the last known ID stays, and its record may still be found below.
  if (const auto record = FindRunningExpedition(main_Group)) currentExpeditionID = record->id;
}

void IdleGameQuickAccess::UpdateExpdStatus() {
  AutoSetup();
  const auto record = FindExpedition(currentExpeditionID);
  // Without a record there is no start time to count from, so the view hides itself.
  if (!record) return Close();
  const auto info = ExpeditionData::GetInstance().Find(record->id);
  const bool isOpen = info && info->CanOpenExpedition();
  startBtn->SetInteractable(isOpen);
  statusLabel->SetText(
      Caption::Get(isOpen ? "2_lobby_idleGame_isCurrent" : "2_lobby_idleGame_cannotExpedition"));
  const auto clock = ExpeditionClock::OfIdle(record->id);
  const int seconds = clock.Elapsed(record->startDateTime());
  cumulativeTime->SetText(ExpeditionClock::Text(seconds));
  SetShown(idleGameReachHint, seconds >= clock.cap);
}

void IdleGameQuickAccess::StartExpedition() {
  IdleGame* idle = IdleGame::OfLobby();
  // The ID is -1 until a round has been found, and IdleGame may be absent.
  if (idle && currentExpeditionID > 0) idle->SelectCallback(currentExpeditionID);
}

void IdleGameQuickAccess::GoQuickIdleGame() {
  if (currentExpeditionID > 0) QuickIdleGamePanel::Open({}, main_Group, currentExpeditionID);
}

void IdleGameQuickAccess::GoCollection(int questAreaID, std::function<void(int)> closed) {
  if (currentExpeditionID < 1) return;
  auto* panel = ExpeditionCollectionPanel::Open(collectionLobbyUIBtn.Get());
  if (!panel) return;
  // The collection reports an expedition, while the caller wants an area. For an unknown
  // expedition `closed` is not called.
  panel->AddCloseCallback([closed](int expeditionID) {
    const auto shown = ExpeditionData::GetInstance().Find(expeditionID);
    if (closed && shown) closed(shown->areaID);
  });
  const auto area = ExpeditionAreaData::GetInstance().GetDataInfoByQuestArea(questAreaID);
  // A quest area without an expedition area is looked up as -1.
  const auto rounds =
      ExpeditionData::GetInstance().GetDataInfosByAreaGroup(area ? area->id : -1, main_Group);
  // Opens on the area's first round, or on the current one if the area has none in this group.
  panel->SetExpedition(rounds.empty() ? currentExpeditionID : rounds.front()->id, main_Group);
}
