// What holds for goods wherever they are offered: what they bring, how many can be bought, and why
// none.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "masterdata/items/Stuff.h"
#include "model/Records.h"

struct GoodsInfo;
struct PlayLogLimit;
struct ShopInfo;
struct ShopOpenContext;

using GoodsPtr = std::shared_ptr<GoodsInfo>;

namespace GoodsRules {

// Null when the account has none such.
std::shared_ptr<ShopInfo> FindShop(int shopID);
GoodsPtr FindGoods(int shopID, int goodsID);

Stuff Line(const GoodsInfo& goods);
Stuff Price(const GoodsInfo& goods);
std::vector<Stuff> Extras(const GoodsInfo& goods);

// In all, or for this day, week or month.
bool IsSoldOut(const GoodsInfo& goods);
// What the purse, the limits and the context allow. The context may be null.
int MostAtOnce(const GoodsInfo& goods, const ShopOpenContext* context);

// The storages that a purchase may fill.
struct Storages {
  bool hasEquip = false, hasIsntEquip = false;
  bool IsAnyFull() const;
};
Storages StoragesOf(const GoodsInfo& goods);

// The caption that says why they cannot be bought now; empty when they can.
std::string Refusal(const GoodsInfo& goods, bool isEquipReachMax);

// What a shop shows now, by `order`, with the sold-out goods last.
enum class Order { Ascending, Descending };
RecordList<GoodsInfo> OnShow(int shopID, Order order, const ShopOpenContext* context);

// Notes under that key that the player has seen this period's offers.
void MarkSeen(const std::string& key, const PlayLogLimit& period);

}  // namespace GoodsRules
