/*
 * Keeps the lines of one shop's joint purchase and tracks what remains of each currency as they
 * change. A quantity should pass GetBuyMaxQuality() for the limits of the goods, then
 * CheckBudget() for the money, then Add(), which checks neither. CheckBudget() also opens the
 * budget entry that Add() charges, so it has to come first for each currency. Cashier() only
 * totals the lines; payment is up to the caller.
 */
#include "features/gacha_shop/shop/ShoppingCart.h"

#include <algorithm>
#include <functional>

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/Singleton.h"
#include "engine/values/StableSort.h"
#include "features/gacha_shop/shop/GoodsRules.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/ItemData.h"
#include "model/ClientData.h"
#include "model/shop/GoodsInfo.h"
#include "model/things/HoldingCaps.h"
#include "ui/framework/quantities/UIQuality.h"

ShoppingCartGoods::ShoppingCartGoods(const GoodsInfo& goods, int amount)
    : ShopID(goods.shopID),
      ID(goods.id),
      PriceID(goods.priceID),
      Price(goods.price),
      Amount(amount) {}

ShoppingCart& ShoppingCart::Instance() { return Singleton<ShoppingCart>(); }

int ShoppingCart::SYSTEM_MAX() { return UIQuality::SYSTEM_MAX(); }

void ShoppingCart::Setup(int shop, std::shared_ptr<const ShopOpenContext> context) {
  shopID = shop;
  context_ = std::move(context);
  goodsList.clear();
  budgetList.clear();
}

int ShoppingCart::GetBuyMaxQuality(const GoodsInfo& goods) const {
  const int most = std::min(GoodsRules::MostAtOnce(goods, context_.get()), SYSTEM_MAX());
  // Only equipment is bounded by storage room here; a box is not, though StoragesOf() counts it
  // against both storages.
  if (!EquipmentData::GetInstance().Find(goods.id_goods)) return most;
  return std::min(most, HoldingCaps::MostAtOnce(GoodsRules::StoragesOf(goods).hasIsntEquip));
}

int ShoppingCart::CheckBudget(const ShoppingCartGoods& line, int quantity) {
  if (!IsFor(line.ShopID)) return 0;
  const int held = GetGoodsAmount(line);
  // The purse is read only when a currency is first met; after that the entry already reflects the
  // lines in the cart.
  const int64_t budget =
      budgetList.try_emplace(line.PriceID, ClientData::instance().GetAmount(line.PriceID))
          .first->second;
  // Only units beyond those held need new money. Holding 2 and asking for 5 at 30 costs 90; a
  // budget of 70 allows 2 + 70 / 30 = 4. Free goods return here, before the division.
  if (line.Price < 1 || budget >= line.Price * (int64_t{quantity} - held)) return quantity;
  return static_cast<int>(held + budget / line.Price);
}

void ShoppingCart::Add(const ShoppingCartGoods& line, int amount) {
  if (!IsFor(line.ShopID)) return;
  amount = std::max(amount, 0);
  if (const auto budget = budgetList.find(line.PriceID); budget != budgetList.end()) {
    // A smaller quantity gives money back: going from 5 to 2 at 30 makes the change -3 and the
    // budget 90 larger.
    const int64_t change = amount - GetGoodsAmount(line);
    budget->second = std::max<int64_t>(0, budget->second - line.Price * change);
  }
  const auto held = std::ranges::find(goodsList, line.ID, &ShoppingCartGoods::ID);
  (held == goodsList.end() ? goodsList.emplace_back(line) : *held).Amount = amount;
  std::erase_if(goodsList, [](const ShoppingCartGoods& each) { return each.Amount == 0; });
}

int ShoppingCart::GetGoodsAmount(const ShoppingCartGoods& line) const {
  const auto held = std::ranges::find(goodsList, line.ID, &ShoppingCartGoods::ID);
  return IsFor(line.ShopID) && held != goodsList.end() ? held->Amount : 0;
}

ShoppingCart::Bill ShoppingCart::Cashier() {
  // Highest price id first, the same order as the totals below, so lines and bill agree.
  StableSort(goodsList, [](const auto& a, const auto& b) { return a.PriceID > b.PriceID; });
  std::map<int, int64_t, std::greater<>> totals;
  for (const ShoppingCartGoods& line : goodsList) {
    totals[line.PriceID] += int64_t{line.Price} * line.Amount;
  }
  Bill bill{.count = static_cast<int>(goodsList.size())};
  // The size test keeps a lone total even when it is 0, so free goods in one currency still show a
  // price.
  for (const auto& [id, total] : totals) {
    // What is free adds nothing to another price.
    if (total == 0 && totals.size() > 1) continue;
    const auto item = ItemData::GetInstance().Find(id);
    if (!bill.priceStr.empty()) bill.priceStr += Caption::Get("shop_currency_link_symbol");
    bill.priceStr +=
        Caption::Get("2_lobby_shop_MultiBuyGoods_Format",
                     {std::to_string(id), item ? item->GetName() : "", CountText(total)});
  }
  return bill;
}
