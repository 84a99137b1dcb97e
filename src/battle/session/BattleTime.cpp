#include "battle/session/BattleTime.h"

#include "core/Ports.h"
#include "engine/loop/Time.h"

bool BattleTime::Stop() {
  if (CorePorts::Current().inTutorial()) return false;
  Time::SetScale(0);
  return true;
}

RoutineOf<Ref<Object>> BattleTime::Teach(std::function<Object*()> open) {
  co_await Until([] { return Time::Scale() > 0; });
  co_return Ref<Object>(open());
}
