// What is asked about shops, packs and histories. The histories are in net/LogResult.h.
#pragma once

#include <string>
#include <vector>

#include "engine/values/OrderedMap.h"
#include "net/Request.h"

class Json;

namespace ServerAPI {

inline constexpr Query<> GetCommerceData{"GetCommerceData"};
inline constexpr Query<> GetShopList{"GetShopList"};
inline constexpr Request<int, int, int> BuyGoods{"BuyGoods", {"shopID", "id", "quantity"}, kBusy};
// With the "id" and the "quantity" of each.
inline constexpr Request<int, std::vector<OrderedMap<std::string, int>>> BuyMultiGoods{
    "BuyGoods", {"shopID", "items"}, kBusy};
// The token names the pack; the same one serves both requests.
inline constexpr Query<std::string> CashierPreCheck{"CashierPreCheck", {"verify"}};
inline constexpr Request<std::string> CashierForNotRealMoney{
    "CashierForNotRealMoney", {"verify"}, kBusy, Tell::NobodySignedInElsewhere};
// "gacha" for draws, "stuff" for a currency.
inline constexpr Query<std::string, Numbers, Json> QueryLog{
    "QueryLog", {"action", "ids", "json"}, kBusy};

}  // namespace ServerAPI
