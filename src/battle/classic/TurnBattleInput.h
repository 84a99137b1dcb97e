// All that a battle in turns is computed from, besides the seed, the buffs of the map and a
// replay's commands, which BattleSetup::Prepare has put in place.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/classic/script/BattleScript.h"

class BattleSetup;
class BattleUnitData;
struct BattleMapInformation;
struct UserInfo;

struct TurnBattleInput {
  // Loads the scripts too.
  static TurnBattleInput From(const BattleSetup& setup);

  std::shared_ptr<const BattleMapInformation> map;
  // The battle fights with copies.
  std::vector<std::shared_ptr<BattleUnitData>> units;
  // Whose guild master casts the guild skills. Never null.
  std::shared_ptr<const UserInfo> profile;
  // The buffs that each side's guild has learned.
  std::vector<int> allyKnightSkills, enemyKnightSkills;
  BattleScript script;
  bool isReplay = false;
  // Of a replay: the stored battle's event log, unpacked.
  std::string storedLog;
};
