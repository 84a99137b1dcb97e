// A lane battle that is computed while it is shown. It is kept a little ahead of the picture, so
// that what the player does takes effect at the tick that the player sees.
#pragma once

#include <cstdint>
#include <functional>

#include "battle/rules/lane/BattleData.h"
#include "battle/rules/lane/BattleLogEntry.h"

namespace RBattleSystem {

class IBattleSystem {
 public:
  virtual ~IBattleSystem() = default;

  // The battle to come, with an empty log and no limits.
  virtual void Initialize(std::shared_ptr<const Data::BattleData> battleData) = 0;
  // Computes up to the limits at once, and the rest frame by frame as they are moved on. Without a
  // limit the whole battle is there when it returns.
  virtual void GenerateBattleLog() = 0;
  virtual bool IsGeneratingBattleLog() const = 0;
  // Null until the battle has ended.
  virtual const Data::BattleState* GetBattleResult() const = 0;
  virtual const Data::BattleState& GetCurrentBattleState() const = 0;
  // Grows at its end while the battle is computed.
  virtual const Data::BattleLogList& GetBattleLog() const = 0;

  virtual bool SetAutoUseUltimateSkill(bool isAuto) = 0;
  virtual bool SetEnemyAutoUseUltimateSkill(bool isAuto) = 0;
  // What happens at this tick or later has to wait; -1 for no limit.
  virtual void SetSimulateTillTime(int time) = 0;
  virtual void SetSimulateTillUniqueID(int id) = 0;
  // Later waves have to wait.
  virtual void SetSimulateWave(int wave) = 0;

  // The player's command. False when the actor cannot use its ultimate skill now.
  virtual bool AddUltimateSkill(int actorIdx, int time) = 0;
  // Whether the actor lacks nothing but nerve for that.
  virtual bool IsReadyForUltimateSkill(int actorIdx) const = 0;
  // Whether the actor is to use its ultimate skill as soon as it can; answers the new setting.
  virtual bool SwitchAutoImmediatelyUltimateSkill(int actorIdx) = 0;
  // False when there is no heroine or she lacks the skill.
  virtual bool SetHeroineSkillIndex(int index) = 0;

  // Makes one walk of the many steps that a unit took.
  virtual void MergeAllMovingLog() = 0;
  virtual void ModifyUnitMP(int actorIdx, int value) = 0;
  virtual bool IsWaitingSimulate(int wave) const = 0;

  // Called with the log's new length after each entry. The number takes the callback off again.
  virtual void ResetOnAddLogCB() = 0;
  virtual int AddOnAddLogCB(std::function<void(int)> callback) = 0;
  virtual void RemoveOnAddLogCB(int number) = 0;

  // Queues an action, such as a recorded command.
  virtual Data::BattleLogEntry* AddAction(uint32_t sourceActionID, int actorIdx, int time,
                                          Data::BattleActionType type) = 0;
};

}  // namespace RBattleSystem
