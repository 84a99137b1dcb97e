/*
 * Finds the heroines on the field by actorIndex or by side. Faction 0 means the player's and any
 * other number the enemy's; the result is null where none matches.
 */
#include "battle/rules/lane/BattleData.h"

namespace RBattleSystem::Data {

BattleUnit* BattleState::GetHeroineUnit(int index) const {
  if (heroineUnit && heroineUnit->actorIndex == index) return heroineUnit.get();
  if (enemyHeroineUnit && enemyHeroineUnit->actorIndex == index) return enemyHeroineUnit.get();
  return nullptr;
}

BattleUnit* BattleState::GetHeroineUnitByFaction(int faction) const {
  return (faction == 0 ? heroineUnit : enemyHeroineUnit).get();
}

}  // namespace RBattleSystem::Data
