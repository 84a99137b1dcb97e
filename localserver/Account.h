// The account that a call comes from: a JSON object with the members of UserDataResponse
// ("userdata", "item", "card" ...), so that a reply is made of what has changed.
//
//   const Handler useCoupon("UseCoupon", [](const Call& call) {
//     Account account(call);
//     account.AddItem(20022, 300);
//     return account.Reply({"item"});
//   });
//
// Calls of all players wait for each other while one is held, so hold it briefly. Changes are kept
// in the file of LocalServer::Options::accounts, where there is one.
#pragma once

#include <initializer_list>
#include <mutex>
#include <string>
#include <string_view>

#include "engine/values/Json.h"
#include "localserver/Handler.h"

class Accounts;

class Account {
 public:
  // The one of the call's "UID", which begins as answers/account/new.json says.
  explicit Account(const Call& call);
  Account(const Call& call, std::string uid);
  ~Account();
  Account(const Account&) = delete;

  Json& operator[](std::string_view member) { return data_->Member(member); }
  // {"errorCode": 0} with those members.
  Json Reply(std::initializer_list<std::string_view> members = {}) const;
  static Json Refuse(int errorCode, std::string_view text = {});

  const std::string& UID() const { return uid_; }
  bool HasAvatar() const;

  // ---- Items and the like.
  int Amount(int itemID);
  void AddItem(int itemID, int amount);
  // False, and nothing is taken, when there are not so many.
  bool TakeItem(int itemID, int amount);
  // The entry of a list whose `key` has that value; null when there is none.
  Json* Find(std::string_view list, std::string_view key, const Json& value);

  // The user id of the account where a member has that value; empty for none.
  static std::string FindUID(const Call& call, std::string_view member, const Json& value);

 private:
  Accounts& accounts_;
  std::unique_lock<std::mutex> lock_;
  std::string uid_;
  Json* data_;
};
