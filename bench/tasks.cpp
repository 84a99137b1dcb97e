// The task screen with 2,000 daily tasks: filtering, ordering and showing them.
#include <memory>

#include "Figures.h"
#include "features/events/tasks/UITaskPanel.h"
#include "masterdata/TaskProgress.h"
#include "model/ClientData.h"
#include "player/PlayerInLobby.h"

namespace {
constexpr int kTasks = 2000, kAnchor = 20021;

void MakeTasks() {
  Json table;
  auto& progresses = ClientData::instance().myTask;
  progresses.clear();
  // Ids start at 1, so the task before every fifth one, such as 4 for 5, exists.
  for (int id = 1; id <= kTasks; ++id) {
    // 7919 and 2000 share no factor, so each order from 0 to 1999 comes up exactly once, well
    // shuffled: id 1 gets 1919, id 2 gets 1838.
    table.Add(Json::Object({{"id", id},
                            {"order", id * 7919 % kTasks},
                            {"type", "daily"},
                            {"condition", "battle"},
                            {"condition2", "win"},
                            {"amount", 3},
                            {"preTask", id % 5 == 0 ? id - 1 : -1},
                            {"gift_id", kAnchor},
                            {"gift_amount", id}}));
    // The count runs from 0 to 3 of the 3 needed, so one task in four is done. Of those, every
    // other one has been received: 3 has, 7 has not.
    progresses.push_back(std::make_shared<TaskProgress>(
        TaskProgress{.id = id, .count = id % 4, .received = id % 8 == 3}));
  }
  TaskData::GetInstance().SetDataInfo(table.Write());
}

void Showing(benchmark::State& state) {
  PlayerInLobby player;
  player.Tap("lobby_tasks");
  player.Settle();
  MakeTasks();
  // Takes whatever is on top of the flow, so the tap above must have opened the task screen by
  // now.
  auto* screen = UIViewFlow::GetTop()->GetObject().Get<UITaskPanel>();
  for (auto _ : state) screen->ShowList();
  AtMost(state, 8);
}
BENCHMARK(Showing)->Unit(benchmark::kMillisecond)->Iterations(200);
}  // namespace

FIGURES_MAIN();
