// The ranks of those who keep coming back.
#pragma once

#include "localserver/Account.h"

enum class Perk { MoreFriends = 2, WithTheCalendar = 6, GuildPoints = 8 };

int RankAsRegular(Account& account);
// The record of what the player's rank brings of that kind; null for nothing.
const Json& PerkOf(Account& account, Perk perk);

// Sends a parcel for each rank that the player has reached and that has had none.
void SendRankParcels(Account& account);
// Chalks up what was spent on a pack.
void CountAsRegular(Account& account, int gems);
