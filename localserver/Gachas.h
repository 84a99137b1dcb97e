// Drawing lots, from gachas and from boxes.
#pragma once

#include "localserver/Account.h"

// A line of things, by the chances that account/gachas.json gives.
Json DrawFrom(Account& account, const Json& gachaID);
// What a draw of so many on that banner brings, with its guarantees. Nothing is paid or given.
Json::List DrawLines(Account& account, const Json& gachaID, int amount);
// On how many banners a free draw waits.
int CountFreeDraws(Account& account);
