// The rules of the battle in turns: the order of a turn, what a skill does, and how a battle ends.
#include "battle/classic/PreparedBattle.h"
#include "battle/rules/GuildSkillManager.h"
#include "model/account/UserInfo.h"

namespace {
using enum BATTLE_RESULT;
using TurnLoop = TurnTest;
using TurnSkills = TurnTest;
using TurnBuffRules = TurnTest;
using TurnEnd = TurnTest;

// Skills of the test tables. Allies have kHit and enemies kIdle unless a test gives others.
// kCostly takes 30 MP and kUltimate 100; using either gives back 10.
constexpr int kHit = 1, kIdle = 2, kUltimate = 3, kCostly = 4, kCombo = 5;
// Buffs of the test tables. kPoison takes HP before a turn starts, kRiposte answers one hit and is
// gone, kLock stops one deadly hit at 1 HP, and kRevival brings its bearer back once.
constexpr int kPoison = 1, kRiposte = 3, kLock = 89956, kRevival = 89966;

// ---- A turn

TEST_F(TurnLoop, WritesItsEventsInTheFormThatStoredBattlesHave) {
  // Compares the raw log, since that is what stored battles contain. The poison ticks before the
  // turn is announced, and a miss is written with a damage of 0.
  PreparedBattle battle({.allies = {{.name = "A", .skills = {8}}},
                         .enemies = {{.name = "X", .skills = {kHit}, .buffs = {kPoison}}}});
  EXPECT_EQ(battle.log, "t12c1#Xb1d-50;t0p1;t100c1#As8;t107c1#Xd0;t100c1#Xs1;t102c1#Ad100;");
  // One for the miss; one each for the hit and for whether it is critical.
  EXPECT_EQ(battle.draws, 3);
  EXPECT_EQ(battle.Unit("X").mp, 7 + 10);
}

TEST_F(TurnLoop, GoesByPriorityThenAgilityAndKeepsEqualsInOrderAlsoWhenReversed) {
  // The idlers do no harm, so everyone lives through all three turns and only the order changes.
  const auto idler = [](std::string name, int agi, int skill = kIdle) {
    return PreparedUnit{.name = name, .agi = agi, .skills = {skill}};
  };
  // Two allies are asked in each turn, so the third and the fifth order are A's in turns 2 and 3.
  // The sixth is missing, and B falls back on his normal attack, which is idling.
  PreparedBattle battle({.allies = {idler("A", 5), idler("B", 5)},
                         .enemies = {idler("X", 9), idler("Y", 7, 10), idler("Z", 1)},
                         .maxTurn = 3,
                         .orders = {{}, {}, {.guildSkill = 64020}, {}, {.guildSkill = 64020}}});
  // Y has less agility than X but goes first through the priority of skill 10, and keeps that
  // place when the rest is reversed. A and B are equal and stay in the order given.
  const std::string fastestFirst = "skill Y s10, skill X s2, skill A s2, skill B s2, skill Z s2";
  const std::string reversal = "reverse, passive c9 s64020, skill GM_C00000000 s64020, ";
  EXPECT_EQ(battle.Turn(1), fastestFirst);
  EXPECT_EQ(battle.Turn(2),
            reversal + "skill Y s10, skill Z s2, skill A s2, skill B s2, skill X s2");
  // The reversal outlasts its turn: the second one turns the order back to the fastest first.
  EXPECT_EQ(battle.Turn(3), reversal + fastestFirst);
}

TEST_F(TurnLoop, MemoriesAndTheLastPassiveFireByTheirCooldown) {
  // Of the passives only the last, 11, ever fires, while both memories do. Skill 11 is ready again
  // in turn 3; 12 is not.
  PreparedBattle battle(
      {.allies = {{.name = "A", .skills = {kIdle}, .passives = {12, 11}, .memories = {11, 12}}},
       .enemies = {{"X"}},
       .maxTurn = 3});
  EXPECT_EQ(battle.Turn(1),
            "memory A s11, skill A s11, memory A s12, skill A s12, passive A s11, skill A s11, "
            "skill A s2, skill X s2");
  EXPECT_EQ(battle.Turn(2), "skill A s2, skill X s2");
  EXPECT_EQ(battle.Turn(3),
            "memory A s11, skill A s11, passive A s11, skill A s11, skill A s2, skill X s2");
  // Three turns with 10 MP for each own skill make 30. The memories and passives in between add
  // nothing.
  EXPECT_EQ(battle.Unit("A").mp, 30) << "passive skills give no MP";
}

TEST_F(TurnLoop, WhoFallsToHerOwnMemoryDoesNothingMore) {
  // The memory takes 100 from A, who has 50. Neither her second memory nor her command follows,
  // but the turn goes on with B.
  PreparedBattle battle({.allies = {{.name = "A", .hp = 50, .maxHp = 99, .memories = {19, 12}},
                                    {.name = "B", .skills = {kIdle}}},
                         .enemies = {{"X"}}});
  EXPECT_EQ(battle.Turn(1),
            "memory A s19, skill A s19, damage A d100, kill A, skill B s2, skill X s2");
}

TEST_F(TurnLoop, ACommandCostsOnceAndFallsBackWhenItCannotBeUsed) {
  // The MP show what was paid. From 30, kCostly takes 30 and gives 10, which leaves 10. With 29 it
  // is out of reach, and the normal attack brings 39. A sealed ultimate costs nothing, and the 10
  // for the attack are lost at the full 100.
  const struct {
    const char* what;
    PreparedUnit ally;
    Order order;
    std::string events;
    int mp;
  } cases[] = {
      {"paid", {.mp = 30}, {kCostly, "X"}, "skill A s4, damage X d100", 10},
      {"short", {.mp = 29}, {kCostly, "X"}, "skill A s1, damage X d100", 39},
      {"a heal's target is dropped", {}, {14, "A"}, "skill A s1, damage X d100", 10},
      {"ready", {.mp = 100, .ultimate = 3}, {kUltimate}, "skill A s3, damage X d100", 10},
      {"sealed",
       {.mp = 100, .ultimate = 3, .buffs = {88000}},
       {kUltimate},
       "skill A s1, damage X d100",
       100},
      {"sealed anew, by a buff without stacks",
       {.mp = 100, .ultimate = 3, .buffs = {88000, 88000}},
       {kUltimate},
       "skill A s1, damage X d100",
       100},
  };
  // Copies each case, because the cases are constant and the name is still to be filled in.
  for (auto [what, ally, order, events, mp] : cases) {
    ally.name = "A";
    PreparedBattle battle({.allies = {ally}, .enemies = {{"X"}}, .orders = {order}});
    EXPECT_EQ(battle.Turn(1), events + ", skill X s2") << what;
    EXPECT_EQ(battle.Unit("A").mp, mp) << what;
  }
}

TEST_F(TurnLoop, BackReturnsToTheMemberBeforeOrAsksTheSameOneAgain) {
  constexpr int kBack = Order::kBack;
  // A steps back with nobody before her and is asked again. C steps back to B, who leaves the
  // target panel and is asked once more before C has his second turn. This gives A, A, B, C, B, B,
  // C.
  PreparedBattle battle({.allies = {{"A"}, {"B"}, {"C"}},
                         .enemies = {{"X"}, {"Y"}},
                         .orders = {{kBack},
                                    {kIdle},
                                    {kHit, "X"},
                                    {kBack},
                                    {Order::kBackFromTarget},
                                    {kIdle},
                                    {kHit, "Y"}}});
  EXPECT_EQ(battle.asked, "AABCBBC");
  EXPECT_EQ(battle.Turn(1),
            "skill A s2, skill B s2, skill C s1, damage Y d100, skill X s2, skill Y s2");
  // The target X came from the command that was withdrawn and must not linger.
  EXPECT_EQ(battle.Unit("B").NextTarget, nullptr);
}

TEST_F(TurnLoop, AGuildSkillCostsPointsAndCoolsDown) {
  // The same order in all three turns: the skill is used in the first, still cools down in the
  // second, and is used again in the third.
  const Order volley{.skill = kIdle, .guildSkill = 64001, .guildTarget = "Y"};
  PreparedBattle battle({.allies = {{"A"}},
                         .enemies = {{"X"}, {.name = "Y", .buffs = {kRiposte}}},
                         .maxTurn = 3,
                         .orders = {volley, volley, volley}});
  // The blow of the guild uses up the riposte of Y, but no counter follows it.
  EXPECT_EQ(battle.Turn(1),
            "passive c9 s64001, skill GM_C00000000 s64001, damage Y d100, unbuff Y b3, "
            "skill A s2, skill X s2, skill Y s2");
  EXPECT_EQ(battle.Turn(2), "skill A s2, skill X s2, skill Y s2");
  // One hit each in turns 1 and 3.
  EXPECT_EQ(battle.Count("damage Y"), 2);
  // Two uses at 20 points, and 3 points regained twice.
  EXPECT_EQ(GuildSkillManager::SP, GuildSkillManager::MaxSP - 2 * 20 + 2 * 3);
  EXPECT_EQ(GuildSkillManager::MaxSP, 50 + UserInfo().GetLevel() + 20);
  EXPECT_EQ(GuildSkillManager::GetInstance().GetColdDownTime(64001), 2);
}

// ---- Skills

TEST_F(TurnSkills, DoWhatTheirRecordsSay) {
  // An ally who only idles, to show with whom the turn goes on.
  const PreparedUnit idle{.name = "B", .skills = {kIdle}};
  // Each case gives the start of the first turn. Some numbers matter: C with 100 of 1000 HP is
  // worse off than B with 50 of 100, so shares count and not amounts. The lock lets 59 of 60 HP
  // go, and the next hit kills. The revived X falls to the second further hit, so she came back
  // with more than 100 HP and at most 200.
  const struct {
    const char* what;
    std::vector<PreparedUnit> allies, enemies;
    std::string begins;
  } cases[] = {
      {"a combo counts the further hits, and stops at a death",
       {{.name = "A", .skills = {kCombo}}},
       {{.name = "X", .hp = 300}},
       "skill A s5, damage X d100, damage X d100, damage X d100, kill X"},
      {"heals go to the worst off",
       {{.name = "A", .skills = {6}},
        {.name = "B", .hp = 50, .maxHp = 100},
        {.name = "C", .hp = 100, .maxHp = 1000}},
       {{"X"}},
       "skill A s6, heal C d100, heal B d100, skill B"},
      {"a card resists",
       {{.name = "A", .skills = {7}}},
       {{.name = "X", .card = 2}},
       "skill A s7, skill X"},
      {"a kill lets the reaper go on",
       {{.name = "A", .skills = {9}}},
       {{.name = "X", .hp = 1}, {.name = "Y", .hp = 1}, {"Z"}},
       "skill A s9, damage X d100, kill X, skill A s9, damage Y d100, kill Y, skill A s9, "
       "damage Z d100, skill Z"},
      {"summons fall with their summoner, unseen, and are not hit",
       {{.name = "A", .skills = {15}}},
       {{.name = "X", .hp = 1, .card = 3}, {.name = "Y", .host = 3}, {"Z"}},
       "skill A s15, damage X d100, kill X, damage Z d100, selfBuff A b2, skill Z"},
      {"a taunt takes the hit",
       {{"A"}},
       {{"X"}, {.name = "Y", .buffs = {89901}}, {"Z"}},
       "skill A s1, taunt Y b89901, damage Y d100"},
      {"the confused hit their own, and no taunt calls them back",
       {{.name = "A", .buffs = {88002}}},
       {{.name = "X", .buffs = {89901}}},
       "skill A s1, damage A d100, skill X"},
      {"a counter is not confused",
       {{"A"}},
       {{.name = "X", .buffs = {kRiposte, 88002}}},
       "skill A s1, damage X d100, unbuff X b3, skill X s1, damage A d100, skill X s2"},
      {"a counter ends the attacker's round",
       {{.name = "A", .hp = 1, .skills = {15}}, idle},
       {{.name = "X", .buffs = {kRiposte}}, {"Y"}},
       "skill A s15, damage X d100, unbuff X b3, skill X s1, damage A d100, kill A, skill B"},
      {"the fallen do not counter",
       {{"A"}},
       {{.name = "X", .hp = 1, .buffs = {kRiposte, 89901}}, {"Y"}},
       "skill A s1, taunt X b89901, damage X d100, kill X, skill Y"},
      {"what a buff leaves behind is logged under its own id",
       {{.name = "A", .buffs = {4}}},
       {{"X"}},
       "skill A s1, damage X d100, unbuff A b4, buff A b4, skill A s4, damage X d100, skill X"},
      {"a buff departs by a skill that it names",
       {{.name = "A", .skills = {kCombo}}},
       {{.name = "X", .buffs = {8, 8, 8}}},
       "skill A s5, damage X d100, unbuff X b8, damage X d100, unbuff X b8, damage X d100, skill"},
      {"a lock leaves 1 HP, once",
       {{.name = "A", .skills = {kCombo}}},
       {{.name = "X", .hp = 60, .buffs = {kLock}}},
       "skill A s5, damage X d59, damage X d100, kill X"},
      {"a revived unit is hit on",
       {{.name = "A", .skills = {kCombo}}},
       {{.name = "X", .hp = 1, .maxHp = 400, .buffs = {kRevival}}},
       "skill A s5, damage X d100, revive X, damage X d100, damage X d100, kill X"},
      {"a hit wakes a sleeper",
       {{"A"}},
       {{.name = "X", .buffs = {88011}}},
       "skill A s1, damage X d100, skill X s2"},
      {"but not one that does nothing",
       {{.name = "A", .skills = {16}}},
       {{.name = "X", .buffs = {88011}}},
       "skill A s16, damage X d0, blocked X b88011"},
      {"a cure",
       {{.name = "A", .skills = {20}, .buffs = {kPoison}}},
       {{"X"}},
       "skill A s20, unbuff A b1, skill X"},
  };
  for (const auto& [what, allies, enemies, begins] : cases) {
    PreparedBattle battle({.allies = allies, .enemies = enemies});
    // Only the beginning is compared, so that a case need not spell out the rest of the turn.
    // substr also copes with a turn that is shorter than expected.
    EXPECT_EQ(battle.Turn(1).substr(0, begins.size()), begins) << what;
  }
}

TEST_F(TurnSkills, AMissAfterARevivalRevivesNobodyAgain) {
  // Counts the seeds in which a miss follows the revival. Without it the test could pass though
  // the case never came up.
  int missesAfterRevival = 0;
  for (int seed = 1; seed <= 8; ++seed) {
    PreparedBattle battle({.allies = {{.name = "A", .skills = {21}}},
                           .enemies = {{.name = "X", .hp = 1, .maxHp = 9000, .buffs = {kRevival}}},
                           .seed = seed});
    missesAfterRevival += battle.Turn(1).find("revive X, miss") != std::string::npos;
    // Exactly one also says that the first hit landed with every seed.
    EXPECT_EQ(battle.Count("revive"), 1);
  }
  EXPECT_GT(missesAfterRevival, 0);
}

TEST_F(TurnSkills, ElementsChangeTheDamageUnlessTheSkillIgnoresThem) {
  // Measures the damage by the HP lost. X has so many that no hit is cut short by a death, and she
  // does nothing to regain them.
  const auto damage = [](int skill, int attacker, int target) {
    PreparedBattle battle({.allies = {{.name = "A", .elem = attacker, .skills = {skill}}},
                           .enemies = {{.name = "X", .hp = 90000, .elem = target}}});
    return 90000 - battle.Unit("X").hp;
  };
  const int plain = damage(18, 0, 0);
  // Skill 18 uses a real formula. A result above 100 leaves room for a quarter more or less to
  // show.
  ASSERT_GT(plain, 100);
  // The elements form a ring: 0 beats 1, 1 beats 2 and 2 beats 0. A plain damage of 200 would
  // become 250 against the weaker and 150 against the stronger one; the tolerance of 1 is for
  // rounding.
  for (auto [strong, weak] : {std::pair{0, 1}, {1, 2}, {2, 0}}) {
    EXPECT_NEAR(damage(18, strong, weak), plain * 1.25, 1);
    EXPECT_NEAR(damage(18, weak, strong), plain * 0.75, 1);
  }
  // Element 3 stands outside the ring.
  EXPECT_EQ(damage(18, 2, 3), plain);
  // With 0 against 1 a quarter would be added if the skill minded elements.
  EXPECT_EQ(damage(64021, 0, 1), plain);

  EXPECT_EQ(damage(17, 0, 0), plain) << "a function that fails leaves the damage";
  // Looks for the expected error and takes it, so that TearDown finds none.
  EXPECT_NE(TakeErrors().find("Missing"), std::string::npos);
}

TEST_F(TurnSkills, DrainsCountTheDamageBeforeTheLock) {
  // The hit does 100, but the lock lets X lose only 20 of her 21 HP. A still gains 50, half of the
  // full hit; half of what was lost would be 10.
  PreparedBattle battle({.allies = {{.name = "A", .hp = 10, .maxHp = 100, .skills = {13}}},
                         .enemies = {{.name = "X", .hp = 21, .maxHp = 80, .buffs = {kLock}}}});
  EXPECT_EQ(battle.Unit("A").hp, 10 + 50);
  EXPECT_EQ(battle.Unit("A").mp, 10 + 25);
  EXPECT_EQ(battle.Unit("X").hp, 1);
  EXPECT_EQ(battle.Unit("X").mp, 25 + 10);
}

TEST_F(TurnSkills, AShieldTakesTheDamageFirst) {
  // The battle is already over here. Its field remains, and the unit is then hurt by hand.
  PreparedBattle battle({.allies = {{.name = "A", .skills = {kIdle}}}, .enemies = {{"X"}}});
  TurnUnit& unit = battle.Unit("A");
  battle.field().LayBuff(unit, FixedBuff::kShield, unit, {.stacks = 50});
  // The shield of 50 takes all 30 and keeps 20.
  unit.DoDamage(30);
  EXPECT_EQ(unit.BuffCount(FixedBuff::kShield), 20);
  EXPECT_EQ(unit.hp, 1000);
  // Damage from buffs meets the shield as well: 20 of the 50 are absorbed, and 30 reach the HP.
  unit.DoBuffDamage(50);
  EXPECT_EQ(unit.BuffCount(FixedBuff::kShield), 0);
  EXPECT_EQ(unit.hp, 970);
  // Negative damage heals. However large it is, the HP stop at the maximum.
  unit.DoDamage(-1e30);
  EXPECT_EQ(unit.hp, 1000);
}

TEST_F(TurnSkills, AnswersThatCallForEachOtherEndAfterFifty) {
  // The two global buffs let both sides answer each other with skill 16 without end, so only the
  // limit stops them: fifty answers for each of the two turns, counted over both units.
  PreparedBattle battle({.allies = {{.name = "A", .skills = {kCombo}}},
                         .enemies = {{"X"}},
                         .maxTurn = 2,
                         .globalBuffs = {5, 5}});
  EXPECT_EQ(battle.Count("skill A s16") + battle.Count("skill X s16"), 2 * 50);
  EXPECT_EQ(battle.result, LOSE);
}

// ---- Buffs

TEST_F(TurnBuffRules, PoisonOfThreeTurnsTicksTwiceAndNeverKills) {
  // Only the first turn has an order, which lays the poison. Later A falls back on idling, so that
  // nothing but the poison takes HP.
  PreparedBattle battle({.allies = {{.name = "A", .skills = {kIdle}}},
                         .enemies = {{.name = "X", .hp = 70, .maxHp = 1000}},
                         .maxTurn = 5,
                         .orders = {{7}}});
  // The tick stands at the end of Turn(1), because it comes before the second turn is announced.
  EXPECT_EQ(battle.Turn(1), "skill A s7, buff X b1, skill X s2, loseHP X b1 d-50");
  EXPECT_EQ(battle.Count("loseHP X b1 d-50"), 2);
  // From 70 the first tick leaves 20. The second is logged with its full 50 but stops at 1.
  EXPECT_EQ(battle.Unit("X").hp, 1);
  EXPECT_TRUE(battle.Unit("X").Buffs().empty());
}

TEST_F(TurnBuffRules, TicksRoundToEvenAndARevivalDoesNotTick) {
  // 1250 HP are chosen so that the tick falls on a half: 62.5 becomes 62, where rounding up would
  // give 63.
  PreparedBattle battle({.allies = {{.name = "A", .hp = 1, .maxHp = 1250, .buffs = {kRevival, 6}}},
                         .enemies = {{"X"}}});
  // Turn(0) holds the ticks before the first turn. The revival is laid as well but has no entry.
  EXPECT_EQ(battle.Turn(0), "gainHP A b6 d62, loseMP A b6 d-10");
}

TEST_F(TurnBuffRules, TheGuildsBuffsLastAndWaitingUnitsHaveThemToo) {
  // Skill 7 is given twice and counts twice. The id 404 between them adds nothing and raises no
  // error.
  PreparedBattle battle({.allies = {{.name = "A", .skills = {kIdle}}, {.name = "B", .wave = 1}},
                         .enemies = {{"X"}},
                         .maxTurn = 4,
                         .knightSkills = {7, 404, 7}});
  // The attack of 30 is doubled, and still so after four turns.
  EXPECT_EQ(battle.Unit("A").final_atk(), 60);
  // B belongs to a wave that never comes on, yet has the buffs from the start.
  EXPECT_EQ(battle.Unit("B").BuffCount(7), 2);
  EXPECT_EQ(battle.Unit("X").BuffCount(7), 0);
  EXPECT_EQ(battle.Count("buff"), 0);
}

TEST_F(TurnBuffRules, OnlyBlockersBeforeTheFirstThatHoldsDraw) {
  // X is always held by 88001 without a draw, so every draw that is counted belongs to A.
  const auto draws = [](std::vector<int> buffs) {
    PreparedBattle battle(
        {.allies = {{.name = "A", .buffs = buffs}}, .enemies = {{.name = "X", .buffs = {88001}}}});
    EXPECT_EQ(battle.Count("blocked"), 2);
    return battle.draws;
  };
  // The buffs are tried in the order in which they were laid. 88001 holds without a draw and ends
  // the search before 88006; the other way round 88006 has to draw first.
  EXPECT_EQ(draws({88001, 88006}), 0);
  EXPECT_EQ(draws({88006, 88001}), 1);
}

TEST_F(TurnBuffRules, TheLaneStillLaysBuffsWithoutTurnsLeft) {
  PreparedBattle battle({.allies = {{"A"}}, .enemies = {{"X"}}});
  BuffManager& buffs = BuffManager::GetInstance();
  // Removes what the battle has left, so that the entry looked at below is the one added here.
  buffs.Reset();
  buffs.AddBuff(1, kPoison, 1, 1, 300);
  EXPECT_EQ(buffs.GetBuff(1).at(0).LeftTurn, 0);
}

// ---- The end

TEST_F(TurnEnd, ComesByAWipeTheConditionsOrTheLimit) {
  // The ally does 100 in each turn, so an enemy with 500 HP falls in turn 5. Someone with 0 HP
  // counts as fallen from the start.
  const PreparedUnit ally{"A"}, enemy{.name = "X", .hp = 500}, fallen{.name = "F", .hp = 0};
  // The numbers after the units are the turn limit and the turns to hold out. With a limit of 4
  // the wipe in turn 5 comes too late. In the last case one side waits for wave 2 and the other
  // for wave 1; the empty waves pass with a turn each, and X falls in turn 3.
  const struct {
    const char* what;
    Preparation preparation;
    BATTLE_RESULT result;
    int turns;
  } cases[] = {
      {"a wipe in the last turn", {{ally}, {enemy}, 5}, WIN, 5},
      {"the limit", {{ally}, {enemy}, 4}, LOSE, 4},
      {"no limit", {{ally}, {enemy}, -1}, WIN, 5},
      {"held out up to the limit", {{ally}, {enemy}, 3, 3}, WIN, 3},
      {"a wipe wins also where holding out is asked", {{ally}, {enemy}, 9, 9}, WIN, 5},
      {"holding out for ever", {{ally}, {enemy}, 3, -1}, LOSE, 3},
      {"wiped out", {{{.name = "A", .hp = 200}}, {{.name = "X", .skills = {kHit}}}, 9}, LOSE, 2},
      {"no allies", {{}, {{.name = "X", .skills = {kHit}}}, -1}, LOSE, 1},
      {"no enemies", {{ally}, {fallen}, -1, -1}, WIN, 1},
      {"an empty field",
       {{{.name = "A", .wave = 2}}, {{.name = "X", .hp = 1, .wave = 1}}, -1},
       WIN,
       3},
  };
  for (const auto& [what, preparation, result, turns] : cases) {
    PreparedBattle battle(preparation);
    EXPECT_EQ(battle.result, result) << what;
    EXPECT_EQ(battle.TurnsPlayed(), turns) << what;
  }
}

TEST_F(TurnEnd, NothingIsDrawnOrLoggedAfterTheDecidingBlow) {
  // Skill 15 would go on to give A a buff, and B has yet to act. Neither happens once the last
  // enemy is dead.
  PreparedBattle battle(
      {.allies = {{.name = "A", .skills = {15}}, {"B"}}, .enemies = {{.name = "X", .hp = 1}}});
  EXPECT_EQ(battle.Turn(1), "skill A s15, damage X d100, kill X");
  // One draw for the hit and one for whether it is critical.
  EXPECT_EQ(battle.draws, 2);
}

TEST_F(TurnEnd, ANewWaveBeginsANewTurnPastTheLimit) {
  // The limit is one turn, but each new wave is granted a turn of its own, which makes three.
  PreparedBattle battle(
      {.allies = {{.name = "A", .hp = 1}, {.name = "B", .wave = 1}},
       .enemies = {{.name = "X", .hp = 1},
                   {.name = "Y", .hp = 200, .agi = 99, .skills = {kHit}, .wave = 1}}});
  EXPECT_EQ(battle.Turn(1), "skill A s1, damage X d100, kill X");
  // Y is far quicker and kills A before she can act, which calls in B.
  EXPECT_EQ(battle.Turn(2), "skill Y s1, damage A d100, kill A");
  // B leaves Y with 100 of 200 HP. No wave follows, so now the limit holds and the battle is lost.
  EXPECT_EQ(battle.Turn(3), "skill Y s1, damage B d100, skill B s1, damage Y d100");
  EXPECT_EQ(battle.result, LOSE);
  EXPECT_FALSE(battle.Unit("A").isOnField);
}

TEST_F(TurnEnd, TheLastSubBattleDecides) {
  // Three sub-battles, one after the other. The waves given to X and C delay neither of them: both
  // act in the first turn of their own.
  PreparedBattle battle({.allies = {{.name = "A", .hp = 1, .battle = 0},
                                    {.name = "B", .battle = 1},
                                    {.name = "C", .wave = 4, .battle = 2}},
                         .enemies = {{.name = "X", .skills = {kHit}, .wave = 1, .battle = 0},
                                     {.name = "Y", .battle = 1},
                                     {.name = "Z", .hp = 1, .battle = 2}},
                         .maxTurn = 2});
  // A falls at once, so the first sub-battle takes a single turn and the second has turns 2 and 3.
  EXPECT_EQ(battle.Turn(1), "skill A s1, damage X d100, skill X s1, damage A d100, kill A");
  EXPECT_EQ(battle.Turn(3), "skill B s1, damage Y d100") << "lost after the limit's first action";
  EXPECT_EQ(battle.Turn(4), "skill C s1, damage Z d100, kill Z");
  // The numbering starts again with each sub-battle, while Turn(n) counts on through all of them.
  EXPECT_EQ(battle.Count("turn p1"), 3);
  // Two sub-battles are lost and the last is won, and that one alone makes the result a win.
  EXPECT_EQ(battle.field().GVGResultState, (std::vector{2, 2, 0}));
  EXPECT_EQ(battle.result, WIN);
}
}  // namespace
