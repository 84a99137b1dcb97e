// The player's castle, which others can attack.
#pragma once

#include <string>
#include <vector>

#include "masterdata/quests/BattleMapPoint.h"

struct Castle {
  int id = 0;
  // Who stands where.
  std::vector<BattleMapPoint> pointObject;
  // Whether it is the one in use.
  bool usage = false;
  std::string questInfo;
  FIELDS(Castle, void, id, pointObject, usage, questInfo)
};
