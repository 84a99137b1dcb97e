// Who the player is: sign-in, avatar, profile, and taking an account to another device. What only
// the server knows of an account begins with an underscore.
#include "engine/values/Random.h"
#include "localserver/Account.h"
#include "localserver/Kinds.h"
#include "localserver/LocalServer.h"
#include "localserver/ServerTime.h"

namespace {
// Whoever gives the portal the name "Seasoned".
constexpr const char* kSeasonedMember = "corvina-Seasoned";

// Short enough to be read out.
std::string MakeCode(std::string_view start) {
  return std::string(start) + MakeIdentifier().substr(0, 8);
}

Json Identity(Account& account) {
  return Json::Object({{"seqID", account.UID()},
                       {"deviceID", account["_deviceID"]},
                       {"publicID", account["userdata"]["publicID"]}});
}

Json LoginReply(Account& account) {
  Json reply = account.Reply();
  reply.Set("userDataCache", Identity(account));
  if (account.HasAvatar()) {
    reply.Set("avatarData", account["userdata"]);
    reply.Set("privateData", account["userdataprivate"]);
  }
  return reply;
}

// What a player may choose of the profile, and the part of it that nobody else sees.
const Json kChoices = Json::Parse(R"({"name": "", "birthMonth": 0, "birthDay": 0, "gender": 0,
    "hairID": 0, "faceID": 0, "introduction": "", "titleID": 0, "lobbyDisplayList": [""],
    "profileTagList": [0]})");
const Json kPrivate = Json::Parse(R"({"eventName": "", "nickName": {"*": ""},
    "warningStoryTagList": [0], "displayMainCharOnWipe": true, "isChangedProfileFirst": true})");

// The client's own copy of the profile counts for these.
void TakeChoices(Json& profile, const Json& from) {
  for (const auto& [member, example] : kChoices.Entries()) {
    if (const Json* value = from.Find(member)) profile.Set(member, Like(example, *value));
  }
}

// Nobody has ever signed in to it.
bool IsNew(const Call& call, const std::string& uid) {
  const Store::Collection& accounts = call.server.Records().All("accounts");
  const auto found = accounts.find(uid);
  return found == accounts.end() || found->second["userdata"]["publicID"].IsNull();
}

// A device remembers its account, and names the portal's member as its own id. The account may have
// moved on to another member since; then this one's own counts, or a new one.
std::string FindAccount(const Call& call, const Json& cache) {
  const std::string uid = cache["seqID"].ToText(), member = cache["deviceID"].ToText();
  if (!uid.empty() && (IsNew(call, uid) || Account::IsOwnedBy(call, uid, member))) return uid;
  const std::string own = member.empty() ? "" : Account::FindUID(call, "_deviceID", member);
  return own.empty() ? MakeCode("U") : own;
}

const Handler login("Login", [](const Call& call) {
  const Json& cache = call.parameters["userCache"];
  Account account(call, FindAccount(call, cache));
  call.server.Wire().SignIn(call.sessionID, account.UID());
  if (account["userdata"]["publicID"].IsNull()) {
    account["userdata"].Set("publicID", MakeCode(""));
    account["_deviceID"] = cache["deviceID"].ToText();
    if (account["_deviceID"] == kSeasonedMember) account.Season();
  }
  account["userdata"].Set("updatedAt", ServerDate());
  return LoginReply(account);
});

const Handler createAvatar("CreateAvatar", [](const Call& call) {
  Account account(call);
  std::string name = call.parameters["name"].ToText();
  constexpr int kNameRefused = -110;
  if (name.empty()) return Account::Refuse(kNameRefused);
  TakeChoices(account["userdata"], call.parameters["avatar"]);
  account["userdata"].Set("name", name);
  account["userdataprivate"].Set("eventName", call.parameters["eventName"].ToText());
  return LoginReply(account);
});

void ChangeProfile(Account& account, const Json& wanted) {
  TakeChoices(account["userdata"], wanted["userdata"]);
  for (const char* timing :
       {"represents_profile", "represents_battle_normal", "represents_memoryCard"}) {
    const Json& assetID = wanted["userdata"]["reference"][timing];
    const bool isPossible = assetID == "" || account.Find("card", "assetID", assetID);
    if (isPossible) account["userdata"].Member("reference").Set(timing, assetID);
  }
  if (wanted["userdataprivate"].IsObject()) {
    account["userdataprivate"] = Like(kPrivate, wanted["userdataprivate"]);
  }
}

// Another birthday has its price.
const Action changeProfile("ChangeProfile", [](Account& account, const Json& wanted) {
  const Json before = account["userdata"];
  ChangeProfile(account, wanted);
  const Json& now = account["userdata"];
  if (before["birthMonth"].ToInt() == 0) return;
  if (now["birthMonth"] == before["birthMonth"] && now["birthDay"] == before["birthDay"]) return;
  account.Pay(account.Costs(Json(), account.Data().Config("1_lobby_changeBirth_refineID"), 0));
});

const Action changeProfileFirst("ChangeProfileFirst", [](Account& account, const Json& wanted) {
  ChangeProfile(account, wanted);
  account["userdataprivate"].Set("isChangedProfileFirst", true);
});

// ---- Taking an account to another device.

const Handler getTransferID("GetTransferID", [](const Call& call) {
  Account account(call);
  if (account["_transferID"].IsNull()) account["_transferID"] = MakeCode("T");
  Json reply = account.Reply();
  reply.Set("transferID", account["_transferID"]);
  return reply;
});

const Handler setTransferPassword("SetTransferPassword", [](const Call& call) {
  Account account(call);
  bool isOwn = call.parameters["transferID"] == account["_transferID"];
  if (!isOwn || call.parameters["password"].ToText().empty()) return Account::Refuse(-1);
  account["_transferPassword"] = call.parameters["password"];
  Json reply = account.Reply();
  reply.Set("seqID", account.UID());
  reply.Set("publicID", account["userdata"]["publicID"]);
  return reply;
});

// The account of that code, when its password is right; empty otherwise.
std::string FindTransferred(const Call& call) {
  std::string code = call.parameters["transferID"].ToText();
  std::string uid = code.empty() ? "" : Account::FindUID(call, "_transferID", code);
  if (uid.empty()) return {};
  Account account(call, uid);
  if (account.Data().Config("0_title_transferPasswordNeeded") != 1) return uid;
  const Json& password = account["_transferPassword"];
  return password.IsText() && password == call.parameters["password"] ? uid : std::string();
}

const Handler checkTransferStatus("CheckTransferStatus", [](const Call& call) {
  return FindTransferred(call).empty() ? Account::Refuse(-1) : Json::Object({{"errorCode", 0}});
});

const Handler useTransferID("UseTransferID", [](const Call& call) {
  std::string uid = FindTransferred(call);
  if (uid.empty()) return Account::Refuse(-1);
  // A member has one account: the one left behind is no longer found in this one's place.
  // Without a portal the device itself stands for the member, as when it signs in.
  std::string member = call.parameters["corvinaParam"]["user_id"].ToText();
  if (member.empty()) member = call.parameters["deviceID"].ToText();
  std::string former = member.empty() ? "" : Account::FindUID(call, "_deviceID", member);
  if (!former.empty()) Account(call, former)["_deviceID"] = {};
  Account account(call, uid);
  account["_deviceID"] = member;
  account["_transferID"] = {};
  account["_transferPassword"] = {};
  Json reply = account.Reply();
  reply.Set("seqID", uid);
  reply.Set("publicID", account["userdata"]["publicID"]);
  return reply;
});

const Handler bindDeviceID("BindDeviceID", [](const Call& call) {
  Account account(call);
  if (account["_deviceID"] != call.parameters["deviceID_old"]) return Account::Refuse(-1);
  account["_deviceID"] = call.parameters["deviceID_new"];
  return account.Reply();
});
}  // namespace
