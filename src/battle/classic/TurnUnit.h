// A combatant of the battle in turns: the unit's values, whether it stands on the field, and what
// damage and MP do to it. Its widget only shows all this.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "battle/classic/FixedIDs.h"
#include "battle/rules/BattleContext.h"
#include "battle/rules/BattleUnitData.h"

class TurnUnit : public BattleUnitData, public std::enable_shared_from_this<TurnUnit> {
 public:
  static constexpr int kAllies = 0, kEnemies = 1;
  static constexpr int kFullMP = 100;

  // `SkillList` becomes: the normal attack, the ultimate where there is one, the other skills.
  explicit TurnUnit(const BattleUnitData& data);

  bool IsAlly() const { return Team == kAllies; }
  bool IsLiving() const { return hp > 0; }
  // It can act, and be hit.
  bool IsFighting() const { return isOnField && IsLiving(); }

  int NormalAttackID() const { return SkillList.front()->ID; }
  // 0 for a unit without one.
  int UltimateID() const { return SkillList.size() > 1 ? SkillList[1]->ID : 0; }
  // Null for a skill that is not in `SkillList`.
  const BattleSkillData* FindSkill(int skillID) const;

  // Memory and passive skills fire in the unit's first turn, and every `cd` turns after it.
  bool Fires(const SkillInformation& skill) const;
  // The passive skill that fires in this turn, after the commands. Null for none.
  RecordPtr<SkillInformation> DueHabit() const;

  // The record that gives it its look: its card's skin, or else the card.
  RecordPtr<CardInformation> GetSkinInfoOverride() const;

  // The unit's own buffs in the order in which they were laid, then the map's; without those that
  // no table knows.
  std::vector<Buff> Buffs() const;
  bool HasBuff(int buffID) const;
  int BuffCount(int buffID) const { return context->buffs.GetBuffCount(Key(), buffID); }
  bool IsSealed() const { return HasBuff(FixedBuff::kSeal); }

  // Negative damage heals. True when the unit fell and a buff revived it.
  bool DoDamage(double dmg);
  // The damage of a buff, which leaves at least 1 HP.
  void DoBuffDamage(double dmg);
  // What is left of the damage behind the shield.
  double DoShield(double dmg);
  // Takes MP; a negative amount gives it.
  void DoCharge(int64_t amount);
  void ClearCommand();

  // Units of later waves wait off the field, and slain enemies leave it. Slain allies stay.
  bool isOnField = false;
  // Whether it has the nerve for its ultimate, as it was at the start of the turn.
  bool canCastUltimateSkill = false;
  // The name of its commands in the replay log.
  std::string commandKey;
};

// A unit as it will be when it acts, for what is told while the player gives commands. It has a
// battle of its own, so that nothing of this reaches the real one.
class ForeseenUnit {
 public:
  explicit ForeseenUnit(const TurnUnit& present);
  ForeseenUnit(const ForeseenUnit&) = delete;
  const BattleUnitData& operator*() const { return unit_; }

 private:
  BattleContext context_;
  BattleUnitData unit_;
};
