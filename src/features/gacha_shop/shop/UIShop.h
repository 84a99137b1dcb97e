// One shop in the list from which the player chooses, with its banner and its badge.
// Source: UIShopPanel.cpp
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "ui/framework/lists/BaseScrollViewObject.h"

class Arrangement;
class HintUISetByKeyList;
class Label;
class Picture;
class UIReciprocal;
struct ShopInfo;

class UIShop : public BaseScrollViewObject {
 public:
  using Callback = std::function<void(int shopID)>;

  void Setup(std::shared_ptr<ShopInfo> shop, int selectedShopID, Callback cb);
  // The selected shop counts as seen.
  void UpdateStatus(int selectedShopID);
  void SelectShop();
  // The keys of a shop's badges: for new goods, and for free ones.
  static std::vector<std::string> HintKeys(int shopID);

  bool isSelectedThis = false;

 private:
  Ref<Label> nameLabel, timeLabel;
  Ref<Object> selected;
  Ref<HintUISetByKeyList> hint;
  // These may be missing.
  Ref<UIReciprocal> timeHint;
  Ref<Object> unselect;
  Ref<Picture> bg;
  Ref<Arrangement> table;

  std::shared_ptr<ShopInfo> shop;
  Callback clkCB;

  FIELDS(UIShop, BaseScrollViewObject, nameLabel, timeLabel, selected, hint, timeHint, unselect, bg,
         table)
  OPERATIONS(UIShop, SelectShop)
};
