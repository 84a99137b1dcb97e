// Tasks and their rewards.
#include "localserver/Tasks.h"

#include "localserver/Account.h"
#include "localserver/ServerTime.h"

namespace {
// The check comes first, so that whatever it changes in the list is in the reply.
const Action getTaskList("GetTaskList", [](Account& account, const Json&) {
  account.CheckTasks();
  account.also.Set("taskList", account["taskList"]);
});

// Adds to the lines already there, so the gifts of several tasks are given in one go.
void Receive(Account& account, const Json& task, Json::List& lines) {
  for (Json& line : Lines(task, "gift_id_{0}")) lines.push_back(std::move(line));
}

// Told as a BattleResult, as those of a battle are.
void Tell(Account& account, const Json::List& lines) {
  // Must come first: the next line reads the rewardList from the reply.
  account.Reward(lines);
  account.also.Set("rewards", Json::Object({{"loots", account.also["rewardList"]}}));
}

const Action receiveTaskGift("ReceiveTaskGift", [](Account& account, const Json& wanted) {
  account.CheckTasks();
  Json::List lines;
  for (const Json& id : wanted["id"].Items()) {
    const Json& task = account.Data().Find("tables/Task", id.ToInt());
    // An unknown task, or one that can't be claimed, is passed over, and the others of the same
    // request still count.
    if (task.IsNull() || !CanBeClaimed(account, task)) continue;
    account.Get("taskList", "id", id).Set("received", true).Set("updatedAt", ServerDate());
    Receive(account, task, lines);
  }
  if (lines.empty()) throw Refusal("That is not done yet.");
  // The chests of the day and the week count the ticks among these.
  for (const Json& line : lines) {
    account.Count("reward", "item", line["amount"].ToInt(), line["id"].ToInt());
  }
  Tell(account, lines);
});

// Those of days gone by, for gems.
const Action retrieveTaskGift("RetrieveTaskGift", [](Account& account, const Json& wanted) {
  Json::List lines;
  for (const auto& [id, days] : wanted["retrieveList"].Entries()) {
    // The tasks are the keys of an object and so arrive as text; what is no number becomes 0.
    const Json& task = account.Data().Find("tables/Task", std::atoi(id.c_str()));
    Json& progress = account.Get("taskList", "id", task["id"]);
    for (const Json& day : days.Items()) {
      std::string index = std::to_string(day.ToInt());
      const Json& count = progress["countLog"][index];
      bool isDone = count.ToInt() >= task["amount"].ToInt(1);
      // A day on which the task was done has another price than one on which it was not. A price
      // below zero means that the day can't be had.
      int price = task[isDone ? "retrieveComplete" : "retrieveIncomplete"].ToInt();
      if (count.IsNull() || price < 0) throw Refusal("That day is over.");
      account.Pay(account.Data().Config("itemIDForFreeGem"), price);
      // Removing the day makes a second request for it fail on the null check above. The count
      // refers to this entry, so it must not be read after this.
      progress.Member("countLog").Remove(index);
      Receive(account, task, lines);
    }
  }
  Tell(account, lines);
});
}  // namespace
