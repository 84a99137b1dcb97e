// Bouts against other captains, and the opponent that all fight.
#pragma once

#include "localserver/Account.h"

// The end of a battle on a map of its own, as members of a BattleResult. `report` is what the
// client says of it.
Json SettleBout(Account& account, const Json& battle, bool isWon, const Json& report);
