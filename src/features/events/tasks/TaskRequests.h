// What every list of tasks asks of the server:
//
//   const Outcome outcome = co_await TaskRequests::Receive({taskID});
//   if (outcome.isLost) Close();
//   if (outcome) Fill();
//
// Each covers the screen and shows its own failure. Rewards are presented also when whoever asked
// has been hidden meanwhile.
#pragma once

#include <vector>

#include "engine/loop/Routine.h"
#include "ui/framework/screens/Ask.h"

namespace TaskRequests {
// The player's progress.
RoutineOf<Outcome> Fetch();
// The server passes over those that cannot be claimed.
RoutineOf<Outcome> Receive(std::vector<int> taskIDs);
// Whether to go on and claim all of these: there are some, and a player who is asked says yes.
RoutineOf<bool> AgreesToAll(std::vector<int> taskIDs, bool asksFirst);
// Buys back the reward of a day gone by.
RoutineOf<Outcome> Retrieve(int taskID, int countLogIndex);
}  // namespace TaskRequests
