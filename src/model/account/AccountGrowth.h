// What an account grows by besides its cards. Team training and the expedition collection raise the
// same eight stats of all units, step by step; here stand the rules of a single step, and the
// bonuses that come of them are UserInfo's.
#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "masterdata/skills/AbilityStatus.h"

struct DefPointInformation;
struct ExpeditionInformation;

enum class AbilityType {
  HP = 0,
  ATK = 1,
  DEF = 2,
  MAG = 3,
  MDEF = 4,
  CriRate = 5,
  CriDamageRate = 6,
  SkillPowerRate = 7,
};

struct GrowthStat {
  AbilityType type;
  // As the configuration names it, "ATK".
  std::string_view name;
  // Where stat blocks hold it.
  AbilityStatus::Stat stat;
};
// In the order of their numbers.
std::span<const GrowthStat> GrowthStats();

namespace TeamTraining {
// The level that the signed-in player has.
int GetAbilityLevel(AbilityType type);
// How many steps a stat has taken in a layer; -1 stands for the player's layer and the configured
// length.
int GetLevelInLayer(int abilityLevel, int currentLayer = -1, int layerInterval = -1);
// How many of the training's item the step from that level costs.
int CalcualteConsumeNeed(int level);
// What that level adds to a stat, "atk".
double GetAbilityValue(int level, std::string_view abilityName);
}  // namespace TeamTraining

namespace ExpeditionCollection {
// The stats that an expedition's collection can raise.
std::vector<AbilityType> GetAbilityTypeListByExpedition(const ExpeditionInformation& expedition);
int GetMaxLevel(int expeditionID);
// The level that the signed-in player has.
int GetAbilityLevel(int expeditionID, AbilityType type);
}  // namespace ExpeditionCollection

namespace QuickIdleGame {
// What the next quick idle game costs after so many in the present period.
int GetConsumeValue(const DefPointInformation& point, int played);
}  // namespace QuickIdleGame
