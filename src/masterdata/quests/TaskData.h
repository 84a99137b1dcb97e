// The player's tasks: what has to be done how often, in which time, for which rewards. How far the
// player has come is told by the server (TaskProgress.h).
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "masterdata/SerialDataInfo.h"
#include "masterdata/ViewedWindow.h"

struct TaskProgress;

enum class TaskType {
  None = -1,
  Daily = 0,
  Weekly = 1,
  NoLimit = 2,
  Limit = 3,
  Achievement = 4,
  Library = 5,
  Card = 6,
  Retrieve = 7,
  ExpeditionCollection = 8,
  Other = 9,
};

#define TASK_GIFT(suffix)              \
  int gift_id##suffix = 0;             \
  int gift_rare##suffix = 0;           \
  int gift_limit##suffix = 0;          \
  int gift_buildID##suffix = 0;        \
  int gift_buildID_suffix##suffix = 0; \
  int gift_amount##suffix = 0;
#define TASK_GIFT_FIELDS(suffix)                                                \
  gift_id##suffix, gift_rare##suffix, gift_limit##suffix, gift_buildID##suffix, \
      gift_buildID_suffix##suffix, gift_amount##suffix

struct TaskInformation : SerialDataInfo, ViewedWindow {
  // What has to be done: the record's own text, or one put together from its condition.
  std::string GetInfo() const override;
  // Whether the reward can be taken: that of the present period, or that of a past one by its
  // index.
  bool CanReceived(const TaskProgress* data, int countLogIndex = -1) const;
  bool NeedCheckCardType() const;

  // The kind by its name, "daily"; that is also the one for unknown names and kinds.
  std::string type() const { return std::string(GetType(taskType)); }
  void SetType(std::string name) { taskType = GetType(name); }
  static TaskType GetType(std::string_view name);
  static std::string_view GetType(TaskType type);

  // Completes the record once it was read.
  void Initialize();

  TaskType taskType = TaskType::Daily;
  // Has to be completed before the task screen lists this one; -1: none.
  int preTask = -1;
  // Whose count begins this one's progress bar.
  int combineProgressTask = -1;
  // Whose page of the library lists it.
  int cardID = 0;
  bool invisible = false;
  // Which the player must hold to take the reward; 0 or less: none.
  int qualification = 0;
  int groupID = 0;

  // What has to be done, and with what. Unset parameters are -1.
  std::string condition;
  // "#" begins a caption's id, "@" a text for each language.
  std::string condition2;
  std::vector<int> pArray1, pArray2;
  int param1 = -1, param2 = -1, param3 = -1, param4 = -1, param5 = -1;
  // How often.
  int amount = 0;
  // What it costs in gems to take the reward of a past period that was completed, or was not. Below
  // 0: it cannot be taken any more.
  int retrieveComplete = 0, retrieveIncomplete = 0;

  // ---- Rewards, in so many of the slots 1 to 6. The one without a number is short for a single
  // reward. GetGifts (GiftLines.h) reads them, with "gift_" and "_{0}".
  int gift_size = 1;
  TASK_GIFT()
  TASK_GIFT(_1)
  TASK_GIFT(_2)
  TASK_GIFT(_3)
  TASK_GIFT(_4)
  TASK_GIFT(_5)
  TASK_GIFT(_6)
  FIELDS(TaskInformation, SerialDataInfo, taskType, (type, type, SetType), preTask,
         combineProgressTask, cardID, TIME_WINDOW, viewDateEnd, invisible, qualification, groupID,
         condition, condition2, pArray1, pArray2, param1, param2, param3, param4, param5, amount,
         retrieveComplete, retrieveIncomplete, gift_size, TASK_GIFT_FIELDS(), TASK_GIFT_FIELDS(_1),
         TASK_GIFT_FIELDS(_2), TASK_GIFT_FIELDS(_3), TASK_GIFT_FIELDS(_4), TASK_GIFT_FIELDS(_5),
         TASK_GIFT_FIELDS(_6))
};

#undef TASK_GIFT
#undef TASK_GIFT_FIELDS

class TaskData : public Table<TaskInformation> {
 public:
  using Infos = std::vector<RecordPtr<TaskInformation>>;

  static TaskData& GetInstance() { return Singleton<TaskData>(); }
  TaskData() : Table("Task") {}

  RecordPtr<TaskInformation> GetTaskDataInfo(int id) const;

  // ---- Those that are listed now, in the order of the table. Weekdays and hours do not count.
  Infos GetTaskDataInfos(TaskType searchType) const;
  Infos GetTaskDataInfos(const std::vector<int>& ids) const;
  Infos GetTaskDataInfosByQualify(int qualifyID) const;
  Infos GetTaskDataInfosByGroup(int groupID) const;
  Infos GetLibraryTaskDataInfos(int cardID) const;

  // ---- Those of one card, listed or not.
  Infos GetTaskDataInfoByCard(std::string_view condition, int cardID, int limit) const;
  Infos GetTaskDataInfoByCard(std::string_view condition, std::string_view condition2,
                              int cardID) const;

 protected:
  void Loaded(Records& records) override;

 private:
  template <typename Test>
  Infos FindListed(Test test) const;
};
