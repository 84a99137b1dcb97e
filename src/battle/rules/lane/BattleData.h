// What a lane battle is made of, and how it stands.
#pragma once

#include <memory>
#include <vector>

#include "battle/rules/lane/BattleSettings.h"
#include "battle/rules/lane/BattleUnit.h"

namespace RBattleSystem::Data {

using BattleUnitList = std::vector<std::shared_ptr<BattleUnit>>;

struct BattleData {
  // The map's first win condition; with kSurvive the player wins when the time is up.
  static constexpr int kSurvive = 5;

  int winType = 0;
  // Ticks that each wave may last; negative for no limit.
  int timeLimit = 0;
  // The server's seed, for the caller, who seeds the battle's chance with it.
  int randomSeed = 0;
  BattleUnitList units;
  std::shared_ptr<BattleUnit> heroineUnit;
  int heroineSkillIndex = 0;
  // One list for each wave.
  std::vector<BattleUnitList> enemyGroups;
  // One for each wave, or none at all.
  BattleUnitList enemyHeroineUnits;
  BattleSettings settings;
};

struct BattleState {
  // Heroines are found by their own numbers, units by their place; null for any other.
  BattleUnit* GetUnit(int index) const {
    size_t place = static_cast<size_t>(index);
    return place < units.size() ? units[place].get() : GetHeroineUnit(index);
  }
  bool IsActiveHeroine(int index) const { return GetHeroineUnit(index); }
  BattleUnit* GetHeroineUnit(int index) const;
  BattleUnit* GetHeroineUnitByFaction(int faction) const;

  int wave = 0;
  // The tick of what was handled last, -1 before the first.
  int timeMS = 0;
  // The player's side first, then the enemies of each wave that has begun.
  BattleUnitList units;
  BattleUnitList enemyHeroineUnits;
  std::shared_ptr<BattleUnit> heroineUnit;
  int heroineSkillIndex = 0;
  // The present wave's.
  std::shared_ptr<BattleUnit> enemyHeroineUnit;
};

}  // namespace RBattleSystem::Data
