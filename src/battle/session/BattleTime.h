// The time of the battle that is being fought. Menus stop it and lessons need it, so neither begins
// during the other. A new scene always begins with running time.
#pragma once

#include <functional>

#include "engine/loop/Routine.h"
#include "engine/objects/Object.h"

class BattleTime {
 public:
  // False during a lesson: what was to be shown meanwhile then stays closed.
  static bool Stop();
  // Opens a lesson as soon as the time runs. It may answer null by then.
  static RoutineOf<Ref<Object>> Teach(std::function<Object*()> open);
};
