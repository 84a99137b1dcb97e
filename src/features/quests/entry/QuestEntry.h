// The way into a quest and into a sweep, from whatever screen:
//
//   QuestEntry::ForceIntoQuest(areaID, questID, {.prepareDone = QuestEntry::SetOut});
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "battle/rules/BattlePlan.h"

class QuestPrepareUIForNormal;
struct BattleAreaInformation;
struct BattleMapInformation;

namespace QuestEntry {
using Action = std::function<void()>;

// Any may be empty.
struct Callbacks {
  // Plays were bought back, or the player has read that none can be.
  Action recoverDone;
  // A sweep from the preparation has been settled.
  Action endMopUp;
  // The player sets out; for a quest that is only a story at once.
  std::function<void(BattlePlan plan)> prepareDone;
  // The preparation was closed, or could not be opened.
  Action close;
};

// Enters the battle, for whoever has nothing to add to it.
void SetOut(BattlePlan plan);

// Looks at today's limits, and then lets the player prepare.
void ForceIntoQuest(int areaID, int questID, Callbacks callbacks);

// Does nothing when none is open.
void ClosePreparation();

// Sweeps those quests and shows what that has brought. `endAPICB` follows, unless the
// server has refused.
void MopUpCB(std::vector<MopupInfomation> infoList, std::string teamType, Action endAPICB);

// Offer to buy plays back, or say that there are none to be had.
void AskRecoverAreaLimitTimes(const BattleAreaInformation& areaInfo, Action recoverCB);
void AskRecoverQuestLimitTimes(const BattleMapInformation& questInfo, Action recoverCB);

// The preparation screen of that configuration key, still hidden. Null, with a warning, when there
// is none; `version` ends that warning.
QuestPrepareUIForNormal* OpenPreparation(const std::string& key, const std::string& version = {});
}  // namespace QuestEntry
