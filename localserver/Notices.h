// What pops up in a player's lobby. The account's "_notices" are records of Notify that wait,
// oldest first; each is told until the player has seen it. Its "popupBanner" are banners for it
// alone.
#pragma once

#include "localserver/Account.h"

// Puts the oldest notice and the banners into the reply.
void TellNotices(Account& account);
// The buttons that show for a time.
void TellButtons(Account& account);
