// The ultimate skills of a lane battle and what they did, as the server keeps them and as a replay
// is compared with them.
#pragma once

#include <vector>

#include "battle/rules/RBattleReplayLog.h"
#include "battle/rules/lane/BattleLogEntry.h"

struct UltimateLog {
  enum class Effects {
    // Those of skills that take effect at once.
    Immediate,
    // Also those that a skill has launched.
    All,
  };
  static UltimateLog Collect(const RBattleSystem::Data::BattleLogList& battleLog, Effects wanted);

  std::vector<RBattleReplayLogCommand> commands;
  std::vector<RBattleReplayLogEffect> effects;
};
