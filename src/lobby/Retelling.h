// Stories that are seen again: nothing is sent, and nothing is won.
#pragma once

#include "core/settings/ProjectConfig.h"
#include "engine/loop/Routine.h"
#include "lobby/LobbyStories.h"
#include "masterdata/quests/BattleMapData.h"

namespace Retelling {
// Of one for adults, an edition without those says so instead. One without a name ends at once.
Routine Scene(Story story, ProjectConfig::EVENT_TYPE audience = ProjectConfig::EVENT_TYPE::NORMAL);
// What is told before the battle and after it.
Routine Quest(RecordPtr<BattleMapInformation> quest);
}  // namespace Retelling
