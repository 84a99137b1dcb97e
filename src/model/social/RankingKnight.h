// Where a guild stands in a ranking.
#pragma once

#include <string>

#include "engine/values/Fields.h"

// Holds a guild's points and places in one ranking as plain data, with FIELDS naming the members
// for generic access.
struct RankingKnight {
  std::string knightUID;
  std::string type;
  int id = 0;
  int point = 0, highestPoint = 0, totalPoint = 0;
  int rank = 0, lastRank = 0, highestRank = 0;
  FIELDS(RankingKnight, void, knightUID, type, id, point, highestPoint, totalPoint, rank, lastRank,
         highestRank)
};
