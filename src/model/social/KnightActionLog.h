// Something that happened in the player's guild.
#pragma once

#include <string>
#include <vector>

#include "engine/values/DateFields.h"
#include "engine/values/OrderedMap.h"
#include "masterdata/KnightPosition.h"

struct KnightActionLog {
  // By which the log's list knows its row: the moment as "240305070809".
  std::string uuid() const { return createdAt.ToString("yyMMddHHmmss"); }

  // Ends the id of the caption that tells it.
  std::string actionType;
  // Who did it, and to whom.
  std::string UID, targetUID;
  std::vector<std::string> targetUIDList;
  // What it earned the guild.
  int contribution = 0;
  KnightPosition knightPosition = KnightPosition::Undefined;
  DateTime createdAt;
  // The names of the players that are mentioned, by their ids.
  OrderedMap<std::string, std::string> nameLibrary;
  FIELDS(KnightActionLog, void, actionType, UID, targetUID, targetUIDList, contribution,
         knightPosition, createdAt, nameLibrary)
};
