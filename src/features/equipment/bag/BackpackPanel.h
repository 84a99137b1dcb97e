// The bag: a screen of pages, its page of equipment by kind, and the page that sells many pieces of
// one kind. The others are the items (ItemPanel) and the inventories (UIAssetPanelOverwriteClick).
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "features/equipment/pieces/Pieces.h"
#include "lobby/commands/Destinations.h"
#include "ui/framework/screens/UIViewFlow.h"
#include "ui/framework/tabs/UITabVer2.h"

class Button;
class UIEquipType;
class UIEquipmentAssetPanel;
class UIEquipmentInfo;
struct EquipTypeInformation;

class BackpackPanel : public UIViewFlow, public BagScreen {
 public:
  void PresetPage(Page page) override;
  void ShowPage(Ref<Object> page);

 private:
  // The first ones in the order of `Page`; each with the mark of its button.
  std::vector<Ref<Object>> pages, marks;

  FIELDS(BackpackPanel, UIViewFlow, pages, marks)
  OPERATIONS(BackpackPanel, ShowPage)
};

struct EquipmentTypeTabData : IUITabVer2Data {
  RecordPtr<EquipTypeInformation> typeData;
};

class EquipmentTypeTabObject : public UITabObjectVer2 {
 public:
  const RecordPtr<EquipTypeInformation>& Type() const;
  void UpdateDisplay() override;

 private:
  // Either may be missing.
  Ref<UIEquipType> bgIcon, selectingIcon;

  FIELDS(EquipmentTypeTabObject, UITabObjectVer2, bgIcon, selectingIcon)
};

class BackpackEquipmentPanel : public Component {
 public:
  // Reads the account again, and picks the same piece or else the first.
  void Refresh();
  void ClickSell();
  void ClickRefine();
  void ClickLimitBreak();
  void ClickDetail();

  void enabled() override;
  void disabled() override;

 private:
  void MakeTabs();
  void OnCategoryTabClick(UITabObjectVer2& tab);
  void SelectEquipCB(const Pieces::Piece& piece);
  std::function<void()> Refresher();

  Ref<UIEquipmentAssetPanel> equipmentAssetPanel;
  Ref<UIEquipmentInfo> equipmentDetail;
  Ref<Button> sellButton, refineButton, limitbreakButton;
  Ref<UITabVer2> categoryTab;
  std::vector<Ref<Object>> closeWhenSellOpen;
  int currentType = -1;
  std::string selectingEquipAssestID;

  FIELDS(BackpackEquipmentPanel, Component, equipmentAssetPanel, equipmentDetail, sellButton,
         refineButton, limitbreakButton, categoryTab, closeWhenSellOpen)
  OPERATIONS(BackpackEquipmentPanel, ClickSell, ClickRefine, ClickLimitBreak, ClickDetail)
};

class EquipmentSellPanel : public UIViewFlow {
 public:
  // Hidden; null when there is none.
  static EquipmentSellPanel* GetEquipmentSellUI();

  void Show(int equipmentType);
  Routine ClickConfirmSell();
  void Close() override;

  // What the host that opened it last wants when it closes.
  std::function<void()> onClose;

 private:
  void Setup(int equipmentType);
  void ClickEquipmentAssetCB(const Pieces::Piece& piece);
  void SelectEquipmentAssetCB(const Pieces::List& picks);

  Ref<UIEquipmentInfo> equipmentDetail;
  Ref<UIEquipmentAssetPanel> equipmentAssetPanel;
  Ref<Button> confirmSellButton;
  // The second stands in for the card.
  Ref<Object> selectHintObject, noDetailHint;
  Pieces::List selectedEquipmetnAssetList;
  int equipType = -1;

  FIELDS(EquipmentSellPanel, UIViewFlow, equipmentDetail, equipmentAssetPanel, confirmSellButton,
         selectHintObject, noDetailHint)
  OPERATIONS(EquipmentSellPanel, ClickConfirmSell)
};
