// The groups of tasks that the group screen shows as tabs.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "masterdata/FlagTime.h"
#include "masterdata/SerialDataInfo.h"
#include "masterdata/ViewedWindow.h"

struct TaskGroupInformation : SerialDataInfo, ViewedWindow {
  // When it is open, and when it is listed. A group that closes so long after an event in the
  // player's life is closed while that has not happened.
  TimePeriod time() const;
  TimePeriod viewTime() const;
  bool IsInTime(bool ignoreHourAndWeek = false) const;

  int category = 0;
  std::string bannerURL;
  bool invisible = false;
  // The pack of the shop that is offered with it.
  int cashierID = -1;
  int closeAfterTriggerMins = 0;
  std::optional<FlagTime> flagTime;
  FIELDS(TaskGroupInformation, SerialDataInfo, category, bannerURL, invisible, cashierID,
         closeAfterTriggerMins, flagTime, TIME_WINDOW, viewDateEnd)

 private:
  TimePeriod EndByFlag(TimePeriod period) const;
};

class TaskGroupData : public Table<TaskGroupInformation> {
 public:
  using Infos = std::vector<RecordPtr<TaskGroupInformation>>;

  static TaskGroupData& GetInstance() { return Singleton<TaskGroupData>(); }
  TaskGroupData() : Table("TaskGroupData") {}

  // Those that are listed now.
  Infos GetDataInfos_active() const;
  Infos GetDataInfos(const std::vector<int>& ids) const { return FindByIDs(ids); }
};
