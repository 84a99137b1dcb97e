// Bouts against other captains, and the opponent that all fight.
#pragma once

#include <string>

#include "localserver/Account.h"

// The arena, the boss or the campaign of that type in account/events. Refuses when there is none.
const Json& EventOf(Account& account, const std::string& type);
// Where the player stands there.
Json& RankingOf(Account& account, const std::string& type);

// The end of a battle on a map of its own, as members of a BattleResult. `report` is what the
// client says of it.
Json SettleBout(Account& account, const Json& battle, bool isWon, const Json& report);
