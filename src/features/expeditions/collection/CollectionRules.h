// The souvenirs of a round, without widgets: what a level gives, what can be planned, and what is
// still lacking for all of them.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "features/expeditions/LevelPlan.h"
#include "masterdata/quests/TaskData.h"

struct ExpeditionInformation;

namespace ExpeditionCollection {
// 0 for a level that the curve does not have.
double GetAbilityValue(int expeditionID, int level, AbilityType type);
// A row for each of its stats, with nothing planned.
LevelPlan NewPlan(const ExpeditionInformation& expedition);
// The levels of all stats of all expeditions, when everything has been collected.
int64_t GetTotalLevel();
// Those of the group that the player has opened, in the table's order.
std::vector<int> GetOpenExpeditions(int group);
// Its tasks that are open, or still have something to be claimed.
TaskData::Infos GetTasks(int expeditionID, int group);
// By item, how many more it takes to bring every stat to the top. None, with a warning, where the
// tables do not say.
std::optional<std::map<int, int>> GetMissingMaterials(const ExpeditionInformation& expedition);
}  // namespace ExpeditionCollection
