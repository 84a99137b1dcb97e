// While one lives, the clocks of the client and of the server follow the frames, and each frame
// waits for the answers that are due. So what a frame finds does not depend on how busy the machine
// is, and a late answer costs no time.
#pragma once

#include "engine/values/DateTime.h"

class LocalServer;

class SteppedTime {
 public:
  // Pictures stay blank where nobody looks, which saves their decoding.
  enum Pictures { Blank, Seen };
  SteppedTime(DateTime start, Pictures pictures);
  ~SteppedTime();
  SteppedTime(const SteppedTime&) = delete;

  static void Skip(TimeSpan time);
  static bool IsRunning();
  // Whose late answers are not waited for.
  static inline const LocalServer* server = nullptr;
};
