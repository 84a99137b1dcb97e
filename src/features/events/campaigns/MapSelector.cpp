/*
 * Lists the quests of an area and passes the chosen one to the handler given in Setup. With a
 * preparation page of its own, a choice first fills that page, and TriggerSelectedQuest hands it
 * on later; without one, choosing hands it on at once.
 */
#include "features/events/campaigns/MapSelector.h"

#include <utility>

#include "features/quests/preparation/QuestPrepareUIForNormal.h"
#include "ui/framework/lists/BaseScrollView.h"

REGISTER_COMPONENT(MapSelector);

void MapSelector::Setup(int areaID, Handler handler) {
  // The quest chosen last is passed along again, since SelectQuest stores it in specifyQuest.
  PresetSelect(areaID, specifyQuest);
  selectQuestCB = std::move(handler);
  SetActive(true);
}

// The music and the lobby are its owner's business.
void MapSelector::Close() {
  SetActive(false);
  // Runs from a copy, so the callback may replace closeCB. The member stays set for the next
  // closing.
  if (const auto closed = closeCB) closed();
}

Routine MapSelector::ProcessSelectorUI() {
  RefreshAreaUI(BattleAreaData::GetInstance().GetDataInfo(specifyArea).get());
  co_await SetupQuestList();
}

Routine MapSelector::SetupQuestList() {
  co_await QuestSelector::SetupQuestList();
  if (!ForceSelectQuestAtSetupQuestList) co_return;
  // The rows exist only after the base's part, and an older choice must not outlive them. Of
  // quests 3, 5 and 4 the list starts on 5; an empty list leaves nothing chosen.
  selectedQuest = nullptr;
  QuestSelectorQuest::Quest latest;
  for (const QuestSelectorQuest* row : questScrollView->Rows<QuestSelectorQuest>()) {
    if (!latest || row->GetMapInfo()->questID >= latest->questID) latest = row->GetMapInfo();
  }
  if (latest) SelectQuest(latest->areaID, latest->questID);
}

void MapSelector::SelectQuest(int areaID, int questID) {
  specifyQuest = questID;
  for (QuestSelectorQuest* row : questScrollView->Rows<QuestSelectorQuest>()) {
    const auto& quest = row->GetMapInfo();
    const bool isChosen = quest->areaID == areaID && quest->questID == questID;
    row->SetSelected(isChosen);
    if (!isChosen || !questPrepareUI) continue;
    selectedQuest = quest;
    row->CenterOnThis();
  }
  if (!questPrepareUI) return HandOn(areaID, questID);
  if (selectedQuest) questPrepareUI->Setup(selectedQuest, PlanFor(*selectedQuest), {});
}

void MapSelector::TriggerSelectedQuest() {
  if (selectedQuest) HandOn(selectedQuest->areaID, selectedQuest->questID);
}

void MapSelector::HandOn(int areaID, int questID) {
  // Lets the handler fall back on the base's way of selecting. Without a handler nothing happens.
  const Selection usual = [this](int area, int quest) { QuestSelector::SelectQuest(area, quest); };
  if (selectQuestCB) selectQuestCB(areaID, questID, usual);
}
