// The player's tasks: which can be claimed, and what a new day does to them.
#pragma once

#include <cstdint>
#include <string_view>

class Account;
class Json;

// It is done, and so is the one before it; its reward is still there, and the player has its pass.
bool CanBeClaimed(Account& account, const Json& task);

// Daily tasks begin anew, and weekly ones with a new week. The last days whose rewards were not
// taken stay in the task's "countLog", by their number since 1970, to be bought back. `lastDay` is
// that of the player's last visit; 0 for none.
void BeginTaskDay(Account& account, int64_t lastDay, int64_t today, bool isNewWeek);

// A place of the town is known by the request with which its screen opens. Each counts once, as
// "visit".
void CountVisit(Account& account, std::string_view request);
