// What the game server answers to requests about expeditions and crafting.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "model/Records.h"
#include "model/battle/BattleResult.h"
#include "model/features/Expedition.h"
#include "model/features/FarmingCraftingLog.h"
#include "net/APIData.h"

namespace APIData {

struct GetExpeditionResult : Response {
  // Holds the expeditions themselves; the rewards beside it are a separate, optional part.
  RecordList<Expedition> list;
  // Has no value unless one is set, so check it before use; a list that is there may still be
  // empty.
  std::optional<std::vector<ExpeditionReward>> rewards;
  FIELDS(GetExpeditionResult, Response, list, rewards)
};

struct SettleExpeditionResult : Response {
  std::shared_ptr<BattleResult> finalRewards;
  FIELDS(SettleExpeditionResult, Response, finalRewards)
};

// Names SettleExpeditionResult as its base in FIELDS too, so finalRewards belongs to this answer
// as well.
struct StartExpeditionResult : SettleExpeditionResult {
  RecordList<Expedition> expedition;
  FIELDS(StartExpeditionResult, SettleExpeditionResult, expedition)
};

struct FarmingCraftingResult : Response {
  // Counts as failed until something else is set.
  FarmingCraftingResultType resultType = FarmingCraftingResultType::Failed;
  FIELDS(FarmingCraftingResult, Response, resultType)
};

}  // namespace APIData
