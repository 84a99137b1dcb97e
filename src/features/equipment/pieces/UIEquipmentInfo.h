// One piece of equipment, in full or as a cell. It fills whatever widgets its layout has:
//
//   card->InitialForDetail(0, piece, {.unbindCB = ..., .refreshPanelCB = ...}, equipmentType);
//
// What can be done to the piece stands in UIEquipmentActions.cpp.
//
// Its templates are gear/row (a cell of a list, or a slot), gear/card (the detail of a Shelf) and
// screens/UIEquipmentInfo, the dialog with all actions that GetEquipDetailUI opens.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/scenes/EventNote.h"
#include "features/equipment/pieces/EquipActions.h"
#include "features/equipment/pieces/UIAssetLockAndSell.h"
#include "features/equipment/pieces/UIEquipType.h"
#include "ui/framework/cells/TagLabels.h"
#include "ui/framework/cells/UITemplateCard.h"

class Arrangement;
class Picture;
class SwitchGOButton;
class TypedList;
class UIBuildInfo;

// What the opener of a detail card wants to hear of. Any may be missing.
struct EquipmentCallbacks {
  using OnPiece = std::function<void(std::shared_ptr<Asset> piece, int slot)>;
  // The first also follows a new build and every customisation.
  OnPiece refineCB, refineBonusCB;
  std::function<void(bool withMaterial, std::shared_ptr<Asset> piece, int slot)> limitBreakCB;
  // After it was taken off, and for the button that changes it.
  OnPiece unbindCB;
  // After a higher rarity, and when the card closes.
  std::function<void()> refreshPanelCB;
};

class UIEquipmentInfo : public UITemplateCard {
 public:
  // The dialog for that kind of piece, shown. Null when there is none.
  static UIEquipmentInfo* GetEquipDetailUI(int equipID, const EquipmentInformation* info = nullptr);
  static std::string LevelDisplayString(int levelDisplayType, int enhanceValue);

  // Without a piece it shows an empty slot of that type.
  void InitialForDetail(int idx, AssetPtr asset, EquipmentCallbacks callbacks = {},
                        int equipmentType = -1);
  // A kind of piece at that level and limit, without actions. False when there is no such state.
  bool SetupPreviewByID(int equipmentID, int enhance, int limit);
  void ShowInvalidEquip(bool show);
  void ShowDisableMask(bool show);
  void SetOwnLibrary(bool own);
  void RefreshLockAndSell();
  void RefreshInfoTable();
  void RefreshButtonUI();
  void ResetAllData() override {}

  // ---- Its buttons.
  void Close();
  void WatchInfo(Ref<Object> go);
  void ClickRefine() { Offer(EquipAction::Refine); }
  void ClickRefineBonus() { Offer(EquipAction::RefineBonus); }
  void ClickLimitBreak() { Offer(EquipAction::LimitBreak); }
  void ClickRareUp() { Offer(EquipAction::RareUp); }
  void ClickRefreshBuild() { Offer(EquipAction::RefreshBuild); }
  void ClickCustomize() { Offer(EquipAction::Customize); }
  void ClickClearCustomize() { Offer(EquipAction::ClearCustomize); }
  void ClickReCustomize();
  void ClickReCustomize_doubleCheck(int index);
  Routine ClickUnbind();
  void ClickChangeEquip();

  void enabled() override;
  void disabled() override;

  // For a slot of another player's card, which has no buttons even while it is empty. Set it first.
  bool isOtherPlayerData = false;
  // The end of the caption "2_equip_level_type_"; 1 counts from 1.
  int levelDisplayType = 0;
  // Where its wearer has it; -1 when nobody does.
  int slot = -1;
  int equipmentType = -1;
  // A cell of the collection, whose pieces nobody owns.
  bool isLibrary = false;
  bool canEquip = false, canLimitBreak = false, canRefine = false, canRefineBonus = false,
       canRareUp = false;
  Ref<UIEquipType> equipTypeUI;
  Ref<Button> refineBtn;

 protected:
  void ResetUI(const std::string& specifyUUID) override;
  void RefreshUI(const std::string& specifyUUID) override;

 private:
  using Objects = std::vector<Ref<Object>>;

  bool IsOwn() const;
  void ShowLevel(const Asset& piece);
  void ShowEffects(int rare);
  void ShowWearer(const Asset& piece);
  void ShowAbilities(const Asset& piece);
  void ShowExtras(const Asset& piece);
  void ShowTags();
  void NameButtons();
  void HideHints();
  void Redraw();
  void Offer(EquipAction action, int fitting = 0);
  void Done(const EquipActions::Step& step);
  void LockChanged(const EventNote::IEventData* data);
  void AccountFetched(const EventNote::IEventData* data);
  bool FailSetupPreview(int equipmentID, int level, int limit, const std::string& reason);
  void ClearPreviewCallbacks();
  void DisablePreviewActions();

  Ref<Picture> stuffTexture;
  Ref<Label> levelLabel, levelMaxLabel, rareLabel, bpLabel;
  bool hidesFirstLevel = false;
  // It is what its screen is there for.
  bool closesScreen = false;
  Ref<Object> cardBorder, cardImgFX, nameFX;
  Ref<UIAssetLockAndSell> lockAndSell;
  Ref<Object> banSellHint, lockedMark;
  Ref<UITemplateCard> equipedCard;
  Ref<TypedList> abilityScrollView;
  Ref<Arrangement> tagTable;
  Ref<Object> tagPrefab, emptyTagHint;
  Ref<Label> infoLabel;
  Ref<SwitchGOButton> infoBtn;
  Ref<UIBuildInfo> buildInfo;
  Ref<TypedList> ability_customize, all_extra_ability_uitable;
  Objects build_closeWhenEmpty, customize_closeWhenEmpty, allExtraAbility_closeWhenEmpty;
  Ref<ScrollView> equipInfoScroll;
  // The inner ones first.
  std::vector<Ref<Arrangement>> infoTable, buttonGrid;
  // Shown only with a piece.
  Objects pieceObjects;
  Objects isEquipedTag, isntEquipedTag;
  Ref<Object> invalidEquipObject, disableMask, noneEquipmentHintObject;
  Color iconDisableColor{0.5f, 0.5f, 0.5f, 1};
  Ref<Label> noneEquipmentHint;
  Ref<Object> BtnObjs;
  Ref<Button> refineBonusBtn, limitBreakBtn, rareUpBtn, unbindBtn, changeEquipBtn, refreshBuildBtn,
      customizeBtn, customizeClearBtn, customizeReDoBtn;
  Ref<Object> hint_refine, hint_refineBonus, hint_limitBreak, hint_rareUp, hint_customize,
      hint_canEquip, hint_canUpgrade;

  std::vector<Ref<Label>> tagList;
  TagLabels::Explanations infoList;
  EquipmentCallbacks callbacks_;

  FIELDS(UIEquipmentInfo, UITemplateCard, levelDisplayType, isLibrary, equipTypeUI, refineBtn,
         hidesFirstLevel, closesScreen, pieceObjects, stuffTexture, levelLabel, levelMaxLabel,
         rareLabel, bpLabel, cardBorder, cardImgFX, nameFX, lockAndSell, banSellHint, lockedMark,
         equipedCard, abilityScrollView, tagTable, tagPrefab, emptyTagHint, infoLabel, infoBtn,
         buildInfo, ability_customize, all_extra_ability_uitable, build_closeWhenEmpty,
         customize_closeWhenEmpty, allExtraAbility_closeWhenEmpty, equipInfoScroll, infoTable,
         buttonGrid, isEquipedTag, isntEquipedTag, invalidEquipObject, disableMask,
         noneEquipmentHintObject, iconDisableColor, noneEquipmentHint, BtnObjs, refineBonusBtn,
         limitBreakBtn, rareUpBtn, unbindBtn, changeEquipBtn, refreshBuildBtn, customizeBtn,
         customizeClearBtn, customizeReDoBtn, hint_refine, hint_refineBonus, hint_limitBreak,
         hint_rareUp, hint_customize, hint_canEquip, hint_canUpgrade)
  OPERATIONS(UIEquipmentInfo, Close, WatchInfo, ClickRefine, ClickRefineBonus, ClickLimitBreak,
             ClickRareUp, ClickRefreshBuild, ClickCustomize, ClickClearCustomize, ClickReCustomize,
             ClickUnbind, ClickChangeEquip)
};
