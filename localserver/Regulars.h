// The ranks of those who keep coming back.
#pragma once

#include "localserver/Account.h"

// Chalks up what was spent on a pack, and sends a parcel for each rank that has had none.
void CountAsRegular(Account& account, int gems);
