/*
 * Holds the table of task groups and works out when each is open and listed, where the end may
 * hang on an event in the player's life.
 */
#include "masterdata/quests/TaskGroupData.h"

#include "masterdata/AccountPort.h"

REGISTER_TABLE(TaskGroupData, "TaskGroup.json");

TimePeriod TaskGroupInformation::EndByFlag(TimePeriod period) const {
  if (!flagTime || closeAfterTriggerMins <= 0) return period;
  // Replaces the period's own end, be it earlier or later. An event at 10:00 with 90 minutes
  // closes the group at 11:30.
  DateTime end = AccountPort::Current().flagEventTime(*flagTime) +
                 TimeSpan::FromMinutes(closeAfterTriggerMins);
  period.dateEnd = end.ToString("yyyy/M/d HH:mmzzz");
  return period;
}

TimePeriod TaskGroupInformation::time() const { return EndByFlag(ViewedWindow::time()); }
TimePeriod TaskGroupInformation::viewTime() const { return EndByFlag(ViewedWindow::viewTime()); }

bool TaskGroupInformation::IsInTime(bool ignoreHourAndWeek) const {
  return time().IsInTime(AccountPort::Current().serverTime(), ignoreHourAndWeek);
}

TaskGroupData::Infos TaskGroupData::GetDataInfos_active() const {
  DateTime now = AccountPort::Current().serverTime();
  return FindAll([now](const Information& group) {
    return !group.invisible && group.viewTime().IsInTime(now);
  });
}
