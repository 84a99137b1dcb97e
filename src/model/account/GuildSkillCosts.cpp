/*
 * Looks up the materials for learning or forgetting a skill, both through one helper that differs
 * only in the skill's refine type and the configuration key.
 */
#include "model/account/GuildSkillCosts.h"

#include "core/settings/ConfigIntData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/skills/SkillData.h"

namespace {
// A type of -1 costs nothing. From 1 up the skill's own list is used, unless it is empty; then, as
// for 0, the common entry named by the configuration applies, and without such an entry the list
// is empty.
std::vector<Stuff> Materials(const SkillInformation& skill, int refineType, const char* commonKey) {
  if (refineType == -1) return {};
  const RefineData& refine = RefineData::GetInstance();
  if (refineType >= 1) {
    auto own = refine.GetRefineRequire(skill, refineType, 0);
    if (!own.empty()) return own;
  }
  auto common = refine.GetDataInfo(ConfigIntData::GetInstance().GetConfig(commonKey), 0, true);
  return common ? common->GetAllRequire() : std::vector<Stuff>();
}
}  // namespace

std::vector<Stuff> GuildSkillCosts::ToLearn(const SkillInformation& skill) {
  return Materials(skill, skill.learnRefineType, "guild_skill_learnRefine");
}

std::vector<Stuff> GuildSkillCosts::ToForget(const SkillInformation& skill) {
  return Materials(skill, skill.forgetRefineType, "guild_skill_forgetRefine");
}
