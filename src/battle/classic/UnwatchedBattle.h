// Computes a battle in turns at once, for checks and measurements. The event log and the commands
// are in BattleDataCache afterwards, as after any other battle. To check a stored one:
//
//   BattleSetup setup;   // with BattleDataCache set to replay it
//   if (setup.Prepare() == BattleSetup::Outcome::Ready) {
//     const BATTLE_RESULT result = UnwatchedBattle(TurnBattleInput::From(setup)).Run();
//   }
#pragma once

#include "battle/classic/TurnBattle.h"

class UnwatchedBattle : private TurnBattleHost {
 public:
  // Everyone acts by the automatic choice, or as the replay says.
  explicit UnwatchedBattle(TurnBattleInput input);
  // `player` is asked for the commands in the player's place.
  UnwatchedBattle(TurnBattleInput input, TurnBaseBattleUIBase& player);
  ~UnwatchedBattle() override;

  // NONE when the script does not start, when a replay runs out of commands, and when neither side
  // can win.
  BATTLE_RESULT Run();
  TurnField& field() { return battle_.field(); }

 private:
  bool IsAuto() const override { return static_cast<bool>(nobody_); }
  void ExitBattle(BATTLE_RESULT result) override { result_ = result; }
  void ExitReplay(bool) override {}

  Ref<Object> nobody_;
  TurnBattle battle_;
  BATTLE_RESULT result_ = BATTLE_RESULT::NONE;
};
