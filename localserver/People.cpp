/*
 * Describes captains and other players in one shape, an object of profile, cards, items, assets
 * and teams, so that callers need not know which kind an id belongs to. Captains are built from
 * the table account/people and players from their stored accounts; TellAnybody picks between the
 * two, and the list and the map of several people both go through it. Totals are counted anew at
 * each telling, and KeepTotals writes them into the own account. An id that nobody has gives null
 * or is passed over.
 */
#include "localserver/People.h"

#include "localserver/Guilds.h"
#include "localserver/LocalServer.h"
#include "localserver/ServerTime.h"

namespace {
constexpr int kTitleUsage = 101;
constexpr int64_t kHour = 60 * kMinute;

// By reference, since FindPlayer hands out records from inside it that must outlive the call.
const Store::Collection& Players(Account& account) {
  return account.Server().Records().All("accounts");
}

// Sets the attributes of a profile that follow from its owner's cards. Those that stand for the
// characters themselves are in nobody's list.
void CountCards(Account& account, Json& profile, const Json& cards) {
  // Memory cards add their level but are no heroines: two heroines of levels 10 and 20 with a
  // memory card of level 5 give a cardLevelSummary of 35 and a cardsize of 2.
  int levels = 0, heroines = 0;
  for (const Json& card : cards.Items()) {
    const Json& record = account.Data().Thing(card["id"].ToInt());
    const bool isMemory = record["cardType"].ToInt() == 1;
    if (!isMemory && record["originIDBind"] == card["id"]) continue;
    levels += account.CardLevel(card);
    heroines += !isMemory;
  }
  profile.Member("attribute").Set("cardLevelSummary", levels).Set("cardsize", heroines);
}

// Works on a copy of the stored userdata, so telling a player changes nothing in the store. Each
// item entry with the title usage counts once, whatever its amount.
Json ProfileWithTotals(Account& account, const Json& player) {
  Json profile = player["userdata"];
  CountCards(account, profile, player["card"]);
  int titles = 0;
  for (const Json& item : player["item"].Items()) {
    titles += account.Data().Thing(item["id"].ToInt())["usage"] == kTitleUsage;
  }
  profile.Member("attribute")
      .Set("titlesize", titles)
      .Set("friend", static_cast<int>(player["_friends"]["mylist"].Size()));
  return profile;
}

// The account keeps its assets as a map and the reply wants a list, so the keys are dropped. The
// items stay empty, though the profile's titlesize is still counted from them.
Json TellPlayer(Account& account, const Json& player) {
  Json assets = Json::Array();
  for (const auto& [assetID, asset] : player["asset"].Entries()) assets.Add(asset);
  return Json::Object({{"profile", ProfileWithTotals(account, player)},
                       {"cards", player["card"]},
                       {"items", Json::Array()},
                       {"assets", assets},
                       {"teams", player["team"]}});
}

// A captain's card names what she wears by the ids of the tables, slot by slot.
void Dress(Account& account, Json& card, Json& assets) {
  // A copy, because the member leaves the card before the loop reads it. Slot 0 of the card "7-2"
  // becomes the asset "7-2-0", and the card's "weaponslot@0" refers to it.
  const Json worn = card["wears"];
  card.Remove("wears");
  for (size_t slot = 0; slot < worn.Size(); ++slot) {
    const std::string assetID = card["assetID"].ToText() + "-" + std::to_string(slot);
    assets.Add(Json::Object({{"assetID", assetID},
                             {"id", worn.At(slot)},
                             {"rare", account.Data().Thing(worn.At(slot).ToInt())["rare"]}}));
    card.Member("reference").Set("weaponslot@" + std::to_string(slot), assetID);
  }
}
}  // namespace

const Json& FindPerson(Account& account, const Json& uid) {
  return account.Data().Find("account/people", {{"UID", uid}});
}

Json TellPerson(Account& account, const Json& person) {
  ServerData& data = account.Data();
  std::string uid = person["UID"].ToText();
  Json cards = Json::Array(), members = Json::Array(), assets = Json::Array(), memory = "";
  for (const Json& known : person["cards"].Items()) {
    const Json& record = data.Thing(known["id"].ToInt());
    Json card = known;
    // The size before this card is added gives its number, so captain "7" has the cards "7-1",
    // "7-2" and so on. Dress builds on this id and has to come later.
    card.Set("assetID", uid + "-" + std::to_string(cards.Size() + 1));
    // The table gives levels but the reply carries experience, so a level becomes the experience
    // at which it begins. A missing level counts as 1, which gives 0.
    card.Set("experience", data.ExperienceOf(record["expCurve"].ToInt(), known["level"].ToInt(1)));
    card.Remove("level");
    Dress(account, card, assets);
    if (card["cardType"] == 0) members.Add(card["assetID"]);
    // With several cards of this kind the last one is shown.
    if (card["cardType"] != 0) memory = card["assetID"];
    cards.Add(std::move(card));
  }
  Json profile = person;
  profile.Remove("cards");
  profile.Remove("level");
  profile.Set("experience",
              data.ExperienceOf(data.Config("playerExpCurve"), person["level"].ToInt(1)));
  profile.Remove("hoursAway");
  AddMembership(account, profile);
  // Counted back from now at each telling, so a captain with 3 hoursAway was last seen three hours
  // ago on any day. It is read from `person`, as the profile has already lost the member.
  profile.Set("updatedAt", ServerDate(ServerTime() - person["hoursAway"].ToInt() * kHour));
  CountCards(account, profile, cards);
  profile.Set("lobbyDisplayList", Json::List{members.At(0)});
  profile.Set("reference", Json::Object({{"represents_profile", members.At(0)},
                                         {"represents_battle_normal", members.At(0)},
                                         {"represents_memoryCard", memory}}));
  Json team = Json::Object({{"type", "normal"}, {"id", 0}, {"member", members}});
  return Json::Object({{"profile", profile},
                       {"cards", cards},
                       {"items", Json::Array()},
                       {"assets", assets},
                       {"teams", Json::List{team}}});
}

// An account whose name is still empty counts as nobody, so it is neither listed, told nor
// changed. The null is static because a reference to it is returned.
const Json& FindPlayer(Account& account, const Json& uid) {
  static const Json kNone;
  const auto found = Players(account).find(uid.ToText());
  if (found == Players(account).end()) return kNone;
  return found->second["userdata"]["name"].ToText().empty() ? kNone : found->second;
}

// The own id is passed over as well, so a caller who may meet it has to change `account` itself.
// Badges are counted last, to take in what `change` did.
void ChangePlayer(Account& account, const Json& uid, const std::function<void(Account&)>& change) {
  if (uid == account.UID() || FindPlayer(account, uid).IsNull()) return;
  const Call call{account.Server(), {}, {}, {}};
  Account other(call, uid.ToText());
  change(other);
  other.CountBadges();
}

Json EverybodyElse(Account& account) {
  Json uids = Json::Array();
  for (const Json& person : account.Data()["account/people"].Items()) uids.Add(person["UID"]);
  for (const auto& [uid, player] : Players(account)) {
    if (uid != account.UID() && !FindPlayer(account, uid).IsNull()) uids.Add(uid);
  }
  return uids;
}

// Where a captain and a player share an id, the captain is told.
Json TellAnybody(Account& account, const Json& uid) {
  const Json &person = FindPerson(account, uid), &player = FindPlayer(account, uid);
  if (person.IsNull() && player.IsNull()) return {};
  Json told = person.IsNull() ? TellPlayer(account, player) : TellPerson(account, person);
  // A card rests only for the one whom it has helped.
  const Json& helped = FindPlayer(account, account.UID())["_supporters"][uid.ToText()];
  if (helped.IsText()) told.Member("lastupdate").Set("represents_battle_normal", helped);
  return told;
}

Json TellPeople(Account& account, const Json& uids) {
  Json people = Json::Array();
  for (const Json& uid : uids.Items()) {
    if (Json told = TellAnybody(account, uid); !told.IsNull()) people.Add(std::move(told));
  }
  return people;
}

// An id that is asked for twice stands twice in the list of TellPeople but once in this map.
Json TellPeopleByID(Account& account, const Json& uids) {
  Json people = Json::Object(), list = TellPeople(account, uids);
  for (const Json& person : list.Items()) {
    people.Set(person["profile"]["UID"].ToText(), person);
  }
  return people;
}

void KeepTotals(Account& account) {
  const Json& own = FindPlayer(account, account.UID());
  if (own.IsNull()) return;
  Json profile = ProfileWithTotals(account, own);
  account["userdata"] = std::move(profile);
}
