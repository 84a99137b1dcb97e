// The player's items, sorted and filtered; with the display type "ItemFragment" the pieces of
// cards. A tap shows where an item can be had, and lets the player use it. The pickers derive from
// it.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "masterdata/items/Item.h"
#include "ui/framework/screens/UIViewFlow.h"

class BaseScrollView;
class Label;
class UISortNFilterHint;
class UITemplateCard;
class UITimePeriod;

class ItemPanel : public UIViewFlow {
 public:
  // Reads the items and draws everything anew.
  virtual void Initialize();
  // The next opener finds the display type of the layout again.
  void Close() override;
  void EnterMopup();

  void enabled() override;
  void AccountFetched() override;

 protected:
  using ItemPtr = std::shared_ptr<Item>;

  virtual void InitializeSortNFilter();
  virtual void InitializeItemList();
  virtual void RefreshOtherUI();
  virtual void ShowList();
  // The entries of the list, in its order.
  virtual ItemList Arranged() const;
  virtual void SetupItem(int index, const ItemPtr& item, UITemplateCard& cell);
  virtual void EndShowListCB() { isFirstTime = false; }
  virtual void SortNFilterCB();
  virtual void ClickItemCB(UITemplateCard& cell) { OpenItem(cell); }

  void OpenItem(const UITemplateCard& cell);
  bool IsFragments() const;
  bool PassesFilter(const Item& item, bool withZero) const;
  ItemList Sorted(ItemList items) const;

  Ref<Label> title;
  Ref<BaseScrollView> scrollView;
  // Either may be missing.
  Ref<UISortNFilterHint> sfoHint;
  Ref<Object> mopUpBtnObj;
  // Also lists what the player has none of.
  bool isDisplayZero = false;
  // The next fill begins at the top.
  bool isFirstTime = true;
  ItemList itemList;

 private:
  std::string AuthoredType() const { return authoredType_; }
  void SetAuthoredType(std::string type) { displayType = authoredType_ = std::move(type); }
  std::string authoredType_;

  FIELDS(ItemPanel, UIViewFlow, title, scrollView, sfoHint, mopUpBtnObj, isDisplayZero,
         (form, AuthoredType, SetAuthoredType))
  OPERATIONS(ItemPanel, EnterMopup)
};

// With the picked item large beside the list; a tap on that opens it.
class ItemPanel_subUI : public ItemPanel {
 protected:
  void RefreshOtherUI() override;
  void SetupItem(int index, const ItemPtr& item, UITemplateCard& cell) override;
  void EndShowListCB() override;
  void ClickItemCB(UITemplateCard& cell) override;

 private:
  void Select(ItemPtr item);

  Ref<Object> nonSelectedHint;
  Ref<UITemplateCard> selectItem_ui;
  Ref<UITimePeriod> timeHint;
  ItemPtr selectItem_data;

  FIELDS(ItemPanel_subUI, ItemPanel, nonSelectedHint, selectItem_ui, timeHint)
};
