// Offers one of a shop's goods anywhere, and sells it without the shop:
//
//   { "include": "market/goods-button", "UIGoodsButton": { "shopID": 3, "goodsID": 1 } }
// Source: UIGoods.cpp
#pragma once

#include "core/scenes/EventNote.h"
#include "engine/objects/ComponentType.h"
#include "features/gacha_shop/shop/GoodsRules.h"

class UIGoods;

class UIGoodsButton : public Component {
 public:
  void InitializeButton();

  Ref<UIGoods> ui;
  int shopID = -1, goodsID = -1;
  // Goods whose limit is not -1 are then shown only once they are sold out.
  bool autoSetActiveState = false;

  void enabled() override;
  void disabled() override;

 private:
  void AccountFetched(const EventNote::IEventData*) { InitializeButton(); }
  Routine ClickGoodsCB();

  GoodsPtr goodsData;

  FIELDS(UIGoodsButton, Component, ui, shopID, goodsID, autoSetActiveState)
};
