// Where a player stands in a ranking.
#pragma once

#include <string>
#include <vector>

#include "engine/values/Fields.h"

struct Ranking {
  // The reward level at which there is no next one; -1 when none was configured.
  int GetRewardPointMax() const;

  std::string type;
  // Which ranking of its type: a campaign's id.
  int id = 0;
  int point = 0, highestPoint = 0, totalPoint = 0;
  int knightSumPoint = 0;
  // The place now, that of the previous period, and the best ever.
  int rank = 0, lastRank = 0, highestRank = 0;
  // Reward levels whose rewards were taken.
  std::vector<int> levelLog;
  // The team that it was earned with.
  std::string team_type;
  int team_id = 0;
  FIELDS(Ranking, void, type, id, point, highestPoint, totalPoint, knightSumPoint, rank, lastRank,
         highestRank, levelLog, team_type, team_id)
};
