/*
 * Runs the skill points and cooldowns of guild skills. InitAbility fills the pool from a player's
 * profile and comes first; after that CastSkill spends points and starts a cooldown, and
 * UpdateTurn refills and counts down.
 */
#include "battle/rules/GuildSkillManager.h"

#include <algorithm>

#include "engine/Singleton.h"
#include "engine/values/Rounding.h"
#include "masterdata/skills/SkillData.h"
#include "model/account/UserInfo.h"

GuildSkillManager& GuildSkillManager::GetInstance() { return Singleton<GuildSkillManager>(); }

void GuildSkillManager::InitAbility(const UserInfo& profile) {
  constexpr double kBasePoints = 50;
  // Assigning a fresh object drops the skills, cooldowns and refill of the previous battle.
  GuildSkillManager& pool = GetInstance() = {};
  double most = kBasePoints + profile.GetLevel();
  for (int id : profile.guildSkills) {
    auto skill = SkillData::GetInstance().GetDataInfo(id);
    // A passive skill's `mpCost` is not a price but what it adds to the refill of each turn.
    if (skill->passiveFlag == 1) {
      most += skill->spAdditive;
      pool.refill_ += skill->mpCost;
    } else if (skill->passiveFlag == 0) {
      pool.SkillDataList.push_back(std::move(skill));
    }
  }
  // At level 30, with one passive adding 10 and a bonus of 5, the maximum is 50 + 30 + 10 + 5 =
  // 95.
  most += std::max(0, UserInfo::GetVIPParam(VIPCurveData::TYPE::GuildSkillSPExtraAdd).param1);
  SP = MaxSP = SaturatingCast<int>(most);
}

void GuildSkillManager::UpdateTurn() {
  // Stops at 0: 3 becomes 2, and 0 stays 0.
  for (auto& [id, turns] : ColdDownTimes) turns = std::max(turns, 1) - 1;
  SP = std::min(SaturatingCast<int>(static_cast<double>(SP + refill_)), MaxSP);
}

bool GuildSkillManager::CanCast(const SkillInformation& skill) {
  return GetInstance().GetColdDownTime(skill.id) == 0 && SP >= skill.mpCost;
}

bool GuildSkillManager::CastSkill(const SkillInformation& skill) {
  // A refused cast changes neither points nor cooldowns.
  if (!CanCast(skill)) return false;
  SP = SaturatingCast<int>(static_cast<double>(SP) - skill.mpCost);
  GetInstance().ColdDownTimes[skill.id] = std::max(0, skill.cd);
  return true;
}

BattleSkillData GuildSkillManager::AsUsed(const SkillInformation& skill) {
  const bool isBlow = skill.powerAD > 0 || skill.powerAP > 0;
  return {skill.id, isBlow ? 0 : 1};
}

int GuildSkillManager::GetColdDownTime(int skillID) const {
  const auto found = ColdDownTimes.find(skillID);
  return found == ColdDownTimes.end() ? 0 : found->second;
}
