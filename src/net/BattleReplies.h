// What the game server answers to requests about battles.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/rules/BattleDataCache.h"
#include "masterdata/QuestProgress.h"
#include "model/battle/BattleResult.h"
#include "model/battle/Team.h"
#include "model/social/Castle.h"
#include "net/APIData.h"

namespace APIData {

// Also the answer to whatever else brings rewards in that form, such as finished tasks.
struct EnterBattleResult : Response {
  int randomSeed = 0;
  std::shared_ptr<BattleResult> rewards;
  FIELDS(EnterBattleResult, Response, randomSeed, rewards)
};

struct ExitBattleResult : Response {
  std::shared_ptr<BattleResult> finalRewards;
  // Collections to bring with the next refresh.
  std::vector<std::string> updateList;
  FIELDS(ExitBattleResult, Response, finalRewards, updateList)
};

struct AreaListAndProgress : Response {
  std::vector<int> openArea;
  QuestProgress progress;
  FIELDS(AreaListAndProgress, Response, openArea, progress)
};

// The map on which an arena's or an event's battle is fought; BattleDataCache keeps it.
struct OverwriteMapResult : Response, ::OverwriteMapResult {
  FIELDS(OverwriteMapResult, Response, areaID, questID, markMapName, mapData)
};

// The team as the server has kept it.
struct UpdateTeamResult : Response {
  std::shared_ptr<Team> team;
  FIELDS(UpdateTeamResult, Response, team)
};

struct GetCastleResult : Response {
  std::vector<Castle> castle;
  FIELDS(GetCastleResult, Response, castle)
};
using EditCastleResult = GetCastleResult;

}  // namespace APIData
