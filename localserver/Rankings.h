// Who stands where in an arena, a campaign or the fight with the boss. Players stand by the points
// that they have made, the town's captains by their level, and guilds by their members' sum.
#pragma once

#include <string>

#include "localserver/Account.h"

// The player's own entry, to be changed.
Json& RankingOf(Account& account, const std::string& type);
// After its points have changed: finds its place, and sends a parcel for each new rank.
void ReviewRanking(Account& account, const std::string& type);
// Whatever has run its time since the last call begins anew: everybody's parcels for their places
// are sent, and points count from zero.
void EndSeasons(Account& account);
// That of any captain or player, as it stands now.
Json EntryOf(Account& account, const std::string& type, const Json& uid);

// ---- These add to the reply.
void TellOwnRanking(Account& account, const std::string& type);
// The entries of all guilds, and the arena's record.
void TellGuildRanking(Account& account, const std::string& type = "player3v3");
// What a guild's members have together in that ranking.
int PointsOfGuild(Account& account, const std::string& type, const Json& knightUID);
