#include <gtest/gtest.h>

#include "core/CoreTest.h"
#include "masterdata/AccountPort.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/skills/BattlePort.h"
#include "masterdata/skills/BuffData.h"
#include "masterdata/skills/SkillData.h"
#include "masterdata/skills/SkillEffectData.h"

namespace {

class Skills : public CoreTest {};

TEST_F(Skills, HaveAStandInForMissingOnes) {
  // Nothing has been loaded for either ID, so both calls must return a usable object instead of
  // null. Its id is 0 and not the one asked for. The skill strikes with powerAD, the effect with
  // powerAP.
  auto plain = SkillData::GetInstance().GetDataInfo(5);
  auto magic = SkillEffectData::GetInstance().GetDataInfo(998);
  EXPECT_EQ(plain->powerAD, 1);
  EXPECT_EQ(plain->attackedAnim, "atk1");
  EXPECT_EQ(magic->powerAD, 0);
  EXPECT_EQ(magic->powerAP, 1);
  EXPECT_EQ(magic->attackedAnim, "cast");
  for (const SkillBase* skill :
       {static_cast<const SkillBase*>(plain.get()), static_cast<const SkillBase*>(magic.get())}) {
    EXPECT_EQ(skill->id, 0);
    EXPECT_EQ(skill->target, 1);
    EXPECT_EQ(skill->num, 1);
  }
  EXPECT_EQ(plain->cd, -1);
  EXPECT_EQ(magic->cd, 0);
}

TEST_F(Skills, LaunchTheirOwnEffectWhenTheyNameNone) {
  SkillEffectData::GetInstance().SetDataInfo(R"([{"id": 7, "specialMoveSpeed": 1}])");
  SkillInformation skill;
  skill.id = 7;
  // The order of these three checks matters. The skill names no effect, and only after Effects()
  // has fallen back on the skill's own ID does IsSpecialMoveSkill see the speed in effect row 7.
  EXPECT_FALSE(skill.IsSpecialMoveSkill());
  EXPECT_EQ(skill.Effects(), std::vector<int>{7});
  EXPECT_TRUE(skill.IsSpecialMoveSkill());
}

TEST_F(Skills, CostLessWithLevels) {
  SkillInformation skill;
  skill.mpCost = 10;
  skill.mpCostSaving = 0.25;
  // Level 1 and anything below pay in full, and each further level saves a quarter of 10. Level 2
  // comes to 7.5 and gives 8, level 4 comes to 2.5 and gives 2, so halves go to the even number.
  // Level 9 would fall below zero and is held at 0.
  std::pair<int, int> costs[] = {{-1, 10}, {1, 10}, {2, 8}, {4, 2}, {9, 0}};  // 7.5 and 2.5
  for (auto [level, cost] : costs) EXPECT_EQ(skill.GetMPCost(level), cost) << level;
}

TEST_F(Skills, TellWhyTheyCannotBeEnhanced) {
  RefineData::GetInstance().SetDataInfo(
      R"([{"type": 3, "enhanceValue": 1, "id_require1": 1005, "amount_require1": 2}])");
  SkillInformation skill;
  skill.enhanceMax = 3;
  skill.enhanceMax_awaken = 5;
  // The cases go from the outside in: an enhancement of -1, a skill without a refine type, one
  // already at enhanceMax, one below it for which no row exists, and finally enhancement 1, which
  // matches the row above.
  struct {
    int refineType, enhancement;
    const char* failedReason;
  } cases[] = {
      {0, -1, "2_lobby_enhance_cant_find_refineType"},
      {0, 0, "2_lobby_enhance_no_refineType"},
      {3, 3, "2_lobby_enhance_no_refineType"},
      {3, 2, "2_lobby_enhance_refine_require_empty"},
      {3, 1, ""},
  };
  for (const auto& test : cases) {
    skill.refineType = test.refineType;
    // Filled beforehand so that the successful case shows that GetRefineRequire empties the
    // reason.
    std::string failedReason = "before";
    auto require = skill.GetRefineRequire(test.enhancement, failedReason);
    EXPECT_EQ(failedReason, test.failedReason);
    EXPECT_EQ(require.empty(), !failedReason.empty());
  }
  EXPECT_EQ(skill.GetEnhanceMax(true, false), 5);

  // refineType is still 3 from the last case. The row asks for 2 of item 1005, which the account
  // lacks until the port reports 2; enhancement 2 has no row and fails regardless of the amount.
  EXPECT_FALSE(skill.CanRefine(1));
  AccountPort::Current().amount = [](int) { return 2; };
  EXPECT_TRUE(skill.CanRefine(1));
  EXPECT_FALSE(skill.CanRefine(2));
}

TEST_F(Skills, DescribeThemselvesWithNumbers) {
  SkillData::GetInstance().SetDataInfo(
      R"json([
      {"id": 1, "powerAD": 2, "powerAP": -3, "shieldTargetAD": 1.5, "shieldSelfAP": 1,
       "bonusSkillID": 2, "info": {"en": "<AD> <AP> <HEAL> <SHIELD_AD> <SHIELD_AP> <AD>"}},
      {"id": 2, "powerAD": 9, "bonusSkillID": 3, "info": {"en": "passed by"}},
      {"id": 3, "powerAD": 4, "bonusSkillID": 2, "info": {"en": "bonus <AD>"}}])json");

  BattlePort& battle = BattlePort::Current();
  // Doubles damage only. With an attack of 10 and magic of 1000, <AD> is 10 * 2 * 2 = 40 and <AP>
  // is 1000 * -3 * 2 = -6000, while <HEAL> turns the negative power into 3000 and is not doubled.
  // The shields are 10 * 1.5 and 1000 * 1.
  battle.damageP = [] { return 2.0; };
  battle.damageAD = [](double atk, const SkillBase& skill, int, double) {
    return static_cast<int>(atk * skill.powerAD);
  };
  battle.damageAP = [](double mag, const SkillBase& skill, int, double) {
    return static_cast<int>(mag * skill.powerAP);
  };
  battle.heal = [](double mag, double powerAP, int, double) { return mag * powerAP; };
  battle.shield = [](double attack, double rate, int) { return attack * rate; };

  auto skill = SkillData::GetInstance().GetDataInfo(1);
  EXPECT_EQ(skill->GetInfo(10, 1000, 0, 0, 3), "40 -6000 3000 15 1000 40");
  // Skill 3 leads back to skill 2, and so ends the chain.
  EXPECT_EQ(skill->GetInfo(10, 1000, 0, 0, 4), "bonus 80");
}

TEST_F(Skills, LetPassiveOnesSayWhomTheyHelp) {
  // The flag is a set of bits: 5 is 1 + 4, which stands for self and enemy. -1 has every bit set
  // and still helps nobody, so it must be ruled out before the bits are tested, though it does
  // count as passive.
  struct {
    int passiveFlag;
    bool self, ally, enemy;
  } cases[] = {{0, false, false, false}, {5, true, false, true}, {-1, false, false, false}};
  for (const auto& test : cases) {
    SkillInformation skill;
    skill.passiveFlag = test.passiveFlag;
    EXPECT_EQ(skill.IsPassive(), test.passiveFlag != 0);
    EXPECT_EQ(skill.isPassiveSkillAndBuffToSelf(), test.self);
    EXPECT_EQ(skill.isPassiveSkillAndBuffToAllAlly(), test.ally);
    EXPECT_EQ(skill.isPassiveSkillAndBuffToAllEnemy(), test.enemy);
  }
}

TEST_F(Skills, DrawForBuffsOnlyWhenChanceDecides) {
  int draws = 0;
  BattlePort::Current().randomRange = [&](double, double) {
    ++draws;
    return 0.3;
  };
  // A rate of 0 or less always lands and must not use up a random number. A rate of 1 draws even
  // so. The draw is 0.3, so a rate of exactly 0.3 lands and 0.25 does not.
  struct {
    double rate;
    bool lands;
    int draws;
  } cases[] = {{0, true, 0}, {-1, true, 0}, {1, true, 1}, {0.3, true, 1}, {0.25, false, 1}};
  for (const auto& test : cases) {
    BuffInformation buff;
    buff.rate = test.rate;
    draws = 0;
    EXPECT_EQ(buff.TriggerBuff_random(), test.lands) << test.rate;
    EXPECT_EQ(draws, test.draws) << test.rate;
  }
}

}  // namespace
