// Shops and their goods, which are bought one by one or by cart. It is the commerce screen's page
// ("screens/UIShopPanel"), a screen of its own over any other ("screens/UIShopPanel_above"), or one
// shop on a board of another screen ("market/fixed-list", "market/fixed-shop"). Only the list of
// goods is in every layout; all other widgets may be missing.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "features/gacha_shop/shop/GoodsRules.h"
#include "lobby/commands/Destinations.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIViewFlow.h"

class Arrangement;
class BaseScrollView;
class HoldingNumber;
class Label;
class UIGoods;
class UIGoods_direct;
class UIItem;
class UIPlayLogConsumeButton;
class UIReciprocal;
class UITab;
class WidgetSpiritGatherEffect;

class UIShopPanel : public UIViewFlow, public ShopScreen {
 public:
  // Before it is shown or refreshed. Shop -1 keeps the selected one, unless that is on another tab.
  void PresetSelect(int shop, int goods, const std::string& tab,
                    std::shared_ptr<ShopOpenContext> openContext = nullptr) override;
  void RefreshUI();
  void Close() override;
  // "tab_" and the category, for each category that has a shop.
  static std::vector<std::string> TabNames();

  // ---- The cart.
  void EnterMultiBuyMode();
  void CancelMultiBuyMode();
  // Takes as much of each as can be paid for, in the order of the list.
  void AutoMultiBuy();
  Routine BtnCashier();

  // After each purchase.
  EventList buyGoodsCB;

  void enabled() override;
  void AccountFetched() override { OnFocus(); }
  void disabled() override;
  void OnFocus() override;

 protected:
  virtual void ShowGoodsList();
  // Gives each of the goods its cell, by FillCell.
  virtual void HandleDisplayGoodList(const RecordList<GoodsInfo>& list);
  virtual std::vector<UIGoods*> Cells() const;
  // Shows what was bought.
  virtual void ReceivedShopEnd(std::vector<Stuff> rewards);

  void FillCell(UIGoods& cell, const GoodsPtr& goods);
  void PlayGatherEffect();

  // The commerce screen has fetched the shops; otherwise it asks for them whenever it is shown.
  bool fetchDataByCommerce = true;

 private:
  Routine Fetch();
  void Begin();
  void SortNFilterCB();
  void ApplyPresetTab();
  void ShowShopList();
  void ShowHead(const ShopInfo& shop);
  void UpdateHoldingNumber();
  void ClickShopCB(int shopID);
  void SelectShop(int shopID);

  // ---- Buying (ShopPurchase.cpp).
  Routine ClickGoodsCB(int goodsID);
  Routine GoodsQualitySelectionCB(GoodsPtr goods, int quantity);
  Routine MultiBuyConfirm();
  struct Bought {
    GoodsPtr goods;
    int quantity;
  };
  Routine BuyGoodsCB(Answer answer, std::vector<Bought> bought);
  void RefreshMultiBuyModeUI();

  Ref<Label> title, shop_time;
  Ref<UIReciprocal> shop_timeHint;
  Ref<BaseScrollView> shopScrollView, goodsScrollView;
  Ref<UIViewAnimate> refreshAnimateWhenContentChange;
  // The order of its tabs is that of the goods too.
  Ref<UITab> uiTab;
  Ref<UIItem> uiCurrency, uiCurrency2;
  std::vector<Ref<Object>> UiGems;
  Ref<UIPlayLogConsumeButton> uiRefreshBtn;
  Ref<Object> refreshFreeHint;
  Ref<WidgetSpiritGatherEffect> spiritGatherEffectShop;
  std::vector<Ref<Arrangement>> uiTables;
  Ref<Arrangement> table_holdingNum;
  Ref<HoldingNumber> hint_equipSize, hint_isntEquipSize;
  Ref<Object> btnMultiBuyMode;
  std::vector<Ref<Object>> multiBuyObjs;

  // The next fill of that list scrolls to its start.
  bool isFirstTime_shop = true, isFirstTime_goods = true;
  bool isPreSelect = false;
  // The preset names a shop, whose category then decides on the tab.
  bool isShopPreset_ = false;
  int selectShopID = -1, selectGoodsID = -1;
  std::string selectTab;
  // Where the layout has no tabs, the preset one stands for them; empty for all shops.
  std::string shownTab_;
  std::shared_ptr<ShopOpenContext> shopOpenContext;
  RecordList<GoodsInfo> nowGoodsList;
  // The stock of the goods that were given a cell last.
  GoodsRules::Storages storages_;

  FIELDS(UIShopPanel, UIViewFlow, fetchDataByCommerce, title, shop_time, shop_timeHint,
         shopScrollView, goodsScrollView, refreshAnimateWhenContentChange, uiTab, uiCurrency,
         uiCurrency2, UiGems, uiRefreshBtn, refreshFreeHint, spiritGatherEffectShop, buyGoodsCB,
         uiTables, table_holdingNum, hint_equipSize, hint_isntEquipSize, btnMultiBuyMode,
         multiBuyObjs)
  OPERATIONS(UIShopPanel, EnterMultiBuyMode, CancelMultiBuyMode, AutoMultiBuy, BtnCashier)
};

// One shop, whose cells are placed by hand.
class UIShopPanel_direct : public UIShopPanel {
 public:
  // Set before it is shown; with -1 it does nothing.
  int shopID = -1;
  std::vector<Ref<UIGoods_direct>> goodsContent;

  void enabled() override;

 protected:
  void HandleDisplayGoodList(const RecordList<GoodsInfo>& list) override;
  std::vector<UIGoods*> Cells() const override;
  void ReceivedShopEnd(std::vector<Stuff> rewards) override;

 private:
  // Lists what was bought, as other shops do.
  bool displayResultUI = false;

  FIELDS(UIShopPanel_direct, UIShopPanel, shopID, goodsContent, displayResultUI)
};
