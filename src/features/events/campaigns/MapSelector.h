// The quests of one area, as a layer of another screen. Its owner is told which one the player has
// chosen, and decides what becomes of it.
#pragma once

#include <functional>

#include "features/quests/selection/QuestSelector.h"

class QuestPrepareUIForNormal;

class MapSelector : public QuestSelector {
 public:
  using Selection = std::function<void(int areaID, int questID)>;
  // `usual` does what the quest screen would.
  using Handler = std::function<void(int areaID, int questID, const Selection& usual)>;

  // Shows it.
  void Setup(int areaID, Handler handler);
  // Hands on the quest that `questPrepareUI` shows.
  void TriggerSelectedQuest();
  using QuestSelector::RefillQuests;

  void Close() override;
  void enabled() override { ExitBattleCB(); }

 private:
  Routine ProcessSelectorUI() override;
  Routine SetupQuestList() override;
  void SelectQuest(int areaID, int questID) override;
  void HandOn(int areaID, int questID);

  // With one, a chosen quest is first shown there, beside the list.
  Ref<QuestPrepareUIForNormal> questPrepareUI;
  // Chooses the latest quest whenever the list has been filled.
  bool ForceSelectQuestAtSetupQuestList = false;

  Handler selectQuestCB;
  QuestSelectorQuest::Quest selectedQuest;

  FIELDS(MapSelector, QuestSelector, questPrepareUI, ForceSelectQuestAtSetupQuestList)
  OPERATIONS(MapSelector, TriggerSelectedQuest)
};
