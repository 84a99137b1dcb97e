// What voyages bring while the player is away.
#pragma once

#include <cstdint>

#include "localserver/Account.h"

// What the account's benefits add to "expedition", "expeditionlimit" or "idlegame"; -1: anywhere.
int ExtraTimes(Account& account, std::string_view what, int subject);
// Works out how many rounds have come together since each voyage began. An account whose crew is on
// no round is sent on the first.
void CountRounds(Account& account);
// What each voyage may bring, as a list of ExpeditionReward.
Json TellProspects(Account& account);
// What the round that goes on by itself brings in so many milliseconds.
Json::List RoundsOf(Account& account, int64_t time);
