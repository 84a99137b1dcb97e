#include "localserver/Arena.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "localserver/People.h"
#include "localserver/Quests.h"

const Json& EventOf(Account& account, const std::string& type) {
  const Json& events = account.Data()["account/events"];
  for (const char* kind : {"pvpInfo", "wbInfo", "campaignInfo"}) {
    if (const Json* event = events[kind].Find(type)) return *event;
  }
  throw Refusal("That is not on this week.");
}

Json& RankingOf(Account& account, const std::string& type) {
  Json& ranking = account["_ranking"].Member(type);
  if (ranking.IsNull()) {
    ranking = Json::Object({{"type", type},
                            {"id", EventOf(account, type)["id"]},
                            {"point", 0},
                            {"highestPoint", 0},
                            {"totalPoint", 0},
                            {"rank", 100},
                            {"levelLog", Json::Array()}});
  }
  return ranking;
}

namespace {
void DrawOpponents(Account& account, const std::string& type) {
  constexpr size_t kOpponents = 4;
  Json::List people;
  for (const Json& person : account.Data()["account/people"].Items()) {
    people.push_back(person["UID"]);
  }
  Json drawn = Json::Array();
  while (drawn.Size() < kOpponents && !people.empty()) {
    auto place = people.begin() + Draw(0, static_cast<int>(people.size()));
    drawn.Add(*place);
    people.erase(place);
  }
  account["_opponents"].Set(type, drawn);
}

// A match of three takes twelve: those whom a captain lacks come as reserves, a little weaker.
Json TellOpponent(Account& account, const std::string& type, Json person) {
  constexpr int kHeroines = 12, kFirstHeroine = 10101, kLevelsBehind = 4;
  if (type != "player3v3") return TellPerson(account, person);
  Json& cards = person.Member("cards");
  Json reserve = cards.At(0);
  reserve.Remove("wears");
  reserve.Set("level", std::max(1, reserve["level"].ToInt() - kLevelsBehind));
  for (int id = kFirstHeroine; id < kFirstHeroine + kHeroines; ++id) {
    const auto isHer = [id](const Json& card) { return card["id"] == id; };
    if (std::ranges::any_of(cards.Items(), isHer)) continue;
    reserve.Set("id", id);
    reserve.Set("rare", account.Data().Thing(id)["rare"]);
    cards.Add(reserve);
  }
  Json told = TellPerson(account, person), defence = told["teams"].At(0);
  defence.Set("type", EventOf(account, type)["defenceTeamType"]);
  told.Member("teams").Add(defence);
  return told;
}

void TellArena(Account& account, const std::string& type) {
  if (account["_opponents"][type].IsNull()) DrawOpponents(account, type);
  const Json& event = EventOf(account, type);
  const Json& uids = account["_opponents"][type];
  Json opponents = Json::Array(), people = Json::Object();
  for (const Json& uid : uids.Items()) {
    people.Set(uid.ToText(), TellOpponent(account, type, FindPerson(account, uid)));
    opponents.Add(Json::Object({{"UID", uid}, {"questID", event["questIDs"].At(0)}}));
  }
  account.also.Set("pvpInfo", Json::Object({{type, event}}));
  account.also.Set("battleList", Json::Object({{type, opponents}}));
  account.also.Set("chatProfile", people);
  account.also.Set("ranking", Json::Object({{type, Json::List{RankingOf(account, type)}}}));
}

const Action getPVPInfo("GetPVPInfo", [](Account& account, const Json& wanted) {
  TellArena(account, wanted["type"].ToText());
});
const Action refreshPVPInfo("RefreshPVPInfo", [](Account& account, const Json& wanted) {
  DrawOpponents(account, wanted["type"].ToText());
  TellArena(account, wanted["type"].ToText());
});

// The map of the bout, with the opponent's crew in the places of the map's own. Places for which
// it has nobody stay empty.
Json MakeMap(const Json& quest, const Json& opponent) {
  constexpr int kOpponent = 1, kMemory = 1;
  if (opponent.IsNull()) return quest;
  Json::List crew = opponent["cards"].Items();
  std::erase_if(crew, [](const Json& card) { return card["cardType"] == kMemory; });
  Json map = quest, points = Json::Array();
  auto next = crew.begin();
  for (Json point : quest["pointObject"].Items()) {
    if (point["_type"] == kOpponent) {
      if (next == crew.end()) continue;
      const Json& card = *next++;
      for (const char* member : {"id", "assetID", "rare", "limit"}) point.Set(member, card[member]);
    }
    points.Add(std::move(point));
  }
  map.Set("pointObject", points);
  return map;
}

void Enter(Account& account, const std::string& type, const Json& questID, const Json& opponent) {
  const Json& event = EventOf(account, type);
  const Json& quest = FindQuest(account, event["areaID"], questID);
  Json crew = opponent.IsNull() ? Json() : TellOpponent(account, type, opponent);
  account["_battle"] = Json::Object({{"opponent", opponent["UID"]}});
  account.also.Set("areaID", event["areaID"]);
  account.also.Set("questID", questID);
  account.also.Set("mapData", Json(Json::List{MakeMap(quest, crew)}).Write());
}

const Action enterPVP("EnterPVP", [](Account& account, const Json& wanted) {
  std::string type = wanted["type"].ToText();
  const Json& event = EventOf(account, type);
  const Json& opponent = FindPerson(account, wanted["targetUID"]);
  if (opponent.IsNull()) throw Refusal("Nobody of that name is in the yard.");
  if (!wanted["isSimulate"].ToBool()) account.SpendPoints(event["defPointKey"].ToText(), 1);
  Enter(account, type, event["questIDs"].At(0), opponent);
});

// ---- The player's own castle.

const Action getCastle("GetCastle", [](Account& account, const Json&) {
  account.also.Set("castle", account["castle"]);
});
const Action editCastle("EditCastle", [](Account& account, const Json& wanted) {
  account.GetOrAdd("castle", "id", wanted["castle"]["id"]) = wanted["castle"];
  account.also.Set("castle", account["castle"]);
});

// ---- Rankings. Everybody else stands on a ladder of points that the player climbs.

// Who stands there by their ids, the best first, with the player's own among them.
std::vector<std::pair<int, Json>> Ladder(const Json& others, const char* id, const Json& self,
                                         int points) {
  constexpr int kStep = 150;
  std::vector<std::pair<int, Json>> ladder = {{points, self}};
  for (const Json& other : others.Items()) {
    ladder.emplace_back(kStep * static_cast<int>(ladder.size()), other[id]);
  }
  std::sort(ladder.begin(), ladder.end(),
            [](const auto& a, const auto& b) { return a.first > b.first; });
  return ladder;
}

void TellPlayers(Account& account, const std::string& type, const Json& id) {
  Json people = Json::Array();
  int rank = 0;
  const Json& others = account.Data()["account/people"];
  int points = RankingOf(account, type)["point"].ToInt();
  for (const auto& [reached, uid] : Ladder(others, "UID", account.UID(), points)) {
    ++rank;
    bool isSelf = uid == account.UID();
    if (isSelf) RankingOf(account, type).Set("rank", rank);
    Json place = isSelf ? RankingOf(account, type)
                        : Json::Object({{"type", type}, {"id", id}, {"point", reached}});
    place.Set("rank", rank);
    Json person = isSelf ? Json::Object({{"profile", account["userdata"]},
                                         {"cards", account["card"]},
                                         {"teams", account["team"]}})
                         : TellPerson(account, FindPerson(account, uid));
    person.Set("ranking", Json::Object({{type, Json::List{std::move(place)}}}));
    people.Add(std::move(person));
  }
  account.also.Set("ranking", Json::Object({{type, Json::List{RankingOf(account, type)}}}));
  account.also.Set("socialList", Json::Object({{type, people}}));
}

void TellGuilds(Account& account, const std::string& type, const Json& id) {
  Json places = Json::Array();
  const Json& guilds = account.Data()["account/guilds"];
  for (const auto& [reached, uid] : Ladder(guilds, "knightUID", Json(), -1)) {
    if (uid.IsNull()) continue;
    places.Add(Json::Object({{"knightUID", uid},
                             {"type", type},
                             {"id", id},
                             {"point", reached},
                             {"rank", static_cast<int>(places.Size()) + 1}}));
  }
  account.also.Set("rankingKnight", Json::Object({{type, places}}));
  account.also.Set("knightFreeList", Json::Object({{type, guilds}}));
}

const Action getRankingList("GetRankingList", [](Account& account, const Json& wanted) {
  auto tell = wanted["isPlayer"].ToBool() ? TellPlayers : TellGuilds;
  tell(account, wanted["type"].ToText(), wanted["id"]);
});
}  // namespace

Json SettleBout(Account& account, const Json& battle, bool isWon, const Json& report) {
  std::string type = battle["type"].ToText();
  constexpr int kForWinning = 100, kForTrying = 20;
  Json& ranking = RankingOf(account, type);
  int points = isWon ? kForWinning : kForTrying;
  Raise(ranking, "point", points);
  Raise(ranking, "totalPoint", points);
  ranking.Set("highestPoint", std::max(ranking["highestPoint"].ToInt(), ranking["point"].ToInt()));
  int damage = 0;
  for (const Json& point : report["restPoint"].Items()) {
    constexpr int kOpponent = 1;
    if (point["team"] == kOpponent) damage += point["maxHP"].ToInt() - point["hp"].ToInt();
  }
  account.Count("battle", "arena");
  const Json& event = EventOf(account, type);
  return Json::Object({{"ranking_type", type},
                       {"ranking_id", event["id"]},
                       {"ranking_rewardPointType", event["rewardPointType"]},
                       {"damage", damage},
                       {"point", points}});
}
