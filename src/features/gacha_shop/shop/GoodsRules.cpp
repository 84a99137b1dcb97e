/*
 * Works out what goods cost and bring, how many can be bought, whether they are on show and why
 * they are refused. The free functions read the account's lists afresh on each call, while a
 * ShopOpenContext holds the needs still open and turns them into a purchase ceiling. MostAtOnce()
 * joins the two, and GetPurchaseLimit() in turn relies on Extras(), so a change to what goods
 * bring shifts limits and visibility together.
 */
#include "features/gacha_shop/shop/GoodsRules.h"

#include <algorithm>
#include <cstdint>

#include "core/Ports.h"
#include "core/settings/ClientConfig.h"
#include "engine/values/Rounding.h"
#include "engine/values/StableSort.h"
#include "features/gacha_shop/shop/ShopOpenContext.h"
#include "features/gacha_shop/shop/ShoppingCart.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/GiftLines.h"
#include "masterdata/items/ItemData.h"
#include "model/ClientData.h"
#include "model/shop/GoodsInfo.h"
#include "model/shop/ShopInfo.h"
#include "model/things/HoldingCaps.h"

namespace GoodsRules {
namespace {
// The `param2` of a box that holds no equipment.
constexpr int kWithoutEquipment = 1;

RecordList<GoodsInfo> GoodsOf(int shopID) {
  return ClientData::instance().goodsList.Get(std::to_string(shopID));
}
bool IsGoneForGood(const GoodsInfo& goods) { return goods.HasLimit() && goods.restLimit < 1; }
// The "daily" counter also serves weekly and monthly limits; Refusal() tells them apart by
// playLogType.
bool IsGoneForNow(const GoodsInfo& goods) {
  return goods.HasDailyLimit() && goods.RestDailyTimes() < 1;
}
}  // namespace

std::shared_ptr<ShopInfo> FindShop(int shopID) {
  return FindFirst(ClientData::instance().shopList,
                   [shopID](const ShopInfo& shop) { return shop.shopID == shopID; });
}

GoodsPtr FindGoods(int shopID, int goodsID) {
  return FindFirst(GoodsOf(shopID),
                   [goodsID](const GoodsInfo& goods) { return goods.id == goodsID; });
}

Stuff Line(const GoodsInfo& goods) {
  return {goods.id_goods,    goods.amount_goods,  goods.rare_goods,
          goods.limit_goods, goods.buildID_goods, goods.buildID_suffix_goods};
}

Stuff Price(const GoodsInfo& goods) { return {goods.priceID, goods.price}; }

std::vector<Stuff> Extras(const GoodsInfo& goods) {
  return goods.extraGoods ? GetGifts(*goods.extraGoods, -1, "", "_gift{0}") : std::vector<Stuff>();
}

bool IsSoldOut(const GoodsInfo& goods) { return IsGoneForGood(goods) || IsGoneForNow(goods); }

int MostAtOnce(const GoodsInfo& goods, const ShopOpenContext* context) {
  int most = ClientData::instance().CountCanUseMaxTimes(Price(goods));
  // A negative count means that the purse sets no bound, so the cart's line maximum stands in. The
  // smallest bound then wins: money for 8, 5 left in all, 3 left today and a context limit of 2
  // give 2.
  if (most < 0) most = ShoppingCart::SYSTEM_MAX();
  if (goods.HasLimit()) most = std::min(most, goods.restLimit);
  if (goods.HasDailyLimit()) most = std::min(most, goods.RestDailyTimes());
  if (context) most = std::min(most, context->GetPurchaseLimit(goods));
  return std::max(most, 0);
}

bool Storages::IsAnyFull() const {
  return (hasEquip && HoldingCaps::RoomLeft(false) < 1) ||
         (hasIsntEquip && HoldingCaps::RoomLeft(true) < 1);
}

Storages StoragesOf(const GoodsInfo& goods) {
  if (const auto piece = EquipmentData::GetInstance().Find(goods.id_goods)) {
    const auto type = piece->equipType();
    const bool isntEquipment = type && type->isntEquipment;
    return {.hasEquip = !isntEquipment, .hasIsntEquip = isntEquipment};
  }
  const auto item = ItemData::GetInstance().Find(goods.id_goods);
  // A box may yield either kind, so it counts against both storages. Other items leave both flags
  // false, and IsAnyFull() is then false however full the storages are.
  const bool isBox =
      item && item->HasUsage(ItemData::UsageType::GachaBox) && item->param2 != kWithoutEquipment;
  return {.hasEquip = isBox, .hasIsntEquip = isBox};
}

// The first reason that applies wins. The overall limit comes before the periodic one, so goods
// that are gone for good are not described as sold out merely for today.
std::string Refusal(const GoodsInfo& goods, bool isEquipReachMax) {
  if (IsGoneForGood(goods)) return "2_lobby_shop_soldOut";
  if (IsGoneForNow(goods)) {
    if (goods.playLogType == EndTimeType::NextMonth) return "2_lobby_shop_soldOut_Monthly";
    if (goods.playLogType == EndTimeType::NextWeek) return "2_lobby_shop_soldOut_Weekly";
    return "2_lobby_shop_soldOut_daily";
  }
  if (!goods.IsInTime()) return "2_lobby_shop_goods_timesExpired";
  return isEquipReachMax ? "2_lobby_shop_goods_equipMax" : "";
}

RecordList<GoodsInfo> OnShow(int shopID, Order order, const ShopOpenContext* context) {
  RecordList<GoodsInfo> list = GoodsOf(shopID);
  std::erase_if(list, [context](const GoodsPtr& goods) {
    return !goods->IsInTime() || (context && !context->CanDisplay(*goods));
  });
  const auto key = [order](const GoodsInfo& goods) {
    const int64_t place = goods.order;
    // False sorts before true, which keeps sold-out goods last in both directions. Descending with
    // places 1, 2 and a sold-out 3 gives the keys (false, -2), (false, -1), (true, -3), hence 2,
    // 1, 3. The place is 64 bits wide so that negating it cannot overflow.
    return std::pair(IsSoldOut(goods), order == Order::Ascending ? place : -place);
  };
  StableSort(list, [&key](const GoodsPtr& a, const GoodsPtr& b) { return key(*a) < key(*b); });
  return list;
}

void MarkSeen(const std::string& key, const PlayLogLimit& period) {
  // A mark from the same period is left as it is; otherwise today's date by the server's clock
  // replaces it.
  if (ClientConfig::AlreadyWatched(key, period.playLogType)) return;
  ClientConfig::Set(key, CorePorts::Current().serverTime().ToString("yyyy-MM-dd"));
}

}  // namespace GoodsRules

// ---- ShopOpenContext

ShopOpenContext::ShopOpenContext(const std::vector<int>& ids, Amounts needs)
    : goodsIDs(ids.begin(), ids.end()), materialNeeds(std::move(needs)) {
  for (auto& [id, need] : materialNeeds) need = std::max(need, 0);
}

void ShopOpenContext::AddMaterialAmount(Amounts& amounts, int materialID, int amount) {
  // Amounts below 1 never enter the map, and GetPurchaseLimit() depends on that when it divides by
  // them.
  if (materialID < 1 || amount < 1) return;
  // Goods and extras may bring the same material, so amounts add up, and a sum too large for an
  // int stops at its limit.
  amounts[materialID] = SaturatingCast<int>(static_cast<double>(amounts[materialID]) + amount);
}

ShopOpenContext::Amounts ShopOpenContext::GetMaterialAmounts(const GoodsInfo& goods) {
  Amounts amounts;
  AddMaterialAmount(amounts, goods.id_goods, goods.amount_goods);
  for (const Stuff& extra : GoodsRules::Extras(goods)) {
    AddMaterialAmount(amounts, extra.id, extra.amount);
  }
  return amounts;
}

int ShopOpenContext::GetPurchaseLimit(const GoodsInfo& goods) const {
  if (!goodsIDs.contains(goods.id)) return 0;
  int limit = 0;
  for (const auto& [id, amount] : GetMaterialAmounts(goods)) {
    const auto need = materialNeeds.find(id);
    if (need == materialNeeds.end() || need->second < 1) continue;
    // Division rounded up, written so that it cannot overflow: a need of 7 at 3 apiece takes (7 -
    // 1) / 3 + 1 = 3 purchases. The largest result over all materials counts, because the slowest
    // need has to be covered too; if another material takes 4, the limit is 4.
    limit = std::max(limit, (need->second - 1) / amount + 1);
  }
  return limit;
}

void ShopOpenContext::ApplyPurchase(const GoodsInfo& goods, int quantity) {
  if (quantity < 1 || !CanDisplay(goods)) return;
  for (const auto& [id, amount] : GetMaterialAmounts(goods)) {
    const auto need = materialNeeds.find(id);
    if (need == materialNeeds.end()) continue;
    // Surplus is not carried: a need of 7 met by 3 purchases of 3 ends at 0, not -2. The product
    // is computed in 64 bits.
    need->second =
        static_cast<int>(std::max<int64_t>(0, need->second - int64_t{quantity} * amount));
  }
}
