// The skills and buffs that the battle in turns knows by their id. Tables and battle scripts rely
// on these numbers.
#pragma once

namespace FixedSkill {
constexpr int kNone = -1;
// A guild skill: from now on the slowest acts first, or the fastest again.
constexpr int kReverseOrder = 64020;
constexpr int kIgnoresElements = 64021;
// What a script answers for a unit that does nothing, or that gives a hint instead of acting.
constexpr int kDoNothing = 69997;
constexpr int kHint = 69998;
// Offered to every unit after its own skills.
constexpr int kExtraAction = 69999;
}  // namespace FixedSkill

namespace FixedBuff {
// No ultimate, nor any other skill that costs MP.
constexpr int kSeal = 88000;
// Ends when its holder takes damage.
constexpr int kSleep = 88011;
constexpr int kTaunt = 89901;
constexpr int kDefence = 89902;
// Its stacks are the shield's points.
constexpr int kShield = 89904;

constexpr bool IsConfusion(int id) { return id == 88002 || id == 88014; }
// With the chance `condHP` a deadly hit leaves 1 HP.
constexpr bool IsHPLock(int id) { return id >= 89956 && id <= 89965; }
// Its `hp` is the share that the holder comes back with.
constexpr bool IsRevival(int id) { return id >= 89966 && id <= 89980; }

constexpr int kAlways = 100;
// In how many of a hundred cases the buff takes its holder's action away.
constexpr int BlockChance(int id) {
  switch (id) {
    case 88001:
    case 88004:
    case kSleep:
    case 88019:
    case 88021:
      return kAlways;
    case 88006:
      return 30;
    case 88007:
      return 60;
    case 88020:
      return 10;
    case 88022:
      return 20;
    default:
      return 0;
  }
}
}  // namespace FixedBuff
