// What the quest screen lists, and where it goes by itself. No widgets.
#pragma once

#include <string>
#include <vector>

#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"

namespace QuestChoice {
using Areas = std::vector<RecordPtr<BattleAreaInformation>>;
using Quests = BattleMapData::Infos;

// In the table's order.
Areas ListedAreas(BattleAreaData::Category category, const std::vector<int>& openArea);
// That of the highest order, the later among equals; -1 for none.
int DefaultArea(const Areas& listed);

// The last of the available quests with which the first tab begins; 0 without any quest.
int QuestOnEntering(const Quests& quests);
// The highest one that can be played, -1 for none.
enum class Tabs { First, All };
int LatestOpenQuest(const Quests& quests, Tabs tabs);

// Rows near the ends of the list are not brought into its middle.
struct RowPlace {
  int position = 0, questID = 0;
  int rows = 0, quests = 0;
};
bool IsCentered(const RowPlace& place);

// How the screen goes on after a battle.
struct Return {
  // The preparation opens again, after a defeat with a hint.
  bool reopensQuest = false, isDefeat = false;
  // The area is finished. It leads to one of its own kind, or else the story ends with a caption.
  bool leavesArea = false;
  int nextArea = -1;
  std::string endCaption;
};
Return AfterBattleIn(const BattleMapInformation& quest, bool wasPassedBefore);
}  // namespace QuestChoice
