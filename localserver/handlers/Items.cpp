// Using things up.
#include <algorithm>

#include "localserver/Account.h"
#include "localserver/Cards.h"
#include "localserver/Farm.h"
#include "localserver/Gachas.h"
#include "localserver/ServerTime.h"
#include "localserver/Voyages.h"

namespace {
// What `usage` and `param1` of an item say that it does.
enum Usage {
  kCurrency = 0,
  kConsumable = 1,
  kMemoryExperience = 6,
  kGachaBox = 600,
  kChoiceBox = 602
};
enum Effect { kSparks = 1, kCardExperience = 2, kAttribute = 100, kVoyageTime = 101 };

// It lives for one entry of "stuffs". `wanted` is the whole request, so its "assetID" and
// "playerChoiceID" hold for each entry alike.
struct Use {
  Account& account;
  const Json& wanted;
  const Json& item;
  int amount;

  // "param2" is what a single item gives: three items of 20 have a strength of 60.
  int Strength() const { return Times(item["param2"].ToInt(), amount); }
  Json& Card() const { return account.Get("card", "assetID", wanted["assetID"]); }
};

void AddSparks(const Use& use) { use.account.AddPoints("ap", use.Strength()); }

void AddCardExperience(const Use& use) {
  Json& card = use.Card();
  Account& account = use.account;
  ServerData& data = account.Data();
  // Cards of type 1 share one fixed cap. For the others it grows with "limit": with a base of 50
  // and 10 for each limit, a card of limit 2 stops at 70.
  int max = card["cardType"].ToInt() == 1
                ? data.Config("memoryCardLvMax")
                : data.Config("cardLvMax_limitBreak_defaultLevelMax") +
                      data.Config("cardLvMax_limitBreak_levelAddPerLimit") * card["limit"].ToInt();
  if (account.CardLevel(card) >= max) throw Refusal("She has learned all she can for now.");
  int curve = data.Thing(card["id"].ToInt())["expCurve"].ToInt();
  int most = data.ExperienceOf(curve, max);
  // Gold goes by the full strength, also when the cap below lets only part of the experience
  // through.
  account.Pay(data.Config("itemIDForGold"),
              Times(use.Strength(), data.Config("goldValuePerCardExp")));
  card.Set("experience", std::min(most, card["experience"].ToInt() + use.Strength()));
  account.Count("cardenhance", "level");
  NameResult(account, "level");
}

// Such as the bond; those who like a gift count it double.
void AddAttribute(const Use& use) {
  Json& card = use.Card();
  ServerData& data = use.account.Data();
  int character = data.Thing(card["id"].ToInt())["libraryInfo"].ToInt();
  bool isLiked = Contains(data.Find("tables/CharInfo", character)["favoriteItem"], use.item["id"]);
  int times = isLiked ? data.Config("favorite_add_from_kizuna") : 1;
  std::string attribute = use.item["paramS1"].ToText();
  // Widened before multiplying, so that the product is not cut to an int. Three gifts of 20 with a
  // factor of 2 raise the attribute by 120, while the count below grows by 3.
  Raise(card.Member("attribute"), attribute, int64_t{use.Strength()} * times);
  use.account.Count("cardenhance", attribute, use.amount);
  NameResult(use.account, "kizuna");
}

void AddVoyageTime(const Use& use) {
  use.account.Reward(RoundsOf(use.account, use.Strength() * kMinute));
}

void OpenBox(const Use& use) {
  int gacha = use.item["param1"].ToInt();
  // Each box is a draw of its own, so several boxes can hold different things.
  for (int i = 0; i < use.amount; ++i) use.account.Reward({DrawFrom(use.account, gacha)});
}

void OpenChosenBox(const Use& use) {
  const Json* chosen = nullptr;
  for (const Json& line : use.account.Data()["account/gachas"]["rates"].Items()) {
    // The choice comes from the request, so it must also belong to the gacha of this very box; an
    // id from another box finds nothing.
    bool isIt = line["gachaID"] == use.item["param1"] && line["id"] == use.wanted["playerChoiceID"];
    if (isIt) chosen = &line;
  }
  if (!chosen) throw Refusal("That is not in the box.");
  for (int i = 0; i < use.amount; ++i) use.account.Reward({Line(*chosen, "id")});
  KeepRecipes(use.account);
}

// Money buys a larger bag. It has been paid by then.
void EnlargeBag(const Use& use) {
  Account& account = use.account;
  ServerData& data = account.Data();
  Json& attribute = account["userdata"].Member("attribute");
  int times = attribute["expandAssetTimes"].ToInt();
  // The price is that of the next enlargement: with 4 done, it asks for step 5. One use makes one
  // step, whatever the amount.
  Json::List costs =
      account.Costs(Json(), data.Config("expandAsset_refine_eachTime_consume"), times + 1);
  // What was paid must be the whole price, in item and exact amount. Paying more does not pass
  // either.
  bool isRight =
      costs.size() == 1 && costs[0]["id"] == use.item["id"] && costs[0]["amount"] == use.amount;
  bool hasRoom = times < data.Config("expandAsset_curve_max_times");
  if (!isRight || !hasRoom) throw Refusal("The bag is as large as it gets.");
  Raise(attribute, "expandAssetTimes");
}

using Work = void (*)(const Use& use);
// Currency and boxes are known by "usage" alone, since the "param1" of a box names its gacha. The
// rows need both to match; nullptr means that the item cannot be used this way.
Work WorkOf(const Json& item) {
  struct Row {
    int usage, effect;
    Work work;
  };
  static constexpr Row kRows[] = {
      {kConsumable, kSparks, AddSparks},
      {kConsumable, kCardExperience, AddCardExperience},
      {kConsumable, kAttribute, AddAttribute},
      {kConsumable, kVoyageTime, AddVoyageTime},
      {kMemoryExperience, kCardExperience, AddCardExperience},
  };
  if (item["usage"] == kCurrency) return EnlargeBag;
  if (item["usage"] == kGachaBox) return OpenBox;
  if (item["usage"] == kChoiceBox) return OpenChosenBox;
  for (const Row& row : kRows) {
    if (item["usage"] == row.usage && item["param1"] == row.effect) return row.work;
  }
  return nullptr;
}

// A request that unlocks a story ends there. Otherwise the entries are worked off in order, and
// each is paid before its work runs, which is why `EnlargeBag` only compares the price.
const Action useItem("UseItem", [](Account& account, const Json& wanted) {
  if (UnlockStory(account, wanted)) return;
  for (const Json& stuff : wanted["stuffs"].Items()) {
    const Json& item = account.Data().Thing(stuff["id"].ToInt());
    int amount = stuff["amount"].ToInt();
    Work work = WorkOf(item);
    // Comes before the payment, so an amount of zero or less never reaches `Pay`.
    if (!work || amount < 1) throw Refusal("Nobody knows what to do with that.");
    account.Pay(stuff["id"].ToInt(), amount);
    work({account, wanted, item, amount});
  }
});
}  // namespace
