// One unit on the lane. Its stats are those of the combatant that it wraps; its own fields describe
// it only where it wraps none.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/rules/BattleUnitData.h"

namespace RBattleSystem::Data {

enum class BattleElement { Wind = 0, Fire = 1, Water = 2, Earth = 3 };
enum class BattleUnitState { Dead = -1, Standby = 0, Moving = 1, Attacking = 2, Skill = 3 };

// A skill of a unit that wraps no combatant.
struct BattleSkill {
  struct Effect {
    enum class TargetType { Nearst = 0, Farthest = 1, Front = 2, Distance = 3 };

    TargetType targetType = TargetType::Nearst;
    bool toAlly = false;
    int position = 0;
    int areaRadius = 0;
    int amount = 1;
    int delay = 0;
    int dmg = 0;
    int magicDmg = 0;
    int heal = 0;
    int buff = 0;
  };

  std::string id;
  int skillTime = 0;
  std::vector<Effect> effects;
};

// Everything that a unit holds, in one piece so that it is copied in one piece.
struct BattleUnitFields {
  std::shared_ptr<BattleUnitData> data;
  // Its place in the list of units; heroines have numbers of their own.
  int actorIndex = -1;
  std::string id;
  int maxHP = 0;
  int shield = 0;
  int hp = 0;
  int atk = 0;
  int matk = 0;
  int def = 0;
  int mdef = 0;
  int critcalRate = 0;
  int critcalDamage = 0;
  int moveSpeed = -1;
  BattleElement element = BattleElement::Wind;
  int attackRange = 100;
  int initPos = 1000;
  std::shared_ptr<BattleSkill> ultimateSkill;
  std::vector<std::shared_ptr<BattleSkill>> skills;
  std::vector<int> startSkillSequence;
  std::vector<int> loopSkillSequence;
  int mp = 0;
  int pos = 0;
  // 1 or -1.
  int forward = 0;
  int faction = 0;
  // The pause that follows its present attack.
  int nextWaitingTime = 0;
  bool useLoopSkillSequence = false;
  int nextSkillSequenceIndex = 0;
  bool isKnockbacking = false;
  BattleUnitState state = BattleUnitState::Standby;
};

class BattleUnit : public BattleUnitFields {
 public:
  BattleUnit() = default;
  // Wraps a copy.
  explicit BattleUnit(const BattleUnitData& unitData);
  // The combatant is copied too.
  BattleUnit(const BattleUnit& other);
  BattleUnit& operator=(const BattleUnit&) = delete;

  // Gives a unit that wraps no combatant one that is made of its own fields.
  void WrapOwnFields();

  std::string ID() const { return data ? std::to_string(data->id) : id; }
  int HP() const { return data ? int{data->hp} : hp; }
  void SetHP(int value);
  int MP() const { return data ? int{data->mp} : mp; }
  void SetMP(int value);
  int MaxHP() const { return data ? int{data->maxHp} : maxHP; }
  int Shield() const { return data ? int{data->shield} : shield; }
  void SetShield(int value);
  int Atk() const { return data ? int{data->atk} : atk; }
  int MAtk() const { return data ? int{data->mag} : matk; }
  int Def() const { return data ? int{data->def} : def; }
  int MDef() const { return data ? int{data->mdef} : mdef; }
  int CritcalRate() const;
  int CritcalDamage() const;
  // Lane units per step.
  int MoveSpeed() const { return data ? int{data->agi} : moveSpeed; }
  int AttackRange() const { return data ? data->attackRange : attackRange; }
  int InitPos() const { return data ? data->initPos : initPos; }
  int Radius() const { return data ? data->radius : 90; }
  int LaneIndex() const { return data ? data->laneIndex : -1; }
  bool IsAbsolutePos() const { return data && data->isAbsolutePos; }
  bool IsCannotBeMoved() const { return data && data->isCannotBeMoved; }
  bool IsBoss() const { return data && data->isBoss; }
  bool IsShadow() const { return data && data->isShadow; }
  // Where it stands and which side it is on, which its combatant then knows too.
  int Pos() const { return pos; }
  void SetPos(int value);
  // 0 is the player's side.
  int Faction() const { return faction; }
  void SetFaction(int value);

  // Names it as the giver of the fields that it lays; its combatant has another key.
  UnitKey Key() const { return data ? -data->Key() : 0; }

  // The first skill in place of one that it lacks; none for a negative index and for a unit without
  // skills.
  const BattleSkillData* GetSkill(int skillIndex) const;
  // The place of the skill for its next normal attack: a start sequence once, then a loop. -1 for a
  // unit without skills. Without `updateSkillIndex` it only looks ahead.
  int GetNextSkillIndex(bool updateSkillIndex);
  // The shield takes what it can, and the hit points the rest.
  void TakeDamage(int damage);
};

}  // namespace RBattleSystem::Data
