// The lane battle's own replay records: what the player did, and what ultimate skills did. They
// travel as short Base64 texts of fixed layouts.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/values/Fields.h"

// As a player's command, `type` 1 fires the ultimate skill of unit `param`, and `type` 2 chooses
// skill `param` for the heroine. As a record of an ultimate skill, `type` is 1 for one that fired
// by itself, `param` the unit and `value` the sum of its results.
struct RBattleReplayLogCommand {
  std::string ToDBString() const;
  // Throws std::invalid_argument when the text is damaged or too short; what stood before the
  // damage has then been read.
  void FromDBString(std::string_view text);

  int logIndex = 0;
  uint32_t uniqueActionID = 0;
  uint32_t sourceActionID = 0;
  // In ticks of 1/60 s.
  int time = 0;
  int type = 0;
  int param = 0;
  int skillIndex = 0;
  int value = 0;
  FIELDS(RBattleReplayLogCommand, void, logIndex, uniqueActionID, sourceActionID, time, type, param,
         skillIndex, value)
};

// What an ultimate skill did to one target.
struct RBattleReplayLogEffect {
  std::string ToDBString() const;
  void FromDBString(std::string_view text);

  // The `logIndex` of the ultimate skill's own entry.
  int ultLogIndex = 0;
  // An EffectResult::EffectType.
  int type = 0;
  bool isMiss = false;
  bool isCritical = false;
  int value = 0;
  int targetIdx = 0;
  FIELDS(RBattleReplayLogEffect, void, ultLogIndex, type, isMiss, isCritical, value, targetIdx)
};
