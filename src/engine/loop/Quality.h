// How much of the device the game may use. Whoever runs the frames paces them by it.
#pragma once

#include "engine/Singleton.h"

struct Quality {
  static Quality& Current() { return Singleton<Quality>(); }

  // At the low one, effects throw half as many particles and edges are not smoothed.
  enum Level { kLow = 0, kFull = 1 };
  Level level = kFull;
  // Frames in a second; 0 for as many as the display shows.
  int targetFrameRate = 0;
  // The display's own; 0 while it is not known.
  float refreshRate = 0;
};
