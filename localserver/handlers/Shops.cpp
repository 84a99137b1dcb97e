// Shops, packs and the histories of what was spent there.
#include "localserver/Shops.h"

#include <algorithm>

namespace {
std::string PlaysOf(const Json& goods) {
  return std::to_string(goods["shopID"].ToInt()) + "_" + std::to_string(goods["id"].ToInt());
}

// With what is left of things that can be bought only so often.
Json TellGoods(Account& account) {
  Json shops = account.Data()["account/shops"]["goodsList"];
  for (const auto& [shop, list] : shops.Entries()) {
    for (Json& goods : EntriesOf(shops.Member(shop))) {
      int limit = goods["limit"].ToInt();
      if (limit <= 0) continue;
      goods.Set("restLimit", limit - account["_bought"][PlaysOf(goods)].ToInt());
    }
  }
  return shops;
}

}  // namespace

Json TellPacks(Account& account) {
  Json packs = account.Data()["account/shops"]["productList"];
  for (Json& pack : EntriesOf(packs)) {
    std::string id = std::to_string(pack["id"].ToInt());
    pack.Set("billingTimes", account["_packs"][id].ToInt());
  }
  return packs;
}

void TellShops(Account& account) {
  account.also.Set("shopList", account.Data()["account/shops"]["shopList"]);
  account.also.Set("goodsList", TellGoods(account));
}

namespace {
const Action getShopList("GetShopList", [](Account& account, const Json&) { TellShops(account); });
const Action getCommerceData("GetCommerceData", [](Account& account, const Json&) {
  TellShops(account);
  account.also.Set("productList", TellPacks(account));
});

// ---- Goods.

void Buy(Account& account, const Json& shopID, const Json& id, int quantity) {
  const Json* wanted = nullptr;
  for (const Json& goods :
       account.Data()["account/shops"]["goodsList"][std::to_string(shopID.ToInt())].Items()) {
    if (goods["id"] == id) wanted = &goods;
  }
  if (!wanted || quantity < 1) throw Refusal("That stall has closed.");
  const Json& goods = *wanted;
  int limit = goods["limit"].ToInt();
  if (limit > 0 && account["_bought"][PlaysOf(goods)].ToInt() + quantity > limit) {
    throw Refusal("There are none left.");
  }
  account.Play(goods, quantity);
  if (goods["price"].ToInt() > 0) {
    account.Pay(goods["priceID"].ToInt(), goods["price"].ToInt() * quantity);
  }
  if (limit > 0) Raise(account["_bought"], PlaysOf(goods), quantity);
  Json line = Line(goods, "id_goods");
  line.Set("amount", line["amount"].ToInt(1) * quantity);
  account.Reward({line});
}

const Action buyGoods("BuyGoods", [](Account& account, const Json& wanted) {
  for (const Json& item : wanted["items"].Items()) {
    Buy(account, wanted["shopID"], item["id"], item["quantity"].ToInt());
  }
  if (wanted["items"].IsNull()) {
    Buy(account, wanted["shopID"], wanted["id"], wanted["quantity"].ToInt());
  }
  TellShops(account);
});

// ---- Packs. The purchase key is the pack's id and a time: "7_1712145600".

const Json& FindPack(Account& account, const Json& wanted) {
  std::string key = wanted["verify"].ToText();
  std::string id = key.substr(0, key.rfind('_'));
  id = id.substr(id.rfind('_') + 1);
  for (const Json& pack : account.Data()["account/shops"]["productList"].Items()) {
    if (std::to_string(pack["id"].ToInt()) != id) continue;
    int limit = pack["limit"].ToInt(-1);
    if (limit >= 0 && account["_packs"][id].ToInt() >= limit) throw Refusal("Sold out.");
    return pack;
  }
  throw Refusal("That one is off the shelf.");
}

const Action cashierPreCheck("CashierPreCheck", [](Account& account, const Json& wanted) {
  FindPack(account, wanted);
});

const Action buyPack("CashierForNotRealMoney", [](Account& account, const Json& wanted) {
  const Json& pack = FindPack(account, wanted);
  // Each token buys once.
  Json& used = account["_usedTokens"];
  if (Contains(used, wanted["verify"])) throw Refusal("That has been paid for.");
  used.Add(wanted["verify"]);
  account.Pay(pack["price"]["id"].ToInt(), pack["price"]["amount"].ToInt());
  Raise(account["_packs"], std::to_string(pack["id"].ToInt()));
  account.Reward(pack["products"].Items());
  account.also.Set("finalRewards", Json::Object({{"loots", account.also["rewardList"]}}));
  account.also.Set("productList", TellPacks(account));
});

// ---- Histories.

const Action queryLog("QueryLog", [](Account& account, const Json& wanted) {
  bool isGacha = wanted["action"] == "gacha";
  Json rows = Json::Array();
  for (const Json& row : account[isGacha ? "_gachaLog" : "_stuffLog"].Items()) {
    bool isWanted = Contains(wanted["ids"], row[isGacha ? "gachaID" : "id"]);
    if (wanted["ids"].Size() == 0 || isWanted) rows.Add(row);
  }
  account.also.Set("list", rows);
  account.also.Set("cdTimeSec", account.Data().Config("gem_log_refresh_cdsec"));
});
}  // namespace
