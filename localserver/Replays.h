// The battles that have been fought, kept for the developers' replay tools. The latest thousand
// stay in the collection "battles", and the tools' reports in "replayReports".
#pragma once

#include "engine/values/Json.h"

class Account;
class LocalServer;

// Before the battle has changed the account. `battle` is what it was entered with.
void KeepBattle(Account& account, const Json& battle, const Json& team, const Json& report);

// The tools do not sign in and get every player's battles, so they are refused until this is
// called.
void HandOutBattles(LocalServer& server);
