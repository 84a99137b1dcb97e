/*
 * Registers the table of ranking rewards to be filled from RewardRank.json.
 */
#include "masterdata/account/RewardRankData.h"

REGISTER_TABLE(RewardRankData, "RewardRank.json");
