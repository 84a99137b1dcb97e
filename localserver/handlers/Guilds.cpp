// Guilds: those that stand in account/guilds.json, and the one that the player has founded.
#include <algorithm>

#include "engine/values/Random.h"
#include "localserver/People.h"
#include "localserver/ServerTime.h"

namespace {
enum Position { kUndefined = 0, kPresident = 1, kMember = 5 };

// How the lists are called, as the client's settings say.
std::string NameOf(Account& account, const char* list) {
  std::string key = std::string("2_lobby_knight_list_") + list;
  return account.Data().Find("tables/ConfigString", {{"key", key}})["content"].ToText(list);
}

Json& ListOf(Account& account, const char* name) {
  Json& lists = account["_guild"];
  for (const char* list : {"members", "applies", "invitations", "applied", "refused", "log"}) {
    if (!lists.Find(list)) lists.Set(list, Json::Array());
  }
  return lists.Member(name);
}

// ---- Finding one.

const Json& FindGuild(Account& account, const Json& uid) {
  const Json& guild = account.Data().Find("account/guilds", {{"knightUID", uid}});
  if (guild.IsNull()) throw Refusal("That guild has packed up.");
  return guild;
}

void TellGuilds(Account& account, const char* list, const Json& uids) {
  Json guilds = Json::Array();
  for (const Json& uid : uids.Items()) guilds.Add(FindGuild(account, uid));
  account.also.Member("knightFreeList").Set(NameOf(account, list), guilds);
}

template <typename Test>
Json GuildsThat(Account& account, Test test) {
  Json uids = Json::Array();
  for (const Json& guild : account.Data()["account/guilds"].Items()) {
    if (test(guild)) uids.Add(guild["knightUID"]);
  }
  return uids;
}

bool IsOpen(const Json& guild) { return guild["recruitment"]["isOpening"].ToBool(); }

const Action getRecommended("GetRecommandOfKnightList", [](Account& account, const Json&) {
  TellGuilds(account, "recommand", GuildsThat(account, IsOpen));
});

const Action getInvitations("GetInvitationOfKnightList", [](Account& account, const Json&) {
  // The first guild asks everybody who has none.
  bool isFree = account["userdata"]["knightUID"].ToText().empty();
  Json& refused = ListOf(account, "refused");
  Json uids = Json::Array();
  for (const Json& guild : account.Data()["account/guilds"].Items()) {
    bool isAsking = isFree && uids.Size() == 0 && !Contains(refused, guild["knightUID"]);
    if (isAsking) uids.Add(guild["knightUID"]);
  }
  TellGuilds(account, "invite", uids);
});

const Action getApplications("GetApplyOfKnightList", [](Account& account, const Json&) {
  TellGuilds(account, "apply", ListOf(account, "applied"));
});

const Action search("SearchKnight", [](Account& account, const Json& wanted) {
  TellGuilds(account, "recommand", GuildsThat(account, [&](const Json& guild) {
               const Json& uids = wanted["knightUID"];
               if (uids.Size() > 0 && !Contains(uids, guild["knightUID"])) return false;
               for (const char* member : {"mode", "policy"}) {
                 const Json* value = wanted.Find(member);
                 if (value && guild["recruitment"][member] != *value) return false;
               }
               return guild["name"].ToText().find(wanted["name"].ToText()) != std::string::npos;
             }));
});

// ---- Being in one.

void KeepLog(Account& account, const char* type, Json more = Json::Object()) {
  more.Set("actionType", type);
  more.Set("UID", account.UID());
  more.Set("createdAt", ServerDate());
  Json names = Json::Object({{account.UID(), account["userdata"]["name"]}});
  for (const Json& person : account.Data()["account/people"].Items()) {
    names.Set(person["UID"].ToText(), person["name"]);
  }
  more.Set("nameLibrary", names);
  constexpr size_t kKept = 50;
  Json::List log = {std::move(more)};
  for (const Json& row : ListOf(account, "log").Items()) {
    if (log.size() < kKept) log.push_back(row);
  }
  ListOf(account, "log") = std::move(log);
}

Json& OwnGuild(Account& account) {
  if (account["userdata"]["knightUID"].ToText().empty()) throw Refusal("You are in no guild.");
  return account["myKnightInfo"];
}

void CheckRank(Account& account) {
  OwnGuild(account);
  if (account["userdata"]["knightPosition"].ToInt() > 2) throw Refusal("That is not your office.");
}

Json TellMembers(Account& account, const char* list) {
  Json people = TellPeople(account, ListOf(account, list));
  for (Json& person : EntriesOf(people)) {
    Json& profile = person.Member("profile");
    const Json& position = account["_positions"][profile["UID"].ToText()];
    profile.Set("knightUID", account["userdata"]["knightUID"]);
    profile.Set("knightPosition", position.IsNull() ? Json(kMember) : position);
  }
  return people;
}

void TellGuild(Account& account) {
  OwnGuild(account);
  Json members = TellMembers(account, "members");
  members.Add(Json::Object({{"profile", account["userdata"]}, {"cards", account["card"]}}));
  account["myKnightInfo"].Set("memberCount", static_cast<int>(members.Size()));
  account.also.Set("myKnightInfo", account["myKnightInfo"]);
  account.also.Set(
      "socialList",
      Json::Object({{NameOf(account, "members"), members},
                    {NameOf(account, "applies"), TellMembers(account, "applies")},
                    {NameOf(account, "invitations"), TellMembers(account, "invitations")}}));
}

void Join(Account& account, Json guild, Position position) {
  if (!account["userdata"]["knightUID"].ToText().empty()) throw Refusal("One guild at a time.");
  Json& profile = account["userdata"];
  profile.Set("knightUID", guild["knightUID"]);
  profile.Set("knightName", guild["name"]);
  profile.Set("knightPosition", position);
  account["_guild"] = Json::Object({{"members", guild["members"]}});
  guild.Remove("members");
  account["myKnightInfo"] = std::move(guild);
  KeepLog(account, "join");
  TellGuild(account);
}

const Action replyInvitation("ReplyInvitationOfKnight", [](Account& account, const Json& wanted) {
  const Json& guild = FindGuild(account, wanted["knightUID"]);
  if (wanted["agree"].ToBool()) return Join(account, guild, kMember);
  AddOnce(ListOf(account, "refused"), wanted["knightUID"]);
});

const Action apply("SendKnightApply", [](Account& account, const Json& wanted) {
  const Json& guild = FindGuild(account, wanted["knightUID"]);
  if (!IsOpen(guild)) throw Refusal("They have no chair left.");
  constexpr int kAtOnce = 0;
  if (guild["recruitment"]["mode"] == kAtOnce) return Join(account, guild, kMember);
  AddOnce(ListOf(account, "applied"), wanted["knightUID"]);
  TellGuilds(account, "apply", ListOf(account, "applied"));
});

const Action cancelApplication("CancelKnightApply", [](Account& account, const Json& wanted) {
  Remove(ListOf(account, "applied"), wanted["knightUID"]);
  TellGuilds(account, "apply", ListOf(account, "applied"));
});

const Action create("CreateKnight", [](Account& account, const Json& wanted) {
  if (wanted["name"].ToText().empty()) throw Refusal("A guild needs a name.");
  ServerData& data = account.Data();
  for (int i = 0; i < data.Config("2_lobby_knight_createCondition_count"); ++i) {
    std::string number = std::to_string(i);
    account.Pay(data.Config("2_lobby_knight_createCond_id_" + number),
                data.Config("2_lobby_knight_createCond_amount_" + number));
  }
  Join(account,
       Json::Object({{"knightUID", "K" + MakeIdentifier().substr(0, 8)},
                     {"name", wanted["name"]},
                     {"presidentName", account["userdata"]["name"]},
                     {"memberCount", 1},
                     {"recruitment", wanted["recruitment"]},
                     {"flag", wanted["flag"]},
                     {"bulletinBoard", wanted["bulletinBoard"]},
                     {"contribution", 0},
                     {"knightSkills", Json::Array()}}),
       kPresident);
  // Word gets around.
  for (const Json& person : account.Data()["account/people"].Items()) {
    if (ListOf(account, "applies").Size() < 2) ListOf(account, "applies").Add(person["UID"]);
  }
});

const Action leave("LeaveKnight", [](Account& account, const Json&) {
  OwnGuild(account);
  Json& profile = account["userdata"];
  profile.Set("knightUID", "");
  profile.Set("knightName", "");
  profile.Set("knightPosition", kUndefined);
  account["myKnightInfo"] = Json::Object({{"knightUID", ""}});
  account["_guild"] = {};
});

const Action getMyGuild("GetMyKnightInfo",
                        [](Account& account, const Json&) { TellGuild(account); });
const Action getCandidates("GetKnightApplyAndInvitationOfPlayers",
                           [](Account& account, const Json&) { TellGuild(account); });
const Action getLog("GetActionLogOfKnight", [](Account& account, const Json&) {
  account.also.Set("knightActionLog", ListOf(account, "log"));
});

// ---- Looking after it.

const Action invite("SendKnightInvitation", [](Account& account, const Json& wanted) {
  CheckRank(account);
  if (FindPerson(account, wanted["inviteeUID"]).IsNull()) throw Refusal("Nobody answers.");
  AddOnce(ListOf(account, "invitations"), wanted["inviteeUID"]);
  TellGuild(account);
});
const Action cancelInvitation("CancelKnightInvitation", [](Account& account, const Json& wanted) {
  CheckRank(account);
  for (const Json& uid : wanted["inviteeUIDs"].Items()) {
    Remove(ListOf(account, "invitations"), uid);
  }
  TellGuild(account);
});

const Action replyApplication("ReplyApplyOfKnight", [](Account& account, const Json& wanted) {
  CheckRank(account);
  for (const Json& uid : wanted["senderUIDs"].Items()) {
    if (!Contains(ListOf(account, "applies"), uid)) continue;
    Remove(ListOf(account, "applies"), uid);
    if (!wanted["agree"].ToBool()) continue;
    AddOnce(ListOf(account, "members"), uid);
    KeepLog(account, "accept", Json::Object({{"targetUID", uid}}));
  }
  TellGuild(account);
});

const Action kickOut("KickOutFromKnight", [](Account& account, const Json& wanted) {
  CheckRank(account);
  for (const Json& uid : wanted["kickedUIDs"].Items()) {
    Remove(ListOf(account, "members"), uid);
    KeepLog(account, "kick", Json::Object({{"targetUID", uid}}));
  }
  TellGuild(account);
});

const Action changePosition("ChangePositionOfKnight", [](Account& account, const Json& wanted) {
  CheckRank(account);
  const Json& position = wanted["knightPosition"];
  for (const Json& uid : wanted["changedUIDs"].Items()) {
    if (!Contains(ListOf(account, "members"), uid)) throw Refusal("Not one of yours.");
    account["_positions"].Set(uid.ToText(), position);
    // There is one president: whoever makes another one steps back.
    if (position == kPresident) account["userdata"].Set("knightPosition", 2);
    KeepLog(account, "position", Json::Object({{"targetUID", uid}, {"knightPosition", position}}));
  }
  TellGuild(account);
});

const Action recruit("ChangeRecruitmentOfKnight", [](Account& account, const Json& wanted) {
  CheckRank(account);
  for (const char* member : {"recruitment", "flag", "bulletinBoard"}) {
    const Json* value = wanted.Find(member);
    if (value) OwnGuild(account).Set(member, *value);
  }
  KeepLog(account, "recruitment");
  TellGuild(account);
});

const Action donate("DonateKnight", [](Account& account, const Json&) {
  OwnGuild(account);
  account.SpendPoints("sp_knightcontribute", 1);
  int amount = account.Data().Config("2_lobby_knight_donate_addContribute", 10);
  Raise(OwnGuild(account), "contribution", amount);
  Raise(account["userdata"], "knightContribution", amount);
  KeepLog(account, "donate", Json::Object({{"contribution", amount}}));
  TellGuild(account);
});

// Each level of the guild gives a point, each learned skill has spent one.
const Action changeSkill("ChangeKnightSkill", [](Account& account, const Json& wanted) {
  CheckRank(account);
  ServerData& data = account.Data();
  Json& skills = OwnGuild(account).Member("knightSkills");
  if (wanted["changeType"] == 1) {
    account.Pay(account.Costs(Json(), data.Config("knight_skill_forgetRefine"), 0));
    skills = Json::Array();
  } else {
    int level = data.LevelOf(data.Config("2_lobby_knight_expCurve"),
                             OwnGuild(account)["contribution"].ToInt());
    if (static_cast<int>(skills.Size()) >= level) throw Refusal("The guild has to grow first.");
    const Json& skill = data.Find("tables/Skill", wanted["skillID"].ToInt());
    if (skill.IsNull()) throw Refusal("Nobody teaches that.");
    if (skill["learnRefineType"].ToInt() > 0) {
      account.Pay(account.Costs(skill, skill["learnRefineType"].ToInt(), 0));
    }
    skills.Add(wanted["skillID"]);
  }
  account.also.Set("myKnightInfo", account["myKnightInfo"]);
});
}  // namespace
