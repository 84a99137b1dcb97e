/*
 * Ties a skill's record to one unit's use of it. The cooldown starts from the record and counts
 * down in Refresh, CanUse weighs it together with the unit's mp and buffs, and GetInfo fills the
 * description from the unit's current stats.
 */
#include "battle/rules/BattleSkillData.h"

#include <algorithm>

#include "battle/rules/BattleContext.h"
#include "battle/rules/BattleFormula.h"
#include "battle/rules/BattleUnitData.h"
#include "masterdata/skills/SkillData.h"

BattleSkillData::BattleSkillData(int id, int enhance)
    : ID(id), Enhance(enhance), sdo(SkillData::GetInstance().GetDataInfo(id)) {
  CD = sdo->preCD;
  // Settles the record's effects first: every battle then finds the same, and those on other
  // threads only read them.
  sdo->Effects();
  isSpecialMove_ = sdo->IsSpecialMoveSkill();
}

void BattleSkillData::Refresh() { CD = std::max(0, CD - 1); }

bool BattleSkillData::CanUse(const BattleUnitData& unit) const {
  // Enhance counts from 0 but the cost is asked by level from 1, so Enhance 0 asks for level 1.
  if (CD >= 1 || unit.mp < sdo->GetMPCost(Enhance + 1)) return false;
  // The buff need only be present; nothing is used up here.
  if (sdo->costBuff == 0) return true;
  bool holds = false;
  unit.context->buffs.ForEachBuff(
      unit.Key(), unit.Team, unit.pos,
      [&](int buffID, const BuffInformation*, int) { holds |= buffID == sdo->costBuff; });
  return holds;
}

std::string BattleSkillData::GetInfo(const BattleUnitData& user,
                                     const BattleUnitData& healed) const {
  return sdo->GetInfo(user.final_atk(), user.final_mag(), Enhance, user.final_skill_power(),
                      user.limit, BattleFormula::TermsOf(user, healed));
}
