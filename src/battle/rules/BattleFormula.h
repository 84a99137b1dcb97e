// The battle's arithmetic, for both battle engines and for the screens that show stats. All clients
// must reach the same numbers: the order of the steps, the few in single precision and the draws of
// chance are fixed.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "battle/rules/BattleContext.h"
#include "engine/values/Fields.h"

class BattleUnitData;
struct BattleTerms;
struct SkillBase;
struct SkillEffectInformation;
struct SkillInformation;

// What a caster brings to a hit or a heal. Buffs that act later keep the values of the moment when
// they were laid.
struct CasterValues {
  static CasterValues Of(const BattleUnitData& caster);

  double casterFinalATK = 0;
  double casterFinalMAG = 0;
  double casterDamageBoostElement = 0;
  double casterFinalDamageReduceRateReduce = 0;
  double casterFinalHitRate = 0;
  double casterFinalSkillPower = 0;
  FIELDS(CasterValues, void, casterFinalATK, casterFinalMAG, casterDamageBoostElement,
         casterFinalDamageReduceRateReduce, casterFinalHitRate, casterFinalSkillPower)
};

class BattleFormula {
 public:
  // Configured factors.
  static double damageP();
  static double skillFactor();
  static double healFactor();
  static double healLevelFactor();
  static double skillLevelFactor();
  static double pvp_damageRate();
  static double pvp_healRate();
  static double pvp_damageRate_3v3();
  static double pvp_healRate_3v3();

  // Rounds, a half to the even neighbour.
  static int ToInt(double value);
  static float ToFloat(double value) { return static_cast<float>(value); }
  static double GetFinalSkillRate(double rate) { return rate <= 0 ? 1 : rate + 1; }

  static int DamageAD(double atk, const SkillBase& skill, int enhance, double rate);
  static int DamageAP(double mag, const SkillBase& skill, int enhance, double rate);

  // One hit; draws once. In the turn-based battle the damage is there also for a miss, on the lane
  // a miss does none.
  static int Damage(const BattleUnitData& caster, const BattleUnitData& target,
                    const SkillInformation& skill, int enhance, double skillPowerRate,
                    bool& isMiss);
  static int Damage(const BattleUnitData& caster, const BattleUnitData& target,
                    const SkillEffectInformation& effect, int enhance, double skillPowerRate,
                    bool& isMiss);
  static int Damage(const CasterValues& caster, const BattleUnitData& target,
                    const SkillEffectInformation& effect, int enhance, bool& isMiss);
  // What a critical hit multiplies the damage by, 1 when the hit is none; draws once.
  static float GetCriticalRate(const BattleUnitData& caster, const BattleUnitData& target,
                               const SkillBase& skill);

  // Healing is negative, -1 at least.
  static double Heal(const BattleUnitData& caster, const BattleUnitData& target, double powerAP,
                     double skillPowerRate, int level);
  static double Heal(double casterFinalMAG, const BattleUnitData& target, double powerAP,
                     double skillPowerRate, int level);
  // What a heal gives before the target's buffs count.
  static double Heal(double mag, double powerAP, int level, double skillPowerRate);

  static double Shield(double value, double rate, int level);
  // How much more a description has to name in that battle, for the user's blows at opponents on
  // whom nothing lies, and for healing `healed`.
  static BattleTerms TermsOf(const BattleUnitData& user, const BattleUnitData& healed);
  // Lays the shield as stacks of buff 89904.
  static void AddShield(const BattleUnitData& caster, const BattleUnitData& receiver, double ADrate,
                        double APrate, const SkillInformation& skill);

  static double CalculateTeamTrainingAbilitValue(int level, std::string_view abilityType);

  // The generator of the battle on the screen.
  static void InitRandomSeed(int serverSeed) { BattleContext::Main().random.Seed(serverSeed); }
  static void ResetRandomSystem() { BattleContext::Main().random.Forget(); }
  static int randomSeed() { return BattleContext::Main().random.GetSeed(); }
  static int randomTableCursor() { return BattleContext::Main().random.GetCursor(); }
  static double RandomRange_double(double min, double max) {
    return BattleContext::Main().random.Double(min, max);
  }
  static float RandomRange_float(float min, float max) {
    return BattleContext::Main().random.Float(min, max);
  }
  static int RandomRange_int(int min, int max) {
    return BattleContext::Main().random.Int(min, max);
  }
  template <class T>
  static void Shuffle(std::vector<T>& list) {
    BattleContext::Main().random.Shuffle(list);
  }
};
