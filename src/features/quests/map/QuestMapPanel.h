// The story as a chart: a menu of the open areas, and in the chosen one the quest that comes next
// and the stories that were told. A strip ties it to the lobby's idle game, where there is one.
#pragma once

#include <functional>
#include <vector>

#include "features/quests/map/QuestNodes.h"
#include "lobby/QuestMapScreen.h"
#include "masterdata/quests/BattleAreaData.h"
#include "ui/framework/screens/UIViewFlow.h"

class QuestSelectorArea;
class UIDropdown;

// What the chart asks of the idle game's widget.
class IdleCollectionAccess {
 public:
  virtual ~IdleCollectionAccess() = default;
  virtual void GoCollection(int questAreaID, std::function<void(int idleAreaID)> closed) = 0;
};

class QuestMapPanel : public UIViewFlow, public QuestMapScreen {
 public:
  // Used once. -1 leaves the choice open.
  void PresetData(int areaID, int questID) override;
  void RefreshUI(int areaID, int questID) override;
  void ClearPreset() { PresetData(-1, -1); }

  void SetupArea();
  void SelectArea(int areaID);
  void UpdateUI();

  void OpenIdleGameMap();
  void GoCollection();
  void GoNextStage();

  void enabled() override;
  void disabled() override;

 private:
  std::vector<int> AvailableAreas() const;
  // -1 while nobody knows.
  int StartingArea() const;
  Routine CenterOn(int questID);
  void NodeClickCB(const NodeMap::NodeData& data);
  void AfterStory();

  Ref<NodeMap::QuestMapController> mapController;
  BattleAreaData::Category battleAreaCategory = BattleAreaData::Category::MAIN;
  // ---- Any of these may be missing.
  Ref<UIDropdown> menuDropdown;
  Ref<QuestSelectorArea> areaInfoController;
  // Holds the rest, and is hidden in a lobby without the idle game.
  Ref<Object> statusStrip;
  Ref<Button> goNextStage;
  Ref<Object> cantGoNextStageHint;
  Ref<Label> latestAreaName, latestQuestName;
  // Carries an IdleCollectionAccess.
  Ref<Object> idleGameQuickAccess;

  int selectAreaID = -1;
  int specifyArea = -1, specifyQuest = -1;
  // The area that is shown stays when the menu is built anew.
  bool isFirstTime = false;

  FIELDS(QuestMapPanel, UIViewFlow, menuDropdown, mapController, battleAreaCategory,
         areaInfoController, statusStrip, goNextStage, cantGoNextStageHint, latestAreaName,
         latestQuestName, idleGameQuickAccess)
  OPERATIONS(QuestMapPanel, OpenIdleGameMap, GoCollection, GoNextStage)
};
