/*
 * Works out the stats that an account's cards earn from the CurveAbility table and writes them to
 * userdata, as a total and by heroine. KeepCollection first gives the heroine cards that are
 * missing, so that these count too, then picks the rows each card has reached and sums them. Both
 * sums start from nothing on each call, so repeating it does not pile them up.
 */
#include "localserver/Collection.h"

#include <map>
#include <set>
#include <string>
#include <vector>

#include "localserver/Account.h"

namespace {
// The rows of each curve, by its number and the rarity.
using Curves = std::map<std::pair<int, int>, std::vector<const Json*>>;

// The pointers lead into the table itself, so the result must not outlive the table's rows.
Curves CurvesOf(ServerData& data) {
  Curves curves;
  for (const Json& row : data["tables/CurveAbility"].Items()) {
    curves[{row["type1"].ToInt(), row["type2"].ToInt()}].push_back(&row);
  }
  return curves;
}

// The last row of each of her curves that the card has reached.
std::vector<const Json*> StagesOf(Account& account, const Json& card, Curves& curves) {
  const Json& record = account.Data().Thing(card["id"].ToInt());
  const auto levelOf = [&](const Json& skill) {
    // The stored skill level counts from 0, the ordinals it is compared with from one higher: a
    // missing entry reads as level 1.
    return card["attribute"]["skill@" + std::to_string(skill.ToInt())].ToInt() + 1;
  };
  const std::pair<const char*, int> values[] = {
      {"libraryAbilityLimit", card["limit"].ToInt()},
      {"libraryAbilityLevel", account.CardLevel(card)},
      {"libraryAbilitySkill", levelOf(record["skills"].At(0))},
      {"libraryAbilitySkill", levelOf(record["ultimate"])}};
  std::vector<const Json*> stages;
  for (const auto& [curve, value] : values) {
    const Json* reached = nullptr;
    // The last fitting row wins, so the table must list ordinals in ascending order. With ordinals
    // 1, 5 and 10, a value of 7 takes the row of 5.
    for (const Json* row : curves[{record[curve].ToInt(-1), record["rare"].ToInt()}]) {
      if ((*row)["ordinal"].ToInt() <= value) reached = row;
    }
    if (reached) stages.push_back(reached);
  }
  return stages;
}

void AddStats(Json& sum, const Json& row) {
  if (sum.IsNull()) sum = Json::Object();
  for (const char* stat : {"hp", "mp", "atk", "def", "agi", "mag", "mdef"}) {
    if (const int added = row[stat].ToInt()) Raise(sum, stat, added);
  }
}

void MeetHeroines(Account& account) {
  // The ids are gathered first, because Give may add to the card list, which must not happen while
  // looping over it.
  std::set<int> heroines;
  for (const Json& card : account["card"].Items()) {
    heroines.insert(account.Data().Thing(card["id"].ToInt())["originIDBind"].ToInt());
  }
  for (const int id : heroines) {
    if (id > 0 && !account.Find("card", "id", id)) account.Give(Json::Object({{"id", id}}));
  }
}
}  // namespace

void KeepCollection(Account& account) {
  MeetHeroines(account);
  Curves curves = CurvesOf(account.Data());
  Json total = Json::Object(), byHeroine = Json::Object();
  for (const Json& card : account["card"].Items()) {
    const Json& record = account.Data().Thing(card["id"].ToInt());
    if (record["libraryAbilityLimit"].ToInt(-1) < 0) continue;
    for (const Json* stage : StagesOf(account, card, curves)) {
      AddStats(total, *stage);
      AddStats(byHeroine.Member(std::to_string(record["originIDBind"].ToInt())), *stage);
    }
  }
  account["userdata"].Set("libraryAbility", total).Set("libraryAbilityDictionary", byHeroine);
}
