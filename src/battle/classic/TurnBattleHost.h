// What a battle in turns needs of whoever runs it, besides a screen. The defaults are those of a
// battle that nobody plays.
#pragma once

#include "battle/rules/BattleDataCache.h"
#include "engine/loop/Routine.h"

class TurnUnit;

class TurnBattleHost {
 public:
  TurnBattleHost() = default;
  TurnBattleHost(const TurnBattleHost&) = delete;
  virtual ~TurnBattleHost() = default;

  // The player is not asked for commands.
  virtual bool IsAuto() const { return true; }
  virtual void OnUnitEntered(const TurnUnit& unit) {}
  // Before the first turn of each sub-battle.
  virtual Routine ShowGVGIntro() { co_return; }
  // Before each turn's commands.
  virtual Routine TeachGuildSkill() { co_return; }
  virtual void PlayResultMusic(BATTLE_RESULT result) {}

  // One of these two ends the battle, whose routine then never goes on. The second comes when a
  // replay runs out of commands.
  virtual void ExitBattle(BATTLE_RESULT result) = 0;
  virtual void ExitReplay(bool isCheckSucceed) = 0;
};
