/*
 * Exercises how buffs are added, stacked, resisted, expired and turned into a unit's stats. Most
 * tests use bare keys without a unit, since the manager files buffs by key; the last one attaches
 * a real unit to the same context and reads its final stats. The buff table is set before each
 * test and reset afterwards, and its rows link buffs into a family through originID.
 */
#include <gtest/gtest.h>

#include <limits>

#include "battle/rules/BattleContext.h"
#include "battle/rules/BattleUnitData.h"
#include "battle/rules/BuffManager.h"
#include "masterdata/skills/AbilityStatus.h"
#include "masterdata/skills/BuffData.h"

namespace {
using StackList = std::vector<std::pair<int, int>>;

constexpr UnitKey kOwner = -5;
constexpr UnitKey kGiver = -6;
constexpr int kNoLimit = std::numeric_limits<int>::max();

class BuffManagerTest : public testing::Test {
 protected:
  void SetUp() override {
    BuffData::GetInstance().SetDataInfo(R"([
      {"id": 10, "maxStack": 2, "atk": -0.9, "cond": 4}, {"id": 11, "maxStack": 4, "originID": 10},
      {"id": 12, "resistBuf": [10]}, {"id": 13, "isStun": true, "cond": 8, "cri": 0.5}])");
  }
  void TearDown() override { ResetSingletons(); }

  // Keeps the manager's order, so the comparisons also check where a buff stands in the list.
  StackList Stacks() const {
    StackList stacks;
    for (const Buff& buff : buffs.GetBuff(kOwner)) stacks.emplace_back(buff.BuffID, buff.Stack);
    return stacks;
  }

  BattleContext context;
  // Refers to the context's own manager, so buffs added here are the ones a unit built on that
  // context sees. The context must be declared first.
  BuffManager& buffs = context.buffs;
};

TEST_F(BuffManagerTest, StacksUpToItsMostAndMovesToTheEnd) {
  // The first flag tells whether the buff was taken, the second whether it replaced one already
  // there. Each of these calls adds one stack; the fourth argument is the number of turns.
  EXPECT_EQ(buffs.AddBuff(kOwner, 10, kGiver, 2, 0), std::pair(true, false));
  buffs.AddBuff(kOwner, 13, kGiver, 1, 0);
  EXPECT_EQ(buffs.AddBuff(kOwner, 10, kGiver, 2, 0), std::pair(true, true));
  buffs.AddBuff(kOwner, 10, kGiver, 2, 0);
  EXPECT_EQ(Stacks(), (StackList{{13, 1}, {10, 2}}));
}

TEST_F(BuffManagerTest, TakesThePlaceOfItsFamilysOrigin) {
  buffs.AddBuff(kOwner, 10, kGiver, 2, 0);
  EXPECT_EQ(buffs.AddBuff(kOwner, 11, kGiver, 4, 0), std::pair(true, true));
  // Buff 11 inherits the single stack of buff 10 and adds its own, which makes 2.
  EXPECT_EQ(Stacks(), (StackList{{11, 2}}));
}

TEST_F(BuffManagerTest, ResistedBuffsChangeNothing) {
  buffs.SetGlobalBuff({12});
  // Resisting 10 also keeps out 11, because 11 names 10 as its origin.
  for (int buffID : {10, 11}) {
    EXPECT_EQ(buffs.AddBuff(kOwner, buffID, kGiver, 1, 0), std::pair(false, false)) << buffID;
  }
  EXPECT_FALSE(buffs.AddBuff(kOwner, 10, kGiver, 1, 0, 5));
  // The global buff is listed for an owner it was never added to, and it cannot be removed from a
  // single owner.
  EXPECT_EQ(Stacks(), (StackList{{12, 1}}));
  EXPECT_FALSE(buffs.RemoveBuff(kOwner, 12));
}

TEST_F(BuffManagerTest, ShieldPointsAddUp) {
  EXPECT_FALSE(buffs.AddBuff(kOwner, 89904, kGiver, kNoLimit, kNoLimit, 0));
  buffs.AddBuff(kOwner, 89904, kGiver, kNoLimit, kNoLimit, 100);
  buffs.AddBuff(kOwner, 89904, kGiver, kNoLimit, kNoLimit, 150);
  EXPECT_EQ(buffs.GetBuffCount(kOwner, 89904), 250);
  // The sum would overflow an int, so it stops at the largest value. Buff 89904 has no row in this
  // table, yet it is kept and its stacks are not capped by one.
  buffs.AddBuff(kOwner, 89904, kGiver, kNoLimit, kNoLimit, kNoLimit);
  EXPECT_EQ(buffs.GetBuffCount(kOwner, 89904), kNoLimit);
}

TEST_F(BuffManagerTest, StacksAreTakenAway) {
  buffs.AddBuff(kOwner, 11, kGiver, 99, 0, 10);
  EXPECT_TRUE(buffs.RemoveBuffStack(kOwner, 11, 1));
  EXPECT_EQ(buffs.GetBuffCount(kOwner, 11), 4);
  // Asking for 5 when 4 are left removes the buff and still succeeds; the next call finds nothing
  // and fails.
  EXPECT_TRUE(buffs.RemoveBuffStack(kOwner, 11, 5));
  EXPECT_FALSE(buffs.RemoveBuffStack(kOwner, 11, 1));
}

TEST_F(BuffManagerTest, TurnsAndTimesRunOut) {
  buffs.AddBuff(kOwner, 10, kGiver, 1, 120);
  // The 3 replaces the remaining turn instead of adding to it: two updates leave 1 turn and the
  // third ends the buff.
  buffs.UpdateTurn(kOwner, 10, 3);
  buffs.UpdateTurn();
  buffs.UpdateTurn(kOwner);
  EXPECT_EQ(buffs.GetBuffCount(kOwner, 10), 1);
  buffs.UpdateTurn();
  EXPECT_EQ(buffs.GetBuffCount(kOwner, 10), 0);

  buffs.AddBuff(kOwner, 10, kGiver, 1, 120);
  buffs.AddBuff(kOwner, 13, kGiver, 1, 121);
  // A buff ends when the time reaches its limit, so 120 is gone and 121 remains.
  buffs.UpdateTime(kOwner, 120);
  EXPECT_EQ(Stacks(), (StackList{{13, 1}}));
}

TEST_F(BuffManagerTest, FieldsReachThoseWhoStandInThem) {
  buffs.AddFieldBuff(kGiver, 7, 10, 500, 100, -1);
  buffs.AddFieldBuff(kGiver, 8, 11, 500, 100, 1);
  // The field with team -1 reaches both teams, the other only team 1. A distance equal to the
  // range still counts: 400 and 600 are inside, 601 is not.
  EXPECT_EQ(buffs.GetBuff(kOwner, 0, 400).size(), 1u);
  EXPECT_EQ(buffs.GetBuff(kOwner, 1, 600).size(), 2u);
  EXPECT_EQ(buffs.GetBuff(kOwner, 1, 601).size(), 0u);
  buffs.RemoveFieldBuff(8u);
  // The arguments here are position, then team, the reverse of GetBuff.
  EXPECT_EQ(buffs.GetFieldBuff(500, 1).size(), 1u);
  buffs.RemoveFieldBuffOfGiver(kGiver);
  EXPECT_FALSE(buffs.HasFieldBuffs());
}

TEST_F(BuffManagerTest, ChangeTheStatsOfTheirHolder) {
  BattleUnitData unit(context);
  unit.atk = 100;
  unit.status_all = std::make_shared<AbilityStatus::ForDouble>();
  buffs.AddBuff(unit.Key(), 13, kGiver, 1, 0);
  EXPECT_EQ(unit.final_cri_rate(), 0.5);
  EXPECT_TRUE(buffs.IsStunned(unit.Key()));
  buffs.AddBuff(unit.Key(), 10, kGiver, 2, 0);
  EXPECT_NEAR(unit.final_atk(), 10, 1e-9);
  // Final stats follow the current base value: 200 * 0.1 is 20 without adding the buff again.
  unit.atk = 200;
  EXPECT_NEAR(unit.final_atk(), 20, 1e-9);
  buffs.AddBuff(unit.Key(), 10, kGiver, 2, 0);
  // Two stacks give 1 - 1.8, a negative factor, so the attack stops at 1.
  EXPECT_EQ(unit.final_atk(), 1);

  // Moving ends buff 10 with its cond of 4; finishing the action ends buff 13 with its cond of 8.
  unit.OnMoved();
  EXPECT_EQ(unit.final_atk(), 200);
  unit.OnActionOver();
  EXPECT_EQ(unit.final_cri_rate(), 0);

  // One that no table knows leaves stats as they are, and makes rates full.
  buffs.AddFieldBuff(kGiver, 1, 99, 0, 10, -1);
  unit.atk = 0;
  EXPECT_EQ(unit.final_atk(), 0);
  EXPECT_EQ(unit.final_cri_rate(), 1);
  // One step outside the field's range of 10 the normal calculation is back, and its floor lifts
  // the attack from 0 to 1.
  unit.pos = 11;
  EXPECT_EQ(unit.final_atk(), 1);
}
}  // namespace
