/*
 * Fills one row with a task and its progress, and passes the presses of its buttons on. Initialize
 * first stores what the row stands for, then lets the Show methods set the widgets from it; the
 * button handlers later read the same fields. A row is set up either by itself, from the `taskID`
 * in its template, or by TaskRows, which hands it the callbacks of its list. TaskRows::Show also
 * filters and sorts the tasks before the list gets them. Since rows are refilled, handlers copy
 * what they need before they call out or wait.
 */
#include "features/events/tasks/UITask.h"

#include <string>

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "core/time/TimeLeft.h"
#include "core/time/TimePeriod.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ProgressBar.h"
#include "features/events/tasks/TaskCommands.h"
#include "lobby/LobbyMode.h"
#include "lobby/commands/CommandManager.h"
#include "masterdata/TaskProgress.h"
#include "masterdata/items/GiftLines.h"
#include "model/ClientData.h"
#include "model/things/Qualify.h"
#include "ui/framework/cells/PreviewRewardList.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/quantities/ConsumeButtonInfo.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/widgets/SwitchGOButton.h"

REGISTER_COMPONENT(UITask);

namespace {
bool NeedsPass(const TaskInformation& task) {
  if (task.qualification < 1) return false;
  const Qualify* pass = Qualify::Find(task.qualification);
  // A pass that cannot be found counts as not held, so the hint is shown.
  return !pass || !pass->HasQualify();
}

bool IsReceived(const TaskEntry& entry) { return entry.progress && entry.progress->received; }

bool IsShown(const TaskEntry& entry, bool showReceived) {
  // A day gone by can be bought back whatever has become of today's reward.
  const bool isOver = IsReceived(entry) && entry.countLogIndex < 0;
  return (showReceived || !isOver) && IsPreTaskDone(*entry.task);
}

const UITask* RowTemplateOf(const BaseScrollView& list) {
  // A list with a recycling grid has its template there, any other has it as `ObjectPrefab`. The
  // callers allow for a template without a UITask.
  if (list.RecycleGrid) return list.RecycleGrid->itemTemplate->Get<UITask>();
  return list.ObjectPrefab->GetComponent<UITask>();
}
}  // namespace

void UITask::enabled() {
  // A row that was already filled, by a list for instance, is not replaced by the template's own
  // task.
  if (isInitialized || taskID <= 0) return;
  if (auto task = TaskData::GetInstance().GetTaskDataInfo(taskID)) {
    Initialize(TaskEntry::Of(std::move(task)), SortOrder::ASCENDING);
  }
}

bool UITask::Initialize(const TaskEntry& entry, SortOrder order) {
  const TaskInformation& task = *entry.task;
  // These fields come first because the Show methods below read them: ShowState needs `command`
  // and `ask_areaIDs`, and ShowProgress and ShowPrice need `countLogIndex`.
  isInitialized = true;
  taskID = task.id;
  countLogIndex = entry.countLogIndex;
  taskProgress = entry.progress;
  command = CommandOf(task);
  // Left empty where there is nothing to choose, which also hides `checkQuestButton` in ShowState.
  ask_areaIDs = HasQuestChoice(task) ? task.pArray1 : std::vector<int>();
  ask_questIDs = task.pArray2;
  const int prefix = GetTaskSortPrefix(entry, {.prefixAscending = order != SortOrder::DESCENDING,
                                               .ignoresClaimState = prefixIgnoreReceivedOrNot});
  std::string id = Format("{0:00000000}", task.id);
  // Sets the last seven digits apart: 123 is padded to "00000123" and becomes "0:0000123".
  id.insert(id.size() - 7, ":");
  // Prefix 1, order 20, id 123 and no day give "1_0000020_0:0000123_-1". The day keeps several
  // rows of one task distinct.
  SetupUID(Format("{0}_{1:0000000}_{2}_{3}", prefix, task.order, id, countLogIndex));

  ShowTexts(task);
  ShowRewards(task);
  ShowState(entry);
  ShowProgress(task);
  ShowTimes(task);
  ShowPrice(entry);
  CloseSwitches();
  UpdateTable();
  // The row has been filled in either case. The result only tells the caller whether it belongs in
  // the list.
  return receiveCB && IsShown(entry, showReceived);
}

void UITask::ShowTexts(const TaskInformation& task) {
  SetText(nameLabel, task.GetName());
  const std::string info = task.GetInfo();
  SetText(infoLabel, info);
  SetShown(infoLabel, !info.empty());
  if (infoGrid) infoGrid->RepositionLater();
  SetShown(preTaskLinkObject, task.preTask > 0);
}

void UITask::ShowRewards(const TaskInformation& task) {
  std::vector<Stuff> lines = GetGifts(task, task.gift_size, "gift_", "_{0}");
  for (size_t i = 0; i < rewards.size(); ++i) {
    rewards[i]->SetActive(i < lines.size());
    if (i < lines.size()) rewards[i]->Setup(static_cast<int>(i), lines[i]);
  }
  // The hint gets every reward, also those for which the row has no cell. It comes last because
  // the lines are moved into it.
  if (rewardListHint) rewardListHint->SetupList(std::move(lines));
}

void UITask::ShowState(const TaskEntry& entry) {
  const bool isPastDay = countLogIndex >= 0;
  // Asks about the task as a whole, whereas entry.CanReceive() passes on the day of this row. A
  // past day can therefore show `finishedHint` without offering `receiveButton`.
  const bool isClaimable = entry.task->CanReceived(GetTaskProgress());
  const bool isReceived = IsReceived(entry);
  const bool leadsSomewhere = command && CommandManager::HasScreen(*command);
  SetShown(recivedHint, isReceived && !isPastDay);
  SetShown(finishedHint, isClaimable || entry.CanReceive());
  SetShown(needsPassHint, !isReceived && NeedsPass(*entry.task));
  SetShown(goButton, !isPastDay && !isReceived && !isClaimable && leadsSomewhere);
  SetShown(retrieveButton, isPastDay);
  SetShown(checkQuestButton, !ask_areaIDs.empty() && askQuestCB);
  if (!receiveButton) return;
  // Once claimed, the template decides. With progress the button appears only when there is
  // something to claim. Without progress it fills the place of `goButton` where the task leads
  // nowhere, and cannot be pressed unless the task is claimable.
  const bool isOffered = isReceived     ? showReceiveBtnWhenReceived
                         : taskProgress ? isClaimable
                                        : !leadsSomewhere;
  receiveButton->SetActive(!isPastDay && isOffered);
  receiveButton->SetInteractable(!isPastDay && isClaimable);
  // Carries the id of the task, so a row that is refilled for another task registers under another
  // name.
  receiveButton->buttonID = "ReceiveTask_" + std::to_string(taskID);
  receiveButton->RegisterID();
}

void UITask::ShowProgress(const TaskInformation& task) {
  const int count = taskProgress ? taskProgress->GetCount(countLogIndex) : 0;
  SetText(progressLabel, CountText(count) + "/" + CountText(task.amount));
  SetText(progress_numerator, CountText(count));
  SetText(progress_denominator, CountText(task.amount));
  // The texts give the plain count, but the bar leaves out what an earlier stage covered. After a
  // stage of 10, a count of 15 out of 30 stands beside a bar that is a quarter full.
  if (progressBar) progressBar->SetValue(ProgressShare(task, count));
}

void UITask::ShowTimes(const TaskInformation& task) {
  // Daily, weekly and one-off tasks show no remaining time, even if the table gives them dates.
  const bool goesByDate = task.taskType != TaskType::Daily && task.taskType != TaskType::Weekly &&
                          task.taskType != TaskType::NoLimit;
  // A task without a last day says nothing of it.
  SetText(timeLabel, goesByDate && HasTimeLimit(task.time()) ? TimeLeftText(task.time()) : "");
  SetText(viewTimeLabel, goesByDate ? TimeLeftText(task.viewTime()) : "");
  SetShown(viewTimeLabel, IsEndNear(task.viewTime()));
  if (!receivedTime) return;
  receivedTime->SetText(taskProgress
                            ? TimePeriod::GetTimeFormat(Caption::Get("2_lobby_task_receiveTime"),
                                                        taskProgress->updatedAt)
                            : "");
}

void UITask::ShowPrice(const TaskEntry& entry) {
  // Kept also when there is no `retrieveConsume`, because RetrieveButtonClick names this price in
  // its question.
  requireRetrieveAmount = countLogIndex < 0 ? 0 : RetrievePrice(*entry.task, entry.CanReceive());
  if (countLogIndex < 0 || !retrieveConsume) return;
  retrieveConsume->Setup(ConfigIntData::GetInstance().GetConfig("itemIDForFreeGem"),
                         requireRetrieveAmount, -1);
}

void UITask::CloseSwitches() {
  if (R2InfoLabelButton) R2InfoLabelButton->ForceClose();
  if (extraRewardInfoButton) extraRewardInfoButton->ForceClose();
}

void UITask::UpdateTable() {
  for (const Ref<Arrangement>& layout : table) layout->RepositionLater();
}

// ---- Buttons

void UITask::GO() {
  if (!command) return;
  // Closing screens may fill this row anew.
  const CommandData way = *command;
  // Other commands leave the open screens as they are.
  if (way.type == CommandType::GACHA) LobbyMode::instance->Screens().CloseAllUI();
  CommandManager::Execute(way);
}

void UITask::OnButtonClick() {
  // Calls a copy, since claiming may refill this row, and TaskRows::Fill would then replace
  // `receiveCB` while it runs.
  if (const ReceiveCallback receive = receiveCB) receive(taskID);
}

Routine UITask::RetrieveButtonClick() {
  // The row may show another task by the time the player has answered.
  const RetrieveCallback retrieve = retrieveCB;
  const int id = taskID, day = countLogIndex;
  if (day < 0 || !retrieve) co_return;
  const bool isWanted = co_await Confirm(
      Caption::Get("2_lobby_task_askRetrieve_title"),
      Caption::Get("2_lobby_task_askRetrieve_msg", std::to_string(requireRetrieveAmount)));
  if (isWanted) retrieve(id, day);
}

void UITask::CheckQuestDetail() {
  if (const QuestCallback ask = askQuestCB) ask(ask_areaIDs, ask_questIDs);
}

// ---- The rows of a list

bool TaskRows::Fill(UITask& row, const TaskEntry& entry) const {
  // The callbacks must be set before Initialize, which shows `checkQuestButton` only with
  // `askQuestCB` and answers false without `receiveCB`.
  row.receiveCB = receiveCB;
  row.retrieveCB = retrieveCB;
  row.askQuestCB = askQuestCB;
  // Without a value of its own the list leaves the row's setting alone.
  row.showReceived = showReceived.value_or(row.showReceived);
  return row.Initialize(entry, order);
}

TaskOrder TaskRows::OrderIn(const BaseScrollView& list) const {
  const UITask* row = RowTemplateOf(list);
  const bool ascends = order != SortOrder::DESCENDING;
  // `alwaysAscends` turns the sorting but not the prefixes. With a descending `order`, claimable
  // rows keep prefix 2 and claimed ones 0, so the claimed come first and the claimable last.
  return {.ascending = ascends || alwaysAscends,
          .prefixAscending = ascends,
          .ignoresClaimState = row && row->prefixIgnoreReceivedOrNot};
}

TaskEntries TaskRows::Show(BaseScrollView& list, const TaskData::Infos& tasks,
                           ListPlace place) const {
  const UITask* row = RowTemplateOf(list);
  TaskEntries shown;
  for (const auto& task : tasks) {
    if (!task || !receiveCB) continue;
    TaskEntry entry = TaskEntry::Of(task);
    // The same test as in Initialize, made beforehand so that the list gets no entry which its row
    // would decline. The setting comes from the template, as no row exists yet.
    if (IsShown(entry, showReceived.value_or(row && row->showReceived))) {
      shown.push_back(std::move(entry));
    }
  }
  // The list gets a sorted copy, while the caller gets the entries in the order of `tasks`.
  TaskEntries sorted = shown;
  SortTasks(sorted, OrderIn(list));
  // The filler holds a copy of these TaskRows, which are often a local of the caller and may be
  // gone when the list fills a row later.
  list.Show<UITask>(
      std::move(sorted),
      [rows = *this](UITask& cell, const TaskEntry& entry) { rows.Fill(cell, entry); }, place);
  return shown;
}

void ShowConditionItem(const Ref<UITemplateCard>& cell, int itemID) {
  SetShown(cell, itemID > 0);
  // A missing cell is fine for SetShown but not for the call on it, hence the second test.
  if (cell && itemID > 0) cell->Setup(0, ClientData::instance().GetItem(itemID));
}
