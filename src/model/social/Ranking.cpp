/*
 * Reads a ranking's top reward level from the configuration.
 */
#include "model/social/Ranking.h"

#include "core/settings/ConfigIntData.h"

int Ranking::GetRewardPointMax() const {
  ConfigIntData& config = ConfigIntData::GetInstance();
  std::string key = "rewardPointMax_" + type;
  // With id 7 the key ends in "_7"; the key without it is the fallback.
  int own = config.GetConfig(key + "_" + std::to_string(id), -1);
  return ConfigIntData::IsValidConfig(own) ? own : config.GetConfig(key, -1);
}
