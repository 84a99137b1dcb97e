// Names an event in a player's life whose time the server keeps: a quest won, a card that reached a
// level, a birthday. Master-data records use it to open or close something for a while afterwards.
#pragma once

#include <string>

#include "engine/values/Fields.h"

struct FlagTime {
  // The name under which the server keeps it, as "BattleProgress_areaID#3_questID#12"; empty for
  // an unknown type.
  std::string GetFlagName() const;

  // "BattleProgress", "Card", "Account" or "Birthday"; it decides which of the others count.
  std::string type;
  int areaID = 0, questID = 0;
  int id = 0, level = 0, limit = 0, rare = 0;
  int amount = 0;
  int beforeDays = 0, afterDays = 0;
  FIELDS(FlagTime, void, type, areaID, questID, id, level, limit, rare, amount, beforeDays,
         afterDays)
};
