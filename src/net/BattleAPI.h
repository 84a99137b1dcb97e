// What is asked about the battle in BattleDataCache. The replies are in net/BattleReplies.h.
#pragma once

#include "net/Request.h"

namespace ServerAPI {

bool EnterBattle(callback_sro cb);
// Sends the same report again for as long as no answer has come.
bool ExitBattle(callback_sro cb);

}  // namespace ServerAPI
