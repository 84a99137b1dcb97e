// A battle that the player prepares. The screen on which she does so holds it as a value of its
// own, and hands it over when she sets out (LobbyBattle::EnterBattleInit). Only then does it become
// the battle in BattleDataCache.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/values/Fields.h"

struct BattleMapInformation;

enum class BATTLE_MODE { DEFAULT = 0, REPLAY = 1, PRACTICE = 2, MEMORY = 3 };

// A quest map that the server sends for one battle, in place of the table's.
struct OverwriteMapResult {
  int areaID = 0;
  int questID = -1;
  std::string markMapName;
  // Quest records as a JSON list.
  std::string mapData;
  FIELDS(OverwriteMapResult, void, areaID, questID, markMapName, mapData)
};

struct BattlePlan {
  int areaID = -1, questID = -1;
  // The team type.
  std::string type = "normal";
  // Otherwise the player's chosen team of that type.
  std::optional<int> teamID;
  // Whose card fights along, and who is fought in an arena.
  std::string supporterUID, enemyUID;
  std::shared_ptr<OverwriteMapResult> sentMap;
  BATTLE_MODE mode = BATTLE_MODE::DEFAULT;
  // The lane battle runs inside the lobby, for show.
  bool isLobbyMode = false;
  // The battle repeats itself so many times; 0 for once.
  int series = 0;
  // The cards of the profile from which a card's own battle is entered, to open it again.
  std::vector<std::string> cardList;
};

// That quest with a team of its own type.
BattlePlan PlanFor(const BattleMapInformation& quest);

// One quest to sweep, and how often.
struct MopupInfomation {
  std::shared_ptr<const BattleMapInformation> questInfo;
  int counter = 0;
};
