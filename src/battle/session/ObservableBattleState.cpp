/*
 * Copies a unit's starting values out of the simulation's data, and finds shown units by actor
 * index, which is their place in the list.
 */
#include "battle/session/ObservableBattleState.h"

#include "battle/rules/lane/BattleUnit.h"

namespace RBattleSystem::Client {

ObservableBattleUnitData::ObservableBattleUnitData(std::shared_ptr<const Data::BattleUnit> unit)
    : battleUnit(std::move(unit)) {
  const BattleUnitData& data = *battleUnit->data;
  id = data.id == 0 ? kHeroineID : std::to_string(data.id);
  maxHP = data.maxHp;
  hp.Set(data.hp);
  mp.Set(battleUnit->mp);
  shield.Set(data.shield);
  faction = data.Team;
  isBoss = data.isBoss;
  isShadow = data.isShadow;
  laneIndex = data.laneIndex;
  offset = {0, 0, data.z};
}

ShownUnit ObservableBattleState::GetUnit(int actorIndex) const {
  if (actorIndex == kHeroineIndex) return heroine;
  // A negative index becomes a huge number, so the one comparison below rejects it as well.
  const size_t place = static_cast<size_t>(actorIndex);
  return place < units.size() ? units[place] : nullptr;
}

}  // namespace RBattleSystem::Client
