/*
 * Works out from the clock when each kind of open task runs out: days and weeks are periods
 * counted from a fixed moment, while campaigns repeat with lengths of their own.
 */
#include "localserver/Deadlines.h"

#include <algorithm>
#include <cstdint>
#include <string_view>

#include "localserver/Account.h"
#include "localserver/ServerTime.h"

namespace {
bool HasOpenTask(Account& account, std::string_view type) {
  return std::ranges::any_of(account.Data()["tables/Task"].Items(), [&](const Json& task) {
    if (task["type"] != type || task["invisible"].ToBool()) return false;
    // A task that has no entry in the player's list counts as open.
    const Json* progress = account.Find("taskList", "id", task["id"]);
    return !progress || !(*progress)["received"].ToBool();
  });
}

// Of a period that repeats, counted from `first` on.
int SecondsLeft(int64_t length, int64_t first = 0) {
  // A period that has just begun gives its whole length, and one day into a week leaves 6 days,
  // 518400 seconds.
  return static_cast<int>((length - (ServerTime() - first) % length) / 1000);
}

// Until the first campaign begins again; -1 when none has a length.
int SecondsOfCampaigns(Account& account) {
  int soonest = -1;
  for (const auto& [type, event] : account.Data()["account/events"]["campaignInfo"].Entries()) {
    // This also keeps SecondsLeft from dividing by zero.
    if (event["_days"].ToInt() <= 0) continue;
    const int left = SecondsLeft(event["_days"].ToInt() * kDay);
    if (soonest < 0 || left < soonest) soonest = left;
  }
  return soonest;
}
}  // namespace

void TellDeadlines(Account& account, Json& hints) {
  // Time is counted from 1 January 1970, a Thursday, so the first Monday came four days later.
  constexpr int64_t kFirstMonday = 4 * kDay;
  const int campaign = HasOpenTask(account, "limit") ? SecondsOfCampaigns(account) : -1;
  hints.Set("task_daily_ends", HasOpenTask(account, "daily") ? SecondsLeft(kDay) : -1);
  hints.Set("task_ends", HasOpenTask(account, "weekly") ? SecondsLeft(7 * kDay, kFirstMonday) : -1);
  hints.Set("task_event_ends", campaign);
  hints.Set("task_event_daily_ends", campaign < 0 ? -1 : SecondsLeft(kDay));
}
