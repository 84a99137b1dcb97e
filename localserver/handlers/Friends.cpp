// Friends and the chat. The other captains make up their minds within a minute.
#include "engine/values/Random.h"
#include "localserver/LocalServer.h"
#include "localserver/People.h"
#include "localserver/ServerTime.h"

namespace {
constexpr const char *kFriends = "mylist", *kSent = "applylist", *kReceived = "confirmlist",
                     *kRecommended = "recommandlist", *kFound = "searchlist";

// Who has sent the player a gift, and to whom the player has.
constexpr const char *kSenders = "senders", *kReceivers = "receivers";

Json& ListOf(Account& account, const std::string& name) {
  Json& lists = account["_friends"];
  if (lists.IsNull()) {
    for (const char* list :
         {kFriends, kSent, kReceived, kRecommended, kFound, kSenders, kReceivers}) {
      lists.Set(list, Json::Array());
    }
    // Somebody has heard of the new captain.
    lists.Member(kReceived).Add(account.Data()["account/people"].At(0)["UID"]);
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

void AnswerApplications(Account& account) {
  Json::Members sent = account["_applied"].Entries();
  for (const auto& [uid, time] : sent) {
    if (ServerTime() - time.ToInt64() < kMinute) continue;
    account["_applied"].Remove(uid);
    Remove(ListOf(account, kSent), uid);
    AddOnce(ListOf(account, kFriends), uid);
  }
}

// Each day presents can be sent anew, and friends send theirs.
void BeginDay(Account& account) {
  int64_t today = ServerTime() / kDay;
  if (account["_presentsOf"] == today) return;
  account["_presentsOf"] = today;
  ListOf(account, kReceivers) = Json::Array();
  Json friends = ListOf(account, kFriends);
  ListOf(account, kSenders) = friends;
  constexpr int kCandles = 20020;
  for (const Json& uid : friends.Items()) {
    account["giftList"].Add(Json::Object({{"uuid", MakeIdentifier()},
                                          {"from", FindPerson(account, uid)["name"]},
                                          {"id", kCandles},
                                          {"amount", 1},
                                          {"ticks", ServerTime()}}));
  }
}

void Recommend(Account& account) {
  Json& list = ListOf(account, kRecommended) = Json::Array();
  for (const Json& person : account.Data()["account/people"].Items()) {
    if (!IsKnown(account, person["UID"]) && Chance(60)) list.Add(person["UID"]);
  }
}

void Tell(Account& account, const Json& names) {
  BeginDay(account);
  AnswerApplications(account);
  Json lists = Json::Object();
  for (const Json& name : names.Items()) {
    if (name == kRecommended) Recommend(account);
    lists.Set(name.ToText(), TellPeople(account, ListOf(account, name.ToText())));
  }
  account.also.Set("socialList", lists);
  account.also.Set("speedFriendList", ListOf(account, kFriends));
  account.also.Set("social_giftsender", ListOf(account, kSenders));
  account.also.Set("social_giftreceiver", ListOf(account, kReceivers));
}

const Action getFriendList("GetFriendList", [](Account& account, const Json& wanted) {
  Tell(account, wanted["type"]);
});

const Action searchFriend("SearchFriend", [](Account& account, const Json& wanted) {
  std::string content = wanted["searchContent"].ToText();
  Json& found = ListOf(account, kFound) = Json::Array();
  for (const Json& person : account.Data()["account/people"].Items()) {
    bool isMeant = content.starts_with('#')
                       ? "#" + person["publicID"].ToText() == content
                       : person["name"].ToText().find(content) != std::string::npos;
    if (isMeant && !content.empty()) found.Add(person["UID"]);
  }
  Tell(account, Json::List{kFound});
});

// Also says yes to somebody who has asked.
const Action addFriend("AddFriend", [](Account& account, const Json& wanted) {
  const Json& uid = wanted["targetUID"];
  if (FindPerson(account, uid).IsNull()) throw Refusal("Nobody here is called that.");
  if (Contains(ListOf(account, kReceived), uid)) {
    Remove(ListOf(account, kReceived), uid);
    AddOnce(ListOf(account, kFriends), uid);
  } else if (!IsKnown(account, uid)) {
    ListOf(account, kSent).Add(uid);
    account["_applied"].Set(uid.ToText(), ServerTime());
  }
  Tell(account, Json::List{kFriends, kSent, kReceived});
});

const Action deleteFriend("DeleteFriend", [](Account& account, const Json& wanted) {
  for (const char* name : {kFriends, kSent, kReceived, kRecommended}) {
    if (wanted["type"] == name) Remove(ListOf(account, name), wanted["targetUID"]);
  }
  account["_applied"].Remove(wanted["targetUID"].ToText());
  Tell(account, Json::List{kFriends, kSent, kReceived});
});

const Action sendFriendsGift("SendFriendsGift", [](Account& account, const Json& wanted) {
  BeginDay(account);
  for (const Json& uid : wanted["targetUIDs"].Items()) {
    Json& receivers = ListOf(account, kReceivers);
    if (!Contains(ListOf(account, kFriends), uid) || Contains(receivers, uid)) continue;
    account.SpendPoints("sp_social_gift", 1);
    receivers.Add(uid);
  }
  account.also.Set("social_giftreceiver", ListOf(account, kReceivers));
});

// ---- The chat. Everybody on this server shares it.

bool IsMeant(const Json& message, const std::string& self, const Json& wanted) {
  if (message["chatType"] != wanted["chatType"]) return false;
  const Json& target = wanted["target"];
  if (wanted["chatType"] != "personal") {
    return message["targetUID"] == target || wanted["chatType"] == "global";
  }
  return (message["UID"] == self && message["targetUID"] == target) ||
         (message["UID"] == target && message["targetUID"] == self);
}

const Action updateChat("UpdateChat", [](Account& account, const Json& wanted) {
  Json& messages = account.Server().Records().Edit("chat", "messages");
  int last = static_cast<int>(messages.Size());
  constexpr size_t kLongest = 200;
  std::string text = wanted["msg"].ToText();
  if (text.size() > kLongest) throw Refusal("That is a letter, not a message.");
  if (!text.empty()) {
    messages.Add(Json::Object({{"talkID", ++last},
                               {"chatType", wanted["chatType"]},
                               {"UID", account.UID()},
                               {"targetUID", wanted["target"]},
                               {"msg", text},
                               {"createdAt", ServerDate()}}));
  }
  int from = wanted["tag"] == "all" ? 0 : wanted["talkID"].ToInt();
  Json news = Json::Array();
  for (const Json& message : messages.Items()) {
    bool isNew = message["talkID"].ToInt() > from;
    if (isNew && IsMeant(message, account.UID(), wanted)) news.Add(message);
  }
  std::string key = wanted["chatType"].ToText();
  if (key == "knight" || key == "personal" || key == "card") {
    key += "_" + wanted["target"].ToText();
  }
  account.also.Set("chatList", news);
  account.also.Set("talkID", Json::Object({{key, last}}));
  account.also.Set(
      "chatProfile",
      Json::Object({{account.UID(), Json::Object({{"profile", account["userdata"]}})}}));
});
}  // namespace
