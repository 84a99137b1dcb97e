// Campaigns: their dates, their quests, and the opponent that all fight.
#pragma once

#include "localserver/Account.h"
#include "localserver/Spoils.h"

// All that is on, the arenas and the boss among it.
void TellCampaigns(Account& account);
// The player's bonuses that have not ended.
Json::List BenefitsNow(Account& account);
// What those of a kind add for one subject; -1 stands for any.
int AddedByBenefits(Account& account, std::string_view condition, std::string_view what,
                    int subject);

// It is fought with the campaign's own team, and is otherwise a quest like any other.
bool IsCampaignQuest(Account& account, const Json& quest);
// Winning one so often counts for the campaign's ranking. Other quests count for nothing.
void ScoreCampaignQuest(Account& account, const Json& quest, int times);

bool IsBossFight(Account& account, const Json& quest);
// Takes one of the boss's own points, or refuses.
void BeginBossFight(Account& account, const Json& quest);
// The damage that the spoils tell stays done. Adds what the fight has earned to them.
void SettleBossFight(Account& account, const Json& quest, Spoils& spoils);
