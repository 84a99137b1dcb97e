/*
 * Computes damage, critical hits, healing and shields from the stats of caster and target, the
 * skill's numbers and configured factors. For damage, the caster's stats are gathered in
 * CasterValues, a miss is drawn, PowerOf makes a physical and a magical power, and each goes
 * through its own defence before the two are added and scaled. Healing and shields use a shorter
 * formula without defence. Random draws, the battle type and the buffs come from the unit's
 * BattleContext, so the order and number of draws affect what later draws of that battle give. The
 * same arithmetic is handed to BattlePort.
 */
#include "battle/rules/BattleFormula.h"

#include <algorithm>
#include <cmath>

#include "battle/rules/BattleUnitData.h"
#include "core/Port.h"
#include "core/settings/ConfigDoubleData.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/values/Rounding.h"
#include "engine/values/TextFormat.h"
#include "masterdata/skills/BattlePort.h"
#include "masterdata/skills/BuffData.h"
#include "masterdata/skills/SkillData.h"
#include "masterdata/skills/SkillEffectData.h"
#include "model/account/AccountGrowth.h"

namespace {
// The shield of the turn-based battle: its stacks are the shield's points.
constexpr int kShieldBuff = 89904;
constexpr int kNoLimit = std::numeric_limits<int>::max();

// Read once from the configuration.
struct Factors {
  static double Read(const char* key, double fallback) {
    return ConfigDoubleData::GetInstance().GetFactor(key, fallback);
  }

  double damageP = Read("btf_damageFactor", 5);
  double skillFactor = Read("btf_skillFactor", 2.5);
  double healFactor = Read("btf_healFactor", 5);
  double healLevelFactor = Read("btf_healLevelFactor", 0.02f);
  double skillLevelFactor = Read("btf_skillLevelFactor", 0.02f);
  double pvp_damageRate = Read("btf_pvp_damageRate", 0.25);
  double pvp_healRate = Read("btf_pvp_healRate", 0.25);
  double pvp_damageRate_3v3 = Read("btf_pvp_damageRate_3v3", 0.25);
  double pvp_healRate_3v3 = Read("btf_pvp_healRate_3v3", 0.25);
};
const Factors& Config() { return Singleton<Factors>(); }

// The 0 must stay the first argument: std::max returns it when the comparison is false, so NaN
// becomes 0 as well. ThroughDefence relies on this when power and defence are both 0 and the
// division is 0/0.
double AtLeast0(double value) { return std::max(0.0, value); }

// Battles between players are slowed down.
double ForBattleType(const BattleContext& context, double value, double pvpRate, double rate3v3) {
  // A configured rate of 0 or less switches the slowdown off and leaves the value whole, it does
  // not make it 0.
  if (context.IsPvP() && pvpRate > 0) return value * pvpRate;
  if (context.Is3v3() && rate3v3 > 0) return value * rate3v3;
  return value;
}

// With the fallback factors, attack 100, power 1 and enhance 10 give 5 * 100 * 1.2 = 600. If
// GetFinalSkillRate answers 1, the result is 600 * 2.5 = 1500. A negative product is cut to 0
// before the skill rate is applied.
int PowerOf(double attack, double power, int enhance, double rate) {
  const Factors& factors = Config();
  double damage =
      AtLeast0(((factors.damageP * attack) * (factors.skillLevelFactor * enhance + 1)) * power);
  return BattleFormula::ToInt((BattleFormula::GetFinalSkillRate(rate) * damage) *
                              factors.skillFactor);
}

bool DrawMiss(double casterHitRate, const BattleUnitData& target, const SkillBase& skill) {
  float threshold = (static_cast<float>(skill.hitRate) + 1) + static_cast<float>(casterHitRate) -
                    static_cast<float>(target.final_flee_rate());
  return target.context->random.Float(0, 1) > threshold;
}

// What gets through the defence: less than the whole also when the attack is below the defence.
double ThroughDefence(double power, double defence, float ratio, double change) {
  // Power 100 against defence 300 leaves 10000 / 400 = 25 before the ratio. With ratio 1 and a
  // change of 0.2 the result is 30; a change of -1 or lower leaves 0.
  double damage = AtLeast0(power * power / (power + defence)) * ratio;
  return AtLeast0(damage + change * damage);
}

int DamageOf(const CasterValues& caster, const BattleUnitData& target, const SkillBase& skill,
             int enhance, double skillPowerRate) {
  double reduction = target.reduce_damage(caster.casterFinalDamageReduceRateReduce);
  double boost = target.damage_boost();

  double rate = AtLeast0(skillPowerRate - target.final_skill_power_reduce());
  double powerAD = BattleFormula::DamageAD(caster.casterFinalATK, skill, enhance, rate);
  double powerAP = BattleFormula::DamageAP(caster.casterFinalMAG, skill, enhance, rate);

  constexpr double kMostPenetration = 0.99f;
  // A penetration of 0.4 against a reduction of 0.1 leaves 0.3, so a defence of 200 counts as 140.
  // The upper limit keeps about a hundredth of the defence in force, and the lower one stops the
  // reduction from raising the defence above its own value.
  double penetration =
      std::clamp(skill.penetration - target.final_penetration_reduce_rate(), 0.0, kMostPenetration);
  float kept = 1 - static_cast<float>(penetration);
  double def = static_cast<float>(target.final_def() * kept);
  double mdef = static_cast<float>(target.final_mdef() * kept);
  // With a defence of 0 the quotient is infinite, or NaN if the attack is 0 too; std::min with 1
  // first answers 1 in both cases.
  float ratioAD = std::min(1.0f, static_cast<float>(caster.casterFinalATK / def));
  float ratioAP = std::min(1.0f, static_cast<float>(caster.casterFinalMAG / mdef));
  if (target.context->isTraced) {
    LogInfo(Format("AD:{0} AP:{1} ADD:{2} APD:{3} ADR:{4} APR:{5} ", caster.casterFinalATK,
                   caster.casterFinalMAG, def, mdef, ratioAD, ratioAP));
  }

  double damageAD = ThroughDefence(powerAD, def, ratioAD, target.damage_ad_change());
  double damageAP = ThroughDefence(powerAP, mdef, ratioAP, target.damage_ap_change());
  const Factors& factors = Config();
  // `damageP` is applied here and also inside PowerOf, whose result ThroughDefence squares. A
  // change to btf_damageFactor therefore moves the damage by much more than its own proportion.
  double damage = AtLeast0(caster.casterDamageBoostElement *
                           (boost * (reduction * ((damageAD + damageAP) * factors.damageP))));
  return SaturatingCast<int>(
      ForBattleType(*target.context, damage, factors.pvp_damageRate, factors.pvp_damageRate_3v3));
}

// The descriptions of skills show numbers of this arithmetic.
const FillPort<BattlePort> filled([](BattlePort& port) {
  port.damageP = BattleFormula::damageP;
  port.damageAD = BattleFormula::DamageAD;
  port.damageAP = BattleFormula::DamageAP;
  // The lambda picks the overload without a target, so this number leaves out the target's
  // heal_change and the rates for battles between players.
  port.heal = [](double mag, double powerAP, int level, double skillPowerRate) {
    return BattleFormula::Heal(mag, powerAP, level, skillPowerRate);
  };
  port.shield = BattleFormula::Shield;
  port.randomRange = BattleFormula::RandomRange_double;
});
}  // namespace

CasterValues CasterValues::Of(const BattleUnitData& caster) {
  // The values are filled in by position, so their order must follow the fields of CasterValues.
  return {caster.final_atk(),
          caster.final_mag(),
          caster.damage_boost_element(),
          caster.final_damage_reduce_rate_reduce(),
          caster.final_hit_rate(),
          caster.final_skill_power()};
}

double BattleFormula::damageP() { return Config().damageP; }
double BattleFormula::skillFactor() { return Config().skillFactor; }
double BattleFormula::healFactor() { return Config().healFactor; }
double BattleFormula::healLevelFactor() { return Config().healLevelFactor; }
double BattleFormula::skillLevelFactor() { return Config().skillLevelFactor; }
double BattleFormula::pvp_damageRate() { return Config().pvp_damageRate; }
double BattleFormula::pvp_healRate() { return Config().pvp_healRate; }
double BattleFormula::pvp_damageRate_3v3() { return Config().pvp_damageRate_3v3; }
double BattleFormula::pvp_healRate_3v3() { return Config().pvp_healRate_3v3; }

// Rounds to the nearest whole number, and exact halves to the even one: 2.5 gives 2, 3.5 gives 4,
// -2.5 gives -2 and -3.5 gives -4. Halves are handled apart because adding 0.5 would carry them
// all away from zero.
int BattleFormula::ToInt(double value) {
  double whole = std::trunc(value);
  if (std::abs(value - whole) == 0.5) {
    bool isEven = std::fmod(whole, 2) == 0;
    return SaturatingCast<int>(isEven ? whole : whole + std::copysign(1, value));
  }
  return SaturatingCast<int>(value >= 0 ? std::floor(value + 0.5) : std::ceil(value - 0.5));
}

int BattleFormula::DamageAD(double atk, const SkillBase& skill, int enhance, double rate) {
  return PowerOf(atk, skill.powerAD, enhance, rate);
}
int BattleFormula::DamageAP(double mag, const SkillBase& skill, int enhance, double rate) {
  return PowerOf(mag, skill.powerAP, enhance, rate);
}

int BattleFormula::Damage(const BattleUnitData& caster, const BattleUnitData& target,
                          const SkillInformation& skill, int enhance, double skillPowerRate,
                          bool& isMiss) {
  // Returns the full damage even on a miss, so the caller has to look at `isMiss`. The overloads
  // for a SkillEffectInformation return 0 instead.
  isMiss = DrawMiss(caster.final_hit_rate(), target, skill);
  return DamageOf(CasterValues::Of(caster), target, skill, enhance, skillPowerRate);
}

int BattleFormula::Damage(const BattleUnitData& caster, const BattleUnitData& target,
                          const SkillEffectInformation& effect, int enhance, double skillPowerRate,
                          bool& isMiss) {
  CasterValues values = CasterValues::Of(caster);
  // The rate that is passed in takes the place of the caster's own skill power, which the overload
  // called below reads from these values.
  values.casterFinalSkillPower = skillPowerRate;
  return Damage(values, target, effect, enhance, isMiss);
}

int BattleFormula::Damage(const CasterValues& caster, const BattleUnitData& target,
                          const SkillEffectInformation& effect, int enhance, bool& isMiss) {
  isMiss = DrawMiss(caster.casterFinalHitRate, target, effect);
  if (isMiss) return 0;
  return DamageOf(caster, target, effect, enhance, caster.casterFinalSkillPower);
}

float BattleFormula::GetCriticalRate(const BattleUnitData& caster, const BattleUnitData& target,
                                     const SkillBase& skill) {
  float chance = (static_cast<float>(caster.final_cri_rate()) + 0.05f) -
                 static_cast<float>(target.final_cri_rate_reduce()) +
                 static_cast<float>(skill.criRate);
  if (target.context->random.Float(0, 1) >= std::max(0.0f, chance)) return 1;
  float rate = (static_cast<float>(caster.final_cri_dmg_rate()) + 1.2f) -
               static_cast<float>(target.final_cri_dmg_reduce());
  // Reduction does not make a critical hit weaker than a normal one: 1.2 less a reduction of 0.5
  // would be 0.7 and becomes 1.01.
  return rate < 1 ? 1.01f : rate;
}

double BattleFormula::Heal(const BattleUnitData& caster, const BattleUnitData& target,
                           double powerAP, double skillPowerRate, int level) {
  return Heal(caster.final_mag(), target, powerAP, skillPowerRate, level);
}

double BattleFormula::Heal(double casterFinalMAG, const BattleUnitData& target, double powerAP,
                           double skillPowerRate, int level) {
  double heal = Heal(casterFinalMAG, powerAP, level, skillPowerRate);
  // Healing is a negative number here. -200 with a heal_change of 0.5 becomes -300, and a
  // heal_change of -1 would give 0 but still ends as -1. This limit comes before the battle type's
  // rate, so with a rate of 0.25 the -1 turns into -0.25.
  double changed = std::min(-1.0, heal + heal * target.heal_change());
  return ForBattleType(*target.context, changed, pvp_healRate(), pvp_healRate_3v3());
}

// The sign comes from the arguments. With the fallback factors, mag 100, powerAP -1 and level 10
// give 1.2 * 100 * -1 * 5 = -600, before the final skill rate.
double BattleFormula::Heal(double mag, double powerAP, int level, double skillPowerRate) {
  return GetFinalSkillRate(skillPowerRate) *
         (healFactor() * (((healLevelFactor() * level + 1) * mag) * powerAP));
}

// The same growth by level as Heal, but without a skill rate, and neither the target nor the
// battle type changes it.
double BattleFormula::Shield(double value, double rate, int level) {
  return healFactor() * (((healLevelFactor() * level + 1) * value) * rate);
}

// Collects the multipliers that apply to a whole battle. Everything except heal_change comes from
// the user's side, including the context that decides the battle type.
BattleTerms BattleFormula::TermsOf(const BattleUnitData& user, const BattleUnitData& healed) {
  const BattleContext& context = *user.context;
  double boost = 1;
  for (int id : context.buffs.GetGlobalBuff()) {
    // The buffs' boosts are added to each other, not multiplied: 0.2 and 0.1 make 1.3. An id
    // without a record adds nothing.
    if (const BuffInformation* buff = context.buffs.Record(id)) boost += buff->damageBoost;
  }
  const Factors& factors = Config();
  return {ForBattleType(context, AtLeast0(boost) * user.damage_boost_element(),
                        factors.pvp_damageRate, factors.pvp_damageRate_3v3),
          ForBattleType(context, AtLeast0(1 + healed.heal_change()), factors.pvp_healRate,
                        factors.pvp_healRate_3v3),
          context.buffs.CountsInTurns()};
}

void BattleFormula::AddShield(const BattleUnitData& caster, const BattleUnitData& receiver,
                              double ADrate, double APrate, const SkillInformation& skill) {
  auto found = std::find_if(caster.SkillList.begin(), caster.SkillList.end(),
                            [&](const auto& own) { return own->ID == skill.id; });
  // A skill that is not in the caster's list counts as level 1.
  int level = found == caster.SkillList.end() ? 1 : (*found)->Enhance;
  // Each part is rounded for itself and added in 64 bits, since two large ints could overflow an
  // int before SaturatingCast sees the sum.
  int64_t shield = int64_t{ToInt(Shield(caster.final_atk(), ADrate, level))} +
                   ToInt(Shield(caster.final_mag(), APrate, level));
  receiver.context->buffs.AddBuff(receiver.Key(), kShieldBuff, caster.Key(), kNoLimit, kNoLimit,
                                  SaturatingCast<int>(static_cast<double>(shield)));
}

double BattleFormula::CalculateTeamTrainingAbilitValue(int level, std::string_view abilityType) {
  return TeamTraining::GetAbilityValue(level, abilityType);
}
