// The lasting states that battles put on units, and the skills that a guild's knights learn, which
// are buffs too. What is added "per stack" counts as often as the holder has the buff.
#pragma once

#include <string>
#include <vector>

#include "masterdata/SerialDataInfo.h"
#include "masterdata/Table.h"

struct BuffInformation : SerialDataInfo {
  // Whether a buff lands that a skill gives without a chance of its own. Draws one of the battle's
  // random numbers exactly when `rate` is above 0: all clients must make the same draws.
  bool TriggerBuff_random() const;
  bool IsCleanAfterMove() const;
  bool IsCleanAfterAction() const;
  int GetAddWeight() const { return addWeight; }
  double GetBuffDamageBoostByElement(int element) const;

  // When it ends early: 4 after its holder moved, 8 after its holder acted.
  int cond = 0;
  // The chance of an HP lock in the turn-based battle.
  double condHP = 0;
  // How long it lasts: turns, or ticks in the lane battle.
  int turn = 0;
  // Ticks between two launches of `tickEffects`.
  int interval = 0;
  std::vector<int> tickEffects;
  // Per stack; they lessen the damage that the holder takes.
  double damageADReduce = 0;
  double damageAPReduce = 0;
  // Above 0 the damage taken is multiplied by it, once for each such buff.
  double damageReduce = 0;
  // Per stack; both change what the holder receives or deals.
  double healReduce = 0;
  double damageBoost = 0;
  // What makes it depart, what it leaves behind, and the skill that answers.
  int departureCond = 0;
  std::vector<int> departureBuff;
  std::vector<int> departureCondSkills;
  int departureCounterSkill = 0;
  bool invisible = false;
  double rate = 0;
  // Shares of the holder's maximum that each turn gives, or a revival.
  double hp = 0;
  double mp = 0;
  // Shares of the holder's own stats, per stack.
  double atk = 0;
  double def = 0;
  double agi = 0;
  double cri = 0;
  double mag = 0;
  double mdef = 0;
  double hitRate = 0;
  double fleeRate = 0;
  int maxStack = 0;
  int addWeight = 0;
  std::string prefabName;
  // 0 for a helpful buff.
  int isDebuff = 0;
  // Buffs that cannot land on the holder, by their id or their `originID`.
  std::vector<int> resistBuf;
  // Damage boosts of holders of each element, per stack.
  double rateElem0 = 0;
  double rateElem1 = 0;
  double rateElem2 = 0;
  // Knight points that learning it costs; above 0 it is a knight skill.
  int learnPoint = 0;
  int learnRefineType = 0;
  int levelMax = 0;
  bool isStun = false;
  int originID = -1;
  FIELDS(BuffInformation, SerialDataInfo, cond, condHP, turn, interval, tickEffects, damageADReduce,
         damageAPReduce, damageReduce, healReduce, damageBoost, departureCond, departureBuff,
         departureCondSkills, departureCounterSkill, invisible, rate, hp, mp, atk, def, agi, cri,
         mag, mdef, hitRate, fleeRate, maxStack, addWeight, prefabName, isDebuff, resistBuf,
         rateElem0, rateElem1, rateElem2, learnPoint, learnRefineType, levelMax, isStun, originID)
};

class BuffData : public Table<BuffInformation> {
 public:
  static BuffData& GetInstance() { return Singleton<BuffData>(); }
  BuffData() : Table("Buff") {}

  // In the order of the table, each once.
  std::vector<RecordPtr<BuffInformation>> GetDataInfos(const std::vector<int>& ids) const {
    return FindByIDs(ids);
  }
  std::vector<RecordPtr<BuffInformation>> GetKnightSkills() const;
};
