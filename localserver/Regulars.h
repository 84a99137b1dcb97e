// The ranks of those who keep coming back.
#pragma once

#include "localserver/Account.h"

enum class Perk { MoreFriends = 2, WithTheCalendar = 6, GuildPoints = 8 };

int RankAsRegular(Account& account);
// The record of what the player's rank brings of that kind; null for nothing.
const Json& PerkOf(Account& account, Perk perk);

// Chalks up what was spent on a pack, and sends a parcel for each rank that has had none.
void CountAsRegular(Account& account, int gems);
