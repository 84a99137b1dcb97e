// The account that a call comes from: a JSON object with the members of UserDataResponse
// ("userdata", "item", "card" ...). What only the server knows begins with an underscore.
//
// An Action works on it, and its reply tells whatever has changed:
//
//   const Action rareUpCard("RareUpCard", [](Account& account, const Json& wanted) {
//     Json& card = account.Get("card", "assetID", wanted["assetID"]);
//     account.Pay(account.Costs(card, "refineType_rareUp", card["rare"].ToInt()));
//     card.Set("rare", card["rare"].ToInt() + 1);
//   });
//
// Whoever cannot pay is refused, and the account is as it was before.
//
// It lives within one transaction of the server's records (Store.h). Tests reach it through
// LocalServer::ChangeAccount.
#pragma once

#include <functional>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/values/Json.h"
#include "localserver/Handler.h"
#include "localserver/ServerData.h"

// Ends an action, with the words for the player (Words.h); `subject` is what these are about.
struct Refusal : std::runtime_error {
  Refusal(int code, const std::string& text, Json subject = {})
      : std::runtime_error(text), code(code), subject(std::move(subject)) {}
  explicit Refusal(const std::string& text, Json subject = {})
      : Refusal(-1, text, std::move(subject)) {}
  int code;
  Json subject;
};

class Account {
 public:
  // The one of the call's "UID", which begins as answers/account/new.json says.
  explicit Account(const Call& call);
  Account(const Call& call, std::string uid);
  ~Account();
  Account(const Account&) = delete;

  // Asking for one that is not there yet moves the others: hold no reference to a member itself
  // while asking for another one. What lies inside stays where it is.
  Json& operator[](std::string_view member) { return data_->Member(member); }
  // {"errorCode": 0} with those members.
  Json Reply(std::initializer_list<std::string_view> members = {}) const;
  // The same with those that have changed since the call began, and with `also`.
  Json Changes() const;
  // Told besides, and not kept: "rewardList", "finalRewards" ...
  Json also = Json::Object();
  static Json Refuse(int errorCode, std::string_view text = {});
  static Json Refuse(const Refusal& refusal);

  const std::string& UID() const { return uid_; }
  bool HasAvatar() const;
  LocalServer& Server() const { return call_.server; }
  ServerData& Data() const { return ServerData::Of(call_.server); }
  // With all that the server says in it as it reads for the caller (Words.h).
  Json Spoken(const Json& told) const;

  // ---- Entries of lists.
  // The one whose `key` has that value; null when there is none.
  Json* Find(std::string_view list, std::string_view key, const Json& value);
  // Refuses when there is none.
  Json& Get(std::string_view list, std::string_view key, const Json& value);
  // Made with that member when there is none.
  Json& GetOrAdd(std::string_view list, std::string_view key, const Json& value);
  void Remove(std::string_view list, std::string_view key, const Json& value);

  // ---- What the player owns, by the ids of the tables.
  int Amount(int id);
  void AddItem(int itemID, int amount);
  // False, and nothing is taken, when there are not so many.
  bool TakeItem(int itemID, int amount);
  void Pay(int id, int amount);
  void Pay(const Json::List& costs);
  // What a row of the table Refine asks of that thing, whose record names the row's type.
  Json::List Costs(const Json& thing, std::string_view refineType, int level);
  Json::List Costs(const Json& record, int refineType, int level);
  // Gives a line of things of any kind. Answers the line as it was given: a heroine who is there
  // already brings something else.
  Json Give(Json line);
  // The same, told as "rewardList", in which each item stands once.
  void Reward(const Json::List& lines);

  // ---- Counters that fill up again: "ap".
  int Points(std::string_view key);
  // So many come back by themselves.
  int MostPoints(std::string_view key);
  // These refuse when there are not so many.
  void CheckPoints(std::string_view key, int amount);
  void SpendPoints(std::string_view key, int amount);
  void AddPoints(std::string_view key, int amount);

  // ---- Things that may be done so often in each period.
  int Plays(std::string_view key);
  // These refuse beyond the limit of the record, which is a PlayLogLimit.
  void CheckPlays(const Json& record, int times = 1);
  void Play(const Json& record, int times = 1);
  void Play(const std::string& key, int period, int times);

  // ---- Progress.
  // Moves on the tasks that count this: ("battle", "win"), with the quest as its subject, in its
  // area.
  void Count(std::string_view condition, std::string_view condition2, int amount = 1,
             int subject = -1, int area = -1);
  // Other tasks ask for what the account is like by now.
  void CheckTasks();
  // Those that the server raises: "gift", "task" and "friend".
  void CountBadges();
  // Marks an area's quests up to that one as won with every star, without their rewards.
  void WinQuests(int areaID, int lastQuestID);
  // Adds what a player has who has come a long way (answers/account/seasoned).
  void Season();
  int Level();
  int CardLevel(const Json& card);
  int BondLevel(const Json& card);

  // Whether the account is that device's, or that portal member's.
  static bool IsOwnedBy(const Call& call, const std::string& uid, const Json& deviceID);
  // The user id of the account where a member has that value; empty for none.
  static std::string FindUID(const Call& call, std::string_view member, const Json& value);

 private:
  void BeginPeriods();
  void GiveTodaysPresents();
  void SetProgress(const Json& task, int count);
  Json GiveCard(Json line);
  Json GiveEquipment(Json line);
  void GiveItem(int id, int amount);
  void KeepLog(int itemID, int amount);

  const Call& call_;
  std::string uid_;
  Json* data_;
  Json before_;
  int exceptions_;
};

// A function of the game server that works on the caller's account.
class Action : public Handler {
 public:
  using Work = std::function<void(Account& account, const Json& wanted)>;
  Action(std::string path, Work work);
};

// The entries of a list, to change them where they stand.
Json::List& EntriesOf(Json& list);
// Lists of plain values.
bool Contains(const Json& list, const Json& value);
void AddOnce(Json& list, const Json& value);
void Remove(Json& list, const Json& value);
// A number of a record changed by so much, as far as numbers go.
void Raise(Json& record, std::string_view member, int64_t by = 1);
// So much for each of so many. Refuses what nobody could own or pay.
int Times(int each, int count);
// True so often in a hundred.
bool Chance(int percent);
// From `from` up to, not including, `to`.
int Draw(int from, int to);
// For the things of an account: "card-5f0c77a1b2e4".
std::string DrawID(std::string_view start);
// What these draw follows from the seed from now on.
void SeedChance(uint64_t seed);
