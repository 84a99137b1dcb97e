// What the seasoned account lacks for everything in the game to be in reach: cards at every stage
// of their growth, more of all things, quests to choose from, and with every other seed a guild.
#pragma once

#include <cstdint>

#include "localserver/Account.h"

void Enrich(Account& account, uint64_t seed);
