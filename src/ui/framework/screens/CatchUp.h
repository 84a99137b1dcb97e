// A request that spends or brings something. When its answer is lost it may have been carried out
// all the same, so the account is fetched anew before the screen goes on: players see what they
// have before they try again.
//
//   const Answer answer = co_await AskAndCatchUp(kUpgrade, ServerAPI::UpgradeYggdrasill, ids);
#pragma once

#include <utility>

#include "ui/framework/screens/Ask.h"

namespace CatchUp {
// Nobody knows whether the server has carried it out.
bool IsInDoubt(const Outcome& outcome);
// Ends at once where there is no doubt.
Routine After(Outcome outcome);
// Leaves it to whatever asks for the account next, as a lobby does that is loaded. False where
// there is no doubt.
bool LaterAfter(const Outcome& outcome);
RoutineOf<Answer> Merged(Asking asking, Asked::Send send);
}  // namespace CatchUp

template <typename Request, typename... Arguments>
RoutineOf<Answer> AskAndCatchUp(const Asking& asking, Request request, Arguments... arguments) {
  return CatchUp::Merged(asking, Asked::Bind(request, std::move(arguments)...));
}
template <typename Request, typename... Arguments>
RoutineOf<Answer> AskAndCatchUp(const FailureCaptions& captions, Request request,
                                Arguments... arguments) {
  return AskAndCatchUp(Asking{captions}, request, std::move(arguments)...);
}
