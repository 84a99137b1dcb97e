// The garden, and the bench on which its harvest is worked.
#include "localserver/Farm.h"

#include <algorithm>
#include <set>

#include "localserver/ServerTime.h"

namespace {
// Runs two things that share the account's rewards. A plot in "myFarming" goes from planting,
// which sets its seed and end time, through any number of speedups to receive, which pays out the
// harvest and empties it. The bench takes four things, compares them with the recipes, pays out a
// product or scraps, and puts the attempt into a log. What the player knows of the recipes is kept
// in "myFarmingCraftingRecipe", which both crafting and KeepRecipes fill.
constexpr int kLines = 4;

void ShowResultOn(Account& account, const char* screen) {
  account.also.Set("responsePrefab_uiBundle", "screens").Set("responsePrefab_uiAsset", screen);
}

// Slots count from 0, so with 3 plots the last is 2. A request without a slot reads as -1 and is
// refused instead of meaning the first plot. The plot's entry is made when it is first asked for.
Json& Plot(Account& account, const Json& slotID) {
  int plots = account.Data().Config("2_lobby_farming_seedSlot_Limit", 1);
  if (slotID.ToInt(-1) < 0 || slotID.ToInt() >= plots) throw Refusal("There is only wall there.");
  return account.GetOrAdd("myFarming", "slotID", slotID);
}

const Action planting("FarmingPlanting", [](Account& account, const Json& wanted) {
  constexpr int kSeed = 8;
  const Json& seed = account.Data().Thing(wanted["seedID"].ToInt());
  if (seed["usage"] != kSeed) throw Refusal("That will never come up.");
  Json& plot = Plot(account, wanted["slotID"]);
  if (plot["seedID"].ToInt() > 0) throw Refusal("Something is growing there.");
  account.Pay(wanted["seedID"].ToInt(), 1);
  plot.Set("seedID", seed["id"]);
  // Param1 is multiplied by 1000 to match ServerTime: 600 puts the end 600,000 later.
  plot.Set("endTime", ServerDate(ServerTime() + seed["param1"].ToInt64() * 1000));
});

const Action speedUp("FarmingSpeedUp", [](Account& account, const Json& wanted) {
  constexpr int kSpeedUp = 9;
  const Json& item = account.Data().Thing(wanted["speedUpItemID"].ToInt());
  Json& plot = Plot(account, wanted["slotID"]);
  if (item["usage"] != kSpeedUp || plot["seedID"].ToInt() <= 0) throw Refusal("Nothing to hurry.");
  account.Pay(wanted["speedUpItemID"].ToInt(), 1);
  int64_t end = FromServerDate(plot["endTime"].ToText());
  // The end may fall into the past, which does no harm: receive only asks whether it has been
  // reached.
  plot.Set("endTime", ServerDate(end - item["param1"].ToInt64() * 1000));
});

const Action receive("FarmingReceive", [](Account& account, const Json& wanted) {
  Json::List harvest;
  for (const Json& slotID : wanted["slotIDList"].Items()) {
    Json& plot = Plot(account, slotID);
    // The seed is tested first, so the blank end time of an emptied plot is not parsed.
    bool isRipe =
        plot["seedID"].ToInt() > 0 && FromServerDate(plot["endTime"].ToText()) <= ServerTime();
    if (!isRipe) throw Refusal("It needs a little longer.");
    std::string seed = std::to_string(plot["seedID"].ToInt());
    for (const Json& line : account.Data()["account/farm"]["harvest"][seed].Items()) {
      harvest.push_back(line);
    }
    // No seed above 0 means a free plot, for planting as for the test above. A slot listed twice
    // is thus refused the second time.
    plot.Set("seedID", -1);
    plot.Set("endTime", "");
    account.Count("farming", "receive");
  }
  account.Reward(harvest);
  ShowResultOn(account, "UIRewardRes");
});

// ---- The bench. Whoever finds the right four things learns how it is done.

int AmountOf(const Json& stuffs, const Json& id) {
  for (const Json& stuff : stuffs.Items()) {
    if (stuff["id"] == id) return stuff["amount"].ToInt();
  }
  return 0;
}

// How often the recipe can be made of these things; -1 when one of them is wrong.
int TimesOf(const Json& recipe, const Json& stuffs, int& right) {
  right = 0;
  int times = 1'000'000;
  for (int i = 1; i <= kLines; ++i) {
    std::string number = std::to_string(i);
    // For needs of 2, 1, 1, 3 and offers of 5, 4, 2, 9 the quotients are 2, 4, 2, 3, so the recipe
    // can be made twice. A missing thing brings times down to 0 but leaves the count in right. A
    // recipe must not state an amount of 0, since it divides.
    int needed = recipe["resourceItemAmount" + number].ToInt(1);
    int there = AmountOf(stuffs, recipe["resourceItemID" + number]);
    right += there > 0;
    times = std::min(times, there / needed);
  }
  return times;
}

bool AreFourThings(const Json& stuffs) {
  std::set<int> ids;
  for (const Json& stuff : stuffs.Items()) {
    if (stuff["amount"].ToInt() > 0) ids.insert(stuff["id"].ToInt());
  }
  // Both sizes are needed: the set drops repeated ids and empty amounts, the list shows surplus
  // entries.
  return stuffs.Size() == kLines && ids.size() == kLines;
}

const Action crafting("FarmingCrafting", [](Account& account, const Json& wanted) {
  enum { kFailed = 0, kAlmost = 1, kSuccessful = 2 };
  if (!AreFourThings(wanted["stuffs"])) throw Refusal("The pot takes four different things.");
  // Paid before any recipe is tried, and in full: a failure costs the same, and what exceeds the
  // recipe is used up too.
  account.Pay(wanted["stuffs"].Items());
  int result = kFailed;
  Json::List made;
  for (const Json& recipe : account.Data()["account/farm"]["recipes"].Items()) {
    int right = 0;
    int times = TimesOf(recipe, wanted["stuffs"], right);
    if (times >= 1) {
      result = kSuccessful;
      made = {Json::Object({{"id", recipe["rewardItemID"]}, {"amount", times}})};
      // Replaces the bare entry from KeepRecipes with the whole recipe, which is how it becomes
      // known.
      account.GetOrAdd("myFarmingCraftingRecipe", "id", recipe["id"]) = recipe;
      break;
    }
    constexpr int kNearly = 3;
    // Four right things in too small amounts also end here. The search goes on, as a later recipe
    // may still succeed.
    if (right >= kNearly) result = kAlmost;
  }
  if (made.empty()) {
    // Nothing is ever quite lost.
    const Json& scraps = account.Data()["account/farm"]["scraps"];
    made = scraps[result == kAlmost ? "almost" : "failed"].Items();
  }
  account.Reward(made);
  account.also.Set("resultType", result);
  ShowResultOn(account, "FarmingCraftingResult");
  // The rewards are read back from the answer, so the row has to be built after Reward.
  Json row = Json::Object({{"resourceList", wanted["stuffs"]},
                           {"rewardList", account.also["rewardList"]},
                           {"resultType", result}});
  Json::List log = {std::move(row)};
  size_t kept = account.Data().Config("2_lobby_farmingCrafting_log_amount", 20);
  for (const Json& older : account["_craftingLog"].Items()) {
    // The newest row stands in front: with a limit of 20, it is followed by at most 19 older ones.
    if (log.size() < kept) log.push_back(older);
  }
  account["_craftingLog"] = std::move(log);
});

const Action craftingLog("FarmingCraftingLog", [](Account& account, const Json&) {
  // A newcomer has not asked for the garden when signing in.
  KeepRecipes(account);
  account.also.Set("list", account["_craftingLog"]);
});
}  // namespace

void KeepRecipes(Account& account) {
  for (const Json& recipe : account.Data()["account/farm"]["recipes"].Items()) {
    const int card = recipe["taughtBy"].ToInt();
    const bool isKnown = recipe["isKnown"] == true || (card > 0 && account.Amount(card) > 0);
    // An entry that exists is left alone here, or a recipe learned at the bench would shrink back
    // to its bare outline.
    if (!isKnown && account.Find("myFarmingCraftingRecipe", "id", recipe["id"])) continue;
    account.GetOrAdd("myFarmingCraftingRecipe", "id", recipe["id"]) =
        isKnown ? recipe
                : Json::Object({{"id", recipe["id"]},
                                {"type", recipe["type"]},
                                {"rewardItemID", recipe["rewardItemID"]}});
  }
}
