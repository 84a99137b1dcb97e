/*
 * Runs the arenas: it draws opponents, tells them to the client, builds the map of a bout and
 * settles the result. The drawn opponents stay in the account under "_opponents" until they are
 * drawn anew. EnterPVP notes opponent and price under "_battle", and BeginBout reads that note to
 * decide whether the bout costs a point. SettleBout then raises the ranking. What is told to the
 * client goes into `account.also`.
 */
#include "localserver/Arena.h"

#include <algorithm>
#include <utility>

#include "localserver/Kinds.h"
#include "localserver/People.h"
#include "localserver/Quests.h"
#include "localserver/Rankings.h"

// Searches the three kinds in turn and throws when none has the type, so callers need no check for
// null.
const Json& EventOf(Account& account, const std::string& type) {
  const Json& events = account.Data()["account/events"];
  for (const char* kind : {"pvpInfo", "wbInfo", "campaignInfo"}) {
    if (const Json* event = events[kind].Find(type)) return *event;
  }
  throw Refusal("That is not on this week.");
}

namespace {
constexpr int kOpponent = 1, kOpponentsMemory = 11;
constexpr char kSingle[] = "playercpu", kOfThree[] = "player3v3";

// ---- Who defends.

// The first of that type; null when there is none, or nobody in it.
Json MannedTeam(const Json& teams, const Json& type) {
  for (const Json& team : teams.Items()) {
    // Only teams with id 0 count; others of the same type are passed over.
    if (team["type"] != type || team["id"].ToInt() != 0) continue;
    const auto isSomebody = [](const Json& member) { return !member.ToText().empty(); };
    if (std::ranges::any_of(team["member"].Items(), isSomebody)) return team;
  }
  return {};
}

// A match of three takes twelve: those whom a captain lacks come as reserves, a little weaker.
Json WithReserves(Account& account, Json person) {
  constexpr int kHeroines = 12, kFirstHeroine = 10101, kLevelsBehind = 4;
  Json& cards = person.Member("cards");
  // Each reserve is a copy of the captain's first card without what it wears. A first card of
  // level 30 gives reserves of level 26, and one of level 3 gives level 1.
  Json reserve = cards.At(0);
  reserve.Remove("wears");
  reserve.Set("level", std::max(1, reserve["level"].ToInt() - kLevelsBehind));
  // Goes through ids 10101 to 10112 and adds only those that the captain lacks, so no heroine
  // comes twice.
  for (int id = kFirstHeroine; id < kFirstHeroine + kHeroines; ++id) {
    const auto isHer = [id](const Json& card) { return card["id"] == id; };
    if (std::ranges::any_of(cards.Items(), isHer)) continue;
    reserve.Set("id", id);
    reserve.Set("rare", account.Data().Thing(id)["rare"]);
    cards.Add(reserve);
  }
  return person;
}

// Players who have left a team there come before the town's captains.
void DrawOpponents(Account& account, const std::string& type) {
  constexpr size_t kOpponents = 4, kPlayers = 3;
  const Json& defence = EventOf(account, type)["defenceTeamType"];
  Json::List players, captains, drawn;
  for (const Json everybody = EverybodyElse(account); const Json& uid : everybody.Items()) {
    if (!FindPerson(account, uid).IsNull()) captains.push_back(uid);
    if (!MannedTeam(FindPlayer(account, uid)["team"], defence).IsNull()) players.push_back(uid);
  }
  // `size` is the total to reach in `drawn`, not a share for this list. Erasing whoever is drawn
  // keeps the same entry from coming up again, and a list that runs dry ends the loop early.
  const auto fillUp = [&drawn](Json::List& from, size_t size) {
    while (drawn.size() < size && !from.empty()) {
      const auto place = from.begin() + Draw(0, static_cast<int>(from.size()));
      drawn.push_back(*place);
      from.erase(place);
    }
  };
  // Five players with a team give three of them and one captain; two players leave room for two
  // captains.
  fillUp(players, kPlayers);
  fillUp(captains, kOpponents);
  account["_opponents"].Set(type, drawn);
}

void TellArena(Account& account, const std::string& type) {
  // Drawn only on the first visit, so opening the screen again shows the same opponents.
  if (account["_opponents"][type].IsNull()) DrawOpponents(account, type);
  const Json& event = EventOf(account, type);
  const Json uids = account["_opponents"][type];
  Json opponents = Json::Array(), people = Json::Object();
  for (const Json& uid : uids.Items()) {
    people.Set(uid.ToText(), TellContender(account, type, uid));
    opponents.Add(Json::Object({{"UID", uid}, {"questID", event["questIDs"].At(0)}}));
  }
  if (event["knight_canRank"].ToBool()) TellGuildRanking(account, type);
  account.also.Set("pvpInfo", Json::Object({{type, event}}));
  account.also.Set("battleList", Json::Object({{type, opponents}}));
  account.also.Set("chatProfile", people);
  TellOwnRanking(account, type);
}

const Action getPVPInfo("GetPVPInfo", [](Account& account, const Json& wanted) {
  TellArena(account, wanted["type"].ToText());
});
const Action refreshPVPInfo("RefreshPVPInfo", [](Account& account, const Json& wanted) {
  const std::string type = wanted["type"].ToText();
  const Json& event = EventOf(account, type);
  // Only an event that names a play log has the refresh counted as a play.
  if (event["playLogKey"].IsText()) account.Play(event);
  DrawOpponents(account, type);
  TellArena(account, type);
});

// ---- A bout.

// Makes the point stand for the owner's card; false when they have none of that id.
bool PutOn(Json& point, const Json& owner, const Json& assetID) {
  // The card is looked up by asset id among the owner's own cards. Without a match the point stays
  // untouched.
  for (const Json& card : owner["cards"].Items()) {
    if (card["assetID"] != assetID) continue;
    for (const char* member : {"id", "assetID", "rare", "limit"}) point.Set(member, card[member]);
    return true;
  }
  return false;
}

// The map of the bout, with the opponent's team in the places of the map's own, slot by slot.
Json MakeMap(const Json& quest, const Json& opponent, const Json& team) {
  Json map = quest, points = Json::Array();
  int slots = 0;
  for (Json point : quest["pointObject"].Items()) {
    if (point["_type"] == kOpponent) {
      // The slot is counted even when nobody stands in it, so the others keep their places. With
      // members in slots 0 and 2, the second opponent point is left out and the third gets
      // `memoryHolder` 2.
      const int slot = slots++;
      if (!PutOn(point, opponent, team["member"].At(static_cast<size_t>(slot)))) continue;
      point.Set("memoryHolder", slot);
      // Copied before `point` is moved away, so the memory card shares the position and holder of
      // its heroine. PutOn then overwrites the card's own members, and without a memory card the
      // copy is dropped.
      Json memory = point;
      memory.Set("_type", kOpponentsMemory);
      points.Add(std::move(point));
      if (PutOn(memory, opponent, team["memoryCard"].At(static_cast<size_t>(slot)))) {
        points.Add(std::move(memory));
      }
    } else {
      points.Add(std::move(point));
    }
  }
  map.Set("pointObject", points);
  return map;
}

const Action enterPVP("EnterPVP", [](Account& account, const Json& wanted) {
  const std::string type = wanted["type"].ToText();
  const Json &event = EventOf(account, type), &uid = wanted["targetUID"];
  // Told through TellContender, so a captain already has the reserves and the defence team that
  // MannedTeam looks for.
  const Json opponent = TellContender(account, type, uid);
  const Json team = MannedTeam(opponent["teams"], event["defenceTeamType"]);
  if (team.IsNull() || uid == account.UID()) throw Refusal("Nobody of that name is in the yard.");
  // A rehearsal has a null price. It is kept in "_battle", where BeginBout recognises it.
  const Json price = wanted["isSimulate"].ToBool() ? Json() : event["defPointKey"];
  // This only checks for the point; BeginBout spends it.
  if (price.IsText()) account.CheckPoints(price.ToText(), 1);
  const Json& questID = event["questIDs"].At(0);
  const Json map = MakeMap(FindQuest(account, event["areaID"], questID), opponent, team);
  account["_battle"] = Json::Object({{"opponent", uid}, {"price", price}});
  account.also.Set("areaID", event["areaID"]);
  account.also.Set("questID", questID);
  // The map goes out as text: a JSON list with this one map in it.
  account.also.Set("mapData", Json(Json::List{map}).Write());
  account.also.Set("chatProfile", Json::Object({{uid.ToText(), opponent}}));
});

// ---- The player's own castle.

const Action getCastle("GetCastle", [](Account& account, const Json&) {
  account.also.Set("castle", account["castle"]);
});
const Action editCastle("EditCastle", [](Account& account, const Json& wanted) {
  static const Json kCastle =
      Json::Parse(R"({"id": 0, "pointObject": [{}], "usage": true, "questInfo": ""})");
  const Json& castle = Like(kCastle, wanted["castle"]);
  // An edit replaces the whole castle stored under that id, not single members.
  account.GetOrAdd("castle", "id", castle["id"]) = castle;
  account.also.Set("castle", account["castle"]);
});
}  // namespace

// FindPerson gives null for anyone who is not one of the town's captains, and TellAnybody tells
// those. Captains get reserves only in the match of three.
Json TellContender(Account& account, const std::string& type, const Json& uid) {
  const Json& person = FindPerson(account, uid);
  const bool needsReserves = !person.IsNull() && type == kOfThree;
  Json told = needsReserves ? TellPerson(account, WithReserves(account, person))
                            : TellAnybody(account, uid);
  if (told.IsNull()) return told;
  // A captain defends with the only team that they have.
  if (const Json& defence = EventOf(account, type)["defenceTeamType"];
      !person.IsNull() && defence.IsText()) {
    // The copy takes on the arena's defence type, so that MannedTeam finds it, while the first
    // team stays beside it. Its one memory card goes to slot 0, so the other slots have none.
    Json team = told["teams"].At(0);
    team.Set("type", defence);
    team.Set("memoryCard", Json::List{told["profile"]["reference"]["represents_memoryCard"]});
    told.Member("teams").Add(std::move(team));
  }
  told.Set("ranking", Json::Object({{type, Json::List{EntryOf(account, type, uid)}}}));
  return told;
}

bool RenewOpponents(Account& account, const Json& arenaID) {
  for (const auto& [type, event] : account.Data()["account/events"]["pvpInfo"].Entries()) {
    if (event["id"] != arenaID) continue;
    // Asked before Play, which would change the count. With a limit of 3, a player with 2 plays
    // gets a free one, and one with 3 does not.
    const bool isFree = account.Plays(event["playLogKey"].ToText()) < event["playLogLimit"].ToInt();
    if (isFree) account.Play(event);
    // Opponents are drawn anew even when no free play is left; the caller learns from the false
    // that this one was not free.
    DrawOpponents(account, type);
    TellArena(account, type);
    return isFree;
  }
  throw Refusal("That is not on this week.");
}

void BeginBout(Account& account, const Json& quest) {
  // A quest whose team type belongs to no arena finds nothing here, so no point is spent.
  const Json& arena = account.Data()["account/events"]["pvpInfo"][quest["teamType"].ToText()];
  // Only a rehearsal is free, and a bout that is entered again because the answer was lost.
  const Json& battle = account["_battle"];
  // The opponent is asked for as well, because an empty "_battle" has no price either and must not
  // pass for a rehearsal.
  const bool isFree = battle["opponent"].IsText() && !battle["price"].IsText();
  if (arena["defPointKey"].IsText() && !isFree)
    account.SpendPoints(arena["defPointKey"].ToText(), 1);
}

void CountArenaBadge(Account& account) {
  // Until opponents have been drawn here for the first time, the badge stays at 0 whatever points
  // the player has.
  const bool hasBeenThere = !account["_opponents"][kSingle].IsNull();
  const Json& points = EventOf(account, kSingle)["defPointKey"];
  account["hints"].Set("arena", hasBeenThere ? account.Points(points.ToText()) : 0);
}

Json SettleBout(Account& account, const Json& battle, bool isWon, const Json& report) {
  std::string type = battle["type"].ToText();
  constexpr int kForWinning = 100, kForTrying = 20;
  Json& ranking = RankingOf(account, type);
  int points = isWon ? kForWinning : kForTrying;
  Raise(ranking, "point", points);
  Raise(ranking, "totalPoint", points);
  // From 250 points with a best of 300, a win makes 350 and a new best; a loss makes 270 and the
  // best stays 300.
  ranking.Set("highestPoint", std::max(ranking["highestPoint"].ToInt(), ranking["point"].ToInt()));
  ranking.Set("team_type", type).Set("team_id", battle["teamID"].ToInt());
  ReviewRanking(account, type);
  int64_t damage = 0;
  for (const Json& point : report["restPoint"].Items()) {
    // Each point of the opponent's side adds what it has lost: 5000 at most and 1200 left make
    // 3800. The sum is kept in 64 bits so that large values do not overflow on the way.
    if (point["team"] == kOpponent) damage += int64_t{point["maxHP"].ToInt()} - point["hp"].ToInt();
  }
  // The boss is settled here too, and is no arena.
  if (account.Data()["account/events"]["pvpInfo"].Find(type)) {
    account.Count("battle", "arena");
    if (isWon) account.Count("battle", "arenaWin");
  }
  // Looks beyond "pvpInfo", so a boss finds its event here although it was not counted as an arena
  // battle.
  const Json& event = EventOf(account, type);
  return Json::Object({{"ranking_type", type},
                       {"ranking_id", event["id"]},
                       {"ranking_rewardPointType", event["rewardPointType"]},
                       {"damage", Json(damage).ToInt()},
                       {"point", points}});
}
