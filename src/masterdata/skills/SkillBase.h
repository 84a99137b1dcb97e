// What a skill and a skill effect have in common: powers, targets, buffs and costs, and how far a
// player can enhance it.
#pragma once

#include <string>
#include <vector>

#include "masterdata/SerialDataInfo.h"
#include "masterdata/items/Stuff.h"

enum class AttackPattern { Area, Dir, All };

// What a battle makes of the numbers in a description. Outside of one they are those of the lane.
struct BattleTerms {
  double damage = 1, healing = 1;
  // There improving a skill adds to its shields too.
  bool isInTurns = false;
};

struct SkillBase : SerialDataInfo {
  bool IsPassive() const { return passiveFlag != 0; }
  // Whom the buffs of a passive skill go to; it may be several.
  bool isPassiveSkillAndBuffToSelf() const;
  bool isPassiveSkillAndBuffToAllAlly() const;
  bool isPassiveSkillAndBuffToAllEnemy() const;
  bool ReduceMelee() const { return rangeMin > 1; }
  bool IsSingleTarget() const { return attackPattern == AttackPattern::Area && areaMax == 0; }
  bool IsAssistSkill() const { return powerAD == 0 && powerAP == 0; }
  bool IsHealSkill() const { return target == 0; }
  bool IsGuildSkill() const;

  int GetBeatBackLV() const { return beatBackLV < 0 ? 0 : beatBackLV; }
  int GetMPCost(int level) const;
  int GetSPCost(int level) const;
  int GetEnhanceMax(bool isAwaken, bool isAwakenSP) const;

  // The description with the numbers that it has for a user with these stats. Above the bonus limit
  // break it is that of the skill which takes this one's place.
  using SerialDataInfo::GetInfo;
  std::string GetInfo(double atk, double mag, int enhance, double skillPowerRate, int limitBreak,
                      const BattleTerms& battle = {}) const;

  // What the next enhancement asks for. Nothing, and the caption that says why, when there is none.
  std::vector<Stuff> GetRefineRequire(int enhancement, std::string& failedReason,
                                      bool isAwaken = false, bool isAwakenSP = false) const;
  // Whether there is a next enhancement and the player has all of that.
  bool CanRefine(int enhancement, bool isAwaken = false, bool isAwakenSP = false) const;

  // Makes a new record the hit that takes the place of a missing one: 998 is magic, others are not.
  void StandInFor(int missingID);

  // The refine type of the materials for enhancing it; below 1 it cannot be enhanced.
  int refineType = 0;
  std::vector<int> tag;
  // SP that the user gains.
  int spAdditive = 0;
  // Who acts first in the turn-based battle: 3, 2 and 1 before all others.
  int actionSequence = 0;
  // Above 0 the user's waiting turns start anew.
  int cdTimeReset = 0;
  // The battle script's function that recomputes each hit.
  std::string func;
  // Hits of one use in the turn-based battle.
  int combo = 0;
  // The skill that becomes active again when this one defeats its target; 0 for none.
  int killSkillID = 0;
  int mpCost = 0;
  int spCost = 0;
  // The wait after use: turns, or ticks in the lane battle, where a negative one stands for the
  // battle's own.
  int cd = 0;
  int elem = 0;
  // Shares of the damage dealt that the user regains.
  double drawHP = 0;
  double drawMP = 0;
  // Power factors of the user's attack and magic. A negative `powerAP` heals.
  double powerAD = 0;
  double powerAP = 0;
  double penetration = 0;
  double hitRate = 0;
  double criRate = 0;
  // The side aimed at: 0 the user's own, above 0 the other, -1 the user.
  int target = 0;
  int num = 0;
  // The chance that each buff of `buf` lands; at 0 or less each buff's own chance decides.
  double bufRate = 0;
  // Buffs for each target hit, for the user, for the user before the hits, to be taken away, and
  // for the targets before the hits.
  std::vector<int> buf;
  std::vector<int> bufSelf;
  std::vector<int> bufSelfFirst;
  std::vector<int> bufReduce;
  std::vector<int> bufFirst;
  // Shields by the user's attack and magic.
  double shieldTargetAD = 0;
  double shieldSelfAD = 0;
  double shieldTargetAP = 0;
  double shieldSelfAP = 0;
  // 0 for an active skill; else its bits say whom the buffs go to.
  int passiveFlag = 0;
  int rangeMax = 0;
  int rangeMin = 0;
  int areaMax = 0;
  int beatBackLV = 0;
  // The highest enhancement before awakening, after it and after the special awakening.
  int enhanceMax = 0;
  int enhanceMax_awaken = 0;
  int enhanceMax_awakenSP = 0;
  // Guild points that learning it costs; above 0 it is a guild skill.
  int learnPoint = 0;
  int learnRefineType = 0;
  int forgetRefineType = 0;
  // What takes its place above the bonus limit break; below 1 nothing does.
  int bonusSkillID = 0;
  std::string attackedAnim;
  // Shares of the costs saved by each level above 1.
  double mpCostSaving = 0;
  double spCostSaving = 0;
  // The buff that the user must hold to use it; 0 for none.
  int costBuff = 0;
  // The wait at the start of a battle.
  int preCD = 0;
  AttackPattern attackPattern = AttackPattern::Area;
  std::string spineAnimate;
  std::string prefabName;
  std::string cutScene;
  std::string bt3DBundle;
  std::string bt3DAsset;
  FIELDS(SkillBase, SerialDataInfo, refineType, tag, spAdditive, actionSequence, cdTimeReset, func,
         combo, killSkillID, mpCost, spCost, cd, elem, drawHP, drawMP, powerAD, powerAP,
         penetration, hitRate, criRate, target, num, bufRate, buf, bufSelf, bufSelfFirst, bufReduce,
         bufFirst, shieldTargetAD, shieldSelfAD, shieldTargetAP, shieldSelfAP, passiveFlag,
         rangeMax, rangeMin, areaMax, beatBackLV, enhanceMax, enhanceMax_awaken,
         enhanceMax_awakenSP, learnPoint, learnRefineType, forgetRefineType, bonusSkillID,
         attackedAnim, mpCostSaving, spCostSaving, costBuff, preCD, attackPattern, spineAnimate,
         prefabName, cutScene, bt3DBundle, bt3DAsset)

 protected:
  // The record of that id in this record's own table.
  virtual std::shared_ptr<const SkillBase> GetSibling(int id) const = 0;
  // Whether the player has all of these.
  static bool HasAll(const std::vector<Stuff>& require);

 private:
  // The end of the chain of bonus skills; null when there is none.
  std::shared_ptr<const SkillBase> GetLastBonus() const;
  std::string Describe(double atk, double mag, int enhance, double skillPowerRate,
                       const BattleTerms& terms) const;
};
