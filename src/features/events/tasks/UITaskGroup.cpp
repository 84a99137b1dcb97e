/*
 * Shows groups of tasks as two parallel tracks, a free one and one that needs a qualification,
 * with a row for each objective. Opening fetches the progress, collects the groups, builds the
 * tabs for category and group, and ends in ShowTaskList; a preset group skips the tabs.
 * ShowTaskList deals the group's tasks into two maps keyed by GetCondition, and ShowTrack fills a
 * table from each. Claims look their tasks up in the same maps, and a successful one shows the
 * group again. `tempActiveTabID` holds the group on display, for which ClearTaskGroupHint also
 * clears the hint.
 */
#include "features/events/tasks/UITaskGroup.h"

#include <algorithm>
#include <charconv>
#include <set>

#include "core/settings/ConfigStringData.h"
#include "core/time/TimeLeft.h"
#include "engine/values/Contains.h"
#include "engine/values/StableSort.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ScrollView.h"
#include "features/events/tasks/TaskRequests.h"
#include "model/ClientData.h"
#include "model/HintManager.h"
#include "net/ServerUtil.h"
#include "ui/framework/bound/HintNewTimeUI.h"
#include "ui/framework/lists/BaseUITable.h"
#include "ui/framework/tabs/UITab.h"
#include "ui/framework/tabs/UITabObject.h"

REGISTER_COMPONENT(UITaskGroupNode);
REGISTER_COMPONENT(UITaskGroup);

namespace {
bool IsListed(const TaskGroupInformation& group) {
  return !group.invisible && group.viewTime().IsInTime(ServerUtil::serverTime());
}

// A tab's key is "id@name".
int GroupIDIn(const std::string& key) {
  // Reading stops at the '@', so "12@Summer" gives 12. A key that does not begin with a number
  // gives -1, for which GroupOf finds no group unless one has that id.
  int id = -1;
  std::from_chars(key.data(), key.data() + key.size(), id);
  return id;
}

// Ordered as text, so that 10 comes before 2.
std::vector<std::string> TabsOf(const TaskGroupData::Infos& groups, const std::string& category) {
  std::set<std::string> ordered;
  for (const auto& group : groups) {
    // A group without a `flagTime` is open as far as this test goes. One that has it depends on
    // the account.
    const bool isOpen = !group->flagTime || ClientData::instance().IsInFlagTime(
                                                *group->flagTime, group->closeAfterTriggerMins);
    if (!isOpen || !IsListed(*group) || std::to_string(group->category) != category) continue;
    // Order 10, id 4 and name "A" give "10#4@A". The order only serves the sorting and is cut off
    // below, which leaves the key "4@A". A '#' in the name does no harm, as the first one is
    // always that after the order.
    ordered.insert(Format("{0}#{1}@{2}", group->order, group->id, group->GetName()));
  }
  std::vector<std::string> keys;
  for (const std::string& key : ordered) keys.push_back(key.substr(key.find('#') + 1));
  return keys;
}
}  // namespace

// ---- A node

void UITaskGroupNode::ResetUI() {
  SetShown(infoRoot, false);
  for (const auto& object : rewardObjs) object->SetActive(false);
  for (const auto& object : otherObjs) object->SetActive(false);
}

TaskEntries UITaskGroupNode::Setup(const TaskData::Infos& tasks, const TaskRows& rows,
                                   bool showsInfo) {
  ResetUI();
  // A node without tasks stays in its table as an empty row, which keeps the rows of both tracks
  // level.
  if (tasks.empty()) return {};
  SetShown(infoRoot, showsInfo);
  for (const auto& object : otherObjs) object->SetActive(true);
  TaskEntries shown;
  // The node has a fixed set of `uITasks`. Tasks beyond their number are neither shown nor
  // returned.
  for (size_t i = 0; i < uITasks.size(); ++i) {
    uITasks[i]->SetActive(i < tasks.size());
    if (i >= tasks.size()) continue;
    TaskEntry entry = TaskEntry::Of(tasks[i]);
    // A row that Fill declines keeps its place in the node but is missing from the result, and so
    // from the claimable ids and the test for an empty screen.
    if (rows.Fill(*uITasks[i], entry)) shown.push_back(std::move(entry));
  }
  if (rewardGrid) rewardGrid->RepositionLater();
  return shown;
}

// ---- Opening, and the tabs

void UITaskGroup::PresetSelect(int taskGroupID, std::vector<int> taskGroupIDs) {
  // Both values are read only after the reply to Fetch, so they must be set before that. An id of
  // 0 or more opens that group without tabs, and an empty list stands for all groups.
  this->taskGroupID = taskGroupID;
  taskGroupIDList = std::move(taskGroupIDs);
}

void UITaskGroup::enabled() {
  UIViewFlow::enabled();
  StartRoutine(Fetch());
}

Routine UITaskGroup::Fetch() {
  const Outcome outcome = co_await TaskRequests::Fetch();
  if (outcome.isLost) Close();
  // A failure that is not a lost connection leaves the screen open and as it was.
  if (!outcome) co_return;
  const TaskGroupData& table = TaskGroupData::GetInstance();
  taskGroupList = taskGroupIDList.empty() ? table.FindAll([](const auto&) { return true; })
                                          : table.GetDataInfos(taskGroupIDList);
  InitializeUI();
}

void UITaskGroup::InitializeUI() {
  const bool isSpecified = taskGroupID >= 0;
  std::set<std::string> categories;
  for (const auto& group : taskGroupList) {
    // A preset group collects no categories, which hides the category tabs below. The set orders
    // them as text and drops duplicates.
    if (!isSpecified && IsListed(*group)) categories.insert(std::to_string(group->category));
  }
  SetShown(uitab_category, !categories.empty());
  if (uitab_category && !categories.empty()) {
    uitab_category->Initialize("pass", {categories.begin(), categories.end()}, false, [this] {
      lastCategory = uitab_category->activeTab;
      SetupTabTaskList();
    });
    // Set here as well as in the callback, because SetupTabTaskList below needs the category even
    // if no tab was pressed.
    lastCategory = uitab_category->activeTab;
  }
  if (!uitab_list) return;
  uitab_list->SetActive(!isSpecified);
  isSpecified ? ShowTaskList() : SetupTabTaskList();
}

void UITaskGroup::SetupTabTaskList() {
  // Only the groups of the chosen category get a tab. Without any, the list of tabs is hidden and
  // the tracks are not filled.
  std::vector<std::string> keys = TabsOf(taskGroupList, lastCategory);
  uitab_list->SetActive(!keys.empty());
  if (keys.empty()) return;
  uitab_list->SetForceInitialize();
  uitab_list->Initialize(
      "taskGroup", std::move(keys), true, [this] { ShowTaskList(); },
      [this](UITabObject& tab, const std::string& key) { SetupUITabListNewHint(tab, key); });
  StartRoutine(WaitToRefreshScrollView());
  ShowTaskList();
}

Routine UITaskGroup::WaitToRefreshScrollView() {
  // The position is reset only when the tabs are finished and the frame has ended, as rows that
  // are still being added could shift it again.
  co_await Until([this] { return uitab_list->IsInitializeFinished(); });
  co_await EndOfFrame();
  if (uitab_listScrollview) uitab_listScrollview->ResetPosition();
}

void UITaskGroup::SetupUITabListNewHint(UITabObject& tab, const std::string& key) const {
  auto* mark = tab.hintTime ? tab.hintTime->Get<HintNewTimeUI>() : nullptr;
  if (!mark) return;
  const auto group = GroupOf(GroupIDIn(key));
  mark->startTime = group ? group->dateBegin : "";
  mark->RefreshUI();
}

RecordPtr<TaskGroupInformation> UITaskGroup::GroupOf(int id) const {
  const auto found =
      std::ranges::find_if(taskGroupList, [id](const auto& group) { return group->id == id; });
  return found == taskGroupList.end() ? nullptr : *found;
}

// ---- The tracks

void UITaskGroup::ShowTaskList() {
  // A preset group wins over the tab. The id is stored because ClearTaskGroupHint needs it after
  // this call.
  tempActiveTabID = taskGroupID >= 0 ? taskGroupID : GroupIDIn(uitab_list->activeTab);
  const auto group = GroupOf(tempActiveTabID);
  // Reached, for instance, when the preset id is not among the fetched groups.
  if (!group) return Close();
  SetText(title, group->GetName());
  ShowTimes(*group);

  // Must run before ShowTrack, as it refills both maps. Both tables then get the same objectives,
  // so that a row has the same objective on either side.
  const std::vector<std::string> objectives = DealTasks(group->id);
  TaskEntries shown = ShowTrack(*freeNodeTable, taskInfoByCondition_free, objectives);
  const TaskEntries paid = ShowTrack(*paidNodeTable, taskInfoByCondition_paid, objectives);
  shown.insert(shown.end(), paid.begin(), paid.end());
  // Covers both tracks, the free one first. A task whose row was declined is not in it.
  prevCompleteList = ClaimableIDs(shown);
  if (scrollView) scrollView->ResetPosition();
  SetShown(emptyHint, shown.empty());
  if (receivedAllButton) receivedAllButton->SetInteractable(!prevCompleteList.empty());
}

void UITaskGroup::ShowTimes(const TaskGroupInformation& group) {
  const TimePeriod &open = group.time(), &listed = group.viewTime();
  SetText(timeLabel, TimeLeftText(open, "2_lobby_taskGroup_timeHint"));
  SetShown(timeLabel, HasTimeLimit(open));
  SetText(viewTimeLabel, TimeLeftText(listed));
  // Shown only near the end, unlike the time above, which appears whenever the group has a limit.
  SetShown(viewTimeLabel, HasTimeLimit(listed) && IsEndNear(listed));
}

std::vector<std::string> UITaskGroup::DealTasks(int groupID) {
  taskInfoByCondition_free.clear();
  taskInfoByCondition_paid.clear();
  TaskData::Infos tasks = TaskData::GetInstance().GetTaskDataInfosByGroup(groupID);
  // Tasks of equal `order` keep their sequence from the table, and with it the sequence of the
  // rows.
  StableSort(tasks, [](const auto& a, const auto& b) { return a->order < b->order; });
  std::vector<std::string> objectives;
  for (const auto& task : tasks) {
    // Objectives keep the order in which they first appear. A free task for A, then paid ones for
    // A and B, give the rows A and B: the free track has only A, the paid one both. A free and a
    // paid task share a row only if their goals are equal too, since the key contains the amount.
    const std::string key = GetCondition(*task);
    if (!Contains(objectives, key)) objectives.push_back(key);
    Track& track = task->qualification > 0 ? taskInfoByCondition_paid : taskInfoByCondition_free;
    track[key].push_back(task);
  }
  return objectives;
}

TaskEntries UITaskGroup::ShowTrack(BaseUITable& table, const Track& track,
                                   const std::vector<std::string>& objectives) {
  // The rows get no `askQuestCB`, so their `checkQuestButton` stays hidden. SortOrder::NONE counts
  // as ascending for the prefixes.
  const TaskRows rows{.receiveCB = [this](int id) { ReceiveTaskCB(id); }, .order = SortOrder::NONE};
  // Compares addresses, so the caller must pass the member itself and not a copy.
  const bool isFree = &track == &taskInfoByCondition_free;
  TaskEntries shown;
  // A table fills all its rows at once.
  table.Show<UITaskGroupNode>(objectives, [&](UITaskGroupNode& node, const std::string& key) {
    const auto tasks = track.find(key);
    // The description appears once for each objective: on the free side, or on the paid side where
    // the free track has no such task. With A on both sides and B only on the paid one, A is
    // described on the left track and B on the paid one.
    const TaskEntries own = node.Setup(tasks == track.end() ? TaskData::Infos() : tasks->second,
                                       rows, isFree || !taskInfoByCondition_free.contains(key));
    shown.insert(shown.end(), own.begin(), own.end());
  });
  return shown;
}

// ---- Claims

// All of its node go with it.
void UITaskGroup::ReceiveTaskCB(int taskID) {
  const auto task = TaskData::GetInstance().GetTaskDataInfo(taskID);
  if (!task) return;
  Track& track = task->qualification > 0 ? taskInfoByCondition_paid : taskInfoByCondition_free;
  std::vector<int> ids;
  // Includes neighbours that cannot be claimed yet, which the server passes over. If the key is no
  // longer in the track, the lookup gives an empty list and Receive ends at once.
  for (const auto& neighbour : track[GetCondition(*task)]) ids.push_back(neighbour->id);
  StartRoutine(Receive(std::move(ids)));
}

Routine UITaskGroup::Receive(std::vector<int> taskIDs) {
  if (taskIDs.empty()) co_return;
  // The reply raises it again where more is waiting.
  ClearTaskGroupHint();
  const Outcome outcome = co_await TaskRequests::Receive(std::move(taskIDs));
  if (outcome.isLost) Close();
  // Deals the tasks anew, which also updates `prevCompleteList` and `receivedAllButton`.
  if (outcome) ShowTaskList();
}

void UITaskGroup::ClearTaskGroupHint() const {
  // Puts the id of the group on display into the configured pattern. An empty result means that
  // there is no hint to clear.
  const std::string key =
      Format(ConfigStringData::GetInstance().GetConfig("z_hintKey_taskForGroup"), tempActiveTabID);
  if (!key.empty()) HintManager::ModifyHint(key, 0);
}
