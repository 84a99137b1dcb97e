// The evening exercises: stats that all of the player's cards gain, raised step by step within a
// layer. The next layer opens when every stat has reached the top of this one. Raises are planned
// first (LevelPlan.h) and paid for with one request.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/values/Color.h"
#include "engine/values/VectorFields.h"
#include "features/expeditions/LevelPlan.h"
#include "ui/framework/screens/UIViewFlow.h"

class Button;
class DataSource;
class DemonstrationBattle;
class Label;
class UITemplateCard;
class WidgetSpiritGatherEffect;

// Shows one row of the plan.
class TeamTrainingUpgradeObject : public Component {
 public:
  // What that level adds, as the player reads it.
  static std::string ValueText(AbilityType type, int level);

  void Show(const LevelPlan& plan, size_t index, int currentLayer, int consumeItemID);
  void ClickUpgrade();

  AbilityType abilityType = AbilityType::HP;
  // Its $value is the row's object.
  EventList upgradeCallback;

 private:
  struct NormalColors {
    Color level, need, own;
  };

  Ref<Label> levelLabel, abilityValueLabel, beforeLabel, afterLabel;
  // The next step's cost, the cost of all that are planned, and the stock.
  Ref<Label> consumeNeedLabel, totalNeedLabel, consumeOwnLabel;
  Ref<Object> lvMaxLayoutObject, normalLayoutObject;
  Ref<Button> upgradeButton;
  Color levelLabelModifiedColor{0, 1, 0, 1}, consumeNeedLabelFaultColor{1, 0, 0, 1};
  std::optional<NormalColors> normal_;

  FIELDS(TeamTrainingUpgradeObject, Component, abilityType, upgradeCallback, levelLabel,
         abilityValueLabel, beforeLabel, afterLabel, consumeNeedLabel, totalNeedLabel,
         consumeOwnLabel, lvMaxLayoutObject, normalLayoutObject, upgradeButton,
         levelLabelModifiedColor, consumeNeedLabelFaultColor)
  OPERATIONS(TeamTrainingUpgradeObject, ClickUpgrade)
};

class TeamTrainingPanel : public UIViewFlow {
 public:
  void UpgradeObjectUpgradeCallback(Ref<Object> row);
  void Auto();
  void UpgradeReset();
  Routine Confirm();
  // Where more of the training's item can be had.
  void FindItem();

  void created() override;
  void enabled() override;
  void AccountFetched() override { Refresh(); }
  // The player may have come by more of the item elsewhere.
  void OnFocus() override { ShowPlan(); }

 private:
  void Refresh();
  void ShowPlan();
  void PlayGatherEffect();

  std::vector<Ref<TeamTrainingUpgradeObject>> upgradeObjectList;
  std::vector<Ref<UITemplateCard>> consumeItemUIs;
  Ref<Label> consumePredictOwnLabel, layerLabel;
  Color consumePredictOwnLabelModifiedColor{1, 0, 0, 1};
  Ref<DataSource> resultDataSource;
  Ref<Button> resetButton, confirmButton, autoButton;
  // May be missing.
  Ref<DemonstrationBattle> battle;
  Ref<WidgetSpiritGatherEffect> SpiritGatherEffect;
  // One spark for so many items that a row takes, and no more than that for each row.
  int consumePerEffect = 50, maxEffectCount = 20;

  LevelPlan plan_;
  int currentLayer = 0, consumeItemID = -1;
  Color ownColor_;

  FIELDS(TeamTrainingPanel, UIViewFlow, upgradeObjectList, consumeItemUIs, consumePredictOwnLabel,
         layerLabel, consumePredictOwnLabelModifiedColor, resultDataSource, resetButton,
         confirmButton, autoButton, battle, SpiritGatherEffect, consumePerEffect, maxEffectCount)
  OPERATIONS(TeamTrainingPanel, UpgradeObjectUpgradeCallback, Auto, UpgradeReset, Confirm, FindItem)
};
