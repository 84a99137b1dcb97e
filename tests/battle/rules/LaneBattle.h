// Builds lane battles from tables and shows what happened in them as text, a line for each entry of
// the log: the way to look at a battle without a screen.
#pragma once

#include <string>
#include <vector>

#include "battle/rules/lane/BattleSystemVer2.h"
#include "engine/values/Fields.h"

// A card of the table, either as the player has it at some level, or with stats of its own.
struct LaneUnit {
  int card = 0;
  int level = 0;
  int hp = 0, atk = 0, def = 0, mag = 0, mdef = 0, agi = 0, mp = 0;
  double criRate = 0;
  bool isCannotBeMoved = false;
  // In place of the card's.
  std::vector<int> skills;
  FIELDS(LaneUnit, void, card, level, hp, atk, def, mag, mdef, agi, mp, criRate, isCannotBeMoved,
         skills)
};

// The player fires an ultimate skill. Commands of later waves stand behind those of earlier ones.
struct LaneCommand {
  int wave = 0;
  int time = 0;
  int actor = 0;
  FIELDS(LaneCommand, void, wave, time, actor)
};

struct LaneScenario {
  // From a file of battles/, without its ending.
  static LaneScenario Load(const std::string& name);

  // What the battle teaches, for its readers.
  std::string about;
  // A quest of the game: it brings the opponents, the time limit and its own buffs. `units` fill
  // the places for the player's team. The settings are then those of the game.
  std::string map;
  int quest = 0;
  int seed = 0;
  int timeLimit = 0;
  int winType = 0;
  std::vector<LaneUnit> units;
  std::vector<LaneUnit> heroine;
  int heroineSkill = 0;
  std::vector<std::vector<LaneUnit>> enemyGroups;
  std::vector<LaneUnit> enemyHeroines;
  std::vector<int> globalBuffs;
  std::vector<LaneCommand> commands;
  bool isAuto = false;
  bool isEnemyAuto = false;
  RBattleSystem::Data::BattleSettings settings;
  FIELDS(LaneScenario, void, about, map, quest, seed, timeLimit, winType, units, heroine,
         heroineSkill, enemyGroups, enemyHeroines, globalBuffs, commands, isAuto, isEnemyAuto,
         settings)
};

// Fills the tables from the files of a folder: the game's are in content/tables.
void LoadBattleTables(const std::string& folder);

class LaneBattle {
 public:
  explicit LaneBattle(const LaneScenario& scenario);

  // The whole battle, with the scenario's commands given as a player gives them. A finished
  // battle's log has each walk merged into one, a running one's shows all steps.
  enum Detail { kMergedWalks, kAllSteps };
  void Run(Detail detail = kMergedWalks);
  // The whole battle in one go, without commands. Answers its log.
  std::string Compute();
  // Up to where it waits for the clock.
  void Start();
  // The log so far.
  std::string Text() const;

  BattleContext context;
  std::shared_ptr<RBattleSystem::Data::BattleData> data;
  RBattleSystem::BattleSystemVer2 system{context};

 private:
  using UnitPtr = std::shared_ptr<RBattleSystem::Data::BattleUnit>;
  UnitPtr Build(const LaneUnit& unit, int faction);
  void TakeQuest();

  LaneScenario scenario_;
};
