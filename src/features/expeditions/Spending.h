// A request that spends or brings something. When its answer is lost it may have been carried out
// all the same, so the account is fetched anew before the screen goes on.
//
//   const Answer answer = co_await AskAndCatchUp(kUpgrade, ServerAPI::UpgradeYggdrasill, ids);
#pragma once

#include <utility>

#include "ui/framework/screens/Ask.h"

namespace Spending {
// Ends at once where there is no doubt.
Routine CatchUpAfter(Outcome outcome);
RoutineOf<Answer> Merged(Asking asking, Asked::Send send);
}  // namespace Spending

template <typename Request, typename... Arguments>
RoutineOf<Answer> AskAndCatchUp(const Asking& asking, Request request, Arguments... arguments) {
  return Spending::Merged(asking, Asked::Bind(request, std::move(arguments)...));
}
