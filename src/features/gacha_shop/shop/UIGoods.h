// One offer of a shop: what it is, its price and limits, and why it cannot be had. A tap buys it,
// or puts it into the cart while that is in use. Templates: "market/goods", "market/goods-direct"
// and "market/goods-button".
#pragma once

#include <functional>

#include "features/gacha_shop/shop/GoodsRules.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class Arrangement;
class Label;
class Toggle;
class UIShopChangeQuantity;
class UIStuff;
class UITemplateCard;

class UIGoods : public BaseScrollViewObject {
 public:
  using Callback = std::function<void(int goodsID)>;

  void Setup(GoodsPtr goods, Callback cb);
  // The time left, and the reason why it cannot be bought.
  void UpdateStatus();
  void SetupShopChangeQuantity();
  void UpdateMultiBuyUI();
  void SelectGoods();

  const GoodsPtr& GetInfo() const { return goods; }
  bool MultiBuyMode() const;
  bool MultiBuySelect() const;

  // The storage that these goods would fill is full.
  bool isEquipReachMax = false;

  void frame() override;

 private:
  static constexpr int REFREAH_INTERVAL_SEC = 60;
  void ShowLimit();

  Ref<UITemplateCard> goodsStuff;
  Ref<UIStuff> priceStuff;
  Ref<Arrangement> table;
  Ref<Object> limitGO, multiGoodsHint, vipHint, freeHint, cannotBuy;
  Ref<Label> limitLabel, restLimit, restTime, cannotBuyHint;
  // A cell without these takes no part in the cart.
  Ref<Object> multiBuyRootUI;
  Ref<Toggle> multiBuySelectToggle;
  Ref<UIShopChangeQuantity> uIShopChangeQuantity;

  GoodsPtr goods;
  Callback clkCB;
  bool cannotMultiBuy = false;
  float timer = 0;

  FIELDS(UIGoods, BaseScrollViewObject, goodsStuff, priceStuff, table, limitGO, multiGoodsHint,
         vipHint, freeHint, cannotBuy, limitLabel, restLimit, restTime, cannotBuyHint,
         multiBuyRootUI, multiBuySelectToggle, uIShopChangeQuantity)
  OPERATIONS(UIGoods, SelectGoods)
};

// Placed by hand, for one of a fixed shop's goods.
class UIGoods_direct : public UIGoods {
 public:
  int goodID = -1;

 private:
  FIELDS(UIGoods_direct, UIGoods, goodID)
};
