// What is asked about expeditions, the garden and the Captain's growth. The replies are in
// net/ExpeditionReplies.h.
#pragma once

#include <string>
#include <vector>

#include "engine/values/OrderedMap.h"
#include "net/Request.h"

struct Stuff;

namespace ServerAPI {

// ---- Expeditions.
inline constexpr Query<> GetExpedition{"GetExpedition"};
inline constexpr Request<int, Texts> StartExpedition{"StartExpedition", {"id", "assetIDs"}};
inline constexpr Request<Numbers, bool> SettleExpedition{"SettleExpedition",
                                                         {"idList", "isContinue"}};
// The one on which the main quest sends the player.
bool SettleExpeditionFormMainQuest(callback_sro cb);

// ---- Growth.
using Levels = OrderedMap<std::string, int>;
inline constexpr Request<OrderedMap<std::string, Levels>> UpgradeExpeditionCollection{
    "UpgradeExpeditionCollection", {"areaAbilityUpgradeObject"}};
inline constexpr Request<Levels> UpgradeTeamTraining{"UpgradeTeamTraining",
                                                     {"abilityUpgradeObject"}};
inline constexpr Request<> ResetYggdrasill{"ResetYggdrasill"};
inline constexpr Request<Numbers> UpgradeYggdrasill{"UpgradeYggdrasill", {"yggdrasillIDs"}};

// ---- The farm.
inline constexpr Request<Numbers> FarmingReceive{"FarmingReceive", {"slotIDList"}};
inline constexpr Request<int, int> FarmingSpeedUp{"FarmingSpeedUp", {"slotID", "speedUpItemID"}};
inline constexpr Request<int, int> FarmingPlanting{"FarmingPlanting", {"slotID", "seedID"}};
inline constexpr Request<std::vector<Stuff>> FarmingCrafting{"FarmingCrafting", {"stuffs"}};
inline constexpr Query<> FarmingCraftingLog{"FarmingCraftingLog"};

}  // namespace ServerAPI
