/*
 * Shows the tasks tied to the card in view, and hands out their rewards. TasksOfCard gathers three
 * lists; Show uses them for the tab, the badge and the rows, and ShowContent sets up the library
 * panel. While enabled, the page runs Show again at each task event.
 */
#include "features/events/tasks/CardTasksPage.h"

#include "core/scenes/EventNote.h"
#include "features/cards/profile/CharaProfile.h"
#include "features/events/tasks/TaskRequests.h"
#include "features/events/tasks/UITaskPanel.h"

REGISTER_COMPONENT(CardTasksPage);

namespace {
constexpr auto kEvent = EventNote::EventName::UpdateTask;
constexpr int kLastLimit = 6;
}  // namespace

void CardTasksPage::enabled() {
  EventNote::EventNote::RegisterEvent(kEvent,
                                      EventNote::Handler<&CardTasksPage::OnTasksChanged>(this));
}

void CardTasksPage::disabled() {
  // Has to name the same event and handler as the registration.
  EventNote::EventNote::RemoveEvent(kEvent,
                                    EventNote::Handler<&CardTasksPage::OnTasksChanged>(this));
}

void CardTasksPage::OnTasksChanged(const EventNote::IEventData*) {
  // An event may come before there is a card to show, and TasksOfCard needs one.
  if (View()) Show();
}

CardTasksPage::Tasks CardTasksPage::TasksOfCard() const {
  // Three empty lists, which make Show hide the tab.
  if (View().isOtherPlayerData) return {};
  const TaskData& table = TaskData::GetInstance();
  const int id = View().card->id;
  return {table.GetLibraryTaskDataInfos(id),
          table.GetTaskDataInfoByCard("cardlimitbreak", id, kLastLimit),
          table.GetTaskDataInfoByCard("cardenhance", "kizuna", id)};
}

void CardTasksPage::Show() {
  const Tasks tasks = TasksOfCard();
  TaskEntries all;
  for (const auto* kind : {&tasks.library, &tasks.limit, &tasks.bond}) {
    for (const auto& task : *kind) all.push_back(TaskEntry::Of(task));
  }
  tab->SetActive(!all.empty());
  news->SetActive(!ClaimableIDs(all).empty());
  // The tab and the badge are kept up to date even while the page is closed; the rows can wait.
  if (!IsOpen()) return;
  ShowRows(limitFullTask, tasks.limit);
  ShowRows(cardKizunaTask, tasks.bond);
}

void CardTasksPage::ShowContent() {
  const bool hasLibrary = !TasksOfCard().library.empty();
  // Shown anew, it asks the server for this card's tasks.
  taskPanel->SetActive(false);
  taskPanel->SetupLibrary(View().card->id);
  taskPanel->SetActive(hasLibrary);
}

// The number of rows is fixed: with 3 rows and 2 tasks the third is hidden, while a fourth task
// would not appear.
void CardTasksPage::ShowRows(const std::vector<Ref<UITask>>& rows, const TaskData::Infos& tasks) {
  const TaskRows setup{.receiveCB = [this](int id) { StartRoutine(ClickCardTaskCB(id)); },
                       .order = SortOrder::NONE};
  for (size_t i = 0; i < rows.size(); ++i) {
    rows[i]->SetActive(i < tasks.size());
    if (i < tasks.size()) setup.Fill(*rows[i], TaskEntry::Of(tasks[i]));
  }
}

// A lost outcome closes the profile and a success redraws it; after another failure it stays as it
// was.
Routine CardTasksPage::ClickCardTaskCB(int taskID) {
  const Outcome outcome = co_await TaskRequests::Receive({taskID});
  if (outcome.isLost) Profile().Close();
  if (outcome) Profile().RefreshUI();
}
