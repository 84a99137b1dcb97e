// What can be done to a card.
#include "localserver/Cards.h"

#include <algorithm>

#include "localserver/Spoils.h"

// Handles stories told by cards and the ways to improve, lock or sell a card. DoAction puts the
// asset type and the action into a name and passes the call on to the handler registered under it.
// The improving handlers look the card up by assetID, check its limits, pay, and only then change
// it, so that a refused payment leaves the card as it was. NameResult then tells the client which
// success panel to show.
void NameResult(Account& account, const std::string& kind) {
  account.also.Set("responsePrefab_uiBundle", "screens")
      .Set("responsePrefab_uiAsset", "SuccessPanel_" + kind);
}

void EnterStory(Account& account, const Json& storyID) {
  const Json& story = account.Data().Find("tables/CharEvent", storyID.ToInt(-1));
  if (story.IsNull() || story["type"].ToInt() != 0) throw Refusal("Nobody knows that story.");
  const bool isSealed = !story["cardAttributeKey"].ToText().empty();
  const Json cards = account["card"];
  // One and the same card must meet all the conditions; the level of one and the bond of another
  // do not add up. Only a story with a cardAttributeKey also needs its page unlocked.
  const bool isOpen = std::ranges::any_of(cards.Items(), [&](const Json& card) {
    return card["id"] == story["cardID"] && account.CardLevel(card) >= story["level"].ToInt() &&
           card["rare"].ToInt() >= story["rare"].ToInt() &&
           card["attribute"]["kizuna"].ToInt() >= story["kizuna"].ToInt() &&
           (!isSealed || card["attribute"]["memoryStory"] == 1);
  });
  if (!isOpen) throw Refusal("She is not ready to tell that one.");
}

Json FinishStory(Account& account, const Json& storyID) {
  const Json& story = account.Data().Find("tables/CharEvent", storyID.ToInt());
  Json& progress = account["myQuestProgress"].Member(std::to_string(storyID.ToInt()));
  Spoils spoils;
  // The story's mark lies under quest "0" of its own ID. The reward is given while that is still
  // empty; the [0] set below stops it the next time.
  if (progress["0"].Size() == 0 && story["rewardID"].ToInt() > 0) {
    spoils.gifts.push_back(
        Json::Object({{"id", story["rewardID"]}, {"amount", story["rewardAmount"]}}));
  }
  progress.Set("0", Json::List{0});
  return spoils.Give(account);
}

// Answers false when the request is not about a story page: no such card, no such story, or the
// first thing offered is not the first cost. It refuses only once the request is known to be meant
// for it, so a caller can try something else on false.
bool UnlockStory(Account& account, const Json& wanted) {
  const Json* card = account.Find("card", "assetID", wanted["assetID"]);
  if (!card) return false;
  const Json& story = account.Data().Find(
      "tables/CharEvent", {{"cardID", (*card)["id"]}, {"cardAttributeKey", "memoryStory"}});
  if (story.IsNull()) return false;
  const Json::List costs = account.Costs(story, story["refineType_unlock"].ToInt(), 0);
  if (costs.empty() || wanted["stuffs"].At(0)["id"] != costs[0]["id"]) return false;
  if ((*card)["attribute"]["memoryStory"] == 1) throw Refusal("That page is open already.");
  account.Pay(costs);
  account.Get("card", "assetID", wanted["assetID"]).Member("attribute").Set("memoryStory", 1);
  return true;
}

namespace {
Json& Card(Account& account, const Json& wanted) {
  return account.Get("card", "assetID", wanted["assetID"]);
}

// One step more of a number that the table Refine has a price for at each step.
void Improve(Account& account, Json& card, const std::string& attribute, const Json& record,
             std::string_view refineType, int max) {
  // The current level also picks the price: going from 3 to 4 pays for step 3. An attribute not
  // yet there counts as 0, and at max nothing is paid.
  int level = card["attribute"][attribute].ToInt();
  if (level >= max) throw Refusal("She is as good at it as anyone can be.");
  account.Pay(account.Costs(record, record[refineType].ToInt(-1), level));
  card.Member("attribute").Set(attribute, level + 1);
}

const Action lockAssets("LockAssets", [](Account& account, const Json& wanted) {
  std::string_view list = wanted["collection"] == "Card" ? "card" : "asset";
  for (const Json& locker : wanted["list"].Items()) {
    // A locked card is passed over by TakeOthers and refused by sell.
    account.Get(list, "assetID", locker["assetID"]).Set("isLocked", locker["isLocked"].ToBool());
  }
});

// Takes others of the same kind, which memories are combined with. False for other costs.
bool TakeOthers(Account& account, const Json& cost, const Json& assetID) {
  if (ServerData::KindOf(cost["id"].ToInt()) != ServerData::Kind::Card) return false;
  // Takes one card a round and searches afresh each time, because Remove changes the list. Locked
  // cards and the one being improved are left out; among the rest the last match goes.
  for (int left = cost["amount"].ToInt(); left > 0; --left) {
    const Json* other = nullptr;
    for (const Json& entry : account["card"].Items()) {
      bool isFree = !entry["isLocked"].ToBool() && entry["assetID"] != assetID;
      if (entry["id"] == cost["id"] && isFree) other = &entry;
    }
    if (!other) throw Refusal("This takes another one of the same.");
    // The assetID is copied, since the original lies inside the entry that is being removed.
    account.Remove("card", "assetID", Json((*other)["assetID"]));
  }
  return true;
}

const Action limitBreakCard("LimitBreakCard", [](Account& account, const Json& wanted) {
  Json& card = Card(account, wanted);
  int limit = card["limit"].ToInt();
  if (limit >= account.Data().Thing(card["id"].ToInt())["limit"].ToInt()) {
    throw Refusal("She has passed every limit there is.");
  }
  Json::List costs = account.Costs(card, "refineType_limitBreak", limit);
  // Costs that are cards are taken here and struck from the list, so Pay gets only what is left.
  std::erase_if(costs,
                [&](const Json& cost) { return TakeOthers(account, cost, wanted["assetID"]); });
  account.Pay(costs);
  // Looked up again: removing other cards may have moved the entries, and the reference from above
  // may no longer hold.
  Raise(Card(account, wanted), "limit");
  NameResult(account, "limit");
});

const Action rareUpCard("RareUpCard", [](Account& account, const Json& wanted) {
  Json& card = Card(account, wanted);
  if (card["rare"].ToInt() >= account.Data().Thing(card["id"].ToInt())["rareMax"].ToInt()) {
    throw Refusal("There is no higher rank.");
  }
  // The bond is checked before paying, so a card that is not ready costs nothing.
  if (account.BondLevel(card) < account.Data().Config("2_rareUp_condition_kizunaLv")) {
    throw Refusal("She hardly knows you yet.");
  }
  account.Pay(account.Costs(card, "refineType_rareUp", card["rare"].ToInt()));
  Raise(card, "rare");
  NameResult(account, "rare");
});

// ---- Everything else comes as "DoAction", with the kind of thing and what to do with it.

const Handler doAction("DoAction", [](const Call& call) {
  // For assetType "card" and action "refine" this gives "DoAction/card/refine". The handler found
  // gets the same call, so it reads its details from the same parameters.
  std::string action = "DoAction/" + call.parameters["assetType"].ToText() + "/" +
                       call.parameters["action"].ToText();
  const Handler::Answer* answer = Handler::Find(action);
  return answer ? (*answer)(call) : Account::Refuse(-1, "Nobody here knows how to do that.");
});

const Action refine("DoAction/card/refine", [](Account& account, const Json& wanted) {
  Json& card = Card(account, wanted);
  const Json& skill = account.Data().Find("tables/Skill", wanted["json"]["id"].ToInt());
  const Json& awakened = card["extraQualify"];
  // The second awakening is asked first, because a card that has it has the first one too and
  // would otherwise stop at the lower maximum.
  const char* max = awakened["awaken_sp"].ToBool() ? "enhanceMax_awakenSP"
                    : awakened["awaken"].ToBool()  ? "enhanceMax_awaken"
                                                   : "enhanceMax";
  Improve(account, card, "skill@" + std::to_string(skill["id"].ToInt()), skill, "refineType",
          skill[max].ToInt());
  NameResult(account, "skill");
});

const Action awakenSkill("DoAction/card/awakenSkill", [](Account& account, const Json& wanted) {
  Json& card = Card(account, wanted);
  const Json& skill = account.Data().Find("tables/Skill", wanted["json"]["id"].ToInt());
  // With a maximum of 1 this works once for each skill, from 0 to 1, at the price of step 0.
  Improve(account, card, "awakenSkill@" + std::to_string(skill["id"].ToInt()), skill,
          "awakenRefineType", 1);
  NameResult(account, "awaken");
});

const Action potential("DoAction/card/potential", [](Account& account, const Json& wanted) {
  Json& card = Card(account, wanted);
  const Json& node = account.Data().Find("tables/CardPotential", wanted["json"]["id"].ToInt());
  const Json& record = account.Data().Thing(card["id"].ToInt());
  // -1 stands for no level of its own, and then the common setting applies. A 0 in the record is
  // kept and asks for no level.
  int from = record["potentialUnlockLevel"].ToInt(-1);
  if (from < 0) from = account.Data().Config("cardPotentialUnlockLevel");
  if (account.CardLevel(card) < from) throw Refusal("She needs more levels first.");
  Improve(account, card, "potential@" + std::to_string(node["id"].ToInt()), node, "refineType",
          node["maxLevel"].ToInt());
  NameResult(account, "potential");
});

const Action awaken("DoAction/card/awaken", [](Account& account, const Json& wanted) {
  Json& card = Card(account, wanted);
  std::string kind = wanted["json"]["qualify"].ToText();
  bool isSecond = kind == "awaken_sp";
  // The kind comes from the client and becomes a key of extraQualify, so anything but the two
  // known names is refused, with the same words as for a card already awakened.
  if ((!isSecond && kind != "awaken") || card["extraQualify"][kind].ToBool()) {
    throw Refusal("She is wide awake.");
  }
  if (isSecond && !card["extraQualify"]["awaken"].ToBool()) throw Refusal("She has to wake first.");
  const Json& record = account.Data().Thing(card["id"].ToInt());
  if (account.CardLevel(card) < record[isSecond ? "awakenSPLevel" : "awakenLevel"].ToInt()) {
    throw Refusal("She needs more levels first.");
  }
  account.Pay(account.Costs(card, isSecond ? "awakenSPRefineType" : "awakenRefineType", 0));
  card.Member("extraQualify").Set(kind, true);
  NameResult(account, "awaken");
});

const Action resetLevel("DoAction/card/resetLevel", [](Account& account, const Json& wanted) {
  Json& card = Card(account, wanted);
  account.Pay(account.Data().Config("resetCardLevelConsume_id"),
              account.Data().Config("resetCardLevelConsume_amount"));
  // The experience comes back as the items that give most of it.
  constexpr int kConsumable = 1, kExperience = 2;
  // Read before it is set to 0, for the payback is reckoned from it.
  int experience = card["experience"].ToInt();
  card.Set("experience", 0);
  std::vector<const Json*> items;
  for (const Json& item : account.Data()["tables/Item"].Items()) {
    if (item["usage"] == kConsumable && item["param1"] == kExperience) items.push_back(&item);
  }
  // The largest come first, so that the payback takes few items. With 12,350 experience and items
  // worth 5000, 1000 and 100, it gives 2, 2 and 3 of them; the last 50 are lost.
  std::sort(items.begin(), items.end(), [](const Json* a, const Json* b) {
    return (*a)["param2"].ToInt() > (*b)["param2"].ToInt();
  });
  Json::List returned;
  for (const Json* item : items) {
    // An item worth 0 would divide by zero below.
    int each = std::max(1, (*item)["param2"].ToInt());
    if (experience < each) continue;
    returned.push_back(Json::Object({{"id", (*item)["id"]}, {"amount", experience / each}}));
    experience %= each;
  }
  account.Reward(returned);
});

const Action changeSkin("DoAction/card/changeSkin", [](Account& account, const Json& wanted) {
  int skin = wanted["json"]["id"].ToInt();
  // A skin of 0 or less needs nothing owned.
  if (skin > 0 && account.Amount(skin) < 1) throw Refusal("That is not in her wardrobe.");
  Card(account, wanted).Member("attribute").Set("skin", skin);
});

const Action sell("DoAction/card/sell", [](Account& account, const Json& wanted) {
  Json& card = Card(account, wanted);
  bool isMemory = card["cardType"].ToInt() == 1;
  if (!isMemory || card["isLocked"].ToBool()) throw Refusal("She is not for sale.");
  constexpr int kPerRank = 200;
  // Worked out before Remove, after which the card's reference is no longer good. A memory of rank
  // 3 brings 600, and one without a rank counts as rank 1.
  int worth = kPerRank * card["rare"].ToInt(1);
  account.Remove("card", "assetID", wanted["assetID"]);
  account.Reward(
      {Json::Object({{"id", account.Data().Config("itemIDForGold")}, {"amount", worth}})});
});
}  // namespace
