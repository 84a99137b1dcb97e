/*
 * Works out a unit's final stats, rates and damage factors from its stored values, its stat block
 * and the buffs that the battle's store reports for its key, team and place. What buffs merely add
 * is summed once by SumUp() and kept in `sums_`, which Sums() renews when it no longer fits. Base
 * stats and damage reduction walk the buffs again on each call, and flags in the sums let them
 * skip that walk when no buff matters. The store is reached through `context`, so the battle has
 * to outlive the unit.
 */
#include "battle/rules/BattleUnitData.h"

#include <algorithm>
#include <atomic>

#include "battle/rules/BattleContext.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/skills/AbilityStatus.h"
#include "masterdata/skills/BuffData.h"

namespace {
// Counts from 1, which leaves 0 free to mean nobody. The counter is shared by all battles, and
// being atomic it gives units built on different threads different keys.
UnitKey NewKey() {
  static std::atomic<UnitKey> last = 0;
  return ++last;
}

// A unit without a stat block reads a default one, so callers need no null check.
const AbilityStatus::ForDouble& StatsOf(const BattleUnitData& unit) {
  static const AbilityStatus::ForDouble none;
  return unit.status_all ? *unit.status_all : none;
}

double AtLeast0(double value) { return value < 0 ? 0 : value; }
}  // namespace

BattleUnitData::BattleUnitData() : BattleUnitData(BattleContext::Main()) {}

BattleUnitData::BattleUnitData(BattleContext& battle) : key_(NewKey()) { context = &battle; }

// Buffs are stored by key, so those laid on the original do not reach the copy; global and field
// buffs still do. `sums_` is left at version 0, while a store starts at 1, so the first read sums
// up afresh.
BattleUnitData::BattleUnitData(const BattleUnitData& other)
    : BattleUnitValues(other), key_(NewKey()) {
  pos = 0;
  stayTurn = 0;
}

double BattleUnitData::final_atk() const { return FinalStat(atk, &BuffInformation::atk); }
double BattleUnitData::final_def() const { return FinalStat(def, &BuffInformation::def); }
double BattleUnitData::final_mag() const { return FinalStat(mag, &BuffInformation::mag); }
double BattleUnitData::final_mdef() const { return FinalStat(mdef, &BuffInformation::mdef); }
double BattleUnitData::final_agi() const { return FinalStat(agi, &BuffInformation::agi); }

double BattleUnitData::final_cri_rate() const {
  return FinalRate(StatsOf(*this).criRate, &BuffSums::criRate);
}
double BattleUnitData::final_hit_rate() const {
  return FinalRate(StatsOf(*this).hitRate, &BuffSums::hitRate);
}
double BattleUnitData::final_flee_rate() const {
  return FinalRate(StatsOf(*this).fleeRate, &BuffSums::fleeRate);
}

double BattleUnitData::final_cri_rate_reduce() const { return StatsOf(*this).criRateReduce; }
double BattleUnitData::final_cri_dmg_rate() const { return StatsOf(*this).criDamageRate; }
double BattleUnitData::final_cri_dmg_reduce() const { return StatsOf(*this).criDamageRateReduce; }
double BattleUnitData::final_skill_power() const { return StatsOf(*this).skillPowerRate; }
double BattleUnitData::final_skill_power_reduce() const {
  return StatsOf(*this).skillPowerRateReduce;
}
double BattleUnitData::final_damage_reduce_rate() const { return StatsOf(*this).damageReduceRate; }
double BattleUnitData::final_damage_reduce_rate_reduce() const {
  return StatsOf(*this).damageReduceRateReduce;
}
double BattleUnitData::final_penetration_reduce_rate() const {
  return StatsOf(*this).penetrationReduce;
}
double BattleUnitData::cri_rate() const { return StatsOf(*this).criRate; }

// The floor keeps strong negative buffs from turning damage negative: 1 + 0.2 - 1.5 gives 0, not
// -0.3.
double BattleUnitData::damage_boost() const { return AtLeast0(1 + Sums().damageBoost); }
double BattleUnitData::damage_boost_element() const { return AtLeast0(1 + Sums().elementBoost); }
double BattleUnitData::damage_ad_change() const { return Sums().damageAD; }
double BattleUnitData::damage_ap_change() const { return Sums().damageAP; }
double BattleUnitData::heal_change() const { return Sums().heal; }

double BattleUnitData::reduce_damage(double attackerReduce) const {
  // An attacker's reduction can cancel the unit's own rate but not push the result above 1. With a
  // rate of 0.3 against 0.1, 0.8 is kept; a buff with `damageReduce` 0.5 then makes it 0.4.
  double kept = AtLeast0(1 - AtLeast0(StatsOf(*this).damageReduceRate - attackerReduce));
  if (!Sums().hasReduction) return kept;
  context->buffs.ForEachBuff(key_, Team, pos, [&](int, const BuffInformation* buff, int) {
    // Here the buff's value is the share that stays, so 0 means no reduction, and stacks do not
    // count.
    if (buff && buff->damageReduce > 0) kept *= buff->damageReduce;
  });
  return kept;
}

// With a buff that no table knows, a stat is its base and a rate is full.
double BattleUnitData::FinalStat(int base, double BuffInformation::*share) const {
  const BuffSums& sums = Sums();
  // This also guards the walk below, which reads `buff` unchecked: a missing record would have set
  // `isBroken`.
  if (sums.isBroken) return base;
  double added = 0;
  if (sums.hasStats) {
    context->buffs.ForEachBuff(key_, Team, pos, [&](int, const BuffInformation* buff, int stack) {
      // Each share is taken of the base, not of the running total: two buffs of 0.5 on 100 give
      // 200, not 225.
      added += buff->*share * base * stack;
    });
  }
  return CheckAbilityLimit(added + base);
}
double BattleUnitData::FinalRate(double base, double BuffSums::*added) const {
  const BuffSums& sums = Sums();
  return sums.isBroken ? 1 : sums.*added + base;
}

const BattleUnitData::BuffSums& BattleUnitData::Sums() const {
  const BuffManager& buffs = context->buffs;
  // The place counts only while there are field buffs, so moving on a lane without them keeps the
  // sums. Laying the first one raises the version, which catches a place that had gone stale.
  bool isUpToDate = sums_.version == buffs.GetVersion() && sums_.team == Team &&
                    sums_.elem == elem && (sums_.pos == pos || !buffs.HasFieldBuffs());
  return isUpToDate ? sums_ : sums_ = SumUp();
}

BattleUnitData::BuffSums BattleUnitData::SumUp() const {
  BuffSums sums{context->buffs.GetVersion(), pos, Team, elem};
  context->buffs.ForEachBuff(key_, Team, pos, [&](int, const BuffInformation* buff, int stack) {
    // The known buffs are still summed, because the damage and healing factors do not look at
    // `isBroken`.
    if (!buff) {
      sums.isBroken = true;
      return;
    }
    sums.hasStats |=
        buff->atk != 0 || buff->def != 0 || buff->mag != 0 || buff->mdef != 0 || buff->agi != 0;
    sums.criRate += buff->cri * stack;
    sums.hitRate += buff->hitRate * stack;
    sums.fleeRate += buff->fleeRate * stack;
    sums.damageBoost += buff->damageBoost * stack;
    sums.elementBoost += buff->GetBuffDamageBoostByElement(elem) * stack;
    sums.damageAD += buff->damageADReduce * stack;
    sums.damageAP += buff->damageAPReduce * stack;
    sums.heal += buff->healReduce * stack;
    sums.hasReduction |= buff->damageReduce > 0;
  });
  return sums;
}

std::vector<int> BattleUnitData::allTags() const {
  if (!infoRef) return bossKillerTags;
  std::vector<int> tags = infoRef->tag;
  tags.insert(tags.end(), bossKillerTags.begin(), bossKillerTags.end());
  return tags;
}

void BattleUnitData::OnMoved() { RemoveBuffsEndingOn(4); }
void BattleUnitData::OnActionOver() { RemoveBuffsEndingOn(8); }

void BattleUnitData::RemoveBuffsEndingOn(int condition) {
  // GetBuff returns a copy, so removing from the store does not disturb the loop. Global and field
  // entries are in the list too, but RemoveBuff takes only stored buffs.
  for (const Buff& buff : context->buffs.GetBuff(key_, Team, pos)) {
    if (buff.record && buff.record->cond == condition) context->buffs.RemoveBuff(key_, buff.BuffID);
  }
}
