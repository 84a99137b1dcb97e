// Friends and their presents. The town's captains make up their minds within a minute; between two
// players each change is written into both accounts.
#include <algorithm>

#include "localserver/People.h"
#include "localserver/Regulars.h"
#include "localserver/ServerTime.h"

namespace {
// Keeps the lists of friends, applications and presents in the account's "_friends" and tells the
// client about them. Place holds a person in at most one of the three own lists, and ChangePlayer
// carries the matching change into the other player's account. The scripted captains, recognised
// by FindPerson, act when the player's account is looked at: Tell first begins the day, which
// brings their presents, then lets due applications succeed, and then writes out the lists.
// Presents are counted as they arrive and paid out when the friend list is fetched.
constexpr const char *kFriends = "mylist", *kSent = "applylist", *kReceived = "confirmlist",
                     *kRecommended = "recommandlist", *kFound = "searchlist";
// To whom the player has sent a present today, and from whom one has come.
constexpr const char *kGivenTo = "givenTo", *kGivenBy = "givenBy";
constexpr const char* kPresents = "sp_social_gift";
constexpr int kCandles = 20020;

// Fills in whatever lists are missing, so callers can rely on all seven. Names also come from
// requests, and an unknown one is refused instead of becoming a new list.
Json& ListOf(Account& account, const std::string& name) {
  if (account["_friends"].IsNull()) {
    // Somebody has heard of the new captain.
    const Json& admirer = account.Data()["account/people"].At(0)["UID"];
    account["_friends"].Set(kReceived, Json::List{admirer});
  }
  Json& lists = account["_friends"];
  for (const char* list : {kFriends, kSent, kReceived, kRecommended, kFound, kGivenTo, kGivenBy}) {
    if (!lists.Find(list)) lists.Set(list, Json::Array());
  }
  if (!lists.Find(name)) throw Refusal("There is no such list.");
  return lists.Member(name);
}

bool IsKnown(Account& account, const Json& uid) {
  for (const char* name : {kFriends, kSent, kReceived}) {
    if (Contains(ListOf(account, name), uid)) return true;
  }
  return false;
}

// Moves somebody into one of the three own lists, or without a name out of all.
void Place(Account& account, const Json& uid, const char* name) {
  for (const char* list : {kFriends, kSent, kReceived}) Remove(ListOf(account, list), uid);
  if (name) ListOf(account, name).Add(uid);
  // The waiting time and the message belong to the old state and go with it. Whoever wants to set
  // them must therefore do so after Place, as AddFriend does.
  account["_applied"].Remove(uid.ToText());
  account["_applyMessages"].Remove(uid.ToText());
}

// Both sides get the same list name, so this suits only friendship and its end, not an
// application, which is sent on one side and received on the other.
void PlaceBoth(Account& account, const Json& uid, const char* name) {
  Place(account, uid, name);
  ChangePlayer(account, uid, [&](Account& other) { Place(other, account.UID(), name); });
}

int MostFriends(Account& account) {
  ServerData& data = account.Data();
  return data.Step(data.Config("2_lobby_social_friendCurve"), account.Level()) +
         PerkOf(account, Perk::MoreFriends)["param1"].ToInt();
}

bool HasRoom(Account& account, const std::string& list) {
  const int most = list == kFriends ? MostFriends(account)
                                    : account.Data().Config("2_lobby_social_invitationMax");
  // Asks whether one more fits: with room for 30, 29 entries pass and 30 do not.
  return std::ssize(ListOf(account, list).Items()) < most;
}

void CheckRoom(Account& account, const Json& other, const char* list, const char* theirList) {
  if (!HasRoom(account, list)) throw Refusal("Your list is full.");
  // Stays true if ChangePlayer does not run the function.
  bool hasRoom = true;
  ChangePlayer(account, other, [&](Account& them) { hasRoom = HasRoom(them, theirList); });
  if (!hasRoom) throw Refusal("Their list is full.");
}

void AnswerApplications(Account& account) {
  // A copy, since Place removes the entry from "_applied" while the loop runs.
  const Json::Members sent = account["_applied"].Entries();
  for (const auto& [uid, time] : sent) {
    const bool isDue = ServerTime() - time.ToInt64() >= kMinute;
    // With a full list the application stays in place and is tried again at the next Tell.
    if (isDue && HasRoom(account, kFriends)) Place(account, uid, kFriends);
  }
}

void GivePresent(Account& account, const Json& from) {
  AddOnce(ListOf(account, kGivenBy), from);
  // The count is separate from the list of givers, which BeginDay empties, so presents not yet
  // fetched outlast the day.
  account["_presentsWaiting"] = account["_presentsWaiting"].ToInt() + 1;
}

// Each day presents can be sent anew, and the captains send theirs.
void BeginDay(Account& account) {
  // The division gives the number of the day, so the change comes at a fixed moment and not a day
  // after the last visit.
  const int64_t today = ServerTime() / kDay;
  if (account["_presentsOf"] == today) return;
  account["_presentsOf"] = today;
  ListOf(account, kGivenTo) = Json::Array();
  ListOf(account, kGivenBy) = Json::Array();
  // Copied, because GivePresent writes into the same "_friends" during the loop.
  const Json friends = ListOf(account, kFriends);
  for (const Json& uid : friends.Items()) {
    if (!FindPerson(account, uid).IsNull()) GivePresent(account, uid);
  }
}

void HandOverPresents(Account& account) {
  const int waiting = account["_presentsWaiting"].ToInt();
  account["_presentsWaiting"] = 0;
  // One item for each present, so three waiting presents give an amount of 3.
  if (waiting > 0) account.Reward({Json::Object({{"id", kCandles}, {"amount", waiting}})});
}

void Recommend(Account& account) {
  constexpr size_t kMost = 5;
  Json::List strangers = EverybodyElse(account).Items();
  std::erase_if(strangers, [&](const Json& uid) { return IsKnown(account, uid); });
  while (strangers.size() > kMost) {
    // Strangers are struck out at random until five are left: of seven, two go. With five or
    // fewer, all stay.
    strangers.erase(strangers.begin() + Draw(0, static_cast<int>(strangers.size())));
  }
  ListOf(account, kRecommended) = std::move(strangers);
}

Json TellList(Account& account, const std::string& name) {
  Json people = TellPeople(account, Json(ListOf(account, name)));
  for (Json& person : EntriesOf(people)) {
    const Json& message = account["_applyMessages"][person["profile"]["UID"].ToText()];
    if (!message.IsNull()) person.Set("applyMsg", message);
  }
  return people;
}

// The own three lists always come along, since a row's buttons follow from them.
void Tell(Account& account, Json names = Json::Array()) {
  // Captains who accept in the next step are not yet friends here, so their first present comes
  // with a later day.
  BeginDay(account);
  AnswerApplications(account);
  for (const char* name : {kFriends, kSent, kReceived}) AddOnce(names, name);
  Json lists = Json::Object();
  for (const Json& name : names.Items()) lists.Set(name.ToText(), TellList(account, name.ToText()));
  account.also.Set("socialList", lists);
  account.also.Set("speedFriendList", ListOf(account, kFriends));
  account.also.Set("social_giftsender", ListOf(account, kGivenTo));
  account.also.Set("social_giftreceiver", ListOf(account, kGivenBy));
}

const Action getFriendList("GetFriendList", [](Account& account, const Json& wanted) {
  if (Contains(wanted["type"], kRecommended)) Recommend(account);
  // Recommend has to run before this, for its list to be in the answer, and HandOverPresents after
  // it, because the day begun in Tell may bring presents.
  Tell(account, wanted["type"]);
  HandOverPresents(account);
});

std::string Lowered(std::string text) {
  for (char& letter : text) {
    // Changes only A to Z; the bytes of other UTF-8 letters stay as they are.
    if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
  }
  return text;
}

const Action searchFriend("SearchFriend", [](Account& account, const Json& wanted) {
  const std::string content = Lowered(wanted["searchContent"].ToText());
  Json::List found = EverybodyElse(account).Items();
  std::erase_if(found, [&](const Json& uid) {
    const Json& person = FindPerson(account, uid);
    const Json& profile = person.IsNull() ? FindPlayer(account, uid)["userdata"] : person;
    // True means struck from the results. After a # the whole public id must match, otherwise a
    // part of the name is enough; an empty search finds nobody.
    if (content.starts_with('#')) return "#" + Lowered(profile["publicID"].ToText()) != content;
    return content.empty() || Lowered(profile["name"].ToText()).find(content) == std::string::npos;
  });
  ListOf(account, kFound) = std::move(found);
  Tell(account, Json::List{kFound});
});

// Also says yes to somebody who has asked.
const Action addFriend("AddFriend", [](Account& account, const Json& wanted) {
  const Json& uid = wanted["targetUID"];
  if (!Contains(EverybodyElse(account), uid)) throw Refusal("Nobody here is called that.");
  // An application from the other side turns into friendship at once, if both lists have room.
  // Somebody who is a friend or has been asked already falls through both branches, and the lists
  // are merely told again.
  if (Contains(ListOf(account, kReceived), uid)) {
    CheckRoom(account, uid, kFriends, kFriends);
    PlaceBoth(account, uid, kFriends);
  } else if (!IsKnown(account, uid)) {
    CheckRoom(account, uid, kSent, kReceived);
    Place(account, uid, kSent);
    // Only a captain needs this time, from which AnswerApplications counts the minute; a player
    // answers in person.
    if (!FindPerson(account, uid).IsNull()) account["_applied"].Set(uid.ToText(), ServerTime());
    ChangePlayer(account, uid, [&](Account& other) {
      Place(other, account.UID(), kReceived);
      other["_applyMessages"].Set(account.UID(), wanted["applyMsg"].ToText());
    });
  }
  Tell(account);
});

const Action deleteFriend("DeleteFriend", [](Account& account, const Json& wanted) {
  const Json& uid = wanted["targetUID"];
  // The list named by the request only serves as a check. PlaceBoth then clears all three own
  // lists on both sides, so this also withdraws or declines an application.
  const bool isListed = Contains(ListOf(account, wanted["type"].ToText()), uid);
  if (isListed) PlaceBoth(account, uid, nullptr);
  Tell(account);
});

// To as many as the day has presents left for.
const Action sendFriendsGift("SendFriendsGift", [](Account& account, const Json& wanted) {
  constexpr int kDaily = 0;
  const int most =
      account.Data().Find("tables/DefPoint", {{"key", kPresents}})["max_value"].ToInt();
  BeginDay(account);
  for (const Json& uid : wanted["targetUIDs"].Items()) {
    if (account.Plays(kPresents) >= most) break;
    // Strangers and those already served today are passed over without using up one of the day's
    // presents.
    if (!Contains(ListOf(account, kFriends), uid)) continue;
    if (Contains(ListOf(account, kGivenTo), uid)) continue;
    ListOf(account, kGivenTo).Add(uid);
    account.Play(kPresents, kDaily, 1);
    ChangePlayer(account, uid, [&](Account& other) {
      // Their day must begin first, or a later BeginDay would wipe this giver from their list.
      BeginDay(other);
      GivePresent(other, account.UID());
    });
  }
  account.also.Set("social_giftsender", ListOf(account, kGivenTo));
});
}  // namespace
