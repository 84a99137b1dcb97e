// Shops, packs and the histories of what was spent there.
#include "localserver/Shops.h"

#include <algorithm>

#include "localserver/Regulars.h"
#include "localserver/ServerTime.h"

namespace {
// This refers to the account's data itself, not to a copy. Whoever adds dates or counts to an
// offer copies it first.
const Json& Wares(Account& account) { return account.Data()["account/shops"]; }
std::string KeyOf(const Json& id) { return std::to_string(id.ToInt()); }
// Shop 3 and goods 12 give "3_12". With the shop in the key, the same goods id in two shops is
// counted apart.
std::string PlaysOf(const Json& goods) { return KeyOf(goods["shopID"]) + "_" + KeyOf(goods["id"]); }

// What has "_days" is offered until the end of a span of so many, and then again.
void SetWindow(Json& offer) {
  // An offer without "_days" keeps the dates it came with.
  const int64_t span = offer["_days"].ToInt() * kDay;
  if (span <= 0) return;
  // The division rounds down to a whole number of spans since time zero, so a window is the same
  // for all accounts. With 7 days on day 20, begin is day 14 and the next window starts on day 21;
  // the date told as the beginning is a day earlier, 13.
  const int64_t begin = ServerTime() / span * span;
  offer.Set("dateBegin", ServerDate(begin - kDay)).Set("dateEnd", ServerDateBefore(begin + span));
}

// Goods with a "_round" take turns: each day, and each refresh, brings the next round.
int RoundOf(Account& account, const Json& shop) {
  const int rounds = shop["_rounds"].ToInt();
  // A shop without rounds stays at 0, and the remainder below is not taken by zero.
  if (rounds < 1) return 0;
  const int today = static_cast<int>(ServerTime() / kDay);
  // The first look at a shop with rounds fixes day zero for the account. That day is shared by its
  // shops, while refreshes are counted for each shop.
  if (account["_firstMarketDay"].IsNull()) account["_firstMarketDay"] = today;
  const int days = today - account["_firstMarketDay"].ToInt();
  // First day 100, today 104, two refreshes and three rounds: (4 + 2) % 3 = 0, the first round
  // again.
  return (days + account["_refreshes"][KeyOf(shop["shopID"])].ToInt()) % rounds;
}

// Nobody is sold a second of what can be held once only, wherever the first came from.
bool IsOwnedAlready(Account& account, int id) {
  return account.Data().Thing(id)["maximum"] == 1 && account.Amount(id) > 0;
}

// With what is left of things that can be bought only so often. What has a "vipLevel" is put aside
// for regulars of those ranks.
Json::List GoodsOf(Account& account, const Json& shop) {
  const int round = RoundOf(account, shop), rank = RankAsRegular(account);
  Json::List offered;
  // Each entry is copied, since restLimit and the dates are this account's own and must not get
  // into the shop data.
  for (Json goods : Wares(account)["goodsList"][KeyOf(shop["shopID"])].Items()) {
    // Goods without "_round" take the current round as their default, so they pass on any day.
    if (goods["_round"].ToInt(round) != round) continue;
    if (goods["vipLevel"].Size() > 0 && !Contains(goods["vipLevel"], rank)) continue;
    const int limit = goods["limit"].ToInt();
    // With a limit of 5 and 2 bought, 3 are left. Buy raises the same count under the same key.
    if (limit > 0) goods.Set("restLimit", limit - account["_bought"][PlaysOf(goods)].ToInt());
    if (IsOwnedAlready(account, goods["id_goods"].ToInt())) goods.Set("restLimit", 0);
    SetWindow(goods);
    offered.push_back(std::move(goods));
  }
  return offered;
}

// Throws rather than returning nothing, so callers use the result unchecked. It points into the
// shop data.
const Json& FindShop(Account& account, const Json& shopID) {
  for (const Json& shop : Wares(account)["shopList"].Items()) {
    if (shop["shopID"] == shopID) return shop;
  }
  throw Refusal("That stall has closed.");
}
}  // namespace

// Works on a copy of the packs and returns it; putting it into the reply is left to the caller.
Json TellPacks(Account& account) {
  Json bought = Json::Array();
  Json packs = Wares(account)["productList"];
  for (Json& pack : EntriesOf(packs)) {
    const int times = account["_packs"][KeyOf(pack["id"])].ToInt();
    pack.Set("billingTimes", times);
    SetWindow(pack);
    if (times > 0) bought.Add(pack["id"]);
  }
  // A second pass, because the list of bought packs is complete only after the first, and each
  // pack carries the whole list.
  for (Json& pack : EntriesOf(packs)) pack.Set("hadBeenPurchasedIDList", bought);
  return packs;
}

// Puts two members into the reply: the shops with their dates, and the goods of each under the
// shop's id as text. Call it after a change, so that rounds and remaining counts are current.
void TellShops(Account& account) {
  Json shops = Wares(account)["shopList"], goods = Json::Object();
  for (Json& shop : EntriesOf(shops)) {
    SetWindow(shop);
    goods.Set(KeyOf(shop["shopID"]), GoodsOf(account, shop));
  }
  account.also.Set("shopList", std::move(shops));
  account.also.Set("goodsList", std::move(goods));
}

// Only uses up a free refresh; the next round is brought by RefreshShop. False means that the free
// ones are spent, and then no play is counted. With a playLogLimit of 1, the first call returns
// true.
bool TakeFreeRefresh(Account& account, const Json& shopID) {
  const Json& shop = FindShop(account, shopID);
  if (shop["playLogKey"].IsNull()) throw Refusal("That stall has nothing else.");
  if (account.Plays(shop["playLogKey"].ToText()) >= shop["playLogLimit"].ToInt()) return false;
  account.Play(shop);
  return true;
}

void RefreshShop(Account& account, const Json& shopID) {
  // Raised before GoodsOf is called, which then already gives the goods of the new round.
  Raise(account["_refreshes"], KeyOf(shopID));
  for (const Json& goods : GoodsOf(account, FindShop(account, shopID))) {
    // Goods that take turns come back with their play log cleared, so plays from an earlier turn
    // do not count against them. Goods without a round keep theirs.
    if (!goods["_round"].IsNull()) account.Remove("playLogs", "key", goods["playLogKey"]);
  }
  TellShops(account);
}

// A gain adds a batch at the end with its own end date; a loss is taken from the front, the oldest
// first. With batches of 100 and 50 and a change of -120, the first gives 100 and goes, the second
// gives 20 and keeps 30.
void KeepGemBatches(Account& account, int change) {
  constexpr int kDaysKept = 180;
  Json::List batches = account["itemAsset"].Items();
  if (change > 0) {
    batches.push_back(Json::Object({{"id", account.Data().Config("itemIDForAndroidGem")},
                                    {"amount", change},
                                    {"endTime", ServerDate(ServerTime() + kDaysKept * kDay)}}));
  }
  for (Json& batch : batches) {
    // For a gain, -change is below zero and the clamp makes it 0, so the batches stay whole.
    const int spent = std::clamp(-change, 0, batch["amount"].ToInt());
    Raise(batch, "amount", -spent);
    change += spent;
  }
  // Dropping empty batches also keeps each amount at 1 or more, which the clamp above needs: its
  // upper bound must not fall below 0.
  std::erase_if(batches, [](const Json& batch) { return batch["amount"].ToInt() < 1; });
  account["itemAsset"] = std::move(batches);
}

namespace {
const Action getShopList("GetShopList", [](Account& account, const Json&) { TellShops(account); });
const Action getCommerceData("GetCommerceData", [](Account& account, const Json&) {
  TellShops(account);
  account.also.Set("productList", TellPacks(account));
});

// ---- Goods.

void Buy(Account& account, const Json& shopID, const Json& id, int quantity) {
  // Buying goes by the same list that is shown, so goods of another round or rank are refused. The
  // list must outlive the reference to the goods taken from it below.
  const Json::List offered = GoodsOf(account, FindShop(account, shopID));
  const auto found =
      std::ranges::find_if(offered, [&id](const Json& goods) { return goods["id"] == id; });
  if (found == offered.end() || quantity < 1) throw Refusal("That one is off the shelf.");
  const Json& goods = *found;
  if (goods["limit"].ToInt() > 0) {
    if (quantity > goods["restLimit"].ToInt()) throw Refusal("There are none left.");
    Raise(account["_bought"], PlaysOf(goods), quantity);
  }
  account.Play(goods, Times(1, quantity));
  // Goods with a price of 0 are free, and their priceID is not looked at.
  if (goods["price"].ToInt() > 0) {
    account.Pay(goods["priceID"].ToInt(), Times(goods["price"].ToInt(), quantity));
  }
  Json::List lines = Lines(goods["extraGoods"], "id_gift{0}");
  lines.insert(lines.begin(), Line(goods, "id_goods"));
  // A line without an amount counts as one. Ten of a thing, bought three times, make 30; the extra
  // gifts are multiplied in the same way.
  for (Json& line : lines) line.Set("amount", Times(line["amount"].ToInt(1), quantity));
  account.Reward(lines);
}

const Action buyGoods("BuyGoods", [](Account& account, const Json& wanted) {
  for (const Json& item : wanted["items"].Items()) {
    Buy(account, wanted["shopID"], item["id"], item["quantity"].ToInt());
  }
  // The request has two forms, a list of items or a single id with its quantity. The single form
  // is read only when "items" is missing; an empty list buys nothing.
  if (wanted["items"].IsNull()) {
    Buy(account, wanted["shopID"], wanted["id"], wanted["quantity"].ToInt());
  }
  TellShops(account);
});

// ---- Packs. The purchase key is the pack's id and a time: "7_1712145600".

void CheckPack(Account& account, const Json& pack) {
  const auto times = [&account](const Json& id) { return account["_packs"][KeyOf(id)].ToInt(); };
  // Without a limit the default of -1 switches the check off, whereas a limit of 0 means that the
  // pack is not sold at all.
  const int limit = pack["limit"].ToInt(-1);
  if (limit >= 0 && times(pack["id"]) >= limit) throw Refusal("Sold out.");
  account.CheckPlays(pack);
  for (const Json& earlier : pack["preCashier"].Items()) {
    if (times(earlier) < 1) throw Refusal("Another pack comes first.");
  }
  if (account.Level() < pack["accountLevel_up"].ToInt()) throw Refusal("That one is for later.");
  for (const Json& content : pack["products"].Items()) {
    // A pack that holds a pass is refused while the player's pass of that id still runs; once its
    // end has gone by, it can be bought again.
    const Json* pass = account.Find("qualify", "id", content["id"]);
    if (pass && FromServerDate((*pass)["endTime"].ToText()) > ServerTime()) {
      throw Refusal("Yours is still good.");
    }
  }
}

// One that the player may buy.
const Json& FindPack(Account& account, const Json& wanted) {
  // The last underscore cuts off the time, and what stands before an earlier one is dropped too:
  // "a_7_1712145600" becomes "a_7", then "7". A key without underscores is taken whole.
  std::string key = wanted["verify"].ToText();
  std::string id = key.substr(0, key.rfind('_'));
  id = id.substr(id.rfind('_') + 1);
  for (const Json& pack : Wares(account)["productList"].Items()) {
    if (KeyOf(pack["id"]) != id) continue;
    CheckPack(account, pack);
    return pack;
  }
  throw Refusal("That one is off the shelf.");
}

// As a battle's result, which tells experience apart from things.
Json TellResult(Account& account) {
  // Lines whose thing has this usage are summed as experience; the others become loot. The
  // rewardList has to be filled already, so this comes after Reward.
  constexpr int kExperience = 999;
  int experience = 0;
  Json loots = Json::Array();
  for (const Json& line : account.also["rewardList"].Items()) {
    if (account.Data().Thing(line["id"].ToInt())["usage"] == kExperience) {
      experience += line["amount"].ToInt();
    } else {
      loots.Add(line);
    }
  }
  return Json::Object(
      {{"loots", loots}, {"experience", experience}, {"experience_player", experience}});
}

// Runs the checks of the purchase and drops the pack found; a refusal reaches the client as an
// exception thrown from FindPack.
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
  account.Play(pack);
  CountAsRegular(account, pack["price"]["amount"].ToInt());
  // Counted before TellPacks, so that billingTimes and the list of bought packs in the reply
  // include this purchase.
  Raise(account["_packs"], KeyOf(pack["id"]));
  account.Reward(pack["products"].Items());
  account.also.Set("finalRewards", TellResult(account));
  account.also.Set("productList", TellPacks(account));
});

// ---- Histories.

const Action queryLog("QueryLog", [](Account& account, const Json& wanted) {
  bool isGacha = wanted["action"] == "gacha";
  Json rows = Json::Array();
  for (const Json& row : account[isGacha ? "_gachaLog" : "_stuffLog"].Items()) {
    bool isWanted = Contains(wanted["ids"], row[isGacha ? "gachaID" : "id"]);
    // Without ids, all rows are wanted. The gachaID serves the choice above and is left out of
    // what is told.
    if (wanted["ids"].Size() == 0 || isWanted) rows.Add(row).Remove("gachaID");
  }
  account.also.Set("list", rows);
  account.also.Set("cdTimeSec", account.Data().Config("gem_log_refresh_cdsec"));
});
}  // namespace
