// Single rules of the lane battle, and what it makes of data that would break it.
#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

#include "battle/rules/LaneBattle.h"
#include "battle/rules/lane/LaneSort.h"
#include "battle/rules/lane/MasterDataAdapter.h"
#include "engine/Log.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/skills/BuffData.h"

using namespace RBattleSystem;
using namespace RBattleSystem::Data;

namespace {
using Type = BattleActionType;

// Starts each test with one fighter against one foe of equal stats. A test changes the scenario or
// single table rows first and then constructs its battle, as the constructor already reads both.
class LaneRulesTest : public testing::Test {
 protected:
  void SetUp() override {
    // Loaded anew for each test, because tests overwrite rows and TearDown resets the singletons.
    LoadBattleTables("tests/battle/rules/data/tables");
    // No skills are named, so both use those of their cards.
    fighter = {.card = 1, .hp = 9000, .atk = 40, .def = 40, .mag = 10, .mdef = 30, .agi = 100};
    foe = {.card = 11, .hp = 9000, .atk = 40, .def = 40, .mag = 10, .mdef = 30, .agi = 100};
    scenario.timeLimit = 3000;
    scenario.units = {fighter};
    scenario.enemyGroups = {{foe}};
  }
  void TearDown() override {
    // A test's sink may refer to its local variables, which are gone by now; later tests must not
    // log into it.
    SetLogSink({});
    ResetSingletons();
  }

  // The log must have an entry, and the battle has to outlive the reference.
  static const BattleLogEntry& Last(const LaneBattle& battle) {
    return *battle.system.GetBattleLog().back();
  }
  // Counts by the acting unit. Allies are numbered first: with one fighter the foe is 1, with two
  // it is 2.
  static int Count(const LaneBattle& battle, Type type, int actor) {
    const BattleLogList& log = battle.system.GetBattleLog();
    return static_cast<int>(std::count_if(log.begin(), log.end(), [&](const auto* entry) {
      return entry->actType == type && entry->actorIdx == actor;
    }));
  }

  LaneUnit fighter, foe;
  LaneScenario scenario;
};

// ---- Orders

TEST(LaneSortTest, TakesTheAgreedSteps) {
  // Number and tie breaker; only the number counts.
  using Pairs = std::vector<std::pair<int, char>>;
  auto sort = [](Pairs list) {
    // The comparison says whether `a` belongs behind `b`, so `>` gives a rising order.
    LaneSort(std::span(list), [](const auto& a, const auto& b) { return a.first > b.first; });
    std::string order;
    for (const auto& [number, mark] : list) order += mark;
    return order;
  };
  EXPECT_EQ(sort({{1, 'a'}, {1, 'b'}}), "ab");
  // Swapping the first and the last takes `b` past its equal.
  EXPECT_EQ(sort({{2, 'a'}, {2, 'b'}, {1, 'c'}}), "cba");
  // With four elements the equal ones keep their order, unlike with three: the outcome for equals
  // depends on the length of the list.
  EXPECT_EQ(sort({{2, 'a'}, {2, 'b'}, {1, 'c'}, {1, 'd'}}), "cdab");

  // Swaps only rearrange 0 to count - 1, and the fixed factor gives the same mixture in each run.
  // Without equal numbers there is just one right result.
  for (int count : {17, 40, 1000}) {
    std::vector<int> numbers(count);
    std::iota(numbers.begin(), numbers.end(), 0);
    std::vector<int> mixed = numbers;
    for (int i = 0; i < count; ++i) std::swap(mixed[i], mixed[i * 7919 % count]);
    LaneSort(std::span(mixed), [](int a, int b) { return a > b; });
    EXPECT_EQ(mixed, numbers);
  }
}

TEST(ActionQueueTest, KeepsTheOrderWithinATick) {
  struct {
    int time;
    Type type;
  } added[] = {{5, Type::EndWaiting},    {5, Type::BuffTick}, {4, Type::AOEEnd},
               {5, Type::UltimateSkill}, {5, Type::BuffEnd},  {5, Type::StartMoving},
               {5, Type::UltimateSkill}, {5, Type::BuffEnd},  {6, Type::BuffEnd},
               {5, Type::AOETick}};
  // Sized once and never grown, since the queue is given pointers into it.
  std::vector<BattleLogEntry> entries(std::size(added));
  ActionQueue queue;
  for (size_t i = 0; i < entries.size(); ++i) {
    entries[i].uniqueActionID = static_cast<uint32_t>(i);
    entries[i].time = added[i].time;
    entries[i].actType = added[i].type;
    queue.Add(&entries[i]);
  }
  BattleLogEntry push;
  push.uniqueActionID = 99;
  push.time = 5;
  push.actType = Type::StartKnockback;
  // Goes right behind entry 0, and so ahead of entry 5, which was added long before it.
  queue.AddAfter(&entries[0], &push);
  EXPECT_TRUE(queue.Has(0, Type::BuffTick));
  queue.RemoveIf([](const BattleLogEntry& entry) { return entry.actType == Type::BuffTick; });
  EXPECT_FALSE(queue.Has(0, Type::BuffTick));

  // Time comes first: 2 is at 4 and 8 at 6. Within tick 5 the ends of buffs lead, the latest added
  // first (7, 4), then ultimate skills in the order added (3, 6), then the others as added (0, 5,
  // 9), with 99 behind 0.
  for (uint32_t wanted : {2, 7, 4, 3, 6, 0, 99, 5, 9, 8}) {
    ASSERT_FALSE(queue.IsEmpty());
    EXPECT_EQ(queue.First()->uniqueActionID, wanted);
    queue.Remove(queue.First());
  }
  EXPECT_TRUE(queue.IsEmpty());
}

TEST(BattleUnitTest, PlaysItsSequences) {
  BattleUnit unit;
  unit.skills.resize(3);
  unit.startSkillSequence = {2, 1};
  unit.loopSkillSequence = {0, 2};
  // The start sequence 2, 1 is played once, then the loop 0, 2 repeats.
  for (int wanted : {2, 1, 0, 2, 0, 2}) {
    // `false` only looks and `true` moves on, so both calls of a round give the same index.
    EXPECT_EQ(unit.GetNextSkillIndex(false), wanted);
    EXPECT_EQ(unit.GetNextSkillIndex(true), wanted);
  }
  BattleUnit lacking;
  EXPECT_EQ(lacking.GetNextSkillIndex(true), -1);
  EXPECT_EQ(lacking.GetSkill(0), nullptr);
}

TEST(BattleUnitTest, TheShieldGoesFirst) {
  // Each row holds the damage, then what is left of the shield and of the health. Of 150 damage
  // the shield takes 100 and the health 50, leaving 450; 9000 stops at 0 instead of going below.
  for (auto [damage, shield, hp] : {std::array{150, 0, 450}, {50, 50, 500}, {9000, 0, 0}}) {
    BattleUnit unit;
    unit.SetShield(100);
    unit.SetHP(500);
    unit.TakeDamage(damage);
    EXPECT_EQ(unit.Shield(), shield);
    EXPECT_EQ(unit.HP(), hp);
  }
}

// ---- The end

TEST_F(LaneRulesTest, TheTimeRunsOut) {
  scenario.timeLimit = 100;
  // When the time is up, win type 0 is a loss and 5 a win. With 9000 health each, nobody falls
  // within 100.
  for (int winType : {0, 5}) {
    scenario.winType = winType;
    LaneBattle battle(scenario);
    battle.Run();
    EXPECT_EQ(Last(battle).time, 100);
    EXPECT_EQ(Last(battle).isAllyWin, winType == 5);
    EXPECT_EQ(battle.system.GetBattleResult()->timeMS, 100);
  }
}

TEST_F(LaneRulesTest, ANegativeLimitIsNone) {
  scenario.timeLimit = -1;
  LaneBattle battle(scenario);
  battle.Run();
  EXPECT_GT(Last(battle).time, 100);
  EXPECT_TRUE(Last(battle).isAllyWin);
}

TEST_F(LaneRulesTest, WithoutEnemiesThereIsNoBattle) {
  scenario.enemyGroups = {};
  LaneBattle battle(scenario);
  battle.Run();
  EXPECT_FALSE(battle.system.IsGeneratingBattleLog());
  // Neither won nor lost: whoever asks for the result has to expect null.
  EXPECT_EQ(battle.system.GetBattleResult(), nullptr);
}

// ---- Data that would break it

TEST_F(LaneRulesTest, StepsWithoutTimeStillTakeSome) {
  // A step that took no time would let its unit act at the same tick forever. The win below shows
  // that the clock went on.
  scenario.settings.MoveTime = -1;
  scenario.settings.KnockbackSpeed = 0;
  scenario.settings.WaitingTimeAfterAttacking = -1;
  scenario.settings.HeroineCheckFollowAllyCooldown = 0;
  // She is there so that the cooldown of 0 comes into use.
  scenario.heroine = {{.card = 9, .hp = 1, .agi = 1}};
  LaneBattle battle(scenario);
  battle.Run();
  EXPECT_TRUE(Last(battle).isAllyWin);
  EXPECT_FALSE(battle.system.HasRunAway());
}

TEST_F(LaneRulesTest, SkillsWithoutTimeStillTakeSome) {
  SkillData::GetInstance().SetDataInfo(
      R"([{"id": 101, "skillTime": 0, "cd": 0, "effects": [1011]}])");
  scenario.units[0].skills = scenario.enemyGroups[0][0].skills = {101};
  // Enough health for both to outlast the limit of 60 while being hit at each tick.
  scenario.units[0].hp = scenario.enemyGroups[0][0].hp = 900'000;
  scenario.timeLimit = 60;
  LaneBattle battle(scenario);
  battle.Run();
  EXPECT_FALSE(battle.system.HasRunAway());
  // One attack a tick from the tenth on, when the two meet.
  EXPECT_EQ(Count(battle, Type::StartAttacking, 0), 50);
}

TEST_F(LaneRulesTest, APeriodOfNothingTicksOnce) {
  BuffData::GetInstance().SetDataInfo(
      R"([{"id": 5002, "turn": 100, "interval": 0, "tickEffects": [5902], "maxStack": 1}])");
  SkillEffectData::GetInstance().SetDataInfo(R"([
    {"id": 1011, "target": 1, "num": 1, "buf": [5002]}, {"id": 5902, "powerAD": 0.2}])");
  scenario.units[0].skills = {101};
  scenario.timeLimit = 60;
  LaneBattle battle(scenario);
  battle.Run();
  // The tick is logged for the unit that bears the buff, here the foe. An interval of 0 gives one
  // tick in all, not an endless row of them at the same time.
  EXPECT_EQ(Count(battle, Type::BuffTick, 1), 1);
}

TEST_F(LaneRulesTest, ABattleThatNeverEndsIsLost) {
  std::string errors;
  SetLogSink([&](LogLevel level, std::string_view text) {
    if (level == LogLevel::Error) errors += text;
  });
  // The field acts at each tick and would last far beyond the scenario's limit of 3000.
  SkillEffectData::GetInstance().SetDataInfo(
      R"([{"id": 1011, "target": 1, "fieldDuration": 2000000000, "fieldInterval": 1}])");
  LaneBattle battle(scenario);
  battle.Run();
  EXPECT_TRUE(battle.system.HasRunAway());
  EXPECT_FALSE(battle.system.IsGeneratingBattleLog());
  // Giving up still closes the log with a result, a lost one, so that whoever waits for the end
  // gets it.
  EXPECT_EQ(Last(battle).actType, Type::BattleResult);
  EXPECT_FALSE(Last(battle).isAllyWin);
  EXPECT_NE(errors.find("never ends"), std::string::npos) << errors;
}

TEST_F(LaneRulesTest, HealingBeyondAllNumbersOnlyFillsUp) {
  // A negative power heals. This one is far outside the range of an int, and converting such a
  // double unchecked is undefined in C++.
  SkillEffectData::GetInstance().SetDataInfo(
      R"([{"id": 1011, "target": 0, "num": 1, "powerAP": -1e300}])");
  scenario.units[0].skills = {101};
  scenario.timeLimit = 60;
  LaneBattle battle(scenario);
  battle.Run();
  // Without a healing in the log, the check of the health would prove nothing.
  EXPECT_GE(Count(battle, Type::Healing, 0), 1);
  EXPECT_LE(battle.system.GetCurrentBattleState().GetUnit(0)->HP(), 9000);
}

TEST_F(LaneRulesTest, WhatNobodyKnowsDoesNothing) {
  SkillData::GetInstance().SetDataInfo(R"([{"id": 101, "effects": [777]}])");
  SkillEffectData::GetInstance().SetDataInfo(R"([
    {"id": 888, "target": 1, "position": 0, "powerAD": 1},
    {"id": 889, "target": 1, "num": 1, "buf": [4444]}])");
  scenario.units[0].skills = {101, 888, 889, 555};
  scenario.units.push_back({.card = 11, .hp = 1, .agi = 100, .skills = {}});
  scenario.heroine = {{.card = 9, .hp = 1, .agi = 1, .mp = 1000}};
  scenario.heroineSkill = -1;
  scenario.timeLimit = 900;
  LaneBattle battle(scenario);
  // An empty list in the scenario would mean the card's skills, so they are taken from the built
  // unit, before Start hands the data to the system.
  battle.data->units[1]->data->SkillList.clear();
  battle.Start();
  EXPECT_FALSE(battle.system.AddUltimateSkill(10000, 0));
  battle.Run();
  // Two allies make the foe unit 2. Its full health shows that none of the fighter's skills did
  // harm.
  EXPECT_EQ(battle.system.GetCurrentBattleState().GetUnit(2)->HP(), 9000);
}

TEST_F(LaneRulesTest, AUnitCanBeDescribedByItsOwnFields) {
  LaneBattle battle(scenario);
  auto dummy = std::make_shared<BattleUnit>();
  dummy->hp = dummy->maxHP = 3000;
  dummy->def = dummy->mdef = 40;
  dummy->moveSpeed = 20;
  battle.data->enemyGroups = {{dummy}};
  battle.Run();
  EXPECT_TRUE(Last(battle).isAllyWin);
  // The dummy was beaten and still has all its health: the battle plays on a copy, not on the
  // units in its data.
  EXPECT_EQ(dummy->HP(), 3000);
}

TEST_F(LaneRulesTest, CommandsForNobodyAreRefused) {
  LaneBattle battle(scenario);
  battle.Start();
  // The units are 0 and 1 and there is no heroine, so 2 is the first index beyond them.
  for (int actor : {-1, 2, 9999, 10000, 19999}) {
    EXPECT_FALSE(battle.system.AddUltimateSkill(actor, 1)) << actor;
    // These two give no answer; that they did nothing shows in the battle ending as usual.
    battle.system.ModifyUnitMP(actor, 10);
    battle.system.AddAction(0, actor, 1, Type::UltimateSkill);
  }
  // Not Run, which would start the battle anew and drop whatever the calls above had done.
  battle.system.SetSimulateTillTime(-1);
  battle.system.Advance();
  EXPECT_TRUE(Last(battle).isAllyWin);
}

TEST_F(LaneRulesTest, AFullGaugeFiresAtOnceWhereThePlayerWantsIt) {
  scenario.units[0].mp = 900;
  LaneBattle battle(scenario);
  // The choice is made before Run and outlasts the initialization there. As the scenario is not
  // automatic, the ultimate skill has to come from it.
  battle.system.SwitchAutoImmediatelyUltimateSkill(0);
  battle.Run();
  EXPECT_GE(Count(battle, Type::UltimateSkill, 0), 1);
  EXPECT_TRUE(battle.system.GetAutoImmediatelyUltimateSkill(0));
  // Answers the new state, here switched off again.
  EXPECT_FALSE(battle.system.SwitchAutoImmediatelyUltimateSkill(0));
}

TEST_F(LaneRulesTest, EveryStepSaysWhereItLeads) {
  LaneBattle battle(scenario);
  // Merged walks would lead further than a single step of 100.
  battle.Run(LaneBattle::kAllSteps);
  ASSERT_GT(Count(battle, Type::StartMoving, 0), 3);
  for (const BattleLogEntry* entry : battle.system.GetBattleLog()) {
    if (entry->actType != Type::StartMoving) continue;
    EXPECT_EQ(entry->movingGoalPos, entry->actorPos + entry->forward * 100);
  }
}

TEST_F(LaneRulesTest, AnUltimateSkillOnArrivalLosesNobodysSteps) {
  scenario.isAuto = true;
  scenario.units = {
      {.card = 5, .hp = 9000, .atk = 9000, .mag = 9000, .agi = 60, .mp = 1000, .skills = {101}}};
  scenario.enemyGroups = {{{.card = 11, .hp = 1, .agi = 20}}};
  LaneBattle stepped(scenario);
  stepped.Run();
  const BattleLogList& log = stepped.system.GetBattleLog();
  // The ultimate skill stands right before the result, so it ended the battle. Otherwise the
  // comparison below would not reach the case it is for.
  ASSERT_EQ(log[log.size() - 2]->actType, Type::UltimateSkill);
  // A callback is told of every step, so none is skipped.
  LaneBattle told(scenario);
  told.system.AddOnAddLogCB([](int) {});
  EXPECT_EQ(LaneBattle(scenario).Compute(), told.Compute());
}

TEST_F(LaneRulesTest, ASpecialMoveWithoutAListOfEffectsIsOneFromTheFirstBattleOn) {
  SkillData::GetInstance().SetDataInfo(R"([{"id": 5011, "skillTime": 30}])");
  scenario.units[0].skills = {5011};
  LaneBattle first(scenario);
  std::string log = first.Compute();
  // An ordinary skill makes the fighter walk first; no steps at all show that the move was
  // recognized in the very first battle.
  EXPECT_EQ(Count(first, Type::StartMoving, 0), 0);
  // The tables stay loaded in between, so anything the first battle changed in them would show up
  // here.
  EXPECT_EQ(LaneBattle(scenario).Compute(), log);
}

TEST(BattleLogEntryTest, IsWrittenWithWhatTheBuffsGiverHad) {
  BattleLogEntry entry;
  EXPECT_NE(WriteJson(entry).find(R"("casterFinalATK":0)"), std::string::npos);
  CasterValues giver{1, 2, 3, 4, 5, 6};
  entry.SetBuffTickData(7, &giver);
  CasterValues read;
  // The entry carries the giver's values under the same names as CasterValues, so it can be read
  // back as one. Six different numbers would show two that were swapped.
  ASSERT_TRUE(ReadJson(WriteJson(entry), read));
  EXPECT_EQ(WriteJson(read), WriteJson(giver));
}

TEST_F(LaneRulesTest, CardsCanResistBuffs) {
  scenario.units = {{.card = 4, .hp = 9000, .atk = 40, .def = 40, .agi = 100, .skills = {402}}};
  scenario.enemyGroups = {{{.card = 12, .hp = 9000, .atk = 1, .def = 40, .agi = 100}}};
  scenario.timeLimit = 200;
  LaneBattle battle(scenario);
  battle.Run();
  // Makes sure that a buff was given at all; otherwise the foe's lack of a BuffEnd would say
  // nothing.
  EXPECT_GE(Count(battle, Type::AddBuff, 0), 1);
  EXPECT_EQ(Count(battle, Type::BuffEnd, 1), 0);
}

TEST_F(LaneRulesTest, ScreensLookUpItsSkills) {
  LaneBattle battle(scenario);
  const BattleUnit* unit = battle.data->units[0].get();
  // Index 1 is the second skill in the list, while -2 is a special index outside it. An index
  // beyond the list gives null.
  EXPECT_EQ(MasterDataAdapter::GetSkillDataWithIdx(unit, 1)->id, 102);
  EXPECT_EQ(MasterDataAdapter::GetSkillDataWithIdx(unit, -2)->id, 901);
  EXPECT_EQ(MasterDataAdapter::GetSkillDataWithIdx(unit, 7), nullptr);
  EXPECT_EQ(MasterDataAdapter::GetUnitID(*unit), "1");
  EXPECT_EQ(MasterDataAdapter::GetUnitElemntIconName(unit), "0");
  EXPECT_EQ(MasterDataAdapter::GetUnitRole(nullptr), -1);
}
}  // namespace
