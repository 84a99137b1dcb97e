// The lane battle: two sides stand on one lane, walk towards each other, attack, cast skills, are
// pushed, buffed and healed. Every future happening waits in a queue; handling one mostly queues
// more, and what was handled stands in the log. The same input, seed and commands give the same log
// on every client.
//
//   BattleSystemVer2 battle(context);
//   context.random.Seed(data->randomSeed);
//   battle.Initialize(data);
//   battle.GenerateBattleLog();
//   for (const BattleLogEntry* entry : battle.GetBattleLog()) ...
#pragma once

#include <algorithm>
#include <limits>
#include <optional>
#include <unordered_map>

#include "battle/rules/lane/ActionQueue.h"
#include "battle/rules/lane/BattleMemory.h"
#include "battle/rules/lane/IBattleSystem.h"
#include "battle/rules/lane/Lane.h"
#include "battle/rules/lane/LaneLog.h"
#include "engine/loop/Routine.h"
#include "engine/values/Signal.h"
#include "masterdata/skills/SkillData.h"

namespace RBattleSystem {

class BattleSystemVer2 final : public IBattleSystem {
 public:
  using Type = Data::BattleActionType;
  using Entry = Data::BattleLogEntry;
  using Unit = Data::BattleUnit;
  using Effect = SkillEffectInformation;
  using EffectResult = Data::EffectResult;
  using UnitList = Lane::UnitList;

  explicit BattleSystemVer2(BattleContext& context = BattleContext::Main());
  ~BattleSystemVer2() override;
  BattleSystemVer2(const BattleSystemVer2&) = delete;

  void Initialize(std::shared_ptr<const Data::BattleData> battleData) override;
  void GenerateBattleLog() override;
  // Handles what may be handled now. False when the run is over.
  bool Advance();
  bool IsGeneratingBattleLog() const override { return isGeneratingBattleLog; }
  // The data would have kept the battle from ever ending; it counts as lost.
  bool HasRunAway() const { return hasRunAway_; }

  const Data::BattleState* GetBattleResult() const override { return battleResult.get(); }
  const Data::BattleState& GetCurrentBattleState() const override { return battleStatus; }
  const Data::BattleLogList& GetBattleLog() const override { return battleLog.GetEntries(); }

  bool SetAutoUseUltimateSkill(bool isAuto) override;
  bool SetEnemyAutoUseUltimateSkill(bool isAuto) override;
  bool SwitchAutoUseUltimateSkill();
  void SetSimulateTillTime(int time) override { simulateTillTime = time; }
  void SetSimulateTillUniqueID(int id) override { simulateTillUniqueID = id; }
  void SetSimulateWave(int wave) override { simulateWave = wave; }
  bool IsWaitingSimulate(int wave) const override {
    return simulateTillTime >= 0 &&
           (simulateTillTime <= nextSimulateTillTime || simulateWave < wave);
  }

  bool AddUltimateSkill(int actorIdx, int time) override;
  bool AddUltimateSkill(int actorIdx, int time, bool isAuto);
  bool IsReadyForUltimateSkill(int actorIdx) const override;
  bool GetAutoImmediatelyUltimateSkill(int actorIdx) const;
  bool SwitchAutoImmediatelyUltimateSkill(int actorIdx) override;
  bool SetHeroineSkillIndex(int index) override;
  void ModifyUnitMP(int actorIdx, int value) override;

  void MergeAllMovingLog() override { battleLog.MergeAll(); }
  // Writes the log as JSON, to look into it.
  void LogToFile(const std::string& name) const;

  void ResetOnAddLogCB() override { onAddLogCB.Clear(); }
  int AddOnAddLogCB(std::function<void(int)> callback) override;
  void RemoveOnAddLogCB(int number) override { onAddLogCB.Remove(number); }

  Entry* AddAction(uint32_t sourceActionID, int actorIdx, int time, Type type) override;

 private:
  // ---- The run: waves, the time limit, the end (BattleSystemVer2.cpp)
  static constexpr int kNoTimeLimit = -1;
  void Begin();
  Routine GoOn();
  void BeginWave(int wave);
  std::shared_ptr<Unit> Copy(const Unit& unit, int actorIndex);
  void Enlist(const Unit& unit, int faction);
  void BringEnemyHeroine(int wave);
  void PlaceUnits();
  void SetUnitToInitPos(int place, Unit& unit);
  bool IsTimeUp(int time) const { return timeLimit != kNoTimeLimit && time >= timeLimit; }
  Entry* MakeAction(uint32_t sourceActionID, int actorIdx, int time, Type type);
  void HandleFirst();
  // True when it goes into the log. So it is with all handlers.
  bool HandleBattleAction(Entry& entry);
  // One side has won, the time is up, or the battle would never end.
  bool IsDecided(int time) const { return !lane_.HasBothSides() || IsTimeUp(time) || hasRunAway_; }
  void EndWave(int time);
  // Times that would leave the range stay at its end; nothing comes earlier than now.
  static int Later(int time, int ticks) {
    int64_t sum = int64_t{time} + std::max(0, ticks);
    return static_cast<int>(std::min<int64_t>(sum, std::numeric_limits<int>::max()));
  }

  // ---- Walking, and choosing what to do next (Moving.cpp)
  bool HandleStartMoving(Entry& entry, Unit& actor);
  bool HandleEndMoving(Entry& entry, Unit& actor);
  bool HandleEndWaiting(Entry& entry, Unit& actor);
  // Turns the actor to where it goes, and answers where its next step ends.
  int PlanStep(Unit& actor) const;
  bool HasArrived(const Unit& actor) const;
  void HandleNextAct(Unit& actor, Entry& entry);
  void HandleHeroineNextAct(Unit& heroine, Entry& entry);
  void AddStartAttacking(Unit& actor, const Entry& source);
  bool CheckNextSkillIsSpecialMove(Unit& actor);
  static void FaceEnemies(Unit& heroine, Entry& entry);
  // Lets a heroine wait or walk on, and answers whether she is in her place behind the others.
  bool FollowLastAlly(const Unit& heroine, const Entry& source);
  bool CheckHeroineFollowLastAlly(int faction) const;
  const Unit* GetHeroineFollowLastAlly(int faction) const;
  struct Walker {
    Unit* unit;
    Entry* step;
    // The steps for which it is certain to go straight on without arriving anywhere.
    int freeSteps = 0;
    int from = 0;
  };
  bool MayWalkOn(const Entry& next) const;
  void WalkOn();
  int CountFreeSteps(const Walker& walker, int gap) const;
  // Takes so many steps of all units at once, while nothing but walking happens.
  void TakeFreeSteps(int steps);
  bool TakeStep();

  // ---- Attacks and what they launch (Attacking.cpp)
  bool HandleStartAttacking(Entry& entry, Unit& actor);
  bool HandleSkillEffectLaunch(Entry& entry, Unit& actor);
  bool HandleEndAttacking(Entry& entry, Unit& actor);
  bool HandleUnitTeleport(Entry& entry, Unit& actor);
  bool HandleSkillMove(Entry& entry, Unit& actor);
  bool HandleUnitEndSkillMove(Entry& entry, Unit& actor);
  // Queues what a skill will do. True when it moves the actor, whose attack then ends later.
  bool HandleSkillEffects(Entry& source, const Unit& actor, int skillEnhance,
                          const std::vector<int>& effectIDs);
  bool SkillEffectIsTrigger(const Effect& effect);
  static bool GivesShield(const Effect& effect) {
    return effect.shieldTargetAD > 0 || effect.shieldTargetAP > 0;
  }
  void AddField(const Entry& source, const Unit& actor, const Effect& effect, int skillIndex,
                int skillEnhance, int time);
  std::span<EffectResult> PlanResults(const Effect& effect, const UnitList& targets, int time);
  void Plan(EffectResult::EffectType type, std::span<Unit* const> targets, int time);
  void AddLanding(const Entry& launch, std::span<EffectResult> plans, int time);
  void AddEndAttacking(Unit& actor, const Entry& source, const BattleSkillData& skill);
  void AddEndWaiting(Unit& actor, uint32_t sourceActionID, int time);
  int GetWaitingTimeBySkill(const Unit& actor, int skillIndex) const;
  void BreakOffAttack(Unit& actor, uint32_t sourceActionID, int time);
  void RemoveAllActionFromCurrentAttacking(int actorIdx);

  // ---- Ultimate skills and skill points (Ultimates.cpp)
  bool HandleUltimateSkill(Entry& entry, Unit& actor);
  void HandleAnimatedUltimateSkill(Entry& entry, const BattleSkillData& skill, Unit& caster);
  void HandleImmediateUltimateSkill(Entry& entry, const BattleSkillData& skill, Unit& caster);
  void ApplyAtOnce(const Entry& entry, const Effect& effect, int skillEnhance, Unit& caster);
  const BattleSkillData* GetChosenUltimateSkill(const Unit& actor) const;
  const BattleSkillData* GetHeroineSkill(const Unit& heroine, int index) const;
  // These use the ultimate skill when its owner may and is set to.
  bool CheckAutoUltimateSkill(Unit& actor, int time);
  bool CheckAutoUltimateSkill(int actorIdx, int time);
  bool CheckAutoImmediatelyUltimateSkill(Unit& actor, int time);
  bool AddUnitMP(Unit& unit, int value, int time);
  void AddHeroineMP(int faction, int value, int time);

  // ---- What arrives at the targets (Damage.cpp). A dead target gives no result.
  bool HandleDealAtkDamage(Entry& entry, Unit& actor);
  bool HandleHealing(Entry& entry, Unit& actor);
  bool HandleAddShield(Entry& entry, Unit& actor);
  bool HandleStartKnockback(Entry& entry, Unit& actor);
  bool HandleKnockbacking(Entry& entry, Unit& actor);
  std::optional<EffectResult> HandleDamage(const Effect& effect, int skillEnhance, Unit& attacker,
                                           int targetIndex, int time);
  std::optional<EffectResult> HandleBuffDamage(const Effect& effect, int targetIndex,
                                               const CasterValues& caster);
  std::optional<EffectResult> HandleHealing(double skillRate, int skillEnhance,
                                            const Unit& attacker, int targetIndex);
  std::optional<EffectResult> HandleBuffHealing(double skillRate, int targetIndex,
                                                const CasterValues& caster);
  std::optional<EffectResult> HandleDrawHP(const Effect& effect, int damage, Unit& attacker);
  void TakeDamage(Unit& target, int damage);
  // A negative value heals, as in results.
  void Heal(Unit& target, int value);
  void AddKnockbackByDamage(Entry& damage, int targetIndex);
  void PushOn(Entry& entry, Unit& actor);
  void Keep(const std::optional<EffectResult>& result);
  bool TakeApplied(Entry& entry);

  // ---- Buffs and fields (Buffs.cpp)
  bool HandleAddBuff(Entry& entry, Unit& actor);
  bool HandleBuffTick(Entry& entry, Unit& actor);
  bool HandleBuffEnd(Entry& entry, Unit& actor);
  bool HandleAOEStart(Entry& entry, Unit& actor);
  bool HandleAOETick(Entry& entry, Unit& actor);
  bool HandleAOEEnd(Entry& entry, Unit& actor);
  EffectResult HandleAddBuff(uint32_t sourceActionID, const Unit& caster, Unit& target,
                             const Effect& effect, int time);
  bool AddBuff(const Unit& caster, const Unit& target, int buffID, double bufRate, int time);
  void QueueBuff(uint32_t sourceActionID, const Unit& caster, Unit& target, int buffID, int time);
  template <class Tick>
  void ForEachTick(int duration, int interval, Tick tick);
  bool HandleField(const Entry& entry, const Unit& actor, const Effect& field,
                   const std::vector<int>& effectIDs);
  // A hit or a heal by the source's actor; null for an effect without power.
  Entry* AddHit(const Entry& source, const Effect& effect, std::span<Unit* const> targets);
  // Queues the action once for each target.
  void AddForEach(const Entry& source, const Effect& effect, std::span<Unit* const> targets,
                  Type type);

  // ---- Look-ups
  static constexpr int kHeroine = 10000;
  static bool IsHeroine(const Unit& unit) { return unit.actorIndex >= kHeroine; }
  Unit* GetLivingUnit(int unitIndex) const;
  const Effect* GetSkillEffect(int effectID);
  bool CheckIsMoving(const Unit& unit) const;
  bool CheckIsStun(const Unit& unit) const;
  bool CheckIsCannotAct(const Unit& unit) const;

  BattleContext& context_;
  std::shared_ptr<const Data::BattleData> initBattleData;
  Data::BattleSettings settings;
  Data::BattleState battleStatus;
  std::unique_ptr<Data::BattleState> battleResult;
  Lane lane_{battleStatus, settings};
  ActionQueue battleActions;
  LaneLog battleLog;
  Signal<int> onAddLogCB;
  RoutineHandle run_;

  int nextSimulateTillTime = -1;
  int simulateTillTime = -1;
  int simulateTillUniqueID = -1;
  int simulateWave = -1;
  int timeLimit = 0;
  int winType = 0;
  uint32_t uniqueActionID = 1;
  bool isGeneratingBattleLog = false;
  bool isAutoUseUltimateSkill = false;
  bool isEnemyAutoUseUltimateSkill = false;
  std::unordered_map<int, bool> autoImmediatelyUltimateSkillDic;
  std::unordered_map<int, RecordPtr<Effect>> skillEffectDic;

  // Against data that would keep the battle from ever ending: no battle that is meant to be one
  // comes near these.
  static constexpr int kMostActionsOfATick = 100'000;
  static constexpr int kMostEntries = 1'000'000;
  bool hasRunAway_ = false;
  int tick_ = -1;
  int addedInTick_ = 0;
  int handled_ = 0;

  BattleMemory memory_;
  // Lists that are used again and again instead of being made anew.
  std::vector<EffectResult> results_;
  std::vector<EffectResult> applied_;
  std::vector<int> added_;
  std::vector<int> renewed_;
  std::vector<Walker> walkers_;
  // By how much two of the units can come nearer to each other in one step.
  int closing_ = 1;
};

}  // namespace RBattleSystem
