// A set of tasks inside another screen. It follows the player's progress by itself, and claims all
// that can be claimed in one request. Templates: "tasks/list" fills a board with rows,
// "tasks/strip" is a line of chests; in both a claim button claims all.
//
//   viewer->Init(TaskData::GetInstance().GetTaskDataInfos(ids), [](int) {});
#pragma once

#include <vector>

#include "engine/objects/EventList.h"
#include "features/events/tasks/UITask.h"

namespace EventNote {
struct IEventData;
}

class UITaskGroupViewer : public Component {
 public:
  // Without `receiveCB` no row shows.
  void Init(TaskData::Infos groupList, UITask::ReceiveCallback receiveCB,
            UITask::RetrieveCallback retrieveCB = {}, UITask::QuestCallback askQuestCB = {});
  void Show();
  // Asks the server first.
  void UpdateTaskData();

  Routine ReceiveAllTask();
  void ClickReward() { rewardsClickCallback.Invoke(GetObject()); }

  void enabled() override;
  void disabled() override;

 private:
  Routine Fetch();
  void OnTasksChanged(const EventNote::IEventData*) { Show(); }

  // It asks the server itself, and shows `specificTaskList` where there is one.
  bool initSelf = false;
  std::vector<int> specificTaskList;
  bool receiveAllNeedDoubleCheck = false;
  bool showReceived = false;
  SortOrder order = SortOrder::ASCENDING;
  Ref<BaseScrollView> groupView;
  // These two may be missing.
  Ref<UITemplateCard> groupConditionItem;
  Ref<Label> groupFinalTaskProgress;
  EventList rewardsClickCallback;

  TaskData::Infos groupList;
  TaskRows rows_;
  std::vector<int> prevCompleteList;

  FIELDS(UITaskGroupViewer, Component, initSelf, specificTaskList, receiveAllNeedDoubleCheck,
         showReceived, groupView, groupConditionItem, groupFinalTaskProgress, order,
         rewardsClickCallback)
  OPERATIONS(UITaskGroupViewer, Show, UpdateTaskData, ReceiveAllTask, ClickReward)
};
