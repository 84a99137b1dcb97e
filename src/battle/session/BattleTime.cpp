#include "battle/session/BattleTime.h"

#include "core/Ports.h"
#include "engine/loop/Time.h"
#include "net/UICaptcha.h"

bool BattleTime::Stop() {
  if (CorePorts::Current().inTutorial()) return false;
  Time::SetScale(0);
  return true;
}

RoutineOf<Ref<Object>> BattleTime::Teach(std::function<Object*()> open) {
  // A session's puzzle lets the time run behind it, and then stops it again.
  co_await Until([] { return Time::Scale() > 0 && !UICaptcha::isChecking(); });
  co_return Ref<Object>(open());
}
