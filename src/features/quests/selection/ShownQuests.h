// Which areas the lists of quests show, and what is in them.
#pragma once

#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"

// Neither switched off nor out of its time, unless it is shown in any case.
bool IsDisplayed(const BattleAreaInformation& area);

// In the order of their file; none where that cannot be read.
BattleMapData::Infos QuestsOf(int areaID);
BattleMapData::Infos QuestsOf(const BattleAreaInformation& area);
