// What is for sale.
#pragma once

#include "localserver/Account.h"

// The shops and their goods, with what is left of them.
void TellShops(Account& account);
Json TellPacks(Account& account);

// Uses up one of the shop's free refreshes; false when none is left.
bool TakeFreeRefresh(Account& account, const Json& shopID);
// Brings the next round of its goods, fully stocked.
void RefreshShop(Account& account, const Json& shopID);

// Bought gems come in batches, of which the oldest is spent first.
void KeepGemBatches(Account& account, int change);
