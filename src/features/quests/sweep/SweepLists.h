// Which quests can be swept now.
#pragma once

#include <memory>
#include <vector>

#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"

struct Card;

enum class MopUpQuestType { Card = 0, Ink = 1, Default = 2 };

struct QuestSelectorMopupData {
  // -1 without a limit.
  int RestDailyTimes() const;
  // How many of so many rounds can still be played.
  int Rounds(int wanted) const;

  RecordPtr<BattleMapInformation> mapInfo;
  RecordPtr<BattleAreaInformation> areaInfo;
  MopUpQuestType mopUpQuestType = MopUpQuestType::Default;
  // Whose pieces the quest yields.
  std::shared_ptr<Card> card;
};
using SweepList = std::vector<std::shared_ptr<QuestSelectorMopupData>>;

// The quests to sweep in all open areas, or in one.
SweepList SweepsOfAreas(int areaID = -1);
// The errands of the player's cards, and the quests that yield presents for them.
SweepList SweepsOfCards();

// The areas that are not switched off and whose time has come, by the names of their maps.
std::vector<RecordPtr<BattleAreaInformation>> AreasInTime();
