// A screen of equipment, to look through or to pick from. As the selector:
//
//   if (UIAssetPanel* selector = UIAssetPanel::OpenEquipSelector()) {
//     selector->Setup(pieces, "EquipSelect", 1, {worn}, [](const auto& picks) { ... }, true);
//   }
//
// No picks at all mean that the player wants none. As an inventory it sells and locks many at once,
// for which it opens the selector itself.
#pragma once

#include <functional>
#include <string>

#include "features/equipment/lists/PieceList.h"
#include "ui/framework/lists/BaseScrollViewObject.h"
#include "ui/framework/screens/UIViewFlow.h"

class Button;
class HoldingNumber;
class Label;
class Picture;
class Sprite;
class UITemplateCard;
struct IncreaseConsumeData;

// A plain cell for any thing that has an id of its own.
class UIAssetCard : public BaseScrollViewObject {
 public:
  using ClickCB = std::function<void(std::shared_ptr<Asset> asset)>;

  virtual void Setup(std::shared_ptr<Asset> asset, ClickCB callback, bool getInfo);
  virtual void ResetUI();
  virtual void RefreshUI();
  virtual void ClickAsset();

  RecordPtr<SerialDataInfo> info;

 private:
  Ref<Label> nameLabel;
  Ref<Sprite> icon;
  Ref<Picture> texture;
  Ref<Button> clickButton;
  std::shared_ptr<Asset> asset;
  ClickCB clkCB;

  FIELDS(UIAssetCard, BaseScrollViewObject, nameLabel, icon, texture, clickButton)
  OPERATIONS(UIAssetCard, ClickAsset)
};

class UIAssetPanel : public UIViewFlow {
 public:
  using SelectCallback = std::function<void(const Pieces::List& picks)>;

  // Hidden; null when there is none.
  static UIAssetPanel* OpenEquipSelector();

  // To look through: a tap opens a piece's card.
  void Setup(Pieces::List list, const std::string& displayType, bool active);
  // To pick from. Set the two rules below after this.
  void Setup(Pieces::List list, const std::string& displayType, int selectMax,
             const Pieces::List& alreadySelect, SelectCallback selectCB, bool active);
  void Open();
  void RefreshUI();

  // ---- Its buttons.
  void Close() override;
  void SelectAll();
  void DeSelectAll();
  void Ok();
  void RemoveThis();
  void Extra_SellMode();
  void Extra_LockMode();

  void enabled() override;
  void AccountFetched() override { Filled(); }

  // Enables OK after a change of the picks.
  std::function<bool(const Pieces::List& picks)> OkStateCheck;
  // What "all" leaves out.
  PieceList::Rule SelectAllFilter;

 protected:
  virtual void OpenAssetDetail(Pieces::Piece piece);
  void ClickAssetCB(Pieces::Piece piece);

  Ref<PieceList> list;
  Ref<HoldingNumber> holdingNumber;
  Ref<Object> nonSelectedSubHint;
  Ref<UITemplateCard> subInfo;

 private:
  void SortNFilterCB();
  void Filled();
  void Clicked(Pieces::Piece piece);
  void UpdateButtons();
  static Routine SellPicks(Ref<UIAssetPanel> self, Pieces::List picks);
  static Routine LockPicks(Ref<UIAssetPanel> self, Ref<UIAssetPanel> picker, Pieces::List picks);

  Ref<Label> titleLabel, hintLabel;
  Ref<Button> removeAllButton, selectAllButton, removeOneButton, okButton, sellButton, lockButton;
  SelectCallback selectCB;
  // A change of the filter leaves the picks.
  bool keepsPicks_ = false;

  FIELDS(UIAssetPanel, UIViewFlow, list, holdingNumber, nonSelectedSubHint, subInfo, titleLabel,
         hintLabel, removeAllButton, selectAllButton, removeOneButton, okButton, sellButton,
         lockButton)
  OPERATIONS(UIAssetPanel, SelectAll, DeSelectAll, Ok, RemoveThis, Extra_SellMode, Extra_LockMode)
};

// The inventory of the bag: all that the player has of its display type, a side card for the piece
// that was tapped, and more room to buy.
class UIAssetPanelOverwriteClick : public UIAssetPanel {
 public:
  // The next purchase of room; false when none is left.
  static bool NextExpansion(IncreaseConsumeData& data);

  void OpenProfile();
  void ClickAddAssetSize();

  void enabled() override;

 private:
  void OpenAssetDetail(Pieces::Piece piece) override;

  FIELDS(UIAssetPanelOverwriteClick, UIAssetPanel)
  OPERATIONS(UIAssetPanelOverwriteClick, OpenProfile, ClickAddAssetSize)
};
