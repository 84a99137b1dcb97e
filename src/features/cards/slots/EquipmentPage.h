// What a card wears, slot by slot, and the changing of it. A layout shows the slots as lists or as
// fixed cells. One with a list of pieces beside them picks there; any other opens the selector. Any
// of its widgets may be missing.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/values/Json.h"
#include "features/cards/profile/ProfilePage.h"

class BaseScrollView;
class Button;
class Label;
class UIBuildInfoList;
class UIEquipmentAssetPanel;
class UIEquipmentInfo;
struct Asset;

class EquipmentPage : public ProfilePage {
 public:
  using Piece = std::shared_ptr<Asset>;

  void Show() override;
  void ShowContent() override;
  void Forget() override { DeselectEquipmentSlot(); }
  void Left() override { DeselectEquipmentSlot(); }

  // ---- For the slot and the piece that are picked.
  void DeselectEquipmentSlot();
  Routine BindEquip();
  Routine UnbindEquip();
  void OpenEquipmentRefine();
  void OpenEquipmentLimitBreak();

  Routine UnbindAllEquip();
  void OpenEquipment();
  void EquipSaveToPreset();
  void EquipChangeFromPreset();

 private:
  void ShowList(const Ref<BaseScrollView>& list, bool wearable);
  void ShowSlot(UIEquipmentInfo& cell, int slot);
  void ClickEquipmentSlotCB(int slot);
  Routine OfferPotential();
  void OpenAssetDetail(Piece piece);
  void ShowChoice();
  void SelectEquipCB(Piece piece);
  void ChangeEquipCB(int slot);
  Routine Bind(Piece piece, int slot);
  Routine Unbind(std::string assetID, std::vector<int> slots);
  Routine Send(const char* action, std::string assetID, Json json);

  // Cell i is slot i.
  std::vector<Ref<UIEquipmentInfo>> tollenEquipSlots;
  // What is worn, and what is only carried.
  Ref<BaseScrollView> equip2ScrollView, equipScrollView;
  Ref<UIBuildInfoList> simpleBuildList;
  Ref<Object> equipmentToolObj;
  Ref<Button> equipRefineBtn, unbindAllButton;
  Ref<Label> equipToggle;
  Ref<Object> hint_equipment_canEquip, hint_equipment_canUpgrade;
  Ref<Object> hint_isntEquipment_canEquip, hint_isntEquipment_canUpgrade;
  // Holds all that follows, and is shown while a slot is picked.
  Ref<Object> choice;
  Ref<UIEquipmentAssetPanel> equipAssetPanel;
  Ref<UIEquipmentInfo> equipmentDetailInfo;
  Ref<Button> equipmentBindButton, equipmentUnbindButton, equipmentSwitchButton;
  std::vector<Ref<Button>> equipmentUpgradeMenuButton;

  // -1 and empty for none.
  int selectingEquipmentSlotID = -1;
  std::string equipAssetPanelSelectingEquipAssetID;

  FIELDS(EquipmentPage, ProfilePage, tollenEquipSlots, equip2ScrollView, equipScrollView,
         simpleBuildList, equipmentToolObj, equipRefineBtn, unbindAllButton, equipToggle,
         hint_equipment_canEquip, hint_equipment_canUpgrade, hint_isntEquipment_canEquip,
         hint_isntEquipment_canUpgrade, choice, equipAssetPanel, equipmentDetailInfo,
         equipmentBindButton, equipmentUnbindButton, equipmentSwitchButton,
         equipmentUpgradeMenuButton)
  OPERATIONS(EquipmentPage, DeselectEquipmentSlot, BindEquip, UnbindEquip, OpenEquipmentRefine,
             OpenEquipmentLimitBreak, UnbindAllEquip, OpenEquipment, EquipSaveToPreset,
             EquipChangeFromPreset)
};
