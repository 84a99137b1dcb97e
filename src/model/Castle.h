// The player's castle, which others can attack.
#pragma once

#include <string>

#include "engine/values/Fields.h"

struct Castle {
  int id = 0;
  // Whether it is the one in use.
  bool usage = false;
  std::string questInfo;
  FIELDS(Castle, void, id, usage, questInfo)
};
