// How far the player has come, and the tasks that count it.
#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "localserver/Account.h"
#include "localserver/Arena.h"
#include "localserver/Gachas.h"
#include "localserver/Guilds.h"
#include "localserver/ServerTime.h"
#include "localserver/Tasks.h"

namespace {
// Whether the subject is one that the task asks for; most ask for none.
bool Fits(const Json& task, int subject) {
  // Both tests must hold. A caller without a subject passes -1, so a task that names subjects does
  // not move for it.
  return (task["param1"].IsNull() || task["param1"] == subject) &&
         (task["pArray2"].IsNull() || Contains(task["pArray2"], subject));
}

// What a task about the state of the account looks at; null for those that count what happens.
using State = int (*)(Account& account, const Json& task);

// Counts distinct values of originIDBind rather than cards, so two cards bound to the same id add
// one. Cards with another cardType than 0 are left out.
int CountHeroines(Account& account, const Json& task) {
  std::set<int> heroines;
  for (const Json& card : account["card"].Items()) {
    if (card["cardType"].ToInt() == 0 && Fits(task, card["id"].ToInt())) {
      // Her own card and those that are drawn are one heroine.
      heroines.insert(account.Data().Thing(card["id"].ToInt())["originIDBind"].ToInt());
    }
  }
  return static_cast<int>(heroines.size());
}

int CountItems(Account& account, const Json& task) {
  return account.Amount(task["param1"].ToInt());
}

// The highest value among the cards; a task with a level of its own asks whether one has reached
// it.
template <typename Value>
int Highest(Account& account, const Json& task, Value value) {
  // Stays 0 when no card is meant, so an account without a fitting card reports no progress.
  int highest = 0;
  for (const Json& card : account["card"].Items()) {
    bool isMeant = card["cardType"].ToInt() == 0 && Fits(task, card["id"].ToInt());
    if (isMeant) highest = std::max(highest, value(card));
  }
  const Json& wanted = task["param5"];
  // With param5 the result is 1 or 0 instead of a level: when the best card stands at 30, a param5
  // of 20 gives 1 and one of 40 gives 0. Without it the result is 30.
  return wanted.IsNull() ? highest : highest >= wanted.ToInt();
}

int HighestLevel(Account& account, const Json& task) {
  return Highest(account, task, [&](const Json& card) { return account.CardLevel(card); });
}
int HighestBond(Account& account, const Json& task) {
  return Highest(account, task, [&](const Json& card) { return account.BondLevel(card); });
}
int HighestLimit(Account& account, const Json& task) {
  return Highest(account, task, [&](const Json& card) { return card["limit"].ToInt(); });
}

// The most pieces of one set that somebody wears.
int LargestSet(Account& account, const Json&) {
  // Keyed by wearer and set together, so pieces of one set on two wearers are not added up.
  std::map<std::string, int> worn;
  int largest = 0;
  for (const auto& [id, piece] : account["asset"].Entries()) {
    std::string wearer = piece["bindingAssetID"].ToText();
    int set = piece["attribute"]["buildID"].ToInt();
    if (wearer.empty() || set <= 0) continue;
    // The running count is compared after each piece, so no second pass is needed: three pieces of
    // set 7 on one wearer give 1, 2, 3, and the largest stays 3.
    largest = std::max(largest, ++worn[wearer + " " + std::to_string(set)]);
  }
  return largest;
}

// Decides which way a task moves. Account::Count skips the tasks that get a function here, and
// Account::CheckTasks handles only those, so no task is both added to and measured.
State StateOf(const Json& task) {
  struct Row {
    const char *condition, *condition2;
    State state;
  };
  static constexpr Row kRows[] = {
      {"changestuff", "card", CountHeroines}, {"changestuff", "item", CountItems},
      {"cardenhance", "level", HighestLevel}, {"cardenhance", "kizuna", HighestBond},
      {"cardlimitbreak", "", HighestLimit},   {"equipenhance", "set", LargestSet},
  };
  // Those of a day or a week begin anew, so they count what happens in it.
  if (task["type"] == "daily" || task["type"] == "weekly") return nullptr;
  for (const Row& row : kRows) {
    if (task["condition"] == row.condition && task["condition2"] == row.condition2) {
      return row.state;
    }
  }
  return nullptr;
}

// The badges that a task raises while it can be claimed.
std::vector<std::string> BadgesOf(const Json& task) {
  // A daily task with groupID 4 and no qualification gives "task", "task_daily" and "taskgroup_4".
  // A type outside the four gives only the group and pass keys.
  std::vector<std::string> keys;
  const std::string type = task["type"] == "noLimit" ? "nolimit" : task["type"].ToText();
  if (type == "daily" || type == "weekly" || type == "nolimit" || type == "achievement") {
    keys = {"task", "task_" + type};
  }
  const int group = task["groupID"].ToInt(), pass = task["qualification"].ToInt();
  if (group > 0) keys.push_back("taskgroup_" + std::to_string(group));
  if (pass > 0) keys.push_back("task_pass_" + std::to_string(pass));
  return keys;
}

// Builds the countLog for the two days before today. With today 10 and lastDay 9, day 8 is copied
// from the old log if it is there, and day 9 takes the current count unless the reward was
// received. With lastDay 7, days 8 and 9 are both logged as 0. A day without an entry is one with
// nothing left to make up.
Json MissedDays(const Json& progress, int64_t lastDay, int64_t today) {
  constexpr int kDaysKept = 2;
  Json log = Json::Object();
  for (int64_t day = today - kDaysKept; day < today; ++day) {
    const std::string key = std::to_string(day);
    if (day < lastDay) {
      if (!progress["countLog"][key].IsNull()) log.Set(key, progress["countLog"][key]);
    } else if (day > lastDay || !progress["received"].ToBool()) {
      log.Set(key, day == lastDay ? progress["count"].ToInt() : 0);
    }
  }
  return log;
}
}  // namespace

// The count must have reached the amount and the reward must not be taken yet. A preTask only has
// to have reached its own amount; whether its reward was received does not matter, and its own
// preTask is not looked at. A task with a qualification also needs at least one of that item.
bool CanBeClaimed(Account& account, const Json& task) {
  const auto progressOf = [&](const Json& done) -> const Json* {
    const Json* progress = account.Find("taskList", "id", done["id"]);
    return progress && (*progress)["count"].ToInt() >= done["amount"].ToInt(1) ? progress : nullptr;
  };
  const Json* progress = progressOf(task);
  if (!progress || (*progress)["received"].ToBool()) return false;
  const int before = task["preTask"].ToInt(), pass = task["qualification"].ToInt();
  if (before > 0 && !progressOf(account.Data().Find("tables/Task", before))) return false;
  return pass <= 0 || account.Amount(pass) > 0;
}

// Rebuilds the list from the task table, so progress of tasks that the table no longer has is
// dropped. Weekly entries go when a new week begins; daily ones start at 0 with their log, or are
// left out on the first day, when lastDay is 0. The new list is built aside because the pointers
// from Find point into the old one.
void BeginTaskDay(Account& account, int64_t lastDay, int64_t today, bool isNewWeek) {
  Json::List kept;
  for (const Json& task : account.Data()["tables/Task"].Items()) {
    const Json* known = account.Find("taskList", "id", task["id"]);
    if (task["type"] != "daily") {
      if (known && !(task["type"] == "weekly" && isNewWeek)) kept.push_back(*known);
    } else if (lastDay > 0 && task["retrieveComplete"].ToInt() >= 0) {
      const Json log = MissedDays(known ? *known : Json(), lastDay, today);
      kept.push_back(Json::Object({{"id", task["id"]}, {"count", 0}, {"countLog", log}}));
    }
  }
  account["taskList"] = std::move(kept);
}

void CountVisit(Account& account, std::string_view request) {
  static constexpr std::string_view kPlaces[] = {
      "GetTaskList",
      "GetGiftList",
      "GetFriendList",
      "GetCommerceData",
      "GetShopList",
      "GetGachaList",
      "GetAreaListAndProgress",
      "GetExpedition",
      "GetCampaignInfo",
      "GetCasinoData",
      "GetPVPInfo",
      "GetRankingList",
      "GetMyKnightInfo",
      "GetRecommandOfKnightList",
  };
  if (std::ranges::count(kPlaces, request) == 0) return;
  const Json place = std::string(request);
  // Each place counts once for as long as it stays in "_visited", however often it is requested.
  if (Contains(account["_visited"], place)) return;
  account["_visited"].Add(place);
  account.Count("visit", "");
}

// Both Count and CheckTasks store through here. A received task is frozen, and an unchanged count
// returns early, so a task still at 0 gets no entry and updatedAt moves only with the count. A
// lower count is stored too, as when items that CountItems measured have been spent.
void Account::SetProgress(const Json& task, int count) {
  const Json* known = Find("taskList", "id", task["id"]);
  int before = known ? (*known)["count"].ToInt() : 0;
  // With an amount of 5, a count of 4 raised by 3 is stored as 5, not 7.
  count = std::min(count, task["amount"].ToInt());
  if (count == before || (known && (*known)["received"].ToBool())) return;
  Json& progress = GetOrAdd("taskList", "id", task["id"]);
  progress.Set("count", count);
  progress.Set("updatedAt", ServerDate());
}

void Account::Count(std::string_view condition, std::string_view condition2, int amount,
                    int subject, int area) {
  for (const Json& task : Data()["tables/Task"].Items()) {
    bool isMeant = task["condition"] == condition &&
                   (task["condition2"] == condition2 || task["condition2"] == "");
    // Unlike a missing subject, a missing area fits every task, even one that names areas.
    bool isThere = area < 0 || task["pArray1"].IsNull() || Contains(task["pArray1"], area);
    if (!isMeant || !isThere || !Fits(task, subject) || StateOf(task)) continue;
    const Json* known = Find("taskList", "id", task["id"]);
    SetProgress(task, (known ? (*known)["count"].ToInt() : 0) + amount);
  }
}

void Account::CheckTasks() {
  for (const Json& task : Data()["tables/Task"].Items()) {
    // Stores the measured value instead of adding to it, so calling this repeatedly does not
    // inflate progress.
    if (State state = StateOf(task)) SetProgress(task, state(*this, task));
  }
}

void Account::CountBadges() {
  std::map<std::string, int> tasks{{"task", 0}};
  // A copy, because CanBeClaimed works on the account and may ask for a member that is not there
  // yet, which would move the list under the loop.
  const Json progresses = (*this)["taskList"];
  for (const Json& progress : progresses.Items()) {
    const Json& task = Data().Find("tables/Task", progress["id"].ToInt());
    const bool waits = !task["invisible"].ToBool() && CanBeClaimed(*this, task);
    // Adding false still creates the key with 0, so a badge goes out once its last task has been
    // claimed.
    for (const std::string& key : BadgesOf(task)) tasks[key] += waits;
  }
  CountArenaBadge(*this);
  const int freeDraws = CountFreeDraws(*this);
  // Taken only after the arena and gacha calls, which get the account and could add members and so
  // move this one. Until the last use of hints, nothing below may go through the account's own
  // operator[].
  Json& hints = (*this)["hints"];
  // Those of tasks that have begun anew.
  for (const char* key : {"task_daily", "task_weekly"}) tasks.emplace(key, 0);
  // The emplace before this leaves a number already counted as it is and only fills in a 0 where
  // the key is absent.
  for (const auto& [key, count] : tasks) hints.Set(key, count);
  hints.Set("gacha", freeDraws);
  hints.Set("gift", static_cast<int>((*data_)["giftList"].Size()));
  hints.Set("friend", static_cast<int>((*data_)["_friends"]["confirmlist"].Size()));
  CountGuildBadges(*this);
}

int Account::Level() {
  return Data().LevelOf(Data().Config("playerExpCurve"), (*this)["userdata"]["experience"].ToInt());
}

// The level is derived from the experience on each call, along the curve that the card's table
// record names, so there is no stored level to keep in step.
int Account::CardLevel(const Json& card) {
  int curve = Data().Thing(card["id"].ToInt())["expCurve"].ToInt();
  return Data().LevelOf(curve, card["experience"].ToInt());
}

int Account::BondLevel(const Json& card) {
  int curve = Data().Thing(card["id"].ToInt())["kizunaCurve"].ToInt();
  return Data().LevelOf(curve, card["attribute"]["kizuna"].ToInt());
}
