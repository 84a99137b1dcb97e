// The garden and the bench.
#pragma once

#include "localserver/Account.h"

// Gives the account the recipes that it lacks: those that everybody knows in full, the others
// without what goes into them.
void KeepRecipes(Account& account);
