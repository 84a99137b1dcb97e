// What voyages, rounds and spare minutes have in common: the request whose reply may bring rewards,
// the pop-ups that show those, and the list of what is to be expected.
//
//   const auto answer = co_await AskExpedition(kSettle, ServerAPI::SettleExpedition, ids, true);
//   if (answer) co_await ExpeditionRewards::Present(answer->finalRewards, {.key = "IdleGame"});
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "net/ExpeditionReplies.h"
#include "ui/framework/screens/Ask.h"

class BaseScrollView;

using ExpeditionAnswer = AnswerOf<APIData::StartExpeditionResult>;

namespace ExpeditionRewards {
struct Presentation {
  // The pop-ups' keys begin with it.
  std::string key;
  // What has a presentation of its own is played first, as if it were drawn.
  bool playsEach = true;
  // When the list has been read.
  std::function<void()> closed;
};
// Queues the list, and the experience after it. Without rewards it says that there were none.
Routine Present(std::shared_ptr<BattleResult> rewards, Presentation how);

// What the server expects that expedition to bring.
void ShowPredicted(BaseScrollView& list, int expeditionID);

RoutineOf<ExpeditionAnswer> Merged(Asking asking, Asked::Send send);
}  // namespace ExpeditionRewards

// As Ask. The reply's own list of expeditions is taken over as well.
template <typename Request, typename... Arguments>
RoutineOf<ExpeditionAnswer> AskExpedition(const Asking& asking, Request request,
                                          Arguments... arguments) {
  return ExpeditionRewards::Merged(asking, Asked::Bind(request, std::move(arguments)...));
}
