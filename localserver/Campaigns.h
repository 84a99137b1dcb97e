// Campaigns: their dates, their quests, and the opponent that all fight.
#pragma once

#include "localserver/Account.h"
#include "localserver/Spoils.h"

// All that is on, the arenas and the boss among it.
void TellCampaigns(Account& account);
// The player's bonuses that have not ended.
Json::List BenefitsNow(Account& account);

// It is fought with the campaign's own team, and is otherwise a quest like any other.
bool IsCampaignQuest(Account& account, const Json& quest);
// Winning one so often counts for the campaign's ranking. Other quests count for nothing.
void ScoreCampaignQuest(Account& account, const Json& quest, int times);

bool IsBossFight(Account& account, const Json& quest);
// Takes one of the boss's own points, or refuses.
void BeginBossFight(Account& account, const Json& quest);
// The damage that the spoils tell stays done. Adds what the fight has earned to them.
void SettleBossFight(Account& account, const Json& quest, Spoils& spoils);
