// An opponent whom the player may challenge, and the quest in which they fight.
#pragma once

#include <string>

#include "engine/values/Fields.h"

struct BattleEnemyData {
  std::string UID;
  int questID = 0;
  FIELDS(BattleEnemyData, void, UID, questID)
};
