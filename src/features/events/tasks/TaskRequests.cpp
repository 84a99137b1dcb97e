/*
 * Sends what the lists of tasks ask of the server and hands each reply back as an Outcome.
 * Fetching only asks, while a claim and a buy-back share Claim, which also has the rewards in the
 * reply presented. AgreesToAll sends nothing and at most puts a question to the player.
 */
#include "features/events/tasks/TaskRequests.h"

#include <memory>
#include <string>

#include "core/texts/Caption.h"
#include "features/events/tasks/TaskAPI.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyRewards.h"
#include "model/battle/BattleResult.h"
#include "net/BattleReplies.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"

namespace {
constexpr Asking kList{.captions = {"2_lobby_task_getList", "2_lobby_task_getListFailed"},
                       .followsUp = true};
constexpr Asking kClaim{.captions = {"2_lobby_task_askReceived", "2_lobby_task_askReceived_failed"},
                        .followsUp = true};

// The reply tells its rewards as that of a battle does.
void ReceiveTaskEnd(const std::string& reply) {
  APIData::EnterBattleResult result;
  // A reply that cannot be read, has no rewards or arrives without a lobby presents nothing. The
  // claim still counts, as its outcome was stored before this.
  if (!ReadJson(reply, result) || !result.rewards || !LobbyMode::instance) return;
  const std::vector<BattleReward> rewards = result.rewards->GetRewardStuffs();
  StartRoutine(LobbyMode::instance->Rewards().Present(
      {"2_lobby_task_rewardTitle", {rewards.begin(), rewards.end()}}));
}

// Shares ownership of the outcome with Claim, so it can still write there if Claim is gone before
// the reply comes.
Routine AskAndPresent(Asked::Send send, std::shared_ptr<Outcome> outcome) {
  *outcome = co_await Ask(kClaim, send);
  if (*outcome) ReceiveTaskEnd(outcome->text);
}

RoutineOf<Outcome> Claim(Asked::Send send) {
  // Stays dropped if AskAndPresent ends before it has stored a reply.
  const auto outcome = std::make_shared<Outcome>(Outcome{.isDropped = true});
  co_await StartRoutine(AskAndPresent(std::move(send), outcome));
  co_return *outcome;
}
}  // namespace

RoutineOf<Outcome> TaskRequests::Fetch() { co_return co_await Ask(kList, ServerAPI::GetTaskList); }

RoutineOf<Outcome> TaskRequests::Receive(std::vector<int> taskIDs) {
  return Claim(Asked::Bind(ServerAPI::ReceiveTaskGift, std::move(taskIDs)));
}

RoutineOf<bool> TaskRequests::AgreesToAll(std::vector<int> taskIDs, bool asksFirst) {
  if (taskIDs.empty() || !asksFirst) co_return !taskIDs.empty();
  co_return co_await Confirm(Caption::Get("2_lobby_task_askReceive_title"),
                             Caption::Get("2_lobby_task_askReceive_msg"));
}

RoutineOf<Outcome> TaskRequests::Retrieve(int taskID, int countLogIndex) {
  OrderedMap<std::string, std::vector<int>> days;
  // For day 3 of task 12 this maps "12" to {3}.
  days[std::to_string(taskID)] = {countLogIndex};
  return Claim(Asked::Bind(ServerAPI::RetrieveTaskGift, std::move(days)));
}
