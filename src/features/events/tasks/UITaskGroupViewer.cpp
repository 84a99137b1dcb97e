/*
 * Shows a given set of tasks in a list and redraws it at each UpdateTask event while the component
 * is enabled. Init stores the tasks and the row settings that every later Show reads again. Each
 * Show also renews the list of claimable IDs, which is what ReceiveAllTask sends.
 */
#include "features/events/tasks/UITaskGroupViewer.h"

#include <algorithm>

#include "core/scenes/EventNote.h"
#include "core/texts/CountText.h"
#include "engine/widgets/Optional.h"
#include "features/events/tasks/TaskRequests.h"
#include "ui/framework/lists/BaseScrollView.h"

REGISTER_COMPONENT(UITaskGroupViewer);

namespace {
constexpr auto kEvent = EventNote::EventName::UpdateTask;

// Takes the first match, so later tasks that count another item are ignored; -1 stands for no such
// task.
int CountedItem(const TaskEntries& shown) {
  const auto counting = std::ranges::find_if(shown, [](const TaskEntry& entry) {
    return entry.task->condition == "changestuff" && entry.task->condition2 == "item";
  });
  return counting == shown.end() ? -1 : counting->task->param1;
}
}  // namespace

void UITaskGroupViewer::enabled() {
  EventNote::EventNote::RegisterEvent(kEvent,
                                      EventNote::Handler<&UITaskGroupViewer::OnTasksChanged>(this));
  if (initSelf && !specificTaskList.empty()) {
    // The lambda does nothing but has to be given, since no row shows without a receive callback.
    Init(TaskData::GetInstance().GetTaskDataInfos(specificTaskList), [](int) {});
  }
}

void UITaskGroupViewer::disabled() {
  EventNote::EventNote::RemoveEvent(kEvent,
                                    EventNote::Handler<&UITaskGroupViewer::OnTasksChanged>(this));
}

void UITaskGroupViewer::Init(TaskData::Infos groupList, UITask::ReceiveCallback receiveCB,
                             UITask::RetrieveCallback retrieveCB,
                             UITask::QuestCallback askQuestCB) {
  this->groupList = std::move(groupList);
  rows_ = {.receiveCB = std::move(receiveCB),
           .retrieveCB = std::move(retrieveCB),
           .askQuestCB = std::move(askQuestCB),
           .showReceived = showReceived,
           .order = order,
           .alwaysAscends = true};
  // With initSelf the first draw waits for the server and doesn't come if the request fails;
  // otherwise the known progress is drawn at once.
  initSelf ? UpdateTaskData() : Show();
}

// On the persistent host, because screens set it up while they are still hidden.
void UITaskGroupViewer::UpdateTaskData() { ::StartRoutine(Fetch()); }

Routine UITaskGroupViewer::Fetch() {
  // The routine doesn't run on this component and may outlast it, so the reference is tested after
  // the wait, before Show touches any member.
  const Ref<UITaskGroupViewer> self(this);
  if (co_await TaskRequests::Fetch() && self) Show();
}

void UITaskGroupViewer::Show() {
  const TaskEntries shown = rows_.Show(*groupView, groupList);
  prevCompleteList = ClaimableIDs(shown);
  ShowConditionItem(groupConditionItem, CountedItem(shown));
  SetText(groupFinalTaskProgress, CountText(HighestCount(shown)));
}

Routine UITaskGroupViewer::ReceiveAllTask() {
  if (!co_await TaskRequests::AgreesToAll(prevCompleteList, receiveAllNeedDoubleCheck)) co_return;
  if (co_await TaskRequests::Receive(prevCompleteList)) Show();
}
