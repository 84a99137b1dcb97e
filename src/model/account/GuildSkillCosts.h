// The materials that a skill of the guild master takes, beside its points: its own where it names
// some, or else those that the configuration names for all.
#pragma once

#include <vector>

#include "masterdata/items/Stuff.h"

struct SkillInformation;

namespace GuildSkillCosts {
std::vector<Stuff> ToLearn(const SkillInformation& skill);
std::vector<Stuff> ToForget(const SkillInformation& skill);
}  // namespace GuildSkillCosts
