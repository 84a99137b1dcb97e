/*
 * Registers the skill effect table and looks up sibling effects there.
 */
#include "masterdata/skills/SkillEffectData.h"

REGISTER_TABLE(SkillEffectData, "SkillEffect.json");

std::shared_ptr<const SkillBase> SkillEffectInformation::GetSibling(int id) const {
  return SkillEffectData::GetInstance().GetDataInfo(id);
}
