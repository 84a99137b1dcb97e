/*
 * Lets the clock decide on an area only under the default display rule, and turns a failed lookup
 * of quests into an empty list for its callers.
 */
#include "features/quests/selection/ShownQuests.h"

bool IsDisplayed(const BattleAreaInformation& area) {
  if (area.displayRule == DisplayRule::DEFAULT) return area.IsInTime();
  return area.displayRule != DisplayRule::FORCE_DISABLE;
}

BattleMapData::Infos QuestsOf(int areaID) {
  return BattleMapData::GetInstance().GetDataInfos(areaID).value_or(BattleMapData::Infos());
}

BattleMapData::Infos QuestsOf(const BattleAreaInformation& area) {
  return BattleMapData::GetInstance().GetDataInfos(area.id, &area).value_or(BattleMapData::Infos());
}
