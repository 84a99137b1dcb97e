// Bouts against other captains, and the opponent that all fight.
#pragma once

#include <string>

#include "localserver/Account.h"

// The arena, the boss or the campaign of that type in account/events. Refuses when there is none.
const Json& EventOf(Account& account, const std::string& type);
// A captain or a player as a PlayerData, with their place there and the team that defends it; null
// for an unknown id.
Json TellContender(Account& account, const std::string& type, const Json& uid);
// Draws and tells other opponents. False when the day's free draws are used up.
bool RenewOpponents(Account& account, const Json& arenaID);
// A challenge costs nothing until its battle begins. Nothing happens for any other quest.
void BeginBout(Account& account, const Json& quest);
// The bouts that are left today, for whoever has been to the yard.
void CountArenaBadge(Account& account);

// The end of a battle on a map of its own, as members of a BattleResult. `report` is what the
// client says of it.
Json SettleBout(Account& account, const Json& battle, bool isWon, const Json& report);
