// One group of tasks at a time, as two tracks side by side: one for everybody, and one for those
// who hold its pass. Each objective has a node in both, which may be blank.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "features/events/tasks/UITask.h"
#include "lobby/commands/Destinations.h"
#include "masterdata/quests/TaskGroupData.h"
#include "ui/framework/lists/BaseUITableObject.h"
#include "ui/framework/screens/UIViewFlow.h"

class BaseUITable;
class ScrollView;
class UITab;
class UITabObject;

// The tasks of one objective on one track, each in a slot.
class UITaskGroupNode : public BaseUITableObject {
 public:
  // Answers those that it shows.
  TaskEntries Setup(const TaskData::Infos& tasks, const TaskRows& rows, bool showsInfo);

 private:
  void ResetUI();

  std::vector<Ref<UITask>> uITasks;
  Ref<Arrangement> rewardGrid;
  // Says what the objective is.
  Ref<Object> infoRoot;
  std::vector<Ref<Object>> rewardObjs, otherObjs;

  FIELDS(UITaskGroupNode, BaseUITableObject, uITasks, rewardGrid, infoRoot, rewardObjs, otherObjs)
};

class UITaskGroup : public UIViewFlow, public TaskGroupScreen {
 public:
  // With a group it shows only that one, without tabs.
  void PresetSelect(int taskGroupID, std::vector<int> taskGroupIDs) override;
  Routine ReceiveAllTask() { return Receive(prevCompleteList); }

  void enabled() override;
  void AccountFetched() override {
    if (!taskGroupList.empty()) ShowTaskList();
  }

 private:
  // By objective.
  using Track = std::map<std::string, TaskData::Infos>;

  Routine Fetch();
  void InitializeUI();
  void SetupTabTaskList();
  Routine WaitToRefreshScrollView();
  void SetupUITabListNewHint(UITabObject& tab, const std::string& key) const;
  RecordPtr<TaskGroupInformation> GroupOf(int id) const;

  void ShowTaskList();
  void ShowTimes(const TaskGroupInformation& group);
  // Answers the objectives, in the order of their first tasks.
  std::vector<std::string> DealTasks(int groupID);
  TaskEntries ShowTrack(BaseUITable& table, const Track& track,
                        const std::vector<std::string>& objectives);

  void ReceiveTaskCB(int taskID);
  Routine Receive(std::vector<int> taskIDs);
  void ClearTaskGroupHint() const;

  Ref<UITab> uitab_category, uitab_list;
  Ref<ScrollView> uitab_listScrollview, scrollView;
  Ref<Label> title, timeLabel, viewTimeLabel;
  Ref<Button> receivedAllButton;
  Ref<BaseUITable> freeNodeTable, paidNodeTable;
  Ref<Object> emptyHint;

  int taskGroupID = -1;
  std::vector<int> taskGroupIDList;
  TaskGroupData::Infos taskGroupList;
  Track taskInfoByCondition_free, taskInfoByCondition_paid;
  std::vector<int> prevCompleteList;
  std::string lastCategory;
  int tempActiveTabID = -1;

  FIELDS(UITaskGroup, UIViewFlow, taskGroupID, taskGroupIDList, uitab_category, uitab_list,
         uitab_listScrollview, title, receivedAllButton, timeLabel, viewTimeLabel, scrollView,
         freeNodeTable, paidNodeTable, emptyHint)
  OPERATIONS(UITaskGroup, ReceiveAllTask)
};
