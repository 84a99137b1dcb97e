/*
 * Registers the reward rank table under the file name RewardRank.json.
 */
#include "masterdata/RewardRankData.h"

REGISTER_TABLE(RewardRankData, "RewardRank.json");
