// Enters one more battle from the result of the last, without going by the lobby. Each of these
// fills the cleared battle record, asks the server, and shows a failure before it ends.
#pragma once

#include <memory>
#include <string>

#include "battle/rules/BattleDataCache.h"
#include "engine/loop/Routine.h"

namespace NextBattle {

// Where the player goes now. `Elsewhere`: the server has sent them there.
enum class Way { Battle, Lobby, Elsewhere };

RoutineOf<Way> EnterQuest(BattleDataCacheCopy quest);
// Against any of the opponents that the arena offers now.
RoutineOf<Way> EnterArena(std::string type);
// The event's battle on that map once more.
RoutineOf<Way> EnterCampaign(std::string type, std::shared_ptr<const BattleMapInformation> map,
                             std::string supporterUID);

}  // namespace NextBattle
