// What is for sale.
#pragma once

#include "localserver/Account.h"

// The shops and their goods, with what is left of them.
void TellShops(Account& account);
Json TellPacks(Account& account);
