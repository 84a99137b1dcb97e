// Item lists that hand the chosen item to whoever opened them.
#pragma once

#include <functional>

#include "features/equipment/items/ItemPanel.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/items/Stuff.h"

class Arrangement;
class Button;
class DataSource;
class ExpAnimation;
class UIItem;
class UIPlayerTitle;
struct Card;
struct CardInformation;
struct CharInfoInformation;

// Its words are the captions "2_itemSelector_" + the display type + "_h1", "_hint" and "_empty".
class ItemSelector : public ItemPanel {
 public:
  // Null for "none".
  using Callback = std::function<void(std::shared_ptr<Item> item)>;

  // Hidden; null when there is no such screen.
  static ItemSelector* Open();
  // Shows it.
  virtual void InitializeSelector(std::string displayType, Callback selectCB, Callback pressCB,
                                  std::function<void()> closeCB);
  virtual void RemoveItem() { Pick(nullptr); }

  // A tap, and a long press; without the second that opens the item.
  Callback selectCB, pressCB;

 protected:
  void RefreshOtherUI() override;
  void SetupItem(int index, const ItemPtr& item, UITemplateCard& cell) override;
  void ClickItemCB(UITemplateCard& cell) override;
  void Pick(ItemPtr item);

  // Any of these may be missing.
  Ref<Arrangement> uitable;
  Ref<Label> hintLabel;
  Ref<Button> removeBtn;

  FIELDS(ItemSelector, ItemPanel, uitable, hintLabel, removeBtn)
  OPERATIONS(ItemSelector, RemoveItem)
};

// The gifts that a heroine may be given, each with a count, and the bond that they would bring. It
// stands inside her profile (the template consume/bond-gifts): set the five members below, call
// PresetSelector, then InitializeSelector with "ItemKizuna", or Initialize when it is shown. A tap
// on a gift calls `selectCB` and leaves it open.
class ItemSelector_kizuna : public ItemSelector {
 public:
  using GiftCallback = std::function<void(std::vector<Stuff> gifts)>;

  // `updateValueCB` hears her bond with the chosen gifts after each change.
  void PresetSelector(GiftCallback clickCB, std::function<void(int kizuna)> updateValueCB);
  void ButtonClick();
  void OnValueChange();
  void ResetData() { predictKizuna = 0; }
  // What one such gift adds, and the caption that says why where it is more than usual. Without
  // `getDefaultValue` the usual counts as 0.
  int GetKizunaValue(const ItemInformation& info, std::string& key, bool getDefaultValue) const;
  // Shows bar and stats as they would be at that bond.
  void RefreshPredict(int kizuna);
  static int favoriteChangePoint();

  std::shared_ptr<const CharInfoInformation> charInfo;
  std::shared_ptr<const CardInformation> charData;
  std::shared_ptr<Card> charCard;
  // Levels of her bond: the highest, and the present one.
  int kizunaMax = 1, kizunaMine = 1;
  // The bond at which the highest level begins.
  int maxKizunaExp = 0;

 private:
  void InitializeItemList() override;
  ItemList Arranged() const override;
  void SetupItem(int index, const ItemPtr& item, UITemplateCard& cell) override;
  void EndShowListCB() override;
  void ClickItemCB(UITemplateCard& cell) override;

  bool Suits(const ItemInformation& gift) const;
  std::vector<Stuff> Chosen() const;
  // Her bond with the chosen gifts.
  int FetchTotalQuality();
  bool IsKizunaCanEnhance();
  void RefreshKizunaExp(int kizuna);
  void RefreshAbility(int kizuna);

  // Any of these may be missing.
  Ref<Button> clickButton;
  Ref<ExpAnimation> kizuna_exp;
  Ref<BaseScrollView> kizunaAbilityScrollView;
  // A gift has to have one of these, where there are any.
  std::vector<ItemUsageType> ContainUsage;

  GiftCallback m_clickCB;
  std::function<void(int)> m_updateValueCB;
  int64_t predictKizuna = 0;
  int currentKizuna = -1, lastKizuna = -1;
  bool isFilling_ = false;

  FIELDS(ItemSelector_kizuna, ItemSelector, clickButton, kizuna_exp, kizunaAbilityScrollView,
         ContainUsage)
  OPERATIONS(ItemSelector_kizuna, ButtonClick, OnValueChange)
};

// All titles, owned or not, and what the owned ones add together.
class ItemSelector_title : public ItemSelector {
 public:
  static ItemSelector_title* Open();
  using ItemSelector::InitializeSelector;
  void InitializeSelector(Callback selectCB, std::function<void()> closeCB);
  virtual void SubmitItem();

 private:
  void InitializeItemList() override;
  void RefreshOtherUI() override;
  void ShowList() override;
  void Highlight(int titleID);
  void RefreshTotalStatusUI();

  Ref<Button> submitBtn;
  Ref<Object> cannotOKHint, empty_selected;
  Ref<UIPlayerTitle> title_origin;
  Ref<UIItem> title_selected;
  Ref<Label> titleProgress_now, titleProgress_total;
  Ref<DataSource> titleTotalAbility;
  int count_total = 0, count_own = 0;
  // -1 for none.
  int highlighted_ = -1;

  FIELDS(ItemSelector_title, ItemSelector, submitBtn, cannotOKHint, empty_selected, title_origin,
         title_selected, titleProgress_now, titleProgress_total, titleTotalAbility)
  OPERATIONS(ItemSelector_title, SubmitItem)
};
