// The loop of a battle in turns. Each turn: buffs tick, memory skills fire, commands are given, the
// guild skill and the passive skills fire, and everyone acts by agility. The same input, seed and
// commands give the same event log and the same draws, with a screen or without (UnwatchedBattle).
//
//   TurnBattle battle(TurnBattleInput::From(setup), screen, host);
//   if (battle.Setup()) StartRoutine(battle.Logic());
#pragma once

#include "battle/classic/SkillActions.h"
#include "battle/classic/TurnBattleInput.h"
#include "battle/classic/TurnCommands.h"
#include "battle/classic/TurnField.h"
#include "battle/classic/script/LuaBattleController.h"

class TurnBattle {
 public:
  TurnBattle(TurnBattleInput input, TurnBaseBattleUIBase& ui, TurnBattleHost& host);
  TurnBattle(const TurnBattle&) = delete;

  // Starts the script and brings in the first units. False when the script has failed.
  [[nodiscard]] bool Setup();
  // Runs until the host is told to exit, and has to be stopped before the battle is destroyed.
  Routine Logic();

  TurnField& field() { return field_; }
  const TurnField& field() const { return field_; }

 private:
  using Skill = SkillActions::Skill;
  // What the checks after an action have found.
  enum class Change { None, NextWave, NextGVGBattle };

  void LayKnightSkills();
  Routine BeginTurn();
  void ShowTurnLabels();
  void QueueEveryone();
  TurnUnit& TakeFromQueue();
  Routine MemoryPhase();
  Routine GuildPhase();
  Routine PassivePhase();
  Routine UseSkill(Skill skill, TurnUnit* unit);

  void QueueActions();
  RoutineOf<Change> ActionPhase();
  // False when the unit has used no skill.
  RoutineOf<bool> Act(TurnUnit* unit);
  // The script's target, which for a hint is its number.
  int AskScript(TurnUnit& unit);
  Routine ShowHint(int number);
  Skill SelectSkill(TurnUnit& unit);

  Change CheckAfterAction();
  Routine BringInNextWaves();
  Routine BringInNextGVGBattle();
  bool IsTurnLimitReached() const;
  bool AreWinConditionsMet() const;
  BATTLE_RESULT ResultOfTurn() const;

  const TurnBattleInput input_;
  TurnField field_;
  LuaBattleController script_;
  SkillActions actions_;
  TurnCommands commands_;
  // The units whose turn is still to come in the present phase.
  TurnField::Units Sorted;
  // The passive phase sorts its queue anew before each unit.
  const bool passivePhaseSortAgi;
};
