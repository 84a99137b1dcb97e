/*
 * Checks battle damage, criticals, healing and shields against pinned results, together with the
 * random generator and the rounding helper. The fixture gives two units equal stats of 40 and one
 * shared context; buffs reach a formula through that context, under the key of the unit that
 * carries them. The generator is reseeded before each fixture test, so its cursor tells how many
 * numbers the formulas drew. The tables are singletons and are reset after each fixture test.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <limits>

#include "battle/rules/BattleFormula.h"
#include "battle/rules/BattleUnitData.h"
#include "core/settings/ConfigDoubleData.h"
#include "masterdata/skills/AbilityStatus.h"
#include "masterdata/skills/BuffData.h"
#include "masterdata/skills/SkillData.h"
#include "masterdata/skills/SkillEffectData.h"

namespace {
class BattleFormulaTest : public testing::Test {
 protected:
  void SetUp() override {
    ConfigDoubleData::GetInstance().SetDataInfo("[]");
    BuffData::GetInstance().SetDataInfo(R"([
      {"id": 1, "damageADReduce": -0.5, "healReduce": -0.5, "fleeRate": 2, "maxStack": 1},
      {"id": 2, "damageReduce": 0.5, "damageBoost": 1, "def": -2, "maxStack": 9}])");
    for (BattleUnitData* unit : {&caster, &target}) {
      unit->atk = unit->mag = unit->def = unit->mdef = 40;
      unit->status_all = std::make_shared<AbilityStatus::ForDouble>();
    }
    skill.powerAD = 1;
    effect.powerAD = 1;
    context.random.Seed(1);
  }
  void TearDown() override { ResetSingletons(); }

  // The units are built from the context, so it must be declared before them: members are
  // initialised in order of declaration.
  BattleContext context;
  BattleUnitData caster{context}, target{context};
  SkillInformation skill;
  SkillEffectInformation effect;
  bool isMiss = false;
};

TEST(BattleRandomTest, DrawsWhatEveryClientDraws) {
  BattleRandom random;
  for (int wanted : {72, 81, 76, 55, 20}) EXPECT_EQ(random.Int(0, 100), wanted);
  EXPECT_EQ(random.GetCursor(), 5);

  // An empty range still costs a draw: 5 draws above, 1 here and 200 in the loop make the 206
  // expected below.
  EXPECT_EQ(random.Int(5, 5), 5);
  for (int i = 0; i < 100; ++i) {
    // Swapped bounds are put in order, so 7 and 3 give 3 to 6, with the upper bound left out.
    int number = random.Int(7, 3);
    EXPECT_TRUE(number >= 3 && number <= 6) << number;
    double share = random.Double(1, 0);
    EXPECT_TRUE(share >= 0 && share < 1) << share;
  }
  EXPECT_EQ(random.GetCursor(), 206);

  std::vector<int> list{1, 2, 3, 4, 5};
  // The smallest int has no positive counterpart, which makes it the edge case among seeds.
  // Seeding also sets the cursor back to 0, so the 4 below is the cost of shuffling five elements.
  random.Seed(std::numeric_limits<int>::min());
  random.Shuffle(list);
  EXPECT_EQ(random.GetCursor(), 4);
  std::sort(list.begin(), list.end());
  EXPECT_EQ(list, (std::vector{1, 2, 3, 4, 5}));
  // The width of this range, 4294967295, does not fit in an int.
  int wide = random.Int(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
  EXPECT_LT(wide, std::numeric_limits<int>::max());
}

TEST(BattleFormulaToIntTest, RoundsHalvesToEven) {
  // The largest double below one half is expected to give 1, because adding 0.5 to it already
  // yields 1.0 in double arithmetic. Values beyond the int range are clamped to its ends.
  struct {
    double value;
    int wanted;
  } cases[] = {{2.5, 2},
               {3.5, 4},
               {-2.5, -2},
               {-3.5, -4},
               {2.4999, 2},
               {-0.4, 0},
               {0.49999999999999994, 1},
               {1e300, std::numeric_limits<int>::max()},
               {-INFINITY, std::numeric_limits<int>::min()}};
  for (auto [value, wanted] : cases) EXPECT_EQ(BattleFormula::ToInt(value), wanted) << value;
}

TEST_F(BattleFormulaTest, DamageFollowsAttackAndDefence) {
  // 500 * 500 / 540 through the defence, times 5.
  EXPECT_EQ(BattleFormula::Damage(caster, target, effect, 0, 0, isMiss), 2314);
  EXPECT_FALSE(isMiss);
  // These two types cut the damage to a quarter: 2314.8 / 4 is 578.7, which ends as 578.
  context.type = "playercpu";
  EXPECT_EQ(BattleFormula::Damage(caster, target, effect, 0, 0, isMiss), 578);
  context.type = "player3v3";
  EXPECT_EQ(BattleFormula::Damage(caster, target, effect, 0, 0, isMiss), 578);
  EXPECT_EQ(context.random.GetCursor(), 3);
}

TEST_F(BattleFormulaTest, BuffsOfTheTargetChangeTheDamage) {
  // One stack takes twice the 40 from the defence, so the floor of 1 applies: 500 * 500 / 501 is
  // about 499, and 5 times that is 2495.
  context.buffs.AddBuff(target.Key(), 2, 0, 9, 0);
  // The defence falls to 1; the damage is doubled by one buff and halved by the same.
  EXPECT_EQ(BattleFormula::Damage(caster, target, effect, 0, 0, isMiss), 2495);
}

TEST_F(BattleFormulaTest, OnlyTheTurnBasedBattleWorksOutAMiss) {
  context.buffs.AddBuff(target.Key(), 1, 0, 1, 0);
  EXPECT_EQ(BattleFormula::Damage(caster, target, effect, 0, 0, isMiss), 0);
  EXPECT_TRUE(isMiss);
  // The overload that takes a skill ignores fleeRate and leaves isMiss as the call before set it.
  // Only the buff's reduction counts here, halving 2314.8 to 1157.
  EXPECT_EQ(BattleFormula::Damage(caster, target, skill, 0, 0, isMiss), 1157);
  EXPECT_TRUE(isMiss);
}

TEST_F(BattleFormulaTest, CriticalHitsDrawOnceAndNeverWeaken) {
  EXPECT_EQ(BattleFormula::GetCriticalRate(caster, target, effect), 1);
  caster.status_all->criRate = 1;
  EXPECT_EQ(BattleFormula::GetCriticalRate(caster, target, effect), 1.2f);
  // A reduction of 3 outweighs the bonus of 0.2, so the multiplier stops at 1.01 instead of
  // dropping below 1.
  target.status_all->criDamageRateReduce = 3;
  EXPECT_EQ(BattleFormula::GetCriticalRate(caster, target, effect), 1.01f);
  EXPECT_EQ(context.random.GetCursor(), 3);
}

TEST_F(BattleFormulaTest, HealingIsNegativeAndNeverNothing) {
  EXPECT_EQ(BattleFormula::Heal(caster, target, -1, 0, 0), -200);
  // By the scale of the line above this would be -0.2, but a heal restores at least 1 point, even
  // when the factor has the wrong sign.
  EXPECT_EQ(BattleFormula::Heal(caster, target, -0.001, 0, 0), -1);
  EXPECT_EQ(BattleFormula::Heal(caster, target, 1, 0, 0), -1);
  context.buffs.AddBuff(target.Key(), 1, 0, 1, 0);
  EXPECT_EQ(BattleFormula::Heal(caster, target, -1, 0, 0), -100);
  EXPECT_EQ(context.random.GetCursor(), 0);
}

TEST_F(BattleFormulaTest, ShieldsPileUpAsStacks) {
  skill.id = 7;
  // The stack count holds the shield's points, so a second shield of 204 makes 408.
  for (int wanted : {204, 408}) {
    BattleFormula::AddShield(caster, target, 1, 0, skill);
    EXPECT_EQ(context.buffs.GetBuffCount(target.Key(), 89904), wanted);
  }
}

TEST_F(BattleFormulaTest, FactorsComeFromTheConfiguration) {
  ConfigDoubleData::GetInstance().SetDataInfo(R"([
    {"key": "btf_damageFactor", "content": -3}, {"key": "btf_healFactor", "content": 7},
    {"key": "teamTraining_abilityFactor_hp", "content": 2.5}])");
  // A negative factor is not accepted and the default of 5 stays.
  EXPECT_EQ(BattleFormula::damageP(), 5);
  EXPECT_EQ(BattleFormula::healFactor(), 7);
  // With no entry in the table the default applies, which is 0.02 as a float widened to double.
  EXPECT_EQ(BattleFormula::skillLevelFactor(), 0.019999999552965164);
  // 3 * 2.5 is 7.5 and the fraction is cut off; ToInt would have given 8.
  EXPECT_EQ(BattleFormula::CalculateTeamTrainingAbilitValue(3, "hp"), 7);
  EXPECT_EQ(BattleFormula::CalculateTeamTrainingAbilitValue(3, "atk"), 0);
}
}  // namespace
