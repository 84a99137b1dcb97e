// The pause menu of a lane battle. It stops the time, says what the quest asks for, lists either
// side as it stands, and offers the retreat.
#pragma once

#include <string>
#include <vector>

#include "battle/session/ObservableBattleState.h"
#include "engine/objects/ComponentType.h"

class BattleSpeedUp;
class BattleUnitAbilityInfoPanel;
class Button;
class Label;
class UIPopUp_;

namespace RBattleSystem::Client {
class BattleController;
class WidgetBattleUnitController;
}  // namespace RBattleSystem::Client

class BattlePauseMenuPanel : public Component {
 public:
  void Open();
  void Close();
  void ShowAlly();
  // Lists the opponents of the present wave.
  void ShowEnemy();
  void ClickRetreat();
  void OpenAbilityPanel(int unitIndex);

  void created() override;

 private:
  using ShownUnit = RBattleSystem::Client::ShownUnit;
  using Row = RBattleSystem::Client::WidgetBattleUnitController;

  void Setup();
  void ShowUnits(const std::vector<ShownUnit>& units, bool areAllies);
  void SetupUnit(Row& row, const ShownUnit& unit);
  void Retreat();

  Ref<Label> areaNameLabel, stageNameLabel, stageSubNameLabel, winConditionLabel;
  // Units beyond these rows are not shown.
  std::vector<Ref<Row>> unitList;
  Ref<BattleSpeedUp> battleSpeedUp;
  // Found above it unless set.
  Ref<RBattleSystem::Client::BattleController> battleController;
  // The scene's own unless set.
  Ref<UIPopUp_> msgPopUp;
  // Each marks its tab as the chosen one.
  Ref<Object> allyMark, enemyMark;
  Ref<Button> retreatButton;
  Ref<BattleUnitAbilityInfoPanel> abilityInfoPanel;

  // The guild master leads the first.
  std::vector<ShownUnit> allyUnitDataList, enemyUnitDataList;

  FIELDS(BattlePauseMenuPanel, Component, areaNameLabel, stageNameLabel, stageSubNameLabel,
         winConditionLabel, unitList, battleSpeedUp, battleController, msgPopUp, allyMark,
         enemyMark, retreatButton, abilityInfoPanel)
  OPERATIONS(BattlePauseMenuPanel, Open, Close, ShowAlly, ShowEnemy, ClickRetreat, OpenAbilityPanel)
};
