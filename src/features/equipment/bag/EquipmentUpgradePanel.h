// The page that raises a piece by one step, again and again: its level, or its limit. It previews
// the stats, lists the costs and lets the player choose the copy that a limit break takes.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/scenes/EventNote.h"
#include "features/equipment/pieces/EquipActions.h"
#include "ui/framework/screens/UIViewFlow.h"

class Arrangement;
class Button;
class Grid;
class Label;
class StarAnimation;
class TypedList;
class UIEquipmentAssetPanel;
class UIEquipmentInfo;
class WidgetSpiritGatherEffect;

// A piece with the level that it would have next, for layouts that show a refinement themselves.
class EquipmentRefineDetailObject : public Component {
 public:
  void Setup(const Pieces::Piece& equipAsset);

 private:
  // Any of these may be missing.
  Ref<UIEquipmentInfo> refineEquipmentInfo;
  Ref<Label> refineAfterLevelLabel;
  Ref<Arrangement> refineRequirementsTable;

  FIELDS(EquipmentRefineDetailObject, Component, refineEquipmentInfo, refineAfterLevelLabel,
         refineRequirementsTable)
};

class EquipmentUpgradePanel : public UIViewFlow {
 public:
  enum class UpgradeType { Refine = 0, LimitBreak = 1 };

  // Hidden; null when there is none.
  static EquipmentUpgradePanel* GetEquipmentRefineUI();
  static EquipmentUpgradePanel* GetEquipmentLimitBreakUI();

  void ShowRefine(const std::string& assetID) { Show(UpgradeType::Refine, assetID); }
  void ShowLimitBreak(const std::string& assetID) { Show(UpgradeType::LimitBreak, assetID); }
  void RefreshUI();

  // ---- Its buttons.
  Routine ClickConfirm();
  void ClickSelectLimitBreakRequirement();
  void ClickConfirmLimitBreakRequirement();
  void ClickCancelLimitBreakRequirement();
  void Close() override;

  void enabled() override;
  void disabled() override;

  // What the host that opened it last wants when it closes.
  std::function<void()> onClose;

 private:
  void Show(UpgradeType type, const std::string& assetID);
  EquipAction Action() const;
  void ShowPreview(const Asset& piece, int enhance, int limit);
  void ShowMaterial();
  void Gather();
  void AccountChanged(const EventNote::IEventData* data);

  Ref<Object> levelMaxUIObject, levelUpUIObject;
  Ref<UIEquipmentInfo> levelMaxEquipmentInfo, levelUpEquipmentInfo;
  Ref<TypedList> levelUpAbilityScrollView, levelUpRequirementTable;
  // {0} is the value now, {1} the one after the step, {2} the difference.
  std::string levelUpAbilityPlusStringFormat = "{0}[5FBB53](+{2})[-]";
  std::string levelUpAbilityMinusStringFormat = "{0}[DB5E6D]({2})[-]";
  Ref<Button> levelUpConfirmButton;
  Ref<Label> refineAfterLevelLabel;
  Ref<WidgetSpiritGatherEffect> spiritGatherEffect;
  Ref<Grid> limitBreakAfterLimitGrid;
  std::vector<Ref<StarAnimation>> limitBreakAfterLimits;
  // The place of the copy, and the copy in it.
  Ref<Object> limitBreakRequirementSlot, limitBreakRequirementEmpty;
  Ref<UIEquipmentInfo> limitBreakRequirementCard, limitBreakEquipmentDetailInfo;
  Ref<UIEquipmentAssetPanel> limitBreakEquipmentAssetPanel;
  Ref<Button> limitBreakEquipmentAssetPanelConfirmButton;

  UpgradeType upgradeType = UpgradeType::Refine;
  std::string assetID_;
  // The chosen copy, and the picker's own until that is confirmed.
  std::string materialID_, pickedID_;
  bool takesCopy_ = false;

  FIELDS(EquipmentUpgradePanel, UIViewFlow, levelMaxUIObject, levelUpUIObject,
         levelMaxEquipmentInfo, levelUpEquipmentInfo, levelUpAbilityScrollView,
         levelUpRequirementTable, levelUpAbilityPlusStringFormat, levelUpAbilityMinusStringFormat,
         levelUpConfirmButton, refineAfterLevelLabel, spiritGatherEffect, limitBreakAfterLimitGrid,
         limitBreakAfterLimits, limitBreakRequirementSlot, limitBreakRequirementEmpty,
         limitBreakRequirementCard, limitBreakEquipmentDetailInfo, limitBreakEquipmentAssetPanel,
         limitBreakEquipmentAssetPanelConfirmButton)
  OPERATIONS(EquipmentUpgradePanel, ClickConfirm, ClickSelectLimitBreakRequirement,
             ClickConfirmLimitBreakRequirement, ClickCancelLimitBreakRequirement)
};
