#include "localserver/Account.h"

#include "core/ReplaceAll.h"
#include "engine/files/Files.h"
#include "localserver/LocalServer.h"
#include "localserver/ServerTime.h"

// All players, by their user id.
class Accounts {
 public:
  static Accounts& Of(const Call& call) {
    auto& accounts = call.server.Memory<Accounts>();
    std::call_once(accounts.opened_, [&] { accounts.Open(call.server.GetOptions()); });
    return accounts;
  }

  // Hold `mutex` for these.
  Json& Get(const std::string& uid) {
    Json& player = players_.Member(uid);
    if (player.IsNull()) {
      player = Json::Parse(ReplaceAll(newcomer_, "[now]", ServerDate()));
      player.Member("userdata").Set("UID", uid);
    }
    return player;
  }
  std::string FindUID(std::string_view member, const Json& value) const {
    for (const auto& [uid, player] : players_.Entries()) {
      if (player[member] == value) return uid;
    }
    return {};
  }
  void Save() const {
    if (!file_.empty()) WriteFile(file_, players_.WritePretty(), FileAccess::OwnerOnly);
  }

  std::mutex mutex;

 private:
  void Open(const LocalServer::Options& options) {
    file_ = options.accounts;
    newcomer_ = ReadFile(options.content + "/answers/account/new.json").value_or("{}");
    players_ = Json::Parse(ReadFile(file_).value_or("{}"));
  }

  std::once_flag opened_;
  std::string file_, newcomer_;
  Json players_;
};

Account::Account(const Call& call) : Account(call, call.parameters["UID"].ToText()) {}

Account::Account(const Call& call, std::string uid)
    : accounts_(Accounts::Of(call)),
      lock_(accounts_.mutex),
      uid_(std::move(uid)),
      data_(&accounts_.Get(uid_)) {}

Account::~Account() { accounts_.Save(); }

Json Account::Reply(std::initializer_list<std::string_view> members) const {
  Json reply = Json::Object({{"errorCode", 0}});
  for (std::string_view member : members) {
    if (const Json* value = data_->Find(member)) reply.Set(member, *value);
  }
  return reply;
}

Json Account::Refuse(int errorCode, std::string_view text) {
  return Json::Object({{"errorCode", errorCode}, {"result", text}});
}

bool Account::HasAvatar() const { return (*data_)["userdata"]["birthMonth"].ToInt() > 0; }

Json* Account::Find(std::string_view list, std::string_view key, const Json& value) {
  for (const Json& entry : data_->Member(list).Items()) {
    if (entry[key] == value) return const_cast<Json*>(&entry);
  }
  return nullptr;
}

int Account::Amount(int itemID) {
  const Json* item = Find("item", "id", itemID);
  return item ? (*item)["amount"].ToInt() : 0;
}

void Account::AddItem(int itemID, int amount) {
  Json* item = Find("item", "id", itemID);
  if (!item) item = &data_->Member("item").Add(Json::Object({{"id", itemID}, {"amount", 0}}));
  item->Set("amount", (*item)["amount"].ToInt() + amount);
}

bool Account::TakeItem(int itemID, int amount) {
  if (amount < 0 || Amount(itemID) < amount) return false;
  AddItem(itemID, -amount);
  return true;
}

std::string Account::FindUID(const Call& call, std::string_view member, const Json& value) {
  Accounts& accounts = Accounts::Of(call);
  std::lock_guard lock(accounts.mutex);
  return accounts.FindUID(member, value);
}
