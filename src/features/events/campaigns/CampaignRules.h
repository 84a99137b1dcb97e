// Which campaigns and passes the lobby lists, and which cards a campaign favours. No widgets.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "lobby/commands/CommandData.h"
#include "model/ClientData.h"
#include "model/features/CampaignInfo.h"

namespace CampaignRules {
// The keys of those that have begun and are still to be seen: the running ones first, and among
// equals the higher `entranceOrder`.
std::vector<std::string> Listed(const RecordMap<CampaignInfo>& campaigns, DateTime now);

// The lobby's shortcut for each held pass that has something left to show.
std::vector<CommandData> PassShortcuts();
// What a shortcut leads to is told by the name of its screen: "task", in letters of any size.
bool Mentions(std::string_view screen, std::string_view word);

struct BonusCard {
  int cardID = 0;
  // 1.5 is half as much again.
  float rate = 1;
  // What she finds more of; 0 for nothing in particular.
  int itemID = 0;
};
// The highest rate first. A card that two benefits favour goes by the first of them.
std::vector<BonusCard> BonusCards(const CampaignInfo& campaign);

// When it ends, or that it is over or closed just now.
std::string TimeText(const CampaignInfo& campaign);
}  // namespace CampaignRules
