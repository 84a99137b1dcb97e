// How often the player has used something in the present period; PlayLogLimit names the key.
#pragma once

#include <string>

#include "engine/values/Fields.h"

struct PlayLog {
  std::string key;
  int param1 = 0, param2 = 0;
  int counter = 0;
  FIELDS(PlayLog, void, key, param1, param2, counter)
};
