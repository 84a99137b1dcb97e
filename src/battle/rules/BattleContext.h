// What one running battle shares: its chance, its buffs and what kind of battle it is. The battle
// on the screen uses Main(); any other, a check or a measurement, has a context of its own and then
// touches nothing of the player's battle.
#pragma once

#include <string>

#include "battle/rules/BattleRandom.h"
#include "battle/rules/BuffManager.h"

struct BattleContext {
  static BattleContext& Main();

  bool IsPvP() const { return type == "playercpu"; }
  bool Is3v3() const { return type == "player3v3"; }

  BattleRandom random;
  BuffManager buffs;
  // The team type, empty for an ordinary battle.
  std::string type;
  // Writes each hit's numbers to the debug log.
  bool isTraced = false;
};
