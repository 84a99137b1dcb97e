// What the replay tools ask of the game server. They do so without a sign-in; the local server
// answers only when it was started with --replays.
#pragma once

#include <string>
#include <vector>

#include "battle/rules/BattleReplayLog.h"
#include "net/APIData.h"
#include "net/Request.h"

// One check that has failed. A battle may have several.
struct ReplayCheckFailed {
  std::string Uid, Type;
  int AreaID = 0, QuestID = 0;
  // Left to the server.
  std::string UpdateAt;
  int RandomSeed = 0;
  std::string Problem;
  FIELDS(ReplayCheckFailed, void, Uid, Type, AreaID, QuestID, UpdateAt, RandomSeed, Problem)
};

// A page of stored battles, with what to ask for the next one by.
struct ReplayLog : APIData::Response {
  bool IsEnd() const { return hasCompletedCount == -1 || conditionKey == -1; }

  std::vector<BattleLog> BattleLogs;
  int hasCompletedCount = 0, conditionKey = 0;
  FIELDS(ReplayLog, APIData::Response, BattleLogs, hasCompletedCount, conditionKey)
};

namespace ServerAPI {

inline constexpr Request<std::string, int, int> QueryBattleReplay{
    "QueryBattleReplay", {"action", "hasCompletedQuery", "conditionKey"}};
inline constexpr Request<std::vector<ReplayCheckFailed>, int, std::string> SaveProblemReplay{
    "SaveProblemReplay", {"checkFailedList", "allReplayCount", "spendTime"}};

}  // namespace ServerAPI
