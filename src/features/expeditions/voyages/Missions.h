// The rules of the voyages, without widgets: which are listed, how many may be out, who may go, and
// how long one takes with its team.
#pragma once

#include <string>
#include <vector>

#include "features/expeditions/ExpeditionClock.h"
#include "masterdata/quests/ExpeditionData.h"

namespace Missions {
using AssetIDs = std::vector<std::string>;

// How many may be out at once; 0 or less: any number.
int Limit();
int CountRunning();
bool HasRoom();
// More are out than may be, since a benefit has ended.
bool IsOverLimit();

// The base character and all cards that are bound to her.
std::vector<int> CardsOf(int baseCardID);
// Those that these cards can go on; all of them for an empty list.
ExpeditionData::Infos Filter(ExpeditionData::Infos missions, const std::vector<int>& cardIDs);
// One whose time is over stays while the player's team is out on it. `record` may be null.
bool IsListed(const ExpeditionInformation& mission, const Expedition* record);
bool CanReceive(const Expedition* record);
// Which one to show when the list is filled anew; -1 for none.
int Choose(const ExpeditionData::Infos& missions, int chosenID);

// The player's cards that a mission with a fixed team takes.
AssetIDs FixedTeam(const ExpeditionInformation& mission);
bool IsAnyAway(const AssetIDs& team, int exceptMissionID);
// Without those whom other missions list, and those whom this one does not take.
AssetIDs Candidates(AssetIDs offered, const ExpeditionInformation& mission);

// What the team in the player's record makes of a mission.
struct Terms {
  static Terms Of(const ExpeditionInformation& mission, const Expedition* record);

  ExpeditionClock clock;
  int accumulateMax = 0;
  std::vector<Stuff> gifts, loots;
};
}  // namespace Missions
