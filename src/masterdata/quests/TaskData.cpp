/*
 * Holds the table of tasks, completes its records after reading, and decides whether a reward can
 * be taken. Most searches go through FindListed, which adds the time of display to the caller's
 * test. The two searches by card go straight to FindAll and disregard time. Progress is not kept
 * here: callers hand it to CanReceived.
 */
#include "masterdata/quests/TaskData.h"

#include "engine/values/Contains.h"
#include "masterdata/AccountPort.h"
#include "masterdata/TaskProgress.h"

REGISTER_TABLE(TaskData, "Task.json");

namespace {
// From Daily on.
constexpr std::string_view kTypeNames[] = {"daily", "weekly",      "noLimit",
                                           "limit", "achievement", "library",
                                           "card",  "retrieve",    "expeditionCollection",
                                           "other"};
}  // namespace

TaskType TaskInformation::GetType(std::string_view name) {
  // The position of a name is the value of its TaskType: "weekly" stands at 1, as Weekly does. A
  // new kind must take the same place in both lists.
  auto found = std::ranges::find(kTypeNames, name);
  return found == std::end(kTypeNames) ? TaskType::Daily
                                       : static_cast<TaskType>(found - std::begin(kTypeNames));
}

std::string_view TaskInformation::GetType(TaskType type) {
  // None is -1 and becomes the largest size_t, so this one comparison turns it away together with
  // any value past the end.
  auto index = static_cast<size_t>(type);
  return index < std::size(kTypeNames) ? kTypeNames[index] : kTypeNames[0];
}

bool TaskInformation::CanReceived(const TaskProgress* data, int countLogIndex) const {
  if (!data) return false;
  if (qualification > 0 && !AccountPort::Current().hasQualify(qualification)) return false;
  // The received flag speaks for the present period. With an index of 0 or more a past period is
  // meant, and the flag is not asked.
  if (countLogIndex < 0 && data->received) return false;
  // Reaching the amount exactly is enough: with amount 3, a count of 3 passes.
  return data->GetCount(countLogIndex) >= amount;
}

bool TaskInformation::NeedCheckCardType() const {
  return condition == "changestuff" || condition == "cardlimitbreak" ||
         condition == "cardenhance" || condition2 == "card";
}

void TaskInformation::Initialize() {
  // Slot 1 stands if it has both an ID and an amount. If either is 0, the whole slot is
  // overwritten from the fields without a number, so the two forms are not mixed.
  if (gift_id_1 != 0 && gift_amount_1 != 0) return;
  gift_id_1 = gift_id;
  gift_rare_1 = gift_rare;
  gift_limit_1 = gift_limit;
  gift_buildID_1 = gift_buildID;
  gift_buildID_suffix_1 = gift_buildID_suffix;
  gift_amount_1 = gift_amount;
}

// ---------------------------------------------------------------------------------------------

void TaskData::Loaded(Records& records) {
  for (Information& task : records) task.Initialize();
}

template <typename Test>
TaskData::Infos TaskData::FindListed(Test test) const {
  // Read once, so that each record of a search is measured against the same moment.
  DateTime now = AccountPort::Current().serverTime();
  return FindAll(
      [&](const Information& task) { return test(task) && task.viewTime().IsInTime(now, true); });
}

RecordPtr<TaskInformation> TaskData::GetTaskDataInfo(int id) const {
  auto found = Find(id);
  if (!found) LogWarning("Missing Task Infomation: " + std::to_string(id));
  return found;
}

TaskData::Infos TaskData::GetTaskDataInfos(TaskType searchType) const {
  return FindListed([=](const Information& task) { return task.taskType == searchType; });
}
TaskData::Infos TaskData::GetTaskDataInfos(const std::vector<int>& ids) const {
  // An ID that is unknown or not listed now is left out without a word, and one given twice yields
  // a single task.
  return FindListed([&ids](const Information& task) { return Contains(ids, task.id); });
}
TaskData::Infos TaskData::GetTaskDataInfosByQualify(int qualifyID) const {
  return FindListed([=](const Information& task) { return task.qualification == qualifyID; });
}
TaskData::Infos TaskData::GetTaskDataInfosByGroup(int groupID) const {
  return FindListed([=](const Information& task) { return task.groupID == groupID; });
}
TaskData::Infos TaskData::GetLibraryTaskDataInfos(int cardID) const {
  return FindListed([=](const Information& task) {
    return task.taskType == TaskType::Library && task.cardID == cardID;
  });
}

// The limit is compared with param5 as it stands, so -1 finds tasks that leave it unset.
TaskData::Infos TaskData::GetTaskDataInfoByCard(std::string_view condition, int cardID,
                                                int limit) const {
  return FindAll([=](const Information& task) {
    return task.taskType == TaskType::Card && task.condition == condition &&
           task.param1 == cardID && task.param5 == limit;
  });
}
// An empty condition2 finds tasks that have none. param5 is not compared, so tasks for several
// limits can come back.
TaskData::Infos TaskData::GetTaskDataInfoByCard(std::string_view condition,
                                                std::string_view condition2, int cardID) const {
  return FindAll([=](const Information& task) {
    return task.taskType == TaskType::Card && task.condition == condition &&
           task.condition2 == condition2 && task.param1 == cardID;
  });
}
