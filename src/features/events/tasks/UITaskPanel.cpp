/*
 * Draws one kind of task at a time and sends the claims made on it. Opening, tab changes, server
 * replies and claims lead to ShowList, which picks the tab, fills the group block and the rows,
 * and renews the IDs that a claim of all sends. A preset is stored beforehand and its flag is used
 * up by the next ShowList. Fetches and claims redraw on success and close the screen when their
 * outcome is lost.
 */
#include "features/events/tasks/UITaskPanel.h"

#include <algorithm>
#include <cctype>

#include "core/Port.h"
#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "core/time/UIReciprocal.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "features/events/tasks/TaskCommands.h"
#include "features/events/tasks/TaskRequests.h"
#include "features/quests/finder/SpeedAccess.h"
#include "lobby/LobbyMode.h"
#include "lobby/commands/CommandManager.h"
#include "lobby/ports/FeaturePorts.h"
#include "ui/display/effects/WidgetSpiritGatherEffect.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/tabs/UITab.h"
#include "ui/framework/widgets/SwitchGOButton.h"

REGISTER_COMPONENT(UITaskPanel);

namespace {
const FillPort<FeaturePorts> filled([](FeaturePorts& ports) {
  ports.presetTaskTab = [](Object& screen, int tab) {
    if (auto* tasks = screen.Get<TaskScreen>()) tasks->PresetSelect(tab, -1, {});
  };
});

// The caption with that beginning and the tab's name: "NoLimit".
std::string CaptionOf(const char* beginning, TaskType tab) {
  std::string name(TaskInformation::GetType(tab));
  name[0] = static_cast<char>(std::toupper(name[0]));
  return Caption::Get(beginning + name);
}
}  // namespace

// ---- Opening and closing

void UITaskPanel::PresetSelect(int tab, int taskID, const std::vector<int>& taskIDs) {
  // Only stores the choice. ShowList clears the flag, while the tab, the task and the IDs stay
  // until Close or the next preset.
  isPreSelect = true;
  selectTab = static_cast<TaskType>(tab);
  selectTaskID = taskID;
  selectTaskIDList = taskIDs;
}

void UITaskPanel::SetupLibrary(int cardID) {
  this->cardID = cardID;
  // Handing the panel's own list back keeps a restriction to given tasks; the vector is merely
  // assigned to itself.
  PresetSelect(static_cast<int>(TaskType::Library), -1, selectTaskIDList);
}

void UITaskPanel::enabled() {
  UIViewFlow::enabled();
  // Without a tab bar the kind can come only from a preset. Close resets it to None, so each
  // opening needs a new one.
  if (!uiTab && selectTab == TaskType::None) return Close();
  if (uiTab) uiTab->Initialize("TaskPanel", [this] { ShowList(); });
  CloseHistory();
  CloseSpeedAccess();
  // What is known stands there while the server is asked.
  const bool hadPreset = isPreSelect;
  ShowList();
  StartRoutine(Fetch(hadPreset));
}

void UITaskPanel::OnFocus() {
  // Passes false, so that coming back to the top doesn't scroll to the preset task again.
  if (IsActive()) StartRoutine(Fetch(false));
}

Routine UITaskPanel::Fetch(bool keepsPreset) {
  const Outcome outcome = co_await TaskRequests::Fetch();
  if (outcome.isLost) Close();
  if (!outcome) co_return;
  // The draw before the request has cleared the flag. Raising it again lets the fresh list move to
  // the preset task too, and the "or" keeps a preset made during the wait.
  isPreSelect |= keepsPreset;
  ShowList();
}

// The card and the remembered scroll places are kept for the next opening.
void UITaskPanel::Close() {
  selectTab = TaskType::None;
  selectTaskID = -1;
  selectTaskIDList.clear();
  if (groupInfoLabelBtn) groupInfoLabelBtn->ForceClose();
  UIViewFlow::Close();
}

void UITaskPanel::TurnTo(TaskType tab) {
  PresetSelect(static_cast<int>(tab), -1, selectTaskIDList);
  ShowList();
}

// ---- The list

void UITaskPanel::ShowList() {
  const TaskType tab = TabToShow();
  const SortOrder order = uiTab ? uiTab->order : SortOrder::ASCENDING;
  TaskListing listing = ListTasks({.tab = tab,
                                   .taskIDs = selectTaskIDList,
                                   .cardID = cardID,
                                   .hasGroupBlock = groupRoot && groupView});
  const TaskRows rows = Rows(order);
  std::vector<int> claimable = ShowGroup(rows, listing.group);
  // Missed days are left out of a claim of all. Otherwise the rows go before the group: rows {1,
  // 2} and group {9} give {1, 2, 9}. This has to be done before the rows are moved into ShowRows.
  if (tab != TaskType::Retrieve) {
    const std::vector<int> more = ClaimableIDs(listing.rows);
    claimable.insert(claimable.begin(), more.begin(), more.end());
  }
  SetClaimable(std::move(claimable));
  if (scrollView) ShowRows(tab, rows, std::move(listing.rows));
  ShowSurroundings(tab, !listing.group.empty());
  // Set last, because RememberPlace needs the tab and order of the previous draw, and the group
  // and the rows both still look for the preset task.
  displayedTabType = tab;
  displayedOrder = order;
  isPreSelect = false;
}

TaskType UITaskPanel::TabToShow() {
  if (!uiTab) return selectTab;
  // The preset is written into the tab bar, so later draws without a preset stay on that tab, even
  // one for which the bar has no button.
  if (isPreSelect && selectTab != TaskType::None) {
    uiTab->activeTab = TaskInformation::GetType(selectTab);
    uiTab->RefreshTabSelection();
  }
  return TaskInformation::GetType(uiTab->activeTab);
}

TaskRows UITaskPanel::Rows(SortOrder order) {
  return {.receiveCB = ReceiveTaskCB(),
          .retrieveCB =
              [this](int id, int day) { StartRoutine(Conclude(TaskRequests::Retrieve(id, day))); },
          .askQuestCB = [this](const auto& areas,
                               const auto& quests) { ShowSpeedAccess(areas, quests); },
          .showReceived = true,
          .order = order};
}

// Has to run before the new entries are shown, while the grid still stands at the old tab's place.
void UITaskPanel::RememberPlace(SortOrder order) {
  if (displayedTabType == TaskType::None || !scrollView->RecycleGrid) return;
  // Under another order the stored indexes point at other tasks, so the places of all tabs are
  // dropped.
  if (order != displayedOrder) return lastScrollIndexByTab.clear();
  // No place is ever stored for this tab, so its lookup in ShowRows gives 0, the start.
  if (displayedTabType == TaskType::Library) return;
  lastScrollIndexByTab[displayedTabType] = scrollView->RecycleGrid->GetCurrentDataIndex();
}

void UITaskPanel::ShowRows(TaskType tab, const TaskRows& rows, TaskEntries entries) {
  RememberPlace(rows.order);
  // Sorting comes before the search, so that the index found is the one the grid uses.
  SortTasks(entries, rows.OrderIn(*scrollView));
  const int count = static_cast<int>(entries.size());
  const auto isPreset = [this](const TaskEntry& entry) { return entry.task->id == PresetTask(); };
  // Equals count when nothing matches. With 5 entries, a match on the third gives 2 and the grid
  // moves there; no match gives 5, and a stored place of 7 is cut to 4.
  const int preset = static_cast<int>(std::ranges::find_if(entries, isPreset) - entries.begin());
  scrollView->Show<UITask>(std::move(entries),
                           [rows](UITask& row, const TaskEntry& entry) { rows.Fill(row, entry); });
  scrollView->SetEmptyHint(count, CaptionOf("2_lobby_task_empty_", tab));

  UIRecycleGrid* grid = scrollView->RecycleGrid.Get();
  if (!grid || count == 0) return;
  if (preset < count) return grid->MoveToIndex(preset);
  grid->RestoreToDataIndex(std::min(lastScrollIndexByTab[tab], count - 1));
}

std::vector<int> UITaskPanel::ShowGroup(TaskRows rows, const TaskData::Infos& tasks) {
  SetShown(groupRoot, !tasks.empty());
  if (tasks.empty()) return {};
  // The rows came in as a copy, so this setting doesn't reach the main list.
  rows.alwaysAscends = true;
  const TaskEntries shown = rows.Show(*groupView, tasks);
  ShowConditionItem(groupConditionItem, shown.empty() ? -1 : shown.front().task->param1);
  SetText(groupFinalTaskProgress, CountText(HighestCount(shown)));
  // The preset task may be in this block instead of the main list, so it is looked for here as
  // well.
  for (UITask* row : groupView->Rows<UITask>()) {
    if (row->taskID == PresetTask()) row->CenterOnThis();
  }
  return ClaimableIDs(shown);
}

void UITaskPanel::ShowSurroundings(TaskType tab, bool hasGroup) {
  SetShown(receiveHistoryBtn, tab == TaskType::NoLimit);
  SetShown(receiveAllBtn, tab != TaskType::Retrieve);
  SetShown(achievementMark, tab == TaskType::Achievement);
  // Each countdown depends on its own kind of task, not on the tab shown.
  SetShown(dailyTask_reciprocal, HasUnreceived(TaskType::Daily));
  SetShown(weeklyTask_reciprocal, HasUnreceived(TaskType::Weekly));
  if (groupInfoLabelBtn) groupInfoLabelBtn->ForceClose();
  if (hasGroup) SetText(groupTitle, CaptionOf("task_group_", tab));
  const bool isExplained =
      tab == TaskType::NoLimit || tab == TaskType::Achievement || tab == TaskType::Retrieve;
  SetShown(aboutRoot, isExplained);
  if (isExplained) SetText(aboutLabel, CaptionOf("task_about_", tab));
}

// ---- Claims

void UITaskPanel::SetClaimable(std::vector<int> taskIDs) {
  prevCompleteList = std::move(taskIDs);
  if (receiveAllBtn) receiveAllBtn->SetInteractable(!prevCompleteList.empty());
}

UITask::ReceiveCallback UITaskPanel::ReceiveTaskCB() {
  // A single claim is sent as a list of one and ends in Conclude, just like a claim of all.
  return [this](int id) { StartRoutine(Conclude(TaskRequests::Receive({id}))); };
}

Routine UITaskPanel::ReceiveAllTask() {
  // Nothing is sent or played without consent; the effect then starts before the server has
  // answered.
  if (!co_await TaskRequests::AgreesToAll(prevCompleteList, receiveAllNeedDoubleCheck)) co_return;
  if (spiritGatherEffect) spiritGatherEffect->Play();
  co_await Conclude(TaskRequests::Receive(prevCompleteList));
}

// A claim that fails without being lost leaves the list as it stands.
Routine UITaskPanel::Conclude(RoutineOf<Outcome> claim) {
  const Outcome outcome = co_await std::move(claim);
  if (outcome.isLost) Close();
  if (outcome) ShowList();
}

// ---- The history and the quest finder

void UITaskPanel::ReceiveHistory() {
  if (!historyUI) return;
  historyUI->SetActive(true);
  if (!historyScrollView) return;
  // Has neither a retrieve nor a quest callback: the history offers no buying back and no quest
  // finder.
  const TaskRows rows{.receiveCB = ReceiveTaskCB(), .order = SortOrder::DESCENDING};
  rows.Show(*historyScrollView, ReceivedTasks(), kListToStart);
}

void UITaskPanel::CloseHistory() { SetShown(historyUI, false); }

void UITaskPanel::ShowSpeedAccess(const std::vector<int>& areaIDs,
                                  const std::vector<int>& questIDs) {
  if (!speedAccessUI || areaIDs.empty()) return;
  speedAccessUI->SetActive(true);
  const auto go = [this](CommandData command) {
    CloseSpeedAccess();
    // The screens are closed before the command runs, so that a screen it opens isn't closed along
    // with them. The command is held by value and doesn't depend on the line that was tapped.
    LobbyMode::instance->Screens().CloseAllUI();
    CommandManager::Execute(command);
  };
  speedAccessScrollView->Show<SpeedAccessCard>(
      QuestCommands(areaIDs, questIDs), [go](SpeedAccessCard& line, const CommandData& command) {
        line.Setup({.title = command.strParam1, .subTitle = command.strParam2, .command = command},
                   go);
      });
}

void UITaskPanel::CloseSpeedAccess() { SetShown(speedAccessUI, false); }
