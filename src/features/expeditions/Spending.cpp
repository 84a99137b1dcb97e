/*
 * Sends a request and, where its outcome calls for it, fetches the expedition and farming data
 * again before the caller gets the answer.
 */
#include "features/expeditions/Spending.h"

#include <functional>

#include "engine/loop/Called.h"
#include "features/gacha_shop/shop/Buying.h"
#include "net/CollectionName.h"
#include "ui/framework/screens/UILoading.h"

Routine Spending::CatchUpAfter(Outcome outcome) {
  using Name = APIData::CollectionName;
  if (!Buying::CatchUpLaterAfter(outcome)) co_return;
  // Held in a local, so the cover stays up until the fetch has reported back.
  const auto cover = UILoading::Cover();
  co_await Called([](std::function<void()> done) {
    ServerAPI::GetUserData({Name::EXPEDITION, Name::Farming}, {.needRetryWhenFailed = true},
                           std::move(done));
  });
}

RoutineOf<Answer> Spending::Merged(Asking asking, Asked::Send send) {
  const Answer answer = co_await Asked::Merged(asking, std::move(send));
  co_await CatchUpAfter(answer);
  co_return answer;
}
