// What the player has crafted lately: what went in and what came out.
#pragma once

#include <vector>

#include "engine/values/Fields.h"
#include "masterdata/items/Stuff.h"

enum class FarmingCraftingResultType { Failed = 0, Almost = 1, Successful = 2 };

struct FarmingCraftingLog {
  std::vector<Stuff> resourceList, rewardList;
  FarmingCraftingResultType resultType = FarmingCraftingResultType::Failed;
  FIELDS(FarmingCraftingLog, void, resourceList, rewardList, resultType)
};
