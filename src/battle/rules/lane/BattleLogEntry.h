// One thing that happens in a lane battle: first it waits in the queue, then it is handled and
// stands in the log, which the battle scene plays.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "battle/rules/BattleFormula.h"
#include "engine/values/Fields.h"

// Lists that lie in the battle's own memory: they are written, never read back.
template <typename T>
struct ValueTraits<std::span<T>> {
  static bool Read(std::span<T>&, JsonCursor&) { return false; }
  static void Write(const std::span<T>& list, std::string& json) {
    json += '[';
    for (const T& item : list) {
      if (&item != list.data()) json += ',';
      ValueTraits<T>::Write(item, json);
    }
    json += ']';
  }
};

namespace RBattleSystem::Data {

// Not squeezed into a byte: the queue reads it right after it was written, which would then wait.
enum class BattleActionType {
  StartMoving = 1,
  EndMoving = 2,
  StartAttacking = 3,
  SkillEffectLaunch = 4,
  EndAttacking = 5,
  EndWaiting = 6,
  UltimateSkill = 7,
  DealAtkDamage = 8,
  Healing = 9,
  AddBuff = 10,
  BuffTick = 11,
  BuffEnd = 12,
  StartKnockback = 13,
  Knockbacking = 14,
  UnitTeleport = 15,
  UnitStartSkillMove = 16,
  UnitSkillMoving = 17,
  UnitEndSkillMove = 18,
  AOEStart = 19,
  AOETick = 20,
  AOEEnd = 21,
  AddShield = 22,
  NextWave = 23,
  TimeUp = 24,
  BattleResult = 25,
};
std::string_view NameOf(BattleActionType type);

// What one action does to one target, first as planned, then as it came out.
struct EffectResult {
  enum class EffectType : uint8_t { Damage = 0, Healing = 1, Buff = 2, Knockback = 3, Shield = 4 };

  EffectType type = EffectType::Damage;
  bool isMiss = false;
  bool isCritical = false;
  // It comes from a buff that hurts or heals.
  bool isFromBuff = false;
  // The caster's.
  int element = 0;
  // Damage dealt, healing as a negative number, or the points of the new shield.
  int value = 0;
  int targetIdx = 0;
  int time = 0;
  // The buffs that were added.
  std::span<int> buffIDs;
  FIELDS(EffectResult, void, type, isMiss, isCritical, element, value, buffIDs, targetIdx, time,
         isFromBuff)
};

struct BattleLogEntry {
  // The `skillIndex` of a unit's ultimate skill.
  static constexpr int kUltimate = -2;

  void SetSkillEffectData(int effectID, int index, int enhance);
  void SetBuffTickData(int buff, const CasterValues* values);
  void SetBuffTickData(const BattleLogEntry& other) { SetBuffTickData(other.buffID, other.giver); }

  // How many entries stood in the log before it.
  int logIndex = 0;
  uint32_t uniqueActionID = 0;
  // The entry that led to this one; 0 for what comes from outside.
  uint32_t sourceActionID = 0;
  // The tick at which it happens.
  int time = 0;
  BattleActionType actType{};
  // The actor stays idle after it.
  bool isIdle = false;
  // An ultimate skill that fired by itself.
  bool isAutoUlt = false;
  // The player won the wave.
  bool isAllyWin = false;
  bool isLogged = false;
  int actorIdx = 0;
  int actorPos = 0;
  int actorHP = 0;
  int forward = 0;
  // Where a move leads, and when it is there.
  int movingGoalPos = 0;
  int movingReachTime = 0;
  // How much of a push is left, and which way it goes.
  int knockbackValue = 0;
  int knockbackDir = 0;
  int skillIndex = 0;
  // Who caused it, where the actor is the target.
  int casterIdx = 0;
  int skillEffectID = 0;
  int skillEnhance = 0;
  // Whom a jump or a skill's move leads to.
  int defaultTargetIndex = 0;
  // Where an effect lands or a field lies.
  int skillEffectPos = 0;
  int skillEffectForward = 0;
  // The buff that hurts, heals or ends; -1 for what skills do.
  int buffID = -1;
  // What the buff's giver had when it was laid.
  const CasterValues* giver = nullptr;
  std::span<EffectResult> effectResults;
  // For the queue's own use and for the log's: the entry behind this one in the same tick, and the
  // same actor's entry before this one.
  BattleLogEntry* next = nullptr;
  BattleLogEntry* previous = nullptr;

 private:
  // The giver's values are written with the entry, and never read back.
  template <double CasterValues::*kValue>
  double Frozen() const {
    return giver ? giver->*kValue : 0;
  }
  void Keep(double) {}
  FIELDS(BattleLogEntry, void, logIndex, uniqueActionID, sourceActionID, time, actType, actorIdx,
         actorPos, actorHP, forward, effectResults, movingGoalPos, movingReachTime, knockbackValue,
         knockbackDir, skillIndex, casterIdx, skillEffectID, skillEnhance, defaultTargetIndex,
         skillEffectPos, skillEffectForward, buffID,
         (casterFinalATK, Frozen<&CasterValues::casterFinalATK>, Keep),
         (casterFinalMAG, Frozen<&CasterValues::casterFinalMAG>, Keep),
         (casterDamageBoostElement, Frozen<&CasterValues::casterDamageBoostElement>, Keep),
         (casterFinalDamageReduceRateReduce,
          Frozen<&CasterValues::casterFinalDamageReduceRateReduce>, Keep),
         (casterFinalHitRate, Frozen<&CasterValues::casterFinalHitRate>, Keep),
         (casterFinalSkillPower, Frozen<&CasterValues::casterFinalSkillPower>, Keep), isIdle,
         isAutoUlt, isAllyWin)
};

// In the order in which the entries were handled. They belong to the simulation.
using BattleLogList = std::vector<BattleLogEntry*>;

}  // namespace RBattleSystem::Data
