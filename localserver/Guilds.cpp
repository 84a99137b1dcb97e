/*
 * Keeps the guilds in a collection of the server's records and works out from it what a player is
 * shown. Captains of the town have their seat in the guild's record and players in their own
 * profile, so listing members joins both sources, and a change of seat or position has to reach
 * the right one. Seating somebody unseats them from their former guild first, and leaving may pass
 * on the presidency or close the guild. A closed guild stays in the collection as null, which
 * readers must skip.
 */
#include "localserver/Guilds.h"

#include <algorithm>
#include <utility>

#include "engine/values/Random.h"
#include "engine/values/StableSort.h"
#include "localserver/LocalServer.h"
#include "localserver/People.h"
#include "localserver/Rankings.h"
#include "localserver/ServerTime.h"

namespace {
constexpr const char* kGuilds = "guilds";

// The same members stand in a player's profile, so AddMembership can copy them into a captain's as
// they are.
Json Membership(int position, int contribution, int64_t since) {
  return Json::Object({{"knightPosition", position},
                       {"knightContribution", contribution},
                       {"lastupdate", Json::Object({{"knight_join", ServerDate(since)}})}});
}

// Members that begin with an underscore are for the server, and TellGuild leaves them out. Edit
// gives the record to write to, also for a new id, so the caller can go on changing what is
// returned.
Json& Keep(Account& account, Json guild) {
  guild.Set("_captains", Json::Object()).Set("_applies", Json::Object());
  guild.Set("_invitations", Json::Array()).Set("_log", Json::Array());
  Json& record = account.Server().Records().Edit(kGuilds, guild["knightUID"].ToText());
  return record = std::move(guild);
}

// Its members stand in the order of their positions, and have given less and less.
void KeepTownsGuild(Account& account, const Json& written) {
  Json& guild = Keep(account, written);
  // The list moves into "_captains"; below it is still read from `written`, of which Keep has
  // stored a copy.
  guild.Remove("members");
  int left = written["contribution"].ToInt();
  const int count = static_cast<int>(written["members"].Size());
  for (int place = 1; const Json& uid : written["members"].Items()) {
    // Each gives three fifths of what is left and the last one the rest, so the shares add up to
    // the guild's sum: 1000 among three gives 600, 240 and 160.
    const int share = place == count ? left : left * 3 / 5;
    const int position = place <= kVicePresident ? place : kNewMember;
    // The joining dates follow the places too: 200, 100 and 66 days ago for the first three, as
    // the division is done in whole numbers.
    guild.Member("_captains")
        .Set(uid.ToText(), Membership(position, share, ServerTime() - 200 / place * kDay));
    left -= share;
    ++place;
  }
}

// One that has packed up is null.
const Store::Collection& Guilds(Account& account) {
  const Store::Collection& guilds = account.Server().Records().All(kGuilds);
  // An empty collection means that nobody has asked yet, and the town's guilds are written in now.
  // Closed ones stay as null entries, so they do not come back this way.
  if (guilds.empty()) {
    for (const Json& guild : account.Data()["account/guilds"].Items()) {
      KeepTownsGuild(account, guild);
    }
  }
  return guilds;
}

const Json& FindGuild(Account& account, const Json& knightUID) {
  // Unknown ids get this null, so that a reference can be returned; a closed guild gives null as
  // well.
  static const Json kNone;
  const auto found = Guilds(account).find(knightUID.ToText());
  return found == Guilds(account).end() ? kNone : found->second;
}

void ChangeProfile(Account& account, const Json& uid, const std::function<void(Json&)>& change) {
  // The account in hand is changed directly; others are reached through ChangePlayer.
  if (uid == account.UID()) return change(account["userdata"]);
  ChangePlayer(account, uid, [&](Account& other) { change(other["userdata"]); });
}

// The president, or else who comes next; null for an empty guild.
Json FirstAmong(Account& account, const Json& members) {
  Json first;
  for (const Json& uid : members.Items()) {
    Json profile = ProfileOf(account, uid);
    // The lowest number is the highest office. Among equals the one listed first stays, and
    // MembersOf lists captains before players.
    if (first.IsNull() || profile["knightPosition"].ToInt() < first["knightPosition"].ToInt()) {
      first = std::move(profile);
    }
  }
  return first;
}

// Its place in the long bouts.
int RankOf(Account& account, const Json& knightUID) {
  const auto points = [&](const Json& uid) { return PointsOfGuild(account, "player3v3", uid); };
  const int own = points(knightUID);
  int rank = 1;
  // Counts those with more points, so equal guilds share a place: 50, 30, 30 and 10 points give 1,
  // 2, 2 and 4.
  for (const auto& [uid, guild] : Guilds(account)) rank += !guild.IsNull() && points(uid) > own;
  return rank;
}
}  // namespace

// ---- Reading

Json TellGuild(Account& account, const Json& knightUID) {
  const Json& guild = FindGuild(account, knightUID);
  if (guild.IsNull()) return {};
  Json told = Json::Object();
  for (const auto& [member, value] : guild.Entries()) {
    if (!member.starts_with('_')) told.Set(member, value);
  }
  const Json members = MembersOf(account, knightUID);
  told.Set("memberCount", static_cast<int>(members.Size()));
  told.Set("rank", RankOf(account, guild["knightUID"]));
  told.Set("presidentName", FirstAmong(account, members)["name"].ToText());
  return told;
}

Json TellAllGuilds(Account& account) {
  Json::List all;
  for (const auto& [uid, guild] : Guilds(account)) {
    if (!guild.IsNull()) all.push_back(TellGuild(account, uid));
  }
  StableSort(all,
             [](const Json& a, const Json& b) { return a["rank"].ToInt() < b["rank"].ToInt(); });
  return all;
}

Json MembersOf(Account& account, const Json& knightUID) {
  Json members = Json::Array();
  for (const auto& [uid, place] : FindGuild(account, knightUID)["_captains"].Entries()) {
    members.Add(uid);
  }
  // Players are found by their profiles, so a new seat must be written there before this is asked.
  for (const auto& [uid, player] : account.Server().Records().All("accounts")) {
    if (player["userdata"]["knightUID"] == knightUID) members.Add(uid);
  }
  return members;
}

void AddMembership(Account& account, Json& profile) {
  for (const auto& [knightUID, guild] : Guilds(account)) {
    const Json* place = guild["_captains"].Find(profile["UID"].ToText());
    if (!place) continue;
    profile.Set("knightUID", knightUID).Set("knightName", guild["name"]);
    for (const auto& [member, value] : place->Entries()) profile.Set(member, value);
  }
}

void AddLongBouts(Account& account, Json& player) {
  const Json entry = EntryOf(account, "player3v3", player["profile"]["UID"]);
  player.Member("ranking").Set("player3v3", Json::List{entry});
}

Json ProfileOf(Account& account, const Json& uid) {
  // Tried in order: the account itself, the town's captains, other players. Only a captain's
  // profile needs the guild added, since players carry it in theirs.
  if (uid == account.UID()) return Json(account["userdata"]).Set("UID", uid);
  Json profile = FindPerson(account, uid);
  if (profile.IsNull()) return FindPlayer(account, uid)["userdata"];
  AddMembership(account, profile);
  return profile;
}

bool HoldsOffice(Account& account, int job) {
  return Contains(account.Data().Find("tables/KnightJob", {{"job", job}})["position"],
                  account["userdata"]["knightPosition"]);
}

Json InvitationsOf(Account& account) {
  Json uids = Json::Array();
  if (!account["userdata"]["knightUID"].ToText().empty()) return uids;
  // The town's first guild asks everybody once who has come far enough.
  const int least = account.Data().Config("2_lobby_knight_joinCondition_totalExp");
  // JoinGuild sets "_wasInvited", so whoever has joined a guild through it is not asked again.
  if (account["userdata"]["experience"].ToInt() >= least && !account["_wasInvited"].ToBool()) {
    uids.Add(account.Data()["account/guilds"].At(0)["knightUID"]);
  }
  for (const auto& [uid, guild] : Guilds(account)) {
    // The first guild may be in the list already, hence AddOnce.
    if (Contains(guild["_invitations"], account.UID())) AddOnce(uids, uid);
  }
  return uids;
}

void KeepOwnGuild(Account& account) {
  const Json guild = TellGuild(account, account["userdata"]["knightUID"]);
  // An account without a guild gets an object with an id alone in place of null.
  account["myKnightInfo"] = guild.IsNull() ? Json::Object({{"knightUID", ""}}) : guild;
}

void CountGuildBadges(Account& account) {
  constexpr int kAnswering = 4;
  const Json& guild = FindGuild(account, account["userdata"]["knightUID"]);
  const bool answers = !guild.IsNull() && HoldsOffice(account, kAnswering);
  // An account in a guild has no invitations and one without has no applicants, so at most one of
  // the two counts is above zero.
  const int applicants = answers ? static_cast<int>(guild["_applies"].Size()) : 0;
  const int invitations = static_cast<int>(InvitationsOf(account).Size());
  account["hints"]
      .Set("guild", applicants + invitations)
      .Set("knight_tab_knight_applies", applicants)
      .Set("knight_tab_knight_invite", invitations);
}

// ---- Changing

Json& GuildRecord(Account& account, const Json& knightUID) {
  // Asked first, since Edit is also how Keep makes a new record.
  if (FindGuild(account, knightUID).IsNull()) throw Refusal("That guild has packed up.");
  return account.Server().Records().Edit(kGuilds, knightUID.ToText());
}

Json& FoundGuild(Account& account, const Json& wanted) {
  // Were a player's guild written first, the collection would no longer be empty and Guilds would
  // not add the town's.
  Guilds(account);  // The town's own come first.
  return Keep(account, Json::Object({{"knightUID", DrawID("K")},
                                     {"name", wanted["name"]},
                                     {"recruitment", wanted["recruitment"]},
                                     {"flag", wanted["flag"]},
                                     {"bulletinBoard", wanted["bulletinBoard"]},
                                     {"contribution", 0},
                                     {"knightSkills", Json::Array()}}));
}

void JoinGuild(Account& account, const Json& knightUID, GuildPosition position) {
  Json& guild = GuildRecord(account, knightUID);
  Seat(account, account.UID(), guild, position);
  // The empty log tells a guild just founded from one that gets a president later.
  KeepLog(account, guild, guild["_log"].Size() == 0 && position == kPresident ? "create" : "join");
  account["_wasInvited"] = true;
  // Comes last, so that it shows the new seat.
  KeepOwnGuild(account);
}

void Seat(Account& account, const Json& uid, Json& guild, int position) {
  const Json former = ProfileOf(account, uid)["knightUID"];
  // Unseat clears the guild and position in the profile, so it must come before the new ones are
  // written below.
  if (!FindGuild(account, former).IsNull()) Unseat(account, uid, GuildRecord(account, former));
  for (const auto& [knightUID, other] : Guilds(account)) {
    // Whoever is seated stops waiting elsewhere, so applications and invitations go from all
    // guilds. Only records that hold one are opened for writing.
    if (!other["_applies"].Find(uid.ToText()) && !Contains(other["_invitations"], uid)) continue;
    Json& waiting = GuildRecord(account, knightUID);
    waiting.Member("_applies").Remove(uid.ToText());
    Remove(waiting.Member("_invitations"), uid);
  }
  // A player's seat needs no entry in the record, as MembersOf finds it in the profile.
  if (!FindPerson(account, uid).IsNull()) {
    guild.Member("_captains").Set(uid.ToText(), Membership(position, 0, ServerTime()));
  }
  ChangeProfile(account, uid, [&](Json& profile) {
    profile.Set("knightUID", guild["knightUID"]).Set("knightName", guild["name"]);
    profile.Set("knightPosition", position).Set("knightContribution", 0);
    profile.Member("lastupdate").Set("knight_join", ServerDate());
  });
}

// The keys go to who comes next, and the last one out closes the guild.
void Unseat(Account& account, const Json& uid, Json& guild) {
  guild.Member("_captains").Remove(uid.ToText());
  ChangeProfile(account, uid, [](Json& profile) {
    profile.Set("knightUID", "").Set("knightName", "").Set("knightPosition", kNoPosition);
  });
  // Asked after the one who leaves is gone from both places; otherwise a leaving president would
  // be found first again.
  const Json first = FirstAmong(account, MembersOf(account, guild["knightUID"]));
  if (first.IsNull()) {
    guild = {};
  } else {
    // Runs also when the president is still there, and then the position stays the same. When a
    // president leaves, a vice president at 2 comes before members at 5.
    SetPosition(account, first["UID"], guild, kPresident);
  }
}

void SetPosition(Account& account, const Json& uid, Json& guild, int position) {
  if (guild["_captains"].Find(uid.ToText())) {
    guild.Member("_captains").Member(uid.ToText()).Set("knightPosition", position);
  }
  ChangeProfile(account, uid, [&](Json& profile) { profile.Set("knightPosition", position); });
}

void KeepLog(Account& account, Json& guild, const char* actionType, Json more) {
  // The line carries the names as they are now; a later change of name does not reach it.
  Json names = Json::Object({{account.UID(), account["userdata"]["name"].ToText()}});
  for (const Json& uid : more["targetUIDList"].Items()) {
    names.Set(uid.ToText(), ProfileOf(account, uid)["name"].ToText());
  }
  more.Set("actionType", actionType).Set("UID", account.UID());
  more.Set("createdAt", ServerDate()).Set("nameLibrary", names);
  constexpr size_t kKept = 50;
  Json::List& log = EntriesOf(guild.Member("_log"));
  log.insert(log.begin(), std::move(more));
  // The newest line stands first, and each call adds one, so dropping one is enough to stay at 50.
  if (log.size() > kKept) log.pop_back();
}
