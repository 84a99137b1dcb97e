// The one host for routines that outlive the screen and the scene that started them: requests,
// downloads, fades, delayed calls.
#pragma once

#include "engine/loop/Routine.h"

class CoRoutineHub {
 public:
  static CoRoutineHub& GetInstance();

  RoutineHandle StartRoutine(Routine routine, std::string_view name = {}) {
    return ::StartRoutine(std::move(routine), name);
  }
  void StopRoutine(std::string_view name) { ::StopRoutine(name); }
  // Whoever started them.
  void StopAllRoutines() { StopAllPersistentRoutines(); }
};
