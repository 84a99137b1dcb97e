/*
 * Keeps a unit's stats in one of two places, the combatant in `data` when there is one and the
 * unit's own fields otherwise, so a setter writes where its getter reads. Position and faction are
 * the exception: the unit holds them itself and mirrors them into the combatant. GetNextSkillIndex
 * walks the skill sequences by a place kept in the unit, and TakeDamage goes through Shield and
 * HP, so both work for either kind of unit.
 */
#include "battle/rules/lane/BattleUnit.h"

#include <algorithm>

#include "engine/values/Rounding.h"

namespace RBattleSystem::Data {

BattleUnit::BattleUnit(const BattleUnitData& unitData) {
  data = std::make_shared<BattleUnitData>(unitData);
  faction = data->Team;
}

BattleUnit::BattleUnit(const BattleUnit& other) : BattleUnitFields(other) {
  // The base copy still shares the other unit's combatant. It has to be cloned before SetPos and
  // SetFaction, which write into it.
  if (data) data = std::make_shared<BattleUnitData>(*data);
  SetPos(other.Pos());
  SetFaction(other.Faction());
  shield = 0;
  nextWaitingTime = 0;
  isKnockbacking = false;
}

void BattleUnit::WrapOwnFields() {
  auto made = std::make_shared<BattleUnitData>();
  made->hp = hp;
  made->maxHp = maxHP;
  made->mp = mp;
  made->shield = shield;
  made->atk = atk;
  made->mag = matk;
  made->def = def;
  made->mdef = mdef;
  made->agi = moveSpeed;
  made->elem = static_cast<int>(element);
  made->attackRange = attackRange;
  made->initPos = initPos;
  data = std::move(made);
}

void BattleUnit::SetHP(int value) {
  if (data) {
    data->hp = value;
  } else {
    hp = value;
  }
}

void BattleUnit::SetShield(int value) {
  if (data) {
    data->shield = value;
  } else {
    shield = value;
  }
}

void BattleUnit::SetMP(int value) {
  if (data) {
    data->mp = value;
  } else {
    mp = value;
  }
}

void BattleUnit::SetPos(int value) {
  pos = value;
  if (data) data->pos = value;
}

void BattleUnit::SetFaction(int value) {
  faction = value;
  if (data) data->Team = value;
}

int BattleUnit::CritcalRate() const {
  return data ? SaturatingCast<int>(data->final_cri_rate()) : critcalRate;
}
int BattleUnit::CritcalDamage() const {
  return data ? SaturatingCast<int>(data->final_cri_dmg_rate()) : critcalDamage;
}

const BattleSkillData* BattleUnit::GetSkill(int skillIndex) const {
  if (!data || data->SkillList.empty() || skillIndex < 0) return nullptr;
  size_t index = static_cast<size_t>(skillIndex);
  return data->SkillList[index < data->SkillList.size() ? index : 0].get();
}

int BattleUnit::GetNextSkillIndex(bool updateSkillIndex) {
  int skillCount = static_cast<int>(data ? data->SkillList.size() : skills.size());
  if (skillCount < 1) return -1;
  const std::vector<int>& start = data ? data->startSkillSequence : startSkillSequence;
  const std::vector<int>& loop = data ? data->loopSkillSequence : loopSkillSequence;
  auto at = [&](const std::vector<int>& sequence) {
    // A sequence that has run out answers skillCount, which is no valid index, so callers catch it
    // with the same test as an entry that names a missing skill. An empty loop thus returns before
    // the modulo by its size.
    size_t next = static_cast<size_t>(nextSkillSequenceIndex);
    return next < sequence.size() ? sequence[next] : skillCount;
  };

  if (useLoopSkillSequence) {
    int skill = at(loop);
    if (skill >= skillCount) return 0;
    if (updateSkillIndex) {
      nextSkillSequenceIndex = (nextSkillSequenceIndex + 1) % static_cast<int>(loop.size());
    }
    return skill;
  }

  int skill = at(start);
  if (skill >= skillCount) {
    skill = 0;
  } else if (updateSkillIndex) {
    ++nextSkillSequenceIndex;
  }
  // With three skills and a start of {2, 1}, two updating calls give 2 and 1, and the second
  // switches to the loop at place 0. An empty start gives skill 0 once and switches at once.
  if (nextSkillSequenceIndex >= static_cast<int>(start.size())) {
    useLoopSkillSequence = true;
    if (updateSkillIndex) nextSkillSequenceIndex = 0;
  }
  return skill;
}

void BattleUnit::TakeDamage(int damage) {
  if (int held = Shield(); held >= 1) {
    // A hit of 50 on a shield of 30 empties the shield and takes 20 hit points.
    int absorbed = std::min(damage, held);
    SetShield(held - absorbed);
    damage -= absorbed;
  }
  SetHP(std::max(HP() - damage, 0));
}

}  // namespace RBattleSystem::Data
