// One task in a list: what it asks and brings, how far the player has come, and the buttons to go
// there, to claim it and to buy back a day. Any of its widgets may be missing. Templates:
// "tasks/row" and "tasks/chest".
//
// Lists set their rows up through TaskRows:
//
//   const TaskRows rows{.receiveCB = [this](int id) { StartRoutine(Receive({id})); }};
//   claimable = ClaimableIDs(rows.Show(*list, tasks));
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "features/events/tasks/TaskRules.h"
#include "lobby/commands/CommandData.h"
#include "ui/framework/lists/BaseScrollViewObject.h"
#include "ui/framework/lists/ListRows.h"
#include "ui/framework/sorting/SortOrder.h"

class Arrangement;
class Button;
class ConsumeButtonInfo;
class Label;
class PreviewRewardList;
class ProgressBar;
class SwitchGOButton;
class UITemplateCard;

class UITask : public BaseScrollViewObject {
 public:
  using ReceiveCallback = std::function<void(int taskID)>;
  using RetrieveCallback = std::function<void(int taskID, int countLogIndex)>;
  using QuestCallback =
      std::function<void(const std::vector<int>& areaIDs, const std::vector<int>& questIDs)>;

  // False when it is not to be shown: nobody takes its claim, it was claimed and `showReceived` is
  // off, or the task before it is not done.
  bool Initialize(const TaskEntry& entry, SortOrder order);
  const TaskProgress* GetTaskProgress() const { return taskProgress.get(); }
  void UpdateTable();

  void GO();
  void OnButtonClick();
  Routine RetrieveButtonClick();
  void CheckQuestDetail();

  // A template may name one, which it then shows by itself.
  int taskID = 0;
  bool showReceived = false;
  // Its place in a list does not depend on whether it can be claimed.
  bool prefixIgnoreReceivedOrNot = false;
  ReceiveCallback receiveCB;
  RetrieveCallback retrieveCB;
  QuestCallback askQuestCB;

  void enabled() override;
  void disabled() override { CloseSwitches(); }

 private:
  void ShowTexts(const TaskInformation& task);
  void ShowRewards(const TaskInformation& task);
  void ShowState(const TaskEntry& entry);
  void ShowProgress(const TaskInformation& task);
  void ShowTimes(const TaskInformation& task);
  void ShowPrice(const TaskEntry& entry);
  void CloseSwitches();

  std::vector<Ref<UITemplateCard>> rewards;
  Ref<PreviewRewardList> rewardListHint;
  Ref<Label> nameLabel, infoLabel;
  Ref<Arrangement> infoGrid;
  Ref<Label> progressLabel, progress_numerator, progress_denominator;
  Ref<Label> timeLabel, viewTimeLabel, receivedTime;
  Ref<ProgressBar> progressBar;
  Ref<Button> goButton, receiveButton, retrieveButton, checkQuestButton;
  // It was claimed; its goal is reached; it follows another task; it is for holders of a pass.
  Ref<Object> recivedHint, finishedHint, preTaskLinkObject, needsPassHint;
  Ref<ConsumeButtonInfo> retrieveConsume;
  Ref<SwitchGOButton> R2InfoLabelButton, extraRewardInfoButton;
  std::vector<Ref<Arrangement>> table;
  bool showReceiveBtnWhenReceived = true;

  bool isInitialized = false;
  int countLogIndex = -1;
  std::optional<CommandData> command;
  std::vector<int> ask_areaIDs, ask_questIDs;
  int requireRetrieveAmount = 0;
  std::shared_ptr<const TaskProgress> taskProgress;

  FIELDS(UITask, BaseScrollViewObject, rewards, rewardListHint, nameLabel, infoLabel, infoGrid,
         progressLabel, progress_numerator, progress_denominator, timeLabel, viewTimeLabel,
         receivedTime, progressBar, goButton, receiveButton, recivedHint, finishedHint,
         retrieveButton, retrieveConsume, checkQuestButton, preTaskLinkObject, needsPassHint,
         R2InfoLabelButton, extraRewardInfoButton, table, taskID, showReceived,
         showReceiveBtnWhenReceived, prefixIgnoreReceivedOrNot)
  OPERATIONS(UITask, GO, OnButtonClick, RetrieveButtonClick, CheckQuestDetail)
};

// What all rows of one list are given.
struct TaskRows {
  // As UITask::Initialize.
  bool Fill(UITask& row, const TaskEntry& entry) const;
  // Fills a list with those tasks whose rows show, and answers these in the order given.
  TaskEntries Show(BaseScrollView& list, const TaskData::Infos& tasks,
                   ListPlace place = kListStays) const;
  // How the rows of that list are ordered.
  TaskOrder OrderIn(const BaseScrollView& list) const;

  UITask::ReceiveCallback receiveCB;
  UITask::RetrieveCallback retrieveCB;
  UITask::QuestCallback askQuestCB;
  // None leaves it to the row's template.
  std::optional<bool> showReceived;
  SortOrder order = SortOrder::ASCENDING;
  // The list runs upwards whatever `order` says.
  bool alwaysAscends = false;
};

// The thing that a set of tasks counts, with how many the player has; hidden without one. The cell
// may be missing.
void ShowConditionItem(const Ref<UITemplateCard>& cell, int itemID);
