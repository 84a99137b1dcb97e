/*
 * Sends a request and, where its outcome leaves open whether the server acted, refreshes the
 * account before the caller gets the answer. Merged sends, then awaits After; After first lets
 * LaterAfter test the outcome and list the collections to fetch, then fetches them at once.
 */
#include "ui/framework/screens/CatchUp.h"

#include <functional>

#include "engine/loop/Called.h"
#include "net/CollectionName.h"
#include "ui/framework/screens/UILoading.h"

bool CatchUp::IsInDoubt(const Outcome& outcome) {
  using Error = ServerAPI::ERROR;
  return outcome.IsUnanswered() || outcome.errorCode == Error::RESULT_NULL ||
         outcome.errorCode == Error::RESULT_UNREADABLE;
}

bool CatchUp::LaterAfter(const Outcome& outcome) {
  using Name = APIData::CollectionName;
  // An error outside the three doubtful cases queues nothing, and After then ends without a fetch.
  if (!IsInDoubt(outcome)) return false;
  for (const char* name : {Name::USER_DATA, Name::ITEM, Name::QUALIFY, Name::CARD, Name::ASSET,
                           Name::PLAY_LOG, Name::SHOP, Name::CASHIER, Name::GIFT, Name::EXPEDITION,
                           Name::Farming, Name::KNIGHT_DATA}) {
    ServerAPI::UserDataAdditionUpdateList().emplace_back(name);
  }
  return true;
}

Routine CatchUp::After(Outcome outcome) {
  if (!LaterAfter(outcome)) co_return;
  // Held in the routine's frame, so the overlay stays until the fetch has called done.
  const auto cover = UILoading::Cover();
  co_await Called([](std::function<void()> done) {
    ServerAPI::GetUserData({}, {.needRetryWhenFailed = true}, std::move(done));
  });
}

RoutineOf<Answer> CatchUp::Merged(Asking asking, Asked::Send send) {
  const Answer answer = co_await Asked::Merged(asking, std::move(send));
  // The refresh does not alter the answer: the caller still receives the doubtful one.
  co_await After(answer);
  co_return answer;
}
