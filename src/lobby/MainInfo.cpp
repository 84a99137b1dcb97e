/*
 * Finds the first main-story area and asks the account about quests in it.
 */
#include "lobby/MainInfo.h"

#include "engine/Singleton.h"
#include "masterdata/quests/BattleAreaData.h"
#include "model/ClientData.h"

namespace {
struct Found {
  int areaID = -1;
};
}  // namespace

int MainInfo::areaID() {
  // The reference writes into the singleton, so a found id is kept; while it is -1, each call
  // searches again.
  int& found = Singleton<Found>().areaID;
  if (found != -1) return found;
  for (const auto& area :
       BattleAreaData::GetInstance().GetDataInfo(BattleAreaData::Category::MAIN)) {
    if (found == -1 || area->id < found) found = area->id;
  }
  return found;
}

bool MainInfo::IsCleared(int questID) {
  return ClientData::instance().IsPassedBattle(areaID(), questID);
}
