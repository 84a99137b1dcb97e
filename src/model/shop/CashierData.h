// The packs that are for sale: bundles of things for a price in an item, with a limit, a window of
// time and prerequisites.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "core/utilities/IconDecorator.h"
#include "engine/values/Json.h"
#include "masterdata/PlayLogLimit.h"
#include "masterdata/TimeWindow.h"
#include "masterdata/items/Item.h"
#include "masterdata/items/Stuff.h"
#include "masterdata/quests/DisplayRule.h"
#include "model/Records.h"

// A thing in a pack.
struct ProductContent : Stuff {
  // Marked as an extra.
  bool bonus_tag = false;
  FIELDS(ProductContent, Stuff, bonus_tag)
};

struct CashierProduct : PlayLogLimit, TimeWindow {
  using ProductContent = ::ProductContent;

  std::string GetName() const;
  std::string GetInfo() const;
  // Whether the player may buy it now. That its window has ended is for the lists to tell.
  bool CanBuy() const;
  bool IsFreeProduct() const;
  // The first qualification among its contents, -1 when there is none.
  int GetQualifyID() const;
  bool IsSpeicalPack() const { return !flagTime.IsNull(); }
  // -2 when it is not sold for an item.
  double GetPrice() const;
  // What the price is paid in.
  std::string GetCurreny() const;

  int id = 0;
  // Not empty: sold for money under this code.
  std::string productID;
  std::shared_ptr<Item> price;
  LanguageTable name, info;
  int category = 0;
  int order = 0;
  // Purchases in all, -1 for any number, and those made.
  int limit = 0;
  int billingTimes = 0;
  // The icon stands in the frame of items.
  bool isItemStyle = false;
  std::string atlasName, iconName;
  std::vector<IconDecorator> decorate;
  // A thing shown as a card; -1: none.
  int decorateStuffID = -1;
  // Further badges and the number in each.
  OrderedMap<std::string, double> extraTag;
  // Which packs the player has bought, and which have to be bought first.
  std::vector<int> hadBeenPurchasedIDList;
  std::vector<int> preCashier;
  // Quests to win first, by area.
  OrderedMap<std::string, std::vector<int>> preBattle;
  // The highest and the lowest account level that may buy; 0 or less: any.
  int accountLevel_down = 0, accountLevel_up = 0;
  std::string prefab_bundle, prefab_asset;
  DisplayRule displayRule = DisplayRule::DEFAULT;
  bool displayOnLobby = false;
  // Badges that it raises.
  std::vector<std::string> hintKey;
  std::vector<ProductContent> products;
  bool needDoubleCheck = false;
  // Present for special packs; what it says is the server's own.
  Json flagTime;
  FIELDS(CashierProduct, PlayLogLimit, id, productID, price, name, info, category, order, limit,
         billingTimes, isItemStyle, atlasName, iconName, decorate, decorateStuffID, extraTag,
         hadBeenPurchasedIDList, preBattle, preCashier, accountLevel_down, accountLevel_up,
         prefab_bundle, prefab_asset, displayRule, displayOnLobby, hintKey, TIME_WINDOW, products,
         needDoubleCheck, flagTime)
};

class CashierData {
 public:
  using Product = CashierProduct;
  // The tab that the pack screen falls back to.
  static constexpr int DEFAULT_CATEGORY = 0;

  static CashierData& GetInstance();

  // In the server's order.
  const RecordList<Product>& productList() const { return productList_; }
  void SetProductList(RecordList<Product> list);
  // The tabs that have something to show, the highest first.
  const std::vector<int>& cashCategory() const { return cashCategory_; }
  // Whether the packs have changed since; true before there are any.
  bool IsProductUpdated(DateTime since) const { return productUpdateTime_ > since; }
  RecordList<Product> GetFreeProduct() const;

 private:
  RecordList<Product> productList_;
  std::vector<int> cashCategory_;
  DateTime productUpdateTime_ = DateTime::MaxValue;
};
