// One use of a skill against one target: each hit of its combo, revival and death, then the
// follow-ups and counters that buffs call for. It ends the battle when a side is wiped out.
#pragma once

#include <string>
#include <vector>

#include "battle/classic/SkillActions.h"

class Attack {
 public:
  Attack(SkillActions& actions, TurnUnit& attacker, TurnUnit& target,
         const SkillInformation& skill);
  Attack(const Attack&) = delete;

  // An effect that serves all targets is shown for the first only.
  Routine DoAttack(bool isFirstTarget);

 private:
  // What makes a buff depart (`departureCond`).
  enum class DepartureCondition {
    AimedAtOthers = -1,
    AimedAtOwnSide = -2,
    AimedAtSelf = -3,
    Acted = -4,
    Damaged = -5,
    Healed = -6,
    // One of `departureCondSkills`: used where it is positive, suffered where negative.
    Skill = -60,
  };

  bool IsAssist() const;
  bool IsHeal() const;

  // ---- One hit.
  Routine Hit();
  Routine Miss();
  Routine Heal();
  Routine Damage(double damage);
  void TakeDamage(double damage, DamageNumber number);
  int LockHP(int dmg);
  Routine Drain(double damage);
  double CallSkillFunc(double amount);
  void LayBuffs(const std::vector<int>& buffIDs, double rate);
  void ReduceBuffs();
  Routine Revive();
  Routine Die();
  Routine RemoveEnemy();
  void ReactivateAfterKill();

  // ---- After the combo.
  void DepartureConditionBuff(TurnUnit& unit, DepartureCondition condition,
                              std::vector<int>& answers, int skillID = kNoSkill);
  void CollectFollowUps();
  Routine FollowUp();
  Routine Counter();
  Routine EndBattle(BATTLE_RESULT result);

  // ---- The show.
  Routine ShowHitEffect(bool isFirstTarget);
  void ShowEffect(const char* name, const TurnUnit& unit);
  // The numbers of a combo stand one above the other.
  Vec3 ComboOffset() const;

  static constexpr int kNoSkill = -99999999;

  SkillActions& actions_;
  TurnField& field_;
  TurnUnit& attacker_;
  TurnUnit& target_;
  const SkillInformation& skill_;
  // The skill as the attacker has learned it; null for one that is not her own.
  const BattleSkillData* learned_;
  // The guild master: nothing follows her hits, and nobody answers them.
  const bool isDummyUnit_;
  int hitsDone_ = 0;
  bool isRecover_ = false, isPlayedWoundCV_ = false;
  std::vector<int> followUps_, counters_;
};
