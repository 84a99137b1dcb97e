// Chooses among several ways to pay for one upgrade.
#pragma once

#include <vector>

#include "masterdata/items/Stuff.h"

class RefineTypeAction {
 public:
  // The requirement of the first refine type that the player can pay, and its place in the list.
  // Nothing and the last place when there is none, so that the player sees what the last one asks.
  static std::vector<Stuff> GetReplaceStuff(const std::vector<int>& refineType, int& refineIndex,
                                            int enhanceValue);
};
