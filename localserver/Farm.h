// The garden and the bench.
#pragma once

#include "localserver/Account.h"

// Gives the account the recipes that it lacks: in full those that everybody knows or that an item
// of its own teaches, the others without what goes into them.
void KeepRecipes(Account& account);
