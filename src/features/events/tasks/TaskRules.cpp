/*
 * Decides which tasks a list contains, how its rows are ordered and what they amount to, from the
 * task table, the account's progress and the server's time. ListTasks takes the candidates of a
 * tab, drops those that are hidden, locked or out of time, and splits the rest into rows and a
 * group block. SortTasks then orders such rows by keys whose first part comes from
 * GetTaskSortPrefix. Nothing is stored between calls: each one reads the account anew.
 */
#include "features/events/tasks/TaskRules.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <unordered_map>

#include "core/settings/ConfigIntData.h"
#include "masterdata/TaskProgress.h"
#include "model/ClientData.h"
#include "net/ServerUtil.h"

namespace {
// The `groupID` of tasks that reward a total.
constexpr int kDailyGroup = -1, kWeeklyGroup = -2;

// The account keeps progress as a list, which is too slow to search for every task of a table.
class ProgressByID {
 public:
  // Takes a snapshot: progress that joins the account's list later is not found, so callers build
  // one for each pass over the tasks. Of two records with the same id the first is kept.
  ProgressByID() {
    const auto& all = ClientData::instance().myTask;
    known_.reserve(all.size());
    for (const auto& progress : all) {
      if (progress) known_.emplace(progress->id, progress);
    }
  }
  std::shared_ptr<const TaskProgress> operator()(int id) const {
    const auto found = known_.find(id);
    return found == known_.end() ? nullptr : found->second;
  }

 private:
  std::unordered_map<int, std::shared_ptr<const TaskProgress>> known_;
};

template <typename ProgressOf>
bool IsPreTaskDone(const TaskInformation& task, const ProgressOf& progressOf) {
  if (task.preTask <= 0) return true;
  const auto before = TaskData::GetInstance().GetTaskDataInfo(task.preTask);
  const auto progress = progressOf(task.preTask);
  // What counts is the number reached, not whether the reward was taken. A preceding task that the
  // table lacks, or that has no progress yet, keeps this one locked.
  return before && progress && progress->count >= before->amount;
}

TaskData::Infos Candidates(const TaskQuery& query) {
  const TaskData& table = TaskData::GetInstance();
  if (!query.taskIDs.empty()) return table.GetTaskDataInfos(query.taskIDs);
  if (query.tab == TaskType::Library) return table.GetLibraryTaskDataInfos(query.cardID);
  // Days are bought back for daily tasks, so that tab starts from these and AddMissedDays turns
  // them into rows.
  return table.GetTaskDataInfos(query.tab == TaskType::Retrieve ? TaskType::Daily : query.tab);
}

bool IsOfGroupBlock(const TaskInformation& task, TaskType tab) {
  return (tab == TaskType::Daily && task.groupID == kDailyGroup) ||
         (tab == TaskType::Weekly && task.groupID == kWeeklyGroup);
}

// Makes one row for each logged day that has a price. The entry is taken by value and serves as a
// working copy whose `countLogIndex` is overwritten for each day.
void AddMissedDays(TaskEntry entry, TaskEntries& rows) {
  if (!entry.progress) return;
  for (const auto& [day, count] : entry.progress->countLog) {
    const char* end = day.data() + day.size();
    const auto read = std::from_chars(day.data(), end, entry.countLogIndex);
    // The whole key must be a number: "12" is a day, while "12a" is left out because reading stops
    // before its end.
    const bool isDay = read.ec == std::errc() && read.ptr == end;
    // The price depends on whether that day's count reached the goal. A price of 0 keeps the row,
    // and only one below 0 drops it.
    if (isDay && RetrievePrice(*entry.task, count >= entry.task->amount) >= 0) {
      rows.push_back(entry);
    }
  }
}

std::string Joined(const std::vector<int>& numbers, char between) {
  std::string text;
  for (const int number : numbers) {
    if (!text.empty()) text += between;
    text += std::to_string(number);
  }
  return text;
}
}  // namespace

TaskEntry TaskEntry::Of(RecordPtr<TaskInformation> task) {
  auto progress = ClientData::instance().GetTaskProgress(task->id);
  return {std::move(task), std::move(progress)};
}

bool IsPreTaskDone(const TaskInformation& task) {
  return IsPreTaskDone(task, [](int id) { return ClientData::instance().GetTaskProgress(id); });
}

int RetrievePrice(const TaskInformation& task, bool wasCompleted) {
  return wasCompleted ? task.retrieveComplete : task.retrieveIncomplete;
}

// With a goal of 30 that continues a finished stage of 10, a count of 15 gives (15 - 10) / (30 -
// 10), a quarter of the bar.
float ProgressShare(const TaskInformation& task, int count) {
  double base = 0;
  if (task.combineProgressTask > 0) {
    const auto before = TaskData::GetInstance().GetTaskDataInfo(task.combineProgressTask);
    const auto progress = ClientData::instance().GetTaskProgress(task.combineProgressTask);
    if (before && progress) base = std::min(progress->count, before->amount);
  }
  // A base at or above the goal would make the divisor below zero or negative, so the bar then
  // starts from 0. A goal of 0 or less counts as full.
  if (base >= task.amount) base = 0;
  if (task.amount <= 0) return 1;
  return static_cast<float>(std::clamp((count - base) / (task.amount - base), 0.0, 1.0));
}

bool IsEndNear(const TimePeriod& viewTime) {
  const int days = ConfigIntData::GetInstance().GetConfig("2_task_receiveTime_hint_visible_day");
  // A setting below 1 lifts the limit, so that every end counts as near.
  return days < 1 || (viewTime.GetEndTime() - ServerUtil::serverTime()).TotalDays() <= days;
}

bool HasUnreceived(TaskType type) {
  const ProgressByID progressOf;
  return std::ranges::any_of(*TaskData::GetInstance().GetTable(), [&](const auto& task) {
    if (task.taskType != type) return false;
    const auto progress = progressOf(task.id);
    // A task without any progress counts too, so true does not mean that something can be claimed
    // now.
    return !progress || !progress->received;
  });
}

// Condition "Win", an empty second one, arrays {1,2} and {}, five parameters of 0 and an amount of
// 5 give "Win__1,2__0_0_0_0_0_5". Since the amount is part of the key, stages with different goals
// have different keys.
std::string GetCondition(const TaskInformation& task) {
  return task.condition + "_" + task.condition2 + "_" + Joined(task.pArray1, ',') + "_" +
         Joined(task.pArray2, ',') + "_" +
         Joined({task.param1, task.param2, task.param3, task.param4, task.param5, task.amount},
                '_');
}

// ---- The tabs

TaskListing ListTasks(const TaskQuery& query) {
  const ProgressByID progressOf;
  const DateTime now = ServerUtil::serverTime();
  TaskListing listing;
  for (const auto& task : Candidates(query)) {
    TaskEntry entry{task, progressOf(task->id)};
    if (task->invisible || !IsPreTaskDone(*task, progressOf)) continue;
    if (query.tab == TaskType::NoLimit && entry.progress && entry.progress->received) continue;
    // A task whose time is over stays listed as long as its reward can still be claimed.
    if (!task->time().IsInTime(now, true) && !entry.CanReceive()) continue;
    if (query.hasGroupBlock && IsOfGroupBlock(*task, query.tab)) {
      listing.group.push_back(task);
    } else if (query.tab == TaskType::Retrieve) {
      AddMissedDays(std::move(entry), listing.rows);
    } else {
      listing.rows.push_back(std::move(entry));
    }
  }
  return listing;
}

TaskData::Infos ReceivedTasks() {
  const ProgressByID progressOf;
  TaskData::Infos tasks = TaskData::GetInstance().GetTaskDataInfos(TaskType::NoLimit);
  std::erase_if(tasks, [&](const auto& task) {
    const auto progress = progressOf(task->id);
    return !progress || !progress->received;
  });
  return tasks;
}

// ---- Order

int GetTaskSortPrefix(const TaskEntry& entry, const TaskOrder& order) {
  constexpr int kMiddle = 1;
  // Ascending prefixes run 0, 1, 2 from claimable to claimed, and descending ones 2, 1, 0. Sorting
  // in the matching direction thus puts the claimable rows on top either way.
  const int first = order.prefixAscending ? 0 : 2, last = 2 - first;
  if (order.ignoresClaimState) return kMiddle;
  // A row for a past day ranks with the claimable ones, whatever became of the task as a whole.
  if (entry.countLogIndex >= 0 || entry.CanReceive()) return first;
  return entry.progress && entry.progress->received ? last : kMiddle;
}

void SortTasks(TaskEntries& entries, const TaskOrder& order) {
  std::vector<std::pair<std::array<int, 4>, TaskEntry>> keyed;
  keyed.reserve(entries.size());
  for (TaskEntry& entry : entries) {
    // The key is made before the entry is moved away below. Arrays compare from left to right, so
    // `order` matters only between equal prefixes, and the id only between equal orders.
    const std::array key{GetTaskSortPrefix(entry, order), entry.task->order, entry.task->id,
                         entry.countLogIndex};
    keyed.emplace_back(key, std::move(entry));
  }
  std::sort(keyed.begin(), keyed.end(), [&order](const auto& a, const auto& b) {
    // Descending swaps the operands instead of negating the result, since std::sort requires that
    // equal keys are not less than each other.
    return order.ascending ? a.first < b.first : b.first < a.first;
  });
  for (size_t i = 0; i < keyed.size(); ++i) entries[i] = std::move(keyed[i].second);
}

// ---- Sums

std::vector<int> ClaimableIDs(const TaskEntries& entries) {
  std::vector<int> ids;
  for (const TaskEntry& entry : entries) {
    if (entry.CanReceive()) ids.push_back(entry.task->id);
  }
  return ids;
}

int HighestCount(const TaskEntries& entries) {
  // An empty list, or one in which nothing was begun, gives 0.
  int highest = 0;
  for (const TaskEntry& entry : entries) {
    if (entry.progress) highest = std::max(highest, entry.progress->count);
  }
  return highest;
}
