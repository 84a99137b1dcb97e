// The task screen: the player's tasks, one kind at a time, to be claimed one by one or all at once,
// with the days that can be bought back and the history of one-off tasks. It asks for the player's
// progress each time it comes to the top. Any of its widgets may be missing.
#pragma once

#include <map>
#include <vector>

#include "features/events/tasks/UITask.h"
#include "lobby/commands/Destinations.h"
#include "ui/framework/screens/UIViewFlow.h"

class UIReciprocal;
class UITab;
class WidgetSpiritGatherEffect;
struct Outcome;

class UITaskPanel : public UIViewFlow, public TaskScreen {
 public:
  // ---- For the next time it is shown. Given tasks stay the only ones until it closes.
  void PresetSelect(int tab, int taskID, const std::vector<int>& taskIDs) override;
  void SetupLibrary(int cardID);

  virtual void ShowList();
  void OnFocus() override;
  void Close() override;

  // ---- The two kinds that the tab bar lacks.
  void ShowAchievements() { TurnTo(TaskType::Achievement); }
  void ShowMissedDays() { TurnTo(TaskType::Retrieve); }

  Routine ReceiveAllTask();
  void ReceiveHistory();
  void CloseHistory();
  void CloseSpeedAccess();

  void enabled() override;
  void AccountFetched() override { ShowList(); }

 protected:
  UITask::ReceiveCallback ReceiveTaskCB();
  void SetClaimable(std::vector<int> taskIDs);

  Ref<BaseScrollView> scrollView;

 private:
  void TurnTo(TaskType tab);
  Routine Fetch(bool keepsPreset);
  Routine Conclude(RoutineOf<Outcome> claim);

  TaskType TabToShow();
  TaskRows Rows(SortOrder order);
  void RememberPlace(SortOrder order);
  void ShowRows(TaskType tab, const TaskRows& rows, TaskEntries entries);
  // Answers those that can be claimed.
  std::vector<int> ShowGroup(TaskRows rows, const TaskData::Infos& tasks);
  void ShowSurroundings(TaskType tab, bool hasGroup);
  void ShowSpeedAccess(const std::vector<int>& areaIDs, const std::vector<int>& questIDs);
  int PresetTask() const { return isPreSelect ? selectTaskID : -1; }

  Ref<UITab> uiTab;
  bool receiveAllNeedDoubleCheck = false;
  Ref<Button> receiveAllBtn;
  Ref<Object> receiveHistoryBtn, historyUI, speedAccessUI;
  Ref<BaseScrollView> historyScrollView, speedAccessScrollView;
  Ref<UIReciprocal> dailyTask_reciprocal, weeklyTask_reciprocal;
  Ref<WidgetSpiritGatherEffect> spiritGatherEffect;
  // The tasks that reward the day's or the week's total.
  Ref<Object> groupRoot;
  Ref<BaseScrollView> groupView;
  Ref<UITemplateCard> groupConditionItem;
  Ref<Label> groupTitle, groupFinalTaskProgress;
  Ref<SwitchGOButton> groupInfoLabelBtn;
  // Says what the tab is about, where there is no group block.
  Ref<Object> aboutRoot;
  Ref<Label> aboutLabel;
  Ref<Object> achievementMark;

  std::vector<int> prevCompleteList;
  bool isPreSelect = false;
  TaskType selectTab = TaskType::None;
  int selectTaskID = -1, cardID = -1;
  std::vector<int> selectTaskIDList;
  std::map<TaskType, int> lastScrollIndexByTab;
  TaskType displayedTabType = TaskType::None;
  SortOrder displayedOrder = SortOrder::ASCENDING;

  FIELDS(UITaskPanel, UIViewFlow, scrollView, uiTab, receiveAllNeedDoubleCheck, receiveAllBtn,
         receiveHistoryBtn, historyUI, historyScrollView, speedAccessUI, speedAccessScrollView,
         dailyTask_reciprocal, weeklyTask_reciprocal, spiritGatherEffect, groupRoot, groupView,
         groupConditionItem, groupTitle, groupFinalTaskProgress, groupInfoLabelBtn, aboutRoot,
         aboutLabel, achievementMark)
  OPERATIONS(UITaskPanel, ShowAchievements, ShowMissedDays, ReceiveAllTask, ReceiveHistory,
             CloseHistory, CloseSpeedAccess)
};
