// The Lamp Tree: stats for all of the player's cards, learned node by node for one material, and
// forgotten all together for a fee. LampTree.h has the rules.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/values/Color.h"
#include "engine/values/VectorFields.h"
#include "features/expeditions/tree/LampTree.h"
#include "ui/framework/screens/UIViewFlow.h"

class BaseScrollView;
class Button;
class DataSource;
class Label;
class Localizer;
class ScrollView;
class Sprite;
class UISpriteStitching;
class UITemplateCard;
class WidgetSpiritGatherEffect;

// A node in the tree, in the detail or in a list. It fills whatever widgets its layout has.
class YggdrasillNodeObject : public Component {
 public:
  using State = LampTree::State;

  const LampTree::Node& Data() const { return data; }
  State NodeState() const { return nodeState; }
  void SetData(LampTree::Node node);
  void SetNodeSatate(State state);
  void SetSelected(bool isSelected);

 private:
  void ShowLine();

  Ref<Label> abilityTitleLabel, abilityValueLabel, detailLabel;
  // Its atlas has a picture under each stat's key.
  Ref<Sprite> abilityIcon;
  Ref<Object> learnedObject, unlearnedObject, lockedObject, selectedObject;
  // The branch down to the node before it, which grows with the node's offset.
  Ref<Sprite> lineSprite;
  int lineOriginWidth = 0, lineOriginHeight = 0, lineOffsetWidth = 0, lineOffsetHeight = 0;
  Color lineColor_origin, lineColor_locked;
  // One of so many pictures, by chance.
  int lineSpriteMax = 0;
  std::string lineSpriteNameFormat;

  LampTree::Node data;
  State nodeState = State::Locked;

  FIELDS(YggdrasillNodeObject, Component, abilityTitleLabel, abilityValueLabel, detailLabel,
         abilityIcon, learnedObject, unlearnedObject, lockedObject, selectedObject, lineSprite,
         lineOriginWidth, lineOriginHeight, lineOffsetWidth, lineOffsetHeight, lineColor_origin,
         lineColor_locked, lineSpriteMax, lineSpriteNameFormat)
};

class YggdrasillPanel : public UIViewFlow {
 public:
  void Refresh();
  void OpenNodeDetail(Ref<Object> node);
  void CloseNodeDetail();
  void OpenUpgradeConfirm();
  void CloseUpgradeConfirm() { confirmPanel->SetActive(false); }
  Routine ClickUpgradeConfirm();
  Routine ClickReset();
  // Where more of the material can be had.
  void FindItem();

  void created() override;
  void enabled() override;
  void AccountFetched() override { Refresh(); }
  // The player may have come by more of the material elsewhere.
  void OnFocus() override { Refresh(); }

 private:
  // Answers how high its last node hangs.
  float PlaceLine(int line);
  void RefreshNodeState();
  void ScrollToLowestLearnable();
  void ShowDetail();
  int Owned() const;

  Ref<UITemplateCard> consumeItemUI;
  Ref<Label> consumeOwnLabel;
  Ref<DataSource> resultDataSource;
  Ref<Localizer> nodeAmountLocalizer;
  Ref<Button> resetButton;

  Ref<UISpriteStitching> nodeBackground;
  Ref<ScrollView> nodeScrollView;
  Ref<YggdrasillNodeObject> nodePrefab;
  std::vector<Ref<Object>> lineRootList;
  // The step from node to node, and what each unit of a node's offset adds to it.
  float originYPerNode = 0, offsetYPerNode = 0;

  // The detail takes the place of the sums.
  Ref<Object> detailPanel, resultPanel;
  Ref<YggdrasillNodeObject> nodeDetailObject;
  Ref<Label> nodeConsumeNeedLabel, nodeConsumeOwnLabel, ExtraUpgradeHint;
  Ref<Button> upgradeButton;

  Ref<Object> confirmPanel;
  Ref<BaseScrollView> confirmScrollView;
  Ref<Label> allConsumeNeedLabel, allConsumeOwnLabel;
  Ref<WidgetSpiritGatherEffect> SpiritGatherEffect;

  std::vector<Ref<YggdrasillNodeObject>> nodeObjectList;
  Ref<YggdrasillNodeObject> handlingNode;
  LampTree::Nodes willUpgradeNodeInfoList;
  int consumeItemID = -1;
  // For the progress label.
  int LearnedNodeAmount = 0, TotalNodeAmount = 0;

  FIELDS(YggdrasillPanel, UIViewFlow, consumeItemUI, consumeOwnLabel, resultDataSource,
         nodeAmountLocalizer, resetButton, nodeBackground, nodeScrollView, nodePrefab, lineRootList,
         originYPerNode, offsetYPerNode, detailPanel, resultPanel, nodeDetailObject,
         nodeConsumeNeedLabel, nodeConsumeOwnLabel, ExtraUpgradeHint, upgradeButton, confirmPanel,
         confirmScrollView, allConsumeNeedLabel, allConsumeOwnLabel, SpiritGatherEffect,
         LearnedNodeAmount, TotalNodeAmount)
  OPERATIONS(YggdrasillPanel, OpenNodeDetail, CloseNodeDetail, OpenUpgradeConfirm,
             CloseUpgradeConfirm, ClickUpgradeConfirm, ClickReset, FindItem)
};
