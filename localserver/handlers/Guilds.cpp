// Finding a guild, being in one and looking after it. A refusal takes back only what was done to
// the account, so each function checks everything before it changes a guild.
#include "localserver/Guilds.h"

#include <algorithm>

#include "localserver/Kinds.h"
#include "localserver/People.h"
#include "localserver/Rankings.h"
#include "localserver/ServerTime.h"
#include "localserver/Words.h"

namespace {
// As the table KnightJob numbers them.
enum Job { kKicking = 3, kAnswering = 4, kInviting = 5, kRecruiting = 6, kPosting = 7 };
// Looked up by the position that is being given; Appoint checks its range first.
constexpr int kJobOfGiving[] = {0, 1, 2, 20, 21, 22};

// How the lists are called, as the client's settings say.
std::string NameOf(Account& account, const char* list) {
  std::string key = std::string("2_lobby_knight_list_") + list;
  // Without such a setting the list keeps its plain name.
  return account.Data().Find("tables/ConfigString", {{"key", key}})["content"].ToText(list);
}

// Made into text so that a player without a guild has "" here, which is what IsFree compares with.
Json GuildID(Account& account) { return account["userdata"]["knightUID"].ToText(); }
bool IsFree(Account& account) { return GuildID(account) == ""; }

int LevelOf(Account& account, const Json& guild) {
  ServerData& data = account.Data();
  // The level is not stored but follows from the contribution, so a donation can raise it at once.
  return data.LevelOf(data.Config("2_lobby_knight_expCurve"), guild["contribution"].ToInt());
}

bool HasRoom(Account& account, const Json& guild, size_t newcomers = 1) {
  ServerData& data = account.Data();
  const size_t chairs =
      data.Step(data.Config("2_lobby_knight_memberCurve"), LevelOf(account, guild));
  // With 20 chairs and 18 members, two newcomers fit and three do not.
  return MembersOf(account, guild["knightUID"]).Size() + newcomers <= chairs;
}

void CheckRoom(Account& account, const Json& guild, size_t newcomers = 1) {
  if (!HasRoom(account, guild, newcomers)) throw Refusal("There is no chair left.");
}

// ---- The town's captains make up their minds within a minute.

void BeginThinking(Json& guild, const Json& uid) {
  // One time for each person and guild; asking again starts the minute anew.
  guild.Member("_asked").Set(uid.ToText(), ServerTime());
}
bool HasThought(const Json& guild, const Json& uid) {
  return ServerTime() - guild["_asked"][uid.ToText()].ToInt64() >= kMinute;
}

// Those who hold an office stay where they are.
void HearInvited(Account& account, Json& guild) {
  // A copy, since the loop takes names out of the list it walks through.
  const Json invited = guild["_invitations"];
  for (const Json& uid : invited.Items()) {
    // Only the town's own people decide here. Other players answer by ReplyInvitationOfKnight.
    if (FindPerson(account, uid).IsNull() || !HasThought(guild, uid)) continue;
    // The invitation is used up once they have thought, whether they come or not.
    Remove(guild.Member("_invitations"), uid);
    const int position = ProfileOf(account, uid)["knightPosition"].ToInt(kNewMember);
    // The room is counted again for each one, as everybody seated before has taken a chair.
    if (position != kNewMember || !HasRoom(account, guild)) continue;
    Seat(account, uid, guild, kNewMember);
    KeepLog(account, guild, "accept", Json::Object({{"targetUIDList", Json::List{uid}}}));
  }
}

// Where a captain holds the keys, whoever knocks is let in while there is a chair.
void HearAtDoors(Account& account) {
  const Json guilds = TellAllGuilds(account);
  for (const Json& told : guilds.Items()) {
    const Json& guild = GuildRecord(account, told["knightUID"]);
    // Only guilds where the player has applied, and at least a minute ago, are looked at further.
    if (!guild["_applies"].Find(account.UID()) || !HasThought(guild, account.UID())) continue;
    const Json members = MembersOf(account, told["knightUID"]);
    const bool hasCaptain = std::ranges::any_of(members.Items(), [&](const Json& uid) {
      // The president has to be one of the town's people. Where another player presides, the
      // application waits for an answer by ReplyApplyOfKnight.
      return !FindPerson(account, uid).IsNull() &&
             ProfileOf(account, uid)["knightPosition"] == kPresident;
    });
    // Stops at the first guild that lets the player in, as nobody can be in two.
    if (hasCaptain && HasRoom(account, guild)) return JoinGuild(account, told["knightUID"]);
  }
}

void HearCaptains(Account& account) {
  // Whoever is free may be let in somewhere. Whoever has a guild may find that those it invited
  // have come.
  if (IsFree(account)) return HearAtDoors(account);
  HearInvited(account, GuildRecord(account, GuildID(account)));
}

// Others may have let the player in, or out, since the last reply.
void TellStanding(Account& account) {
  // The captains decide first, so that the members copied below already show the outcome.
  HearCaptains(account);
  KeepOwnGuild(account);
  account.CountBadges();
  for (const char* member : {"userdata", "myKnightInfo", "hints"}) {
    account.also.Set(member, account[member]);
  }
}

// What stands on a guild's sign.
const Json& Checked(const Json& wanted) {
  static const Json kSign = Json::Parse(R"({"name": "", "bulletinBoard": "", "flag": {"*": 0},
      "recruitment": {"message": "", "isOpening": true, "mode": 0, "policy": 0}})");
  // Both founding and recruiting pass the client's wishes through here before anything of them
  // reaches a guild.
  return Like(kSign, wanted);
}

void CheckLength(Account& account, const Json& text, const char* limitKey) {
  // The limit is in letters while the text is measured in bytes. A letter takes at most 4 bytes in
  // UTF-8, so a limit of 10 allows 40 bytes, enough for any ten letters and for more of the
  // shorter ones.
  constexpr int kBytesOfLetter = 4;
  if (std::ssize(text.ToText()) > account.Data().Config(limitKey) * kBytesOfLetter) {
    throw Refusal("That does not fit on the sign.");
  }
}

// ---- Finding one.

void CheckFree(Account& account, const char* experienceKey) {
  // Joining and founding differ in the experience they ask for, so the caller names the setting.
  if (!IsFree(account)) throw Refusal("One guild at a time.");
  if (account["userdata"]["experience"].ToInt() < account.Data().Config(experienceKey)) {
    throw Refusal("Your level is too low for a guild. Quests help.");
  }
}

// The finder shows its lists from their end.
template <typename Test>
void TellGuildsThat(Account& account, const std::string& list, Test test) {
  // A copy, which may be thinned out and turned round without touching the guilds.
  Json::List guilds = TellAllGuilds(account).Items();
  std::erase_if(guilds, [&](const Json& guild) { return !test(guild); });
  std::ranges::reverse(guilds);
  account.also.Member("knightFreeList").Set(list, guilds);
  TellStanding(account);
}

bool IsOpen(const Json& guild) { return guild["recruitment"]["isOpening"].ToBool(); }

void TellInvitations(Account& account) {
  const Json uids = InvitationsOf(account);
  TellGuildsThat(account, NameOf(account, "invite"),
                 [&](const Json& guild) { return Contains(uids, guild["knightUID"]); });
}

void TellApplications(Account& account) {
  TellGuildsThat(account, NameOf(account, "apply"), [&](const Json& guild) {
    // Applications are looked up in the guild's own record and not in what is told about it.
    return GuildRecord(account, guild["knightUID"])["_applies"].Find(account.UID()) != nullptr;
  });
}

const Action getRecommended("GetRecommandOfKnightList", [](Account& account, const Json&) {
  TellGuildsThat(account, NameOf(account, "recommand"), IsOpen);
});
const Action getInvitations("GetInvitationOfKnightList",
                            [](Account& account, const Json&) { TellInvitations(account); });
const Action getApplications("GetApplyOfKnightList",
                             [](Account& account, const Json&) { TellApplications(account); });

std::string Lowered(const Json& text) {
  std::string lowered = text.ToText();
  // Only the letters A to Z change: 'Q' is 81 and becomes 113, 'q'. The bytes of other letters
  // stay as they are, so UTF-8 text is not broken.
  for (char& letter : lowered) letter += letter >= 'A' && letter <= 'Z' ? 'a' - 'A' : 0;
  return lowered;
}

const Action search("SearchKnight", [](Account& account, const Json& wanted) {
  // Each condition counts only if the client sent it. An empty name is found in every name, so a
  // search without one lists all that pass the rest, closed guilds included.
  TellGuildsThat(account, "tab_knight_search", [&](const Json& guild) {
    const Json& uids = wanted["knightUID"];
    if (uids.Size() > 0 && !Contains(uids, guild["knightUID"])) return false;
    for (const char* member : {"mode", "policy"}) {
      const Json* value = wanted.Find(member);
      if (value && guild["recruitment"][member] != *value) return false;
    }
    return Lowered(account.Spoken(guild["name"])).find(Lowered(wanted["name"])) !=
           std::string::npos;
  });
});

// ---- Being in one.

Json TellMembers(Account& account) {
  Json members = TellPeople(account, MembersOf(account, GuildID(account)));
  for (Json& member : EntriesOf(members)) AddLongBouts(account, member);
  return members;
}

void TellOwnGuild(Account& account) {
  // Comes first because it may bring the player into a guild; only then is it known whether there
  // is one to tell of.
  TellStanding(account);
  if (IsFree(account)) return;
  const Json& guild = GuildRecord(account, GuildID(account));
  Json applicants = Json::Array();
  // Applications are kept by the applicant's id, with the message as the value.
  for (const auto& [uid, message] : guild["_applies"].Entries()) {
    applicants.Add(TellAnybody(account, uid).Set("applyMsg", message));
  }
  account.also.Member("socialList")
      .Set(NameOf(account, "members"), TellMembers(account))
      .Set(NameOf(account, "applies"), applicants)
      .Set(NameOf(account, "invitations"), TellPeople(account, guild["_invitations"]));
  account.also.Set("knightActionLog", guild["_log"]);
  TellGuildRanking(account);
}

// Works on the account's guild and tells how it stands afterwards. Whoever is in none any more is
// told just that.
using GuildWork = std::function<void(Account& account, Json& guild, const Json& wanted)>;
Action::Work InGuild(GuildWork work = {}) {
  return [work](Account& account, const Json& wanted) {
    // For somebody without a guild the work is skipped without a refusal, and the reply holds only
    // their standing. An action without work just tells.
    if (work && !IsFree(account)) work(account, GuildRecord(account, GuildID(account)), wanted);
    TellOwnGuild(account);
  };
}

void Join(Account& account, const Json& knightUID) {
  // Checked here for both ways in, an accepted invitation and an open door, before anything
  // changes.
  CheckRoom(account, GuildRecord(account, knightUID));
  JoinGuild(account, knightUID);
  TellOwnGuild(account);
}

const Action replyInvitation("ReplyInvitationOfKnight", [](Account& account, const Json& wanted) {
  const Json& uid = wanted["knightUID"];
  // Checked first, so that nobody can accept or decline what was withdrawn in the meantime.
  if (!Contains(InvitationsOf(account), uid)) throw Refusal("That invitation is no longer there.");
  if (wanted["agree"].ToBool()) return Join(account, uid);
  Remove(GuildRecord(account, uid).Member("_invitations"), account.UID());
  // Turning down the first guild of the town's list is remembered in the account.
  if (uid == account.Data()["account/guilds"].At(0)["knightUID"]) account["_wasInvited"] = true;
  TellInvitations(account);
});

const Action apply("SendKnightApply", [](Account& account, const Json& wanted) {
  CheckFree(account, "2_lobby_knight_joinCondition_totalExp");
  CheckLength(account, wanted["applyMsg"], "2_lobby_knight_apply_msgSize");
  Json& guild = GuildRecord(account, wanted["knightUID"]);
  if (!IsOpen(guild)) throw Refusal("They are not looking for anybody.");
  constexpr int kAtOnce = 0;
  // With a "mode" of 0 nobody has to agree, and the applicant sits down right away.
  if (guild["recruitment"]["mode"] == kAtOnce) return Join(account, wanted["knightUID"]);
  // Kept by the applicant's id, so applying again replaces the message instead of adding a second
  // application, and the wait below starts over.
  guild.Member("_applies").Set(account.UID(), wanted["applyMsg"].ToText());
  BeginThinking(guild, account.UID());
  TellApplications(account);
});

const Action cancelApplication("CancelKnightApply", [](Account& account, const Json& wanted) {
  // The time in "_asked" stays behind, which does no harm: the next application overwrites it.
  GuildRecord(account, wanted["knightUID"]).Member("_applies").Remove(account.UID());
  TellApplications(account);
});

// Word gets around: two of the town's newest hands come to the door.
void AttractCaptains(Account& account, Json& guild) {
  for (const Json& person : account.Data()["account/people"].Items()) {
    const int position = ProfileOf(account, person["UID"])["knightPosition"].ToInt(kNewMember);
    // Those with an office somewhere are passed over, and so is everybody once two are waiting.
    // The two are not seated yet; they need an answer by ReplyApplyOfKnight.
    if (position != kNewMember || guild["_applies"].Size() >= 2) continue;
    guild.Member("_applies").Set(person["UID"].ToText(), Said("Is that chair taken?"));
  }
}

const Action create("CreateKnight", [](Account& account, const Json& wanted) {
  CheckFree(account, "2_lobby_knight_createCondition_totalExp");
  if (wanted["name"].ToText().empty()) throw Refusal("A guild needs a name.");
  CheckLength(account, wanted["name"], "2_lobby_knight_nameSize");
  CheckLength(account, wanted["bulletinBoard"], "2_lobby_knight_bulletinBoardSize");
  const Json others = TellAllGuilds(account);
  for (const Json& other : others.Items()) {
    // Capitals make no difference, so "Gulls" cannot be founded beside "gulls".
    if (Lowered(account.Spoken(other["name"])) == Lowered(wanted["name"]))
      throw Refusal("That name is taken.");
  }
  ServerData& data = account.Data();
  // The prices are numbered from 0: a count of 2 reads the settings that end in 0 and 1.
  for (int i = 0; i < data.Config("2_lobby_knight_createCondition_count"); ++i) {
    std::string number = std::to_string(i);
    account.Pay(data.Config("2_lobby_knight_createCond_id_" + number),
                data.Config("2_lobby_knight_createCond_amount_" + number));
  }
  // All checks and payments stand above, because a guild once founded would outlast a refusal. The
  // sign is checked as the argument, so that too happens before the founding.
  Json& guild = FoundGuild(account, Checked(wanted));
  JoinGuild(account, Json(guild["knightUID"]), kPresident);
  // Comes after the player has taken the president's chair and before the reply, which then shows
  // the applicants.
  AttractCaptains(account, guild);
  TellOwnGuild(account);
});

const Action leave("LeaveKnight", InGuild([](Account& account, Json& guild, const Json&) {
                     // Written to the log while the player still belongs to the guild.
                     KeepLog(account, guild, "leave");
                     Unseat(account, account.UID(), guild);
                   }));
// This action and the two after it bring no work of their own and get the same reply under three
// names.
const Action getMyGuild("GetMyKnightInfo", InGuild());
const Action getCandidates("GetKnightApplyAndInvitationOfPlayers", InGuild());
const Action getLog("GetActionLogOfKnight", InGuild());

// The first of the day is free.
void Donate(Account& account, Json& guild, const Json&) {
  constexpr const char* kPoint = "sp_knightcontribute";
  constexpr int kDaily = 0;
  ServerData& data = account.Data();
  const Json& rule = data.Find("tables/DefPoint", {{"key", kPoint}});
  const std::string counter = rule["playLogKey"].ToText();
  // Which donation of the day this is. With a limit of 3, having 3 points left makes it the first
  // and 1 left the third; the price follows from that number.
  const int ordinal = rule["max_limit"].ToInt() - account.Points(kPoint) + 1;
  // Has to stand before the point is spent, or an empty tin would be charged once more.
  if (account.Points(kPoint) < 1) throw Refusal("The tin is full for today.");
  account.SpendPoints(kPoint, 1);
  // The counter is raised only further down, so it is still 0 at the first donation, which then
  // costs nothing.
  if (account.Plays(counter) > 0) {
    account.Pay(data.Config("itemIDForFreeGem"), data.Step(rule["consume_value"].ToInt(), ordinal));
  }
  account.Play(counter, kDaily, 1);
  account.Reward({Json::Object({{"id", data.Config("guild_donation_giftID")},
                                {"amount", data.Config("guild_donation_giftAmount")}})});
  const int amount = data.Config("2_lobby_knight_donate_addContribute");
  // The guild changes only now, after everything that may refuse. The same amount goes to the
  // guild, where it counts towards the level, and to the player's own record.
  Raise(guild, "contribution", amount);
  Raise(account["userdata"], "knightContribution", amount);
  KeepLog(account, guild, "donate", Json::Object({{"contribution", amount}}));
}
const Action donate("DonateKnight", InGuild(Donate));

// ---- Looking after it.

void CheckOffice(Account& account, int job) {
  if (!HoldsOffice(account, job)) throw Refusal("That is not your office.");
}

// Goes through the whole list before the caller changes anybody, so one wrong name stops the
// request as a whole.
void CheckBelow(Account& account, const Json& uids) {
  for (const Json& uid : uids.Items()) {
    const Json member = ProfileOf(account, uid);
    if (member["knightUID"] != GuildID(account)) throw Refusal("Not one of yours.");
    // A smaller number is a higher office, and equals are out of reach too. Position 1 may deal
    // with 2 and above, but not with 0, another 1 or themselves.
    if (member["knightPosition"].ToInt() <= account["userdata"]["knightPosition"].ToInt()) {
      throw Refusal("That is not your office.");
    }
  }
}

// The town's captains may be asked away from their guilds.
void Invite(Account& account, Json& guild, const Json& wanted) {
  CheckOffice(account, kInviting);
  const Json& uid = wanted["inviteeUID"];
  const Json invitee = ProfileOf(account, uid);
  if (invitee.IsNull()) throw Refusal("Nobody answers.");
  const std::string theirs = invitee["knightUID"].ToText();
  // Refuses members of this guild, and also other players who are in a guild. The town's people
  // may be invited out of theirs.
  if (GuildID(account) == theirs || (!theirs.empty() && FindPerson(account, uid).IsNull())) {
    throw Refusal("They have a table already.");
  }
  AddOnce(guild.Member("_invitations"), uid);
  // The town's people answer once this minute is over, when HearInvited next looks. Inviting
  // somebody again keeps one entry but restarts the wait.
  BeginThinking(guild, uid);
}
const Action invite("SendKnightInvitation", InGuild(Invite));

void Withdraw(Account& account, Json& guild, const Json& wanted) {
  CheckOffice(account, kInviting);
  // Only the invitation goes; without it HearInvited no longer considers them, whatever time was
  // noted.
  for (const Json& uid : wanted["inviteeUIDs"].Items()) Remove(guild.Member("_invitations"), uid);
}
const Action withdraw("CancelKnightInvitation", InGuild(Withdraw));

void Answer(Account& account, Json& guild, const Json& wanted) {
  CheckOffice(account, kAnswering);
  // A list of its own, since the loop below takes the applications away. Names that are no longer
  // waiting are dropped and doubled ones count once, which keeps the number of chairs needed
  // right.
  Json waiting = Json::Array();
  for (const Json& uid : wanted["senderUIDs"].Items()) {
    if (guild["_applies"].Find(uid.ToText())) AddOnce(waiting, uid);
  }
  const bool letsIn = wanted["agree"].ToBool() && waiting.Size() > 0;
  // All or nobody: with three applicants and two chairs the answer is refused before the first is
  // seated.
  if (letsIn) CheckRoom(account, guild, waiting.Size());
  for (const Json& uid : waiting.Items()) {
    // The application is gone after either answer; only a yes also gives a chair.
    guild.Member("_applies").Remove(uid.ToText());
    if (letsIn) Seat(account, uid, guild, kNewMember);
  }
  if (letsIn) KeepLog(account, guild, "accept", Json::Object({{"targetUIDList", waiting}}));
}
const Action answer("ReplyApplyOfKnight", InGuild(Answer));

void KickOut(Account& account, Json& guild, const Json& wanted) {
  const Json& uids = wanted["kickedUIDs"];
  CheckOffice(account, kKicking);
  // Both checks are done before the first member loses the chair, as a refusal halfway would leave
  // the guild changed.
  CheckBelow(account, uids);
  for (const Json& uid : uids.Items()) Unseat(account, uid, guild);
  KeepLog(account, guild, "kick", Json::Object({{"targetUIDList", uids}}));
}
const Action kickOut("KickOutFromKnight", InGuild(KickOut));

// There is one president: whoever makes another one steps back.
void Appoint(Account& account, Json& guild, const Json& wanted) {
  const Json& uids = wanted["changedUIDs"];
  const int position = wanted["knightPosition"].ToInt();
  // Also guards the lookup in kJobOfGiving, which has one entry for each position.
  if (position < kPresident || position > kNewMember) throw Refusal("There is no such office.");
  // Two people cannot be made president in one request, and an empty list would leave the guild
  // without one.
  if (position == kPresident && uids.Size() != 1) throw Refusal("There is one set of keys.");
  CheckOffice(account, kJobOfGiving[position]);
  CheckBelow(account, uids);
  for (const Json& uid : uids.Items()) SetPosition(account, uid, guild, position);
  // The player steps back last, because the checks above rely on the old position.
  if (position == kPresident) SetPosition(account, account.UID(), guild, kVicePresident);
  KeepLog(account, guild, "position",
          Json::Object({{"targetUIDList", uids}, {"knightPosition", position}}));
}
const Action appoint("ChangePositionOfKnight", InGuild(Appoint));

void Recruit(Account& account, Json& guild, const Json& wanted) {
  CheckOffice(account, kRecruiting);
  // The notice board belongs to another office, so whoever sends a text for it needs both.
  if (wanted.Find("bulletinBoard")) CheckOffice(account, kPosting);
  CheckLength(account, wanted["recruitment"]["message"], "2_lobby_knight_hireBoardSize");
  CheckLength(account, wanted["bulletinBoard"], "2_lobby_knight_bulletinBoardSize");
  const Json& sign = Checked(wanted);
  for (const char* member : {"recruitment", "flag", "bulletinBoard"}) {
    // Only what was sent is replaced; the rest of the sign stays as it was.
    if (const Json* value = sign.Find(member)) guild.Set(member, *value);
  }
  KeepLog(account, guild, "recruitment");
}
const Action recruit("ChangeRecruitmentOfKnight", InGuild(Recruit));

// Each level of the guild gives a point, and each level of a skill has spent one.
void ChangeSkill(Account& account, Json& guild, const Json& wanted) {
  // Asks for the president directly and not through a job, so no other office can change skills.
  if (account["userdata"]["knightPosition"] != kPresident)
    throw Refusal("That is not your office.");
  ServerData& data = account.Data();
  Json& skills = guild.Member("knightSkills");
  // Forgetting takes no single skill: it pays one price and empties the whole list, which frees
  // all points.
  if (wanted["changeType"] == 1) {
    account.Pay(account.Costs(Json(), data.Config("knight_skill_forgetRefine"), 0));
    skills = Json::Array();
    return;
  }
  const Json& skill = data.Find("tables/Buff", wanted["skillID"].ToInt());
  if (skill["learnPoint"].ToInt() <= 0) throw Refusal("Nobody teaches that.");
  // The list holds a skill's id once for each level learned. With a "levelMax" of 3, a skill that
  // stands there three times is refused.
  if (std::ranges::count(skills.Items(), skill["id"]) >= skill["levelMax"].ToInt()) {
    throw Refusal("That song has no more verses.");
  }
  // The length of the list is the number of points spent. A guild of level 5 with five entries,
  // whether of one skill or of several, has to grow before it learns more.
  if (std::ssize(skills.Items()) >= LevelOf(account, guild)) {
    throw Refusal("The guild has to grow first.");
  }
  if (skill["learnRefineType"].ToInt() > 0) {
    // Paid before the skill is added, so a player who cannot afford it leaves the guild unchanged.
    account.Pay(account.Costs(skill, skill["learnRefineType"].ToInt(), 0));
  }
  skills.Add(skill["id"]);
}
const Action changeSkill("ChangeKnightSkill", InGuild(ChangeSkill));
}  // namespace
