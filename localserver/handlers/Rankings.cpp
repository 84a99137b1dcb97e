/*
 * Turns points into places, for players and for guilds, and hands out what points and places earn.
 * Ladders are built anew from points whenever they are asked for; what a player keeps is one entry
 * for each type under "_ranking", which `RankingOf` makes on first use. `ReviewRanking` brings
 * that entry up to date and sends the rewards for points. `EndSeasons` notices that a season has
 * passed, sends the rewards for places and sets the players' points back to zero.
 */
#include "localserver/Rankings.h"

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

#include "engine/values/StableSort.h"
#include "localserver/Arena.h"
#include "localserver/Guilds.h"
#include "localserver/LocalServer.h"
#include "localserver/People.h"
#include "localserver/ServerTime.h"
#include "localserver/Words.h"

namespace {
// Points and id.
using Ladder = std::vector<std::pair<int, Json>>;

// There are three kinds of contender. The account itself and other players have stored points,
// while a captain's follow from the level: level 20 gives 55 * 15 = 825, and anything up to level
// 6 gives 55. So captains always have points and stand on every ladder of players.
int PointsOf(Account& account, const std::string& type, const Json& uid) {
  constexpr int kForEachLevel = 55, kHeadStart = 5;
  if (uid == account.UID()) return RankingOf(account, type)["point"].ToInt();
  const Json& captain = FindPerson(account, uid);
  if (captain.IsNull()) return FindPlayer(account, uid)["_ranking"][type]["point"].ToInt();
  return kForEachLevel * std::max(1, captain["level"].ToInt() - kHeadStart);
}

// Everybody who has any points.
Ladder PlayersOf(Account& account, const std::string& type) {
  Json uids = EverybodyElse(account);
  uids.Add(account.UID());
  Ladder ladder;
  for (const Json& uid : uids.Items()) {
    if (const int points = PointsOf(account, type, uid); points > 0)
      ladder.emplace_back(points, uid);
  }
  StableSort(ladder, [](const auto& a, const auto& b) { return a.first > b.first; });
  return ladder;
}

// The best first.
Ladder GuildsOf(Account& account, const std::string& type) {
  Ladder ladder;
  // The list is held in a variable of its own because the loop walks through references into it.
  // Guilds without points stay on the ladder, unlike players.
  for (const Json guilds = TellAllGuilds(account); const Json& guild : guilds.Items()) {
    ladder.emplace_back(PointsOfGuild(account, type, guild["knightUID"]), guild["knightUID"]);
  }
  StableSort(ladder, [](const auto& a, const auto& b) { return a.first > b.first; });
  return ladder;
}

// Equal points share a place; without any there is none.
int PlaceFor(const Ladder& ladder, int points) {
  // Only those strictly ahead count: 900, 700, 700 and 500 points get the places 1, 2, 2 and 4.
  // The points asked about need not be on the ladder themselves.
  const auto isAhead = [points](const auto& rung) { return rung.first > points; };
  return points > 0 ? 1 + static_cast<int>(std::ranges::count_if(ladder, isAhead)) : 0;
}

Json NewEntry(Account& account, const std::string& type, int points) {
  return Json::Object({{"type", type},
                       {"id", EventOf(account, type)["id"]},
                       {"point", points},
                       {"highestPoint", points},
                       {"totalPoint", points},
                       {"levelLog", Json::Array()}});
}

// A parcel for each thing of that row.
void SendParcels(Account& account, const Json& event, const Json& row) {
  // Slots are numbered from 1, and the first one without a positive id ends the row, so gifts must
  // be listed without gaps.
  for (int slot = 1; row["id_gift" + std::to_string(slot)].ToInt() > 0; ++slot) {
    Json gift = Line(row, "id_gift" + std::to_string(slot));
    gift.Set("uuid", DrawID("gift-")).Set("from", Said(event["name"])).Set("ticks", ServerTime());
    account["giftList"].Add(std::move(gift));
  }
}

// "levelLog" holds the levels already rewarded, so this can run after every change of points. With
// level 3 reached and 1 and 2 in the log, only 3 is sent; a jump over several levels sends them
// all.
void SendRankRewards(Account& account, const Json& event, Json& ranking) {
  ServerData& data = account.Data();
  for (const Json& rank : data["tables/RewardPoint"].Items()) {
    if (rank["type"] != event["rewardPointType"]) continue;
    const int reached = data.LevelOf(rank["curve"].ToInt(), ranking["point"].ToInt());
    if (rank["level"].ToInt() > reached || Contains(ranking["levelLog"], rank["level"])) continue;
    ranking.Member("levelLog").Add(rank["level"]);
    SendParcels(account, event, rank);
  }
}

// ---- Seasons

void RewardPlace(Account& player, const Json& event, const char* listOfRewards, int place) {
  for (const Json& row : player.Data()["tables/RewardRank"].Items()) {
    // Both ends of the range belong to it. `listOfRewards` names the member of the event that
    // picks the rows, so guilds and players can have different rewards.
    const bool isIt = row["type"] == event[listOfRewards] && place >= row["rankStart"].ToInt() &&
                      place <= row["rankEnd"].ToInt();
    if (isIt) SendParcels(player, event, row);
  }
}

// The town's captains want nothing.
void WithPlayer(Account& account, const Json& uid, const std::function<void(Account&)>& work) {
  if (uid == account.UID()) return work(account);
  ChangePlayer(account, uid, work);
}

// Guilds come first, because their points are the sums of their members' points, which the second
// half sets to zero. Each ladder is a finished copy, so places do not shift while players are
// being reset.
void EndSeason(Account& account, const Json& event) {
  const std::string type = event["type"].ToText();
  if (event["knight_canRank"].ToBool()) {
    const Ladder guilds = GuildsOf(account, type);
    for (const auto& [points, knightUID] : guilds) {
      const int place = PlaceFor(guilds, points);
      for (const Json members = MembersOf(account, knightUID); const Json& uid : members.Items()) {
        WithPlayer(account, uid, [&](Account& player) {
          RewardPlace(player, event, "knight_rewardRankType", place);
        });
      }
    }
  }
  const Ladder players = PlayersOf(account, type);
  for (const auto& [points, uid] : players) {
    const int place = PlaceFor(players, points);
    WithPlayer(account, uid, [&](Account& player) {
      RewardPlace(player, event, "rewardRankType", place);
      RankingOf(player, type).Set("point", 0).Set("rank", 0).Set("lastRank", 0);
      // With an empty log, the rewards for points can be earned again in the new season. The
      // highest place and the highest points are left alone.
      RankingOf(player, type).Set("levelLog", Json::Array());
    });
  }
}

void TellPlayers(Account& account, const std::string& type) {
  constexpr size_t kMost = 50;
  Json people = Json::Array();
  for (const auto& [points, uid] : PlayersOf(account, type)) {
    // Counts those who were really added; a contender about whom nothing can be told takes up none
    // of the 50 seats.
    if (people.Size() == kMost) break;
    if (Json told = TellContender(account, type, uid); !told.IsNull()) people.Add(std::move(told));
  }
  account.also.Set("socialList", Json::Object({{type, people}}));
  TellOwnRanking(account, type);
}

const Action getRankingList("GetRankingList", [](Account& account, const Json& wanted) {
  const std::string type = wanted["type"].ToText();
  if (wanted["isPlayer"].ToBool()) return TellPlayers(account, type);
  TellGuildRanking(account, type);
  account.also.Set("knightFreeList", Json::Object({{type, TellAllGuilds(account)}}));
});
}  // namespace

Json& RankingOf(Account& account, const std::string& type) {
  if (account["_ranking"][type].IsNull()) account["_ranking"].Set(type, NewEntry(account, type, 0));
  return account["_ranking"].Member(type);
}

void ReviewRanking(Account& account, const std::string& type) {
  const int place = PlaceFor(PlayersOf(account, type), PointsOf(account, type, account.UID()));
  Json& ranking = RankingOf(account, type);
  const int before = ranking["rank"].ToInt(), best = ranking["highestRank"].ToInt();
  // A smaller number is the better place, and 0 means that there was none yet. With a best of 4
  // and a new place of 6, the best stays 4.
  const int highest = best > 0 ? std::min(best, place) : place;
  ranking.Set("lastRank", before).Set("rank", place).Set("highestRank", highest);
  SendRankRewards(account, EventOf(account, type), ranking);
  if (type == "playercpu") account["userdata"].Member("attribute").Set("pvpHighestRank", highest);
}

void EndSeasons(Account& account) {
  constexpr int kDaysOfArena = 7;
  const Json& events = account.Data()["account/events"];
  for (const char* kind : {"pvpInfo", "wbInfo", "campaignInfo"}) {
    for (const auto& [type, event] : events[kind].Entries()) {
      if (!event["canRank"].ToBool()) continue;
      // Seasons are numbered by whole division of the time, so all players share their limits.
      // With 7 days, day 20 is in season 2 and day 21 begins season 3. "_days" must not be 0.
      const int64_t season = ServerTime() / (event["_days"].ToInt(kDaysOfArena) * kDay);
      Json& known = account.Server().Records().Edit("seasons", type);
      if (!known.IsNull() && known.ToInt64() >= season) continue;
      // An event seen for the first time only has its season noted, as there is nothing to end. If
      // several seasons went by unnoticed, they end as one.
      const bool isOver = !known.IsNull();
      known = season;
      if (isOver) EndSeason(account, event);
    }
  }
}

Json EntryOf(Account& account, const std::string& type, const Json& uid) {
  const int points = PointsOf(account, type, uid);
  const int place = PlaceFor(PlayersOf(account, type), points);
  // This is a copy, so what is set below stays out of the stored entry.
  Json entry = FindPlayer(account, uid)["_ranking"][type];
  if (uid == account.UID()) entry = RankingOf(account, type);
  if (entry.IsNull()) entry = NewEntry(account, type, points);
  if (!FindPerson(account, uid).IsNull()) {
    // Captains only ever lose places, to players.
    Ladder captains = PlayersOf(account, type);
    // Without the players, the ladder shows where the captain would stand among captains alone.
    // Behind two captains and one player, "lastRank" is 3 and "rank" is 4.
    std::erase_if(captains,
                  [&](const auto& rung) { return FindPerson(account, rung.second).IsNull(); });
    const Json& defence = EventOf(account, type)["defenceTeamType"];
    entry.Set("lastRank", PlaceFor(captains, points));
    entry.Set("team_type", defence.IsText() ? defence : Json("normal")).Set("team_id", 0);
  }
  // The place just counted replaces the stored one, which is only as fresh as the last
  // `ReviewRanking`.
  entry.Set("rank", place);
  return entry;
}

void TellOwnRanking(Account& account, const std::string& type) {
  const Json own = EntryOf(account, type, account.UID());
  account.also.Set("ranking", Json::Object({{type, Json::List{own}}}));
}

// Members count as they do on the players' ladder, so captains add the points of their level.
int PointsOfGuild(Account& account, const std::string& type, const Json& knightUID) {
  const Json members = MembersOf(account, knightUID);
  int sum = 0;
  for (const Json& uid : members.Items()) sum += PointsOf(account, type, uid);
  return sum;
}

void TellGuildRanking(Account& account, const std::string& type) {
  const Ladder ladder = GuildsOf(account, type);
  Json entries = Json::Array();
  for (const auto& [points, uid] : ladder) {
    const int place = PlaceFor(ladder, points);
    Json entry = NewEntry(account, type, points);
    entry.Remove("levelLog");
    // No earlier place is kept for guilds; both places are the same, so no rise or fall is shown.
    entries.Add(entry.Set("knightUID", uid).Set("rank", place).Set("lastRank", place));
  }
  account.also.Set("rankingKnight", Json::Object({{type, entries}}));
  account.also.Set("pvpInfo", Json::Object({{type, EventOf(account, type)}}));
}
