// What a caller still lacks. A shop that is opened with it shows only the goods that help, and
// sells no more of them than it takes:
//
//   auto context = std::make_shared<ShopOpenContext>(goodsIDs, needs);
//   CommandManager::Execute(CommandData(CommandType::SHOP_ABOVE, shopID, -1), {context});
#pragma once

#include <map>
#include <set>
#include <vector>

struct GoodsInfo;

struct ShopOpenContext {
  // By the id of a material.
  using Amounts = std::map<int, int>;

  ShopOpenContext(const std::vector<int>& goodsIDs, Amounts needs);

  bool CanDisplay(const GoodsInfo& goods) const { return GetPurchaseLimit(goods) > 0; }
  // So many purchases cover all that these goods can cover.
  int GetPurchaseLimit(const GoodsInfo& goods) const;
  void ApplyPurchase(const GoodsInfo& goods, int quantity);

  // What one purchase brings.
  static Amounts GetMaterialAmounts(const GoodsInfo& goods);
  static void AddMaterialAmount(Amounts& amounts, int materialID, int amount);

  std::set<int> goodsIDs;
  // Never below 0.
  Amounts materialNeeds;
};
