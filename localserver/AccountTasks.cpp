// How far the player has come, and the tasks that count it.
#include <algorithm>
#include <map>
#include <set>

#include "localserver/Account.h"
#include "localserver/ServerTime.h"

namespace {
// Whether the subject is one that the task asks for; most ask for none.
bool Fits(const Json& task, int subject) {
  return (task["param1"].IsNull() || task["param1"] == subject) &&
         (task["pArray2"].IsNull() || Contains(task["pArray2"], subject));
}

// What a task about the state of the account looks at; null for those that count what happens.
using State = int (*)(Account& account, const Json& task);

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
  int highest = 0;
  for (const Json& card : account["card"].Items()) {
    bool isMeant = card["cardType"].ToInt() == 0 && Fits(task, card["id"].ToInt());
    if (isMeant) highest = std::max(highest, value(card));
  }
  const Json& wanted = task["param5"];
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
  std::map<std::string, int> worn;
  int largest = 0;
  for (const auto& [id, piece] : account["asset"].Entries()) {
    std::string wearer = piece["bindingAssetID"].ToText();
    int set = piece["attribute"]["buildID"].ToInt();
    if (wearer.empty() || set <= 0) continue;
    largest = std::max(largest, ++worn[wearer + " " + std::to_string(set)]);
  }
  return largest;
}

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
}  // namespace

void Account::SetProgress(const Json& task, int count) {
  const Json* known = Find("taskList", "id", task["id"]);
  int before = known ? (*known)["count"].ToInt() : 0;
  count = std::min(count, task["amount"].ToInt());
  if (count == before || (known && (*known)["received"].ToBool())) return;
  Json& progress = GetOrAdd("taskList", "id", task["id"]);
  progress.Set("count", count);
  progress.Set("updatedAt", ServerDate());
}

void Account::Count(std::string_view condition, std::string_view condition2, int amount,
                    int subject) {
  for (const Json& task : Data()["tables/Task"].Items()) {
    bool isMeant = task["condition"] == condition &&
                   (task["condition2"] == condition2 || task["condition2"] == "");
    if (!isMeant || !Fits(task, subject) || StateOf(task)) continue;
    const Json* known = Find("taskList", "id", task["id"]);
    SetProgress(task, (known ? (*known)["count"].ToInt() : 0) + amount);
  }
}

void Account::CheckTasks() {
  for (const Json& task : Data()["tables/Task"].Items()) {
    if (State state = StateOf(task)) SetProgress(task, state(*this, task));
  }
}

void Account::CountBadges() {
  int tasks = 0;
  for (const Json& progress : (*this)["taskList"].Items()) {
    const Json& task = Data().Find("tables/Task", progress["id"].ToInt());
    bool isDone = progress["count"].ToInt() >= task["amount"].ToInt(1);
    tasks += isDone && !progress["received"].ToBool();
  }
  Json& hints = (*this)["hints"];
  hints.Set("task", tasks);
  hints.Set("gift", static_cast<int>((*data_)["giftList"].Size()));
  hints.Set("friend", static_cast<int>((*data_)["_friends"]["confirmlist"].Size()));
}

int Account::Level() {
  return Data().LevelOf(Data().Config("playerExpCurve"), (*this)["userdata"]["experience"].ToInt());
}

int Account::CardLevel(const Json& card) {
  int curve = Data().Thing(card["id"].ToInt())["expCurve"].ToInt();
  return Data().LevelOf(curve, card["experience"].ToInt());
}

int Account::BondLevel(const Json& card) {
  int curve = Data().Thing(card["id"].ToInt())["kizunaCurve"].ToInt();
  return Data().LevelOf(curve, card["attribute"]["kizuna"].ToInt());
}
