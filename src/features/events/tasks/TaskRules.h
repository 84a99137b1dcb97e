// Which tasks a list shows, and in which order. Nothing here knows a widget.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "masterdata/quests/TaskData.h"

// One row of a list.
struct TaskEntry {
  // The task together with the player's progress.
  static TaskEntry Of(RecordPtr<TaskInformation> task);

  bool CanReceive() const { return task->CanReceived(progress.get(), countLogIndex); }

  RecordPtr<TaskInformation> task;
  // Null while nothing was done for it.
  std::shared_ptr<const TaskProgress> progress;
  // A day gone by; -1 for the task as a whole.
  int countLogIndex = -1;
};
using TaskEntries = std::vector<TaskEntry>;

// True also for a task that follows no other.
bool IsPreTaskDone(const TaskInformation& task);
// In gems; below 0 when that day cannot be bought back.
int RetrievePrice(const TaskInformation& task, bool wasCompleted);
// How full its bar is. A stage that continues another one begins where that one ended.
float ProgressShare(const TaskInformation& task, int count);
// Whether the end of the time in which it is listed is near enough to be told.
bool IsEndNear(const TimePeriod& viewTime);
// Whether any task of that type, listed or not, has a reward that was not taken.
bool HasUnreceived(TaskType type);
// Tasks with equal keys have the same objective.
std::string GetCondition(const TaskInformation& task);

// ---- The tabs of the task screen.

struct TaskQuery {
  TaskType tab = TaskType::Daily;
  // These in place of the tab's own.
  std::vector<int> taskIDs;
  // Whose tasks the library shows.
  int cardID = -1;
  // Sets those apart that reward the day's or the week's total.
  bool hasGroupBlock = false;
};
struct TaskListing {
  TaskEntries rows;
  TaskData::Infos group;
};
// In the order of the table.
TaskListing ListTasks(const TaskQuery& query);
// The one-off tasks whose rewards were taken.
TaskData::Infos ReceivedTasks();

// ---- Order.

struct TaskOrder {
  bool ascending = true;
  // The direction for which the prefixes are made. While both agree, what can be claimed comes
  // first and what was claimed last.
  bool prefixAscending = true;
  bool ignoresClaimState = false;
};
int GetTaskSortPrefix(const TaskEntry& entry, const TaskOrder& order);
// By prefix, `order`, id and day.
void SortTasks(TaskEntries& entries, const TaskOrder& order);

// ---- Sums.

std::vector<int> ClaimableIDs(const TaskEntries& entries);
int HighestCount(const TaskEntries& entries);
