// The souvenirs: for each round up to eight stats that the whole crew gains. The player plans
// raises row by row or all at once, and sends the plan in one request.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/values/VectorFields.h"
#include "features/expeditions/LevelPlan.h"
#include "ui/framework/screens/UIViewFlow.h"

class Button;
class DataSource;
class Label;
class OpenLobbyUIButton;
class UITaskGroupViewer;
class UITemplateCard;
class WidgetSpiritGatherEffect;
struct ExpeditionInformation;

// One row of the plan.
class ExpeditionCollectionUpgradeObject : public Component {
 public:
  void UpdateContent(int expeditionID, const LevelPlan& plan, size_t index);
  void ClickUpgrade();

  std::function<void()> upgradeCallback;

 private:
  std::string ValueText(int expeditionID, int level, AbilityType type) const;
  void ShowCost(const LevelPlan& plan, size_t index);
  // In its own colour unless another one is given.
  void Tint(Label& label, std::optional<::Color> color);

  Ref<Label> titleLabel, levelLabel, abilityValueLabel, beforeValueLabel, afterValueLabel;
  Ref<Object> lvMaxLayoutObject, normalLayoutObject;
  Ref<Label> consumeNeedLabel, consumeTotalLabel, consumeOwnLabel;
  Ref<UITemplateCard> consumeItemOwnUI;
  Ref<Button> upgradeButton;
  ::Color levelLabelModifiedColor{0, 1, 0, 1};
  ::Color consumeNeedLabelFaultColor{1, 0, 0, 1}, ownLabelFaultColor{1, 0, 0, 1};
  // 0.005 reads 0.5%.
  bool ratesInPercent = false;
  std::map<uint64_t, ::Color> normalColors_;

  FIELDS(ExpeditionCollectionUpgradeObject, Component, titleLabel, levelLabel, abilityValueLabel,
         beforeValueLabel, afterValueLabel, lvMaxLayoutObject, normalLayoutObject, consumeNeedLabel,
         consumeTotalLabel, consumeOwnLabel, consumeItemOwnUI, upgradeButton,
         levelLabelModifiedColor, consumeNeedLabelFaultColor, ownLabelFaultColor, ratesInPercent)
  OPERATIONS(ExpeditionCollectionUpgradeObject, ClickUpgrade)
};

class ExpeditionCollectionPanel : public UIViewFlow {
 public:
  using Listener = std::function<void(int expeditionID)>;

  // Through that button where there is one. Null when it does not open.
  static ExpeditionCollectionPanel* Open(OpenLobbyUIButton* button);

  void SetExpedition(int expeditionID, int group);
  // Hears once, at the next close, which expedition was shown last.
  void AddCloseCallback(Listener listener) { listeners_.push_back(std::move(listener)); }
  void Close() override;
  // Drops the plan.
  void Refresh();

  void NextExpedition() { Turn(1); }
  void LastExpedition() { Turn(-1); }
  void Auto();
  void UpgradeReset();
  Routine Confirm();
  void ClickBtnShop();
  void OpenTasks() { taskWindow->SetActive(true); }
  void CloseTasks() { taskWindow->SetActive(false); }

  void enabled() override;
  void AccountFetched() override { Refresh(); }

 private:
  void Turn(int step);
  void ShowTasks();
  void ShowPlan();
  Routine PlayGatherEffects(std::vector<LevelPlan::Row> rows);

  Ref<DataSource> resultDataSource;
  Ref<Label> totalProgressLabel, expeditionNameLabel;
  std::vector<Ref<ExpeditionCollectionUpgradeObject>> upgradeObjectList;
  // One for each row.
  std::vector<Ref<WidgetSpiritGatherEffect>> spiritGatherEffectList;
  float upgradeEffectDelay = 0.5f;
  Ref<Button> resetButton, allUpgradeButton, confirmButton, shopButton;
  // The viewer stands in a window, which the button opens.
  Ref<UITaskGroupViewer> taskGroupViewer;
  Ref<Object> taskWindow, taskButton;

  std::shared_ptr<const ExpeditionInformation> expeditionInfo;
  int currentExpeditionID = -1, currentGroup = -1;
  LevelPlan plan_;
  std::vector<Listener> listeners_;

  FIELDS(ExpeditionCollectionPanel, UIViewFlow, resultDataSource, totalProgressLabel,
         expeditionNameLabel, upgradeObjectList, spiritGatherEffectList, upgradeEffectDelay,
         resetButton, allUpgradeButton, confirmButton, shopButton, taskGroupViewer, taskWindow,
         taskButton)
  OPERATIONS(ExpeditionCollectionPanel, NextExpedition, LastExpedition, Auto, UpgradeReset, Confirm,
             ClickBtnShop, OpenTasks, CloseTasks)
};
