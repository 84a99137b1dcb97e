// What hits, heals, shields and pushes do to their targets. Targets are always units of the list:
// heroines cannot be hit.
#include <algorithm>

#include "battle/rules/lane/BattleSystemVer2.h"
#include "engine/values/Rounding.h"

namespace RBattleSystem {
namespace {
using EffectType = Data::EffectResult::EffectType;

// Wind beats fire, fire beats water, water beats wind; nothing beats earth, and earth beats
// nothing.
double ElementFactor(int attacker, int target) {
  // Only the first three elements form the circle, each beating the next: water is 2, (2 + 1) % 3
  // is 0, so it hits wind at 1.25, and wind hits water at 0.75. Earth and unknown numbers fall
  // outside and give 1.
  constexpr int kElements = 3;
  if (attacker < 0 || attacker >= kElements || target < 0 || target >= kElements) return 1;
  if (attacker == target) return 1;
  return (attacker + 1) % kElements == target ? 1.25 : 0.75;
}
}  // namespace

void BattleSystemVer2::Keep(const std::optional<EffectResult>& result) {
  // Handlers answer nothing for a target that they could not affect, and such a target is left out
  // of the log.
  if (result) applied_.push_back(*result);
}

bool BattleSystemVer2::TakeApplied(Entry& entry) {
  // When nothing was applied the entry keeps its plan, and the false tells the caller that it had
  // no effect.
  if (applied_.empty()) return false;
  entry.effectResults = memory_.Keep(applied_);
  return true;
}

// ---- Damage

bool BattleSystemVer2::HandleDealAtkDamage(Entry& entry, Unit& actor) {
  // Entries with a giver come from buff ticks and take a short path: no push, no drain and no
  // check for ultimate skills. The others run through HandleDamage for each planned target.
  const Effect* effect = GetSkillEffect(entry.skillEffectID);
  if (!effect) return false;
  applied_.clear();
  if (entry.giver) {
    for (const EffectResult& plan : entry.effectResults) {
      Keep(HandleBuffDamage(*effect, plan.targetIdx, *entry.giver));
    }
    return TakeApplied(entry);
  }

  for (const EffectResult& plan : entry.effectResults) {
    auto hit = HandleDamage(*effect, entry.skillEnhance, actor, plan.targetIdx, entry.time);
    if (!hit) continue;
    // A miss does not push.
    if (effect->knockback != 0 && !hit->isMiss) AddKnockbackByDamage(entry, hit->targetIdx);
    Keep(hit);
    // The drain is reckoned from the full damage, including what a shield took or what exceeded
    // the target's hit points. Its result follows that of the hit and names the attacker as
    // target.
    Keep(HandleDrawHP(*effect, hit->value, actor));
  }
  if (applied_.empty()) return false;
  // Hits give MP, so ultimate skills are checked only after all targets have been dealt with. Both
  // heroines come first, then the units in the results, the attacker among them if it drained.
  for (int faction : {0, 1}) {
    Unit* heroine = battleStatus.GetHeroineUnitByFaction(faction);
    if (heroine) CheckAutoUltimateSkill(*heroine, entry.time);
  }
  TakeApplied(entry);
  for (const EffectResult& result : entry.effectResults) {
    // A unit whose attack still has its end queued is passed over here.
    if (!battleActions.Has(result.targetIdx, Type::EndAttacking)) {
      CheckAutoUltimateSkill(result.targetIdx, entry.time);
    }
  }
  return true;
}

// Gives the damage of one hit and also pays out the MP that it earns. The shield is not subtracted
// from the value in the result.
std::optional<Data::EffectResult> BattleSystemVer2::HandleDamage(const Effect& effect,
                                                                 int skillEnhance, Unit& attacker,
                                                                 int targetIndex, int time) {
  Unit* target = GetLivingUnit(targetIndex);
  if (!target) return std::nullopt;
  const BattleUnitData& source = *attacker.data;
  bool isMiss;
  int hit = BattleFormula::Damage(source, *target->data, effect, skillEnhance,
                                  source.final_skill_power(), isMiss);
  float critical = BattleFormula::GetCriticalRate(source, *target->data, effect);
  // The factors are multiplied first and converted once at the end: a hit of 100 with a critical
  // of 1.5, wind against fire, is 100 * 1.5 * 1.25 = 187.5 before ToInt. A critical factor below 1
  // cannot weaken the hit.
  int damage = BattleFormula::ToInt(hit * std::max<double>(critical, 1) *
                                    ElementFactor(source.elem, target->data->elem));
  TakeDamage(*target, damage);

  // The share of the maximum that the hit was worth, even if a shield took it. With a rate of 1
  // and a MaxMP of 1000, 300 damage on 1200 maximum hit points gives 250 MP.
  float lost = static_cast<float>(damage) / static_cast<float>(target->MaxHP());
  AddUnitMP(*target, SaturatingCast<int>(settings.AddMPPerBeDamagedRate * lost * settings.MaxMP),
            time);
  AddHeroineMP(target->Faction(), settings.HeroinAddMPPerBeDamaged, time);
  // Has to follow TakeDamage, so that the killing hit is the one rewarded.
  if (target->HP() < 1) {
    AddUnitMP(attacker, settings.AddMPPerKill, time);
    AddHeroineMP(attacker.Faction(), settings.HeroinAddMPPerKill, time);
  }
  return EffectResult{.type = EffectType::Damage,
                      .isMiss = isMiss,
                      .isCritical = critical > 1,
                      .element = source.elem,
                      .value = damage,
                      .targetIdx = targetIndex};
}

// Damage of a buff tick, from the stored values of the caster instead of the living unit. It has
// no enhancement, critical or element factor, and nobody gains MP from it.
std::optional<Data::EffectResult> BattleSystemVer2::HandleBuffDamage(const Effect& effect,
                                                                     int targetIndex,
                                                                     const CasterValues& caster) {
  Unit* target = GetLivingUnit(targetIndex);
  if (!target) return std::nullopt;
  bool isMiss;
  int damage = BattleFormula::Damage(caster, *target->data, effect, 0, isMiss);
  TakeDamage(*target, damage);
  return EffectResult{.type = EffectType::Damage,
                      .isMiss = isMiss,
                      .isFromBuff = true,
                      .value = damage,
                      .targetIdx = targetIndex};
}

void BattleSystemVer2::TakeDamage(Unit& target, int damage) {
  target.TakeDamage(damage);
  // The lane keeps lists of the living, which must be rebuilt once a unit has fallen; damage
  // therefore goes through here and not straight to the unit.
  if (target.HP() < 1) lane_.HasChanged();
}

// ---- Healing and shields

void BattleSystemVer2::Heal(Unit& target, int value) {
  // Asked before the hit points rise, because afterwards a revived unit could not be told from one
  // that was alive all along.
  if (target.HP() < 1) lane_.HasChanged();
  // Healing comes as a negative value and is subtracted: 80 hit points and a value of -50 make
  // 130, which a maximum of 100 cuts to 100. 64 bits keep the difference from overflowing.
  int64_t healed = int64_t{target.HP()} - value;
  target.SetHP(static_cast<int>(std::min<int64_t>(healed, target.MaxHP())));
}

bool BattleSystemVer2::HandleHealing(Entry& entry, Unit& actor) {
  const Effect* effect = GetSkillEffect(entry.skillEffectID);
  if (!effect) return true;
  applied_.clear();
  for (const EffectResult& plan : entry.effectResults) {
    Keep(!entry.giver ? HandleHealing(effect->powerAP, entry.skillEnhance, actor, plan.targetIdx)
                      : HandleBuffHealing(effect->powerAP, plan.targetIdx, *entry.giver));
  }
  return TakeApplied(entry);
}

std::optional<Data::EffectResult> BattleSystemVer2::HandleHealing(double skillRate,
                                                                  int skillEnhance,
                                                                  const Unit& attacker,
                                                                  int targetIndex) {
  Unit* target = GetLivingUnit(targetIndex);
  if (!target) return std::nullopt;
  const BattleUnitData& source = *attacker.data;
  int value = BattleFormula::ToInt(BattleFormula::Heal(source, *target->data, skillRate,
                                                       source.final_skill_power(), skillEnhance));
  Heal(*target, value);
  return EffectResult{.type = EffectType::Healing,
                      .element = source.elem,
                      .value = value,
                      .targetIdx = targetIndex};
}

std::optional<Data::EffectResult> BattleSystemVer2::HandleBuffHealing(double skillRate,
                                                                      int targetIndex,
                                                                      const CasterValues& caster) {
  Unit* target = GetLivingUnit(targetIndex);
  if (!target) return std::nullopt;
  // The stored values stand in for the caster, so the healing does not depend on its present
  // state; skill enhancement counts as 0.
  int value = BattleFormula::ToInt(BattleFormula::Heal(caster.casterFinalMAG, *target->data,
                                                       skillRate, caster.casterFinalSkillPower, 0));
  Heal(*target, value);
  return EffectResult{
      .type = EffectType::Healing, .isFromBuff = true, .value = value, .targetIdx = targetIndex};
}

std::optional<Data::EffectResult> BattleSystemVer2::HandleDrawHP(const Effect& effect, int damage,
                                                                 Unit& attacker) {
  if (damage <= 0 || effect.drawHP <= 0) return std::nullopt;
  // A drawHP of 0.2 on 150 damage drains 30. It is passed on and logged as -30, the sign that Heal
  // expects.
  int drained = SaturatingCast<int>(effect.drawHP * damage);
  Heal(attacker, -drained);
  return EffectResult{.type = EffectType::Healing,
                      .element = attacker.data->elem,
                      .value = -drained,
                      .targetIdx = attacker.actorIndex};
}

bool BattleSystemVer2::HandleAddShield(Entry& entry, Unit& actor) {
  const Effect* effect = GetSkillEffect(entry.skillEffectID);
  // The actor of this entry is the one who receives the shield. The caster only lends its stats
  // and need not be alive any more.
  const Unit* caster = battleStatus.GetUnit(entry.casterIdx);
  if (!effect || !caster || !GetLivingUnit(entry.actorIdx)) return false;
  const BattleUnitData& source = *caster->data;
  auto shieldOf = [&](double stat, double rate) {
    return int64_t{BattleFormula::ToInt(BattleFormula::Shield(stat, rate, entry.skillEnhance))};
  };
  // Either part can fill an int by itself, so they are added in 64 bits and limited afterwards.
  int64_t shield = shieldOf(source.final_atk(), effect->shieldTargetAD) +
                   shieldOf(source.final_mag(), effect->shieldTargetAP);
  // The new shield replaces the old one and is not added to it: 200 laid over a remaining 500
  // leaves 200.
  actor.SetShield(SaturatingCast<int>(static_cast<double>(shield)));
  applied_.assign(1, {.type = EffectType::Shield,
                      .element = source.elem,
                      .value = actor.Shield(),
                      .targetIdx = entry.actorIdx});
  return TakeApplied(entry);
}

// ---- Pushes

// It comes before everything else of its tick.
void BattleSystemVer2::AddKnockbackByDamage(Entry& damage, int targetIndex) {
  // Indexes the list directly, so it may only be called with an index for which HandleDamage has
  // found a unit.
  Unit& target = *battleStatus.units[targetIndex];
  if (target.IsCannotBeMoved()) return;
  Entry* push = MakeAction(damage.uniqueActionID, targetIndex, damage.time, Type::StartKnockback);
  push->casterIdx = damage.actorIdx;
  push->skillEffectID = damage.skillEffectID;
  // Set as soon as the push is queued, not when it starts.
  target.isKnockbacking = true;
  battleActions.AddAfter(&damage, push);
}

bool BattleSystemVer2::HandleStartKnockback(Entry& entry, Unit& actor) {
  const Unit* caster = battleStatus.GetUnit(entry.casterIdx);
  if (!caster || caster->HP() < 1 || actor.IsCannotBeMoved()) return false;
  BreakOffAttack(actor, entry.uniqueActionID, entry.time);
  const Effect* effect = GetSkillEffect(entry.skillEffectID);
  if (!effect || effect->knockback == 0) return false;
  // The direction comes from where the caster faces, not from where the two stand. A negative
  // knockback pulls: -120 from a caster facing 1 gives direction -1 and a distance of 120.
  entry.knockbackDir = effect->knockback > 0 ? caster->forward : -caster->forward;
  entry.knockbackValue = std::abs(effect->knockback);
  PushOn(entry, actor);
  return true;
}

bool BattleSystemVer2::HandleKnockbacking(Entry& entry, Unit& actor) {
  // Each Knockbacking entry is the arrival of one step. A push of 250 at a speed of 100 moves 100,
  // 100 and 50, while the rest falls to 150, 50 and -50 and the push ends. KnockbackSpeed must be
  // positive, or the rest would never run out.
  actor.SetPos(entry.movingGoalPos);
  entry.knockbackValue -= settings.KnockbackSpeed;
  if (entry.knockbackValue >= 1) {
    PushOn(entry, actor);
  } else {
    actor.isKnockbacking = false;
    AddAction(entry.uniqueActionID, entry.actorIdx, entry.time, Type::EndMoving)->movingGoalPos =
        actor.Pos();
  }
  return true;
}

// Plans one step without moving the unit; the queued Knockbacking entry does that on arrival. It
// passes on the distance undiminished, since HandleKnockbacking subtracts the step.
void BattleSystemVer2::PushOn(Entry& entry, Unit& actor) {
  int step = std::min(entry.knockbackValue, settings.KnockbackSpeed);
  int goal = actor.Pos() + entry.knockbackDir * step;
  // Walls stop the unit but do not shorten the push: with WallPos 1000, a step of 100 from 960
  // ends at 1000, and any steps left are still played out there.
  entry.movingGoalPos = std::max(-settings.WallPos, std::min(goal, settings.WallPos));
  entry.movingReachTime = Later(entry.time, settings.MoveTime);
  actor.isKnockbacking = true;
  Entry* next =
      AddAction(entry.uniqueActionID, entry.actorIdx, entry.movingReachTime, Type::Knockbacking);
  next->movingGoalPos = entry.movingGoalPos;
  next->knockbackValue = entry.knockbackValue;
  next->knockbackDir = entry.knockbackDir;
}

}  // namespace RBattleSystem
