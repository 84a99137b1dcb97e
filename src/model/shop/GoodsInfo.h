// A thing for sale in a shop. Its play limit counts the purchases of each period.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/texts/LanguageTable.h"
#include "masterdata/PlayLogLimit.h"
#include "masterdata/TimeWindow.h"
#include "masterdata/items/GiftContents.h"

struct GoodsInfo : PlayLogLimit, TimeWindow {
  std::string GetInfo() const;
  bool HasLimit() const { return limit > 0; }
  // Costs nothing and can be taken now. What can be taken without end does not count: nobody needs
  // to be told of it.
  bool IsFreeGood() const;

  int shopID = 0;
  int id = 0;
  int order = 0;
  int priceID = 0;
  // 0 or less: free.
  int price = 0;
  // Purchases in all, and how many of them are left; 0 or less: not limited.
  int limit = 0;
  int restLimit = 0;
  // Not empty: marked as for VIP players.
  std::vector<int> vipLevel;
  // What is bought, as a line of things.
  int id_goods = 0, rare_goods = 0, limit_goods = 0;
  int buildID_goods = 0, buildID_suffix_goods = 0;
  int amount_goods = 0;
  // Given with each purchase.
  std::shared_ptr<GiftContents> extraGoods;
  // The item finder does not offer it.
  bool doNotDisplayAtSpeedAccess = false;
  LanguageTable info;
  bool needDoubleCheck = false;
  FIELDS(GoodsInfo, PlayLogLimit, shopID, id, order, priceID, price, limit, vipLevel, id_goods,
         rare_goods, limit_goods, buildID_goods, buildID_suffix_goods, amount_goods,
         doNotDisplayAtSpeedAccess, extraGoods, info, TIME_WINDOW, restLimit, needDoubleCheck)
};
