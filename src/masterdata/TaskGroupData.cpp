/*
 * Lets a task group close a set time after a flag of the account was raised, in place of its dates
 * in the table.
 */
#include "masterdata/TaskGroupData.h"

#include "masterdata/AccountPort.h"

REGISTER_TABLE(TaskGroupData, "TaskGroup.json");

// Empty when the group has no flag or no minutes. A flag raised at 10:00 with 90 minutes gives
// 11:30.
std::string TaskGroupInformation::FlagDateEnd() const {
  if (!flagTime || closeAfterTriggerMins <= 0) return {};
  DateTime end = AccountPort::Current().flagEventTime(*flagTime) +
                 TimeSpan::FromMinutes(closeAfterTriggerMins);
  return end.ToString("yyyy/M/d HH:mmzzz");
}

TimePeriod TaskGroupInformation::time() const {
  // A copy, so that the account's flag time never gets into the window that the record caches.
  TimePeriod period = ViewedWindow::time();
  std::string flagEnd = FlagDateEnd();
  if (!flagEnd.empty()) period.dateEnd = flagEnd;
  return period;
}

TimePeriod TaskGroupInformation::viewTime() const {
  TimePeriod period = ViewedWindow::viewTime();
  std::string flagEnd = FlagDateEnd();
  if (!flagEnd.empty()) period.dateEnd = flagEnd;
  return period;
}

TaskGroupData::Infos TaskGroupData::GetDataInfos_active() const {
  // Read once, so that all groups are judged at the same moment.
  DateTime now = AccountPort::Current().serverTime();
  return FindAll([now](const Information& group) {
    return !group.invisible && group.viewTime().IsInTime(now);
  });
}
