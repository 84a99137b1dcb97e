// The cell of one kind of item or of a currency, with what the player has of it. It can follow the
// account by itself.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "masterdata/items/ItemData.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class Label;
class Sprite;
class UISortNFilterHint;

class UIItem : public BaseScrollViewObject {
 public:
  using Callback = std::function<void(UIItem& cell)>;

  // Each answers whether there is something to show.
  bool PreSetup(std::shared_ptr<Item> target, int index, Callback click = {});
  bool PreSetup(int itemID, Callback click = {});
  // Without a target it shows what the account has.
  bool UpdateUI(std::shared_ptr<Item> target = nullptr);
  void SetSelected(bool isSelected);
  void OnClk();
  void OnLongPress();

  void enabled() override;
  void frame() override;

  Ref<UISortNFilterHint> sfoHint;
  Ref<Label> sfoAbilityNameLabel, sfoAbilityValueLabel;
  Ref<Label> ItemName, ItemAmount, ItemInfo, ItemParam2;
  Ref<Sprite> ItemIcon, ItemIcon_small;
  std::vector<Ref<Sprite>> decorateIcon;
  Ref<Sprite> ItemNotOwn, ItemSelected, rareIcon, borderIcon;
  std::vector<Ref<Sprite>> secondIcon;
  // Draws itself anew whenever the account's items change.
  bool moniterNeedUpdate = false;
  int itemID = -1;
  int index = -1;
  ItemData::Currency isCurrency = ItemData::Currency::NO;
  Callback clkCB, pressCB;
  RecordPtr<ItemInformation> info;

 private:
  void ShowSortValue(const Item& target);
  void ShowTexts(const Item& target);
  void ShowPictures();

  // In ticks of the local clock.
  int64_t lastUpdate_ = 0;
  std::map<int, int> decorateIcon_originDepth_;

  FIELDS(UIItem, BaseScrollViewObject, sfoHint, sfoAbilityNameLabel, sfoAbilityValueLabel, ItemName,
         ItemAmount, ItemInfo, ItemParam2, ItemIcon, ItemIcon_small, decorateIcon, ItemNotOwn,
         ItemSelected, rareIcon, borderIcon, secondIcon, moniterNeedUpdate, itemID, isCurrency)
  OPERATIONS(UIItem, OnClk, OnLongPress)
};
