// Ultimate skills, and the skill points that charge them.
#include <algorithm>

#include "battle/rules/lane/BattleSystemVer2.h"
#include "engine/values/Rounding.h"

namespace RBattleSystem {

bool BattleSystemVer2::AddUltimateSkill(int actorIdx, int time) {
  return AddUltimateSkill(actorIdx, time, false);
}

// Only queues the skill. The points are spent later, in HandleUltimateSkill, so until then it is
// the check for a queued UltimateSkill in IsReadyForUltimateSkill that keeps the same points from
// paying twice.
bool BattleSystemVer2::AddUltimateSkill(int actorIdx, int time, bool isAuto) {
  const Unit* actor = battleStatus.GetUnit(actorIdx);
  if (!actor || actor->MP() < settings.MaxMP || !IsReadyForUltimateSkill(actorIdx)) return false;
  AddAction(0, actorIdx, time, Type::UltimateSkill)->isAutoUlt = isAuto;
  return true;
}

bool BattleSystemVer2::IsReadyForUltimateSkill(int actorIdx) const {
  const Unit* actor = battleStatus.GetUnit(actorIdx);
  // A heroine may cast with nobody in range; any other unit needs an enemy that GetEnemyInRange
  // accepts.
  return actor && !battleActions.Has(actorIdx, Type::UltimateSkill) && !CheckIsCannotAct(*actor) &&
         GetChosenUltimateSkill(*actor) && (IsHeroine(*actor) || lane_.GetEnemyInRange(*actor));
}

// A heroine of either side needs the skill that the player has chosen.
const BattleSkillData* BattleSystemVer2::GetChosenUltimateSkill(const Unit& actor) const {
  if (!IsHeroine(actor)) return actor.data->ultimateSkill.get();
  return GetHeroineSkill(actor, battleStatus.heroineSkillIndex);
}

const BattleSkillData* BattleSystemVer2::GetHeroineSkill(const Unit& heroine, int index) const {
  const auto& skills = heroine.data->SkillList;
  bool isThere = index >= 0 && index < static_cast<int>(skills.size());
  // An index outside the list gives null, which IsReadyForUltimateSkill takes as not ready.
  return isThere ? skills[index].get() : nullptr;
}

bool BattleSystemVer2::CheckAutoUltimateSkill(Unit& actor, int time) {
  bool isAuto = actor.Faction() == 0 ? isAutoUseUltimateSkill : isEnemyAutoUseUltimateSkill;
  return isAuto && actor.MP() >= settings.MaxMP && AddUltimateSkill(actor.actorIndex, time, true);
}

bool BattleSystemVer2::CheckAutoUltimateSkill(int actorIdx, int time) {
  Unit* actor = battleStatus.GetUnit(actorIdx);
  return actor && CheckAutoUltimateSkill(*actor, time);
}

// The stricter of the two automatic ways: it works for faction 0 alone and asks a setting of the
// single unit instead of the one for the whole side.
bool BattleSystemVer2::CheckAutoImmediatelyUltimateSkill(Unit& actor, int time) {
  return actor.MP() >= settings.MaxMP && actor.Faction() == 0 &&
         GetAutoImmediatelyUltimateSkill(actor.actorIndex) &&
         AddUltimateSkill(actor.actorIndex, time, true);
}

bool BattleSystemVer2::HandleUltimateSkill(Entry& entry, Unit& actor) {
  RemoveAllActionFromCurrentAttacking(entry.actorIdx);
  // The points are gone from here on, even if no skill is found below.
  actor.SetMP(0);
  const BattleSkillData* skill = actor.data->ultimateSkill.get();
  if (IsHeroine(actor)) {
    // The index is kept in the entry because the waiting time of an animated skill is looked up
    // with it. The heroine of the other side plays the first skill of her list.
    entry.skillIndex = actor.Faction() == 0 ? battleStatus.heroineSkillIndex : 0;
    skill = GetHeroineSkill(actor, entry.skillIndex);
  }
  if (!skill) return true;
  if (skill->sdo->IsImmediateSkill()) {
    HandleImmediateUltimateSkill(entry, *skill, actor);
  } else {
    HandleAnimatedUltimateSkill(entry, *skill, actor);
  }
  return true;
}

void BattleSystemVer2::HandleAnimatedUltimateSkill(Entry& entry, const BattleSkillData& skill,
                                                   Unit& caster) {
  bool hasSpecialMove = HandleSkillEffects(entry, caster, skill.Enhance, skill.sdo->Effects());
  // Set before AddEndAttacking, which receives the caster. An effect with a special move gets no
  // end of the attack from here.
  caster.nextWaitingTime = GetWaitingTimeBySkill(caster, entry.skillIndex);
  if (!hasSpecialMove) AddEndAttacking(caster, entry, skill);
}

// All of it happens at once, also what would have to fly.
void BattleSystemVer2::HandleImmediateUltimateSkill(Entry& entry, const BattleSkillData& skill,
                                                    Unit& caster) {
  // applied_ is shared between casts: it is emptied first, and what this cast leaves in it goes to
  // the entry after the last effect.
  applied_.clear();
  for (int effectID : skill.sdo->Effects()) {
    const Effect* effect = GetSkillEffect(effectID);
    if (!effect || !SkillEffectIsTrigger(*effect)) continue;
    // An effect with a duration becomes a field starting at the entry's time, and none of it is
    // applied through ApplyAtOnce.
    if (effect->fieldDuration >= 1) {
      AddField(entry, caster, *effect, Entry::kUltimate, skill.Enhance, entry.time);
    } else {
      ApplyAtOnce(entry, *effect, skill.Enhance, caster);
    }
  }
  entry.effectResults = memory_.Keep(applied_);

  // An end of waiting that is already queued stays the only one. Otherwise one is added at the
  // entry's own time, so the skill costs the unit no wait.
  if (!IsHeroine(caster) && !battleActions.Has(entry.actorIdx, Type::EndWaiting)) {
    AddEndWaiting(caster, entry.uniqueActionID, entry.time);
  }
  HandleNextAct(caster, entry);
}

// Healing, damage and knockback exclude one another in that order: a negative powerAP heals even
// if powerAD is positive, and knockback counts only without either power. Shield and buff come on
// top of whichever applied.
void BattleSystemVer2::ApplyAtOnce(const Entry& entry, const Effect& effect, int skillEnhance,
                                   Unit& caster) {
  // This refers to the shared target list, so nothing called in the loops below may ask for effect
  // targets again.
  const UnitList& targets = lane_.GetEffectTargets(caster, effect);
  if (effect.powerAP < 0) {
    for (const Unit* target : targets) {
      Keep(HandleHealing(effect.powerAP, skillEnhance, caster, target->actorIndex));
    }
  } else if (effect.powerAP > 0 || effect.powerAD > 0) {
    for (const Unit* target : targets) {
      auto hit = HandleDamage(effect, skillEnhance, caster, target->actorIndex, entry.time);
      Keep(hit);
      // Drawing HP depends on the damage actually dealt, so a hit without a result draws nothing.
      if (hit) Keep(HandleDrawHP(effect, hit->value, caster));
    }
  } else if (effect.knockback != 0) {
    AddForEach(entry, effect, targets, Type::StartKnockback);
  }
  if (GivesShield(effect)) AddForEach(entry, effect, targets, Type::AddShield);
  if (!effect.buf.empty()) {
    for (Unit* target : targets) {
      Keep(HandleAddBuff(entry.uniqueActionID, caster, *target, effect, entry.time));
    }
  }
}

// ---- Skill points

void BattleSystemVer2::ModifyUnitMP(int actorIdx, int value) {
  if (Unit* unit = battleStatus.GetUnit(actorIdx)) AddUnitMP(*unit, value, simulateTillTime);
}

// Returns whether the gain has already queued an ultimate skill. The sum is made in float so that
// two large ints cannot overflow; with a maximum of 1000, 900 plus 300 gives 1000.
bool BattleSystemVer2::AddUnitMP(Unit& unit, int value, int time) {
  float sum = static_cast<float>(unit.MP()) + static_cast<float>(value);
  unit.SetMP(SaturatingCast<int>(std::min(sum, static_cast<float>(settings.MaxMP))));
  return CheckAutoImmediatelyUltimateSkill(unit, time);
}

void BattleSystemVer2::AddHeroineMP(int faction, int value, int time) {
  Unit* heroine = battleStatus.GetHeroineUnitByFaction(faction);
  // The ordinary automatic skill gets its turn only if AddUnitMP has not just queued one.
  if (heroine && !AddUnitMP(*heroine, value, time)) CheckAutoUltimateSkill(*heroine, time);
}

}  // namespace RBattleSystem
