/*
 * Waits on a flag shared with the callback; its use count shows when every copy is gone.
 */
#include "engine/loop/Called.h"

RoutineOf<bool> Called(std::function<void(std::function<void()> done)> start) {
  const auto wasCalled = std::make_shared<bool>(false);
  start([wasCalled] { *wasCalled = true; });
  const auto isOver = [&] { return *wasCalled || wasCalled.use_count() == 1; };
  if (!isOver()) co_await Until(isOver);
  co_return *wasCalled;
}
