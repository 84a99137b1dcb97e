/*
 * Decides which areas and quests are offered, which one is chosen at first, and where the screen
 * goes after a battle. The functions keep no state and work on the lists they are given and the
 * master data.
 */
#include "features/quests/selection/QuestChoice.h"

#include <algorithm>

#include "features/quests/selection/ShownQuests.h"

namespace QuestChoice {
namespace {
constexpr int VIEW_SIZE = 5, VIEW_CENTER_RANGE = 2;

bool IsAvailable(const BattleMapInformation& quest) {
  return BattleMapData::GetInstance().IsAvailableQuest(quest.areaID, quest.questID);
}
}  // namespace

Areas ListedAreas(BattleAreaData::Category category, const std::vector<int>& openArea) {
  Areas areas = BattleAreaData::GetInstance().GetDataInfo(category);
  std::erase_if(areas, [&](const auto& area) {
    return std::ranges::find(openArea, area->id) == openArea.end() || !IsDisplayed(*area);
  });
  return areas;
}

int DefaultArea(const Areas& listed) {
  int areaID = -1, best = 0;
  for (const auto& area : listed) {
    // Only a lower order is skipped, so orders 3, 5, 5 yield the third area.
    if (area->order < best) continue;
    best = area->order;
    areaID = area->id;
  }
  return areaID;
}

int QuestOnEntering(const Quests& quests) {
  if (quests.empty()) return 0;
  int questID = quests.front()->questID;
  for (const auto& quest : quests) {
    // Stops at the first quest that fails, so later available ones do not count; if the first
    // fails, its id is still returned.
    if (!IsAvailable(*quest) || quest->filter > 0) break;
    questID = quest->questID;
  }
  return questID;
}

int LatestOpenQuest(const Quests& quests, Tabs tabs) {
  int latest = -1;
  for (const auto& quest : quests) {
    if (tabs == Tabs::First && quest->filter > 0) continue;
    if (quest->CanOpenQuest(nullptr, true) && IsAvailable(*quest)) {
      latest = std::max(latest, quest->questID);
    }
  }
  return latest;
}

// With 10 rows for 10 quests, positions 2 to 7 qualify, provided the questID is at most 5.
bool IsCentered(const RowPlace& place) {
  return place.position >= VIEW_CENTER_RANGE && place.position < place.quests - VIEW_CENTER_RANGE &&
         place.rows > VIEW_SIZE && place.questID <= place.rows - VIEW_SIZE;
}

Return AfterBattleIn(const BattleMapInformation& quest, bool wasPassedBefore) {
  if (!quest.IsPassedThisQuest()) return {.reopensQuest = true, .isDefeat = true};
  // An earlier win rules out leaving the area, so only a first win can lead on to nextArea.
  if (wasPassedBefore) return {.reopensQuest = quest.canRecover};
  if (quest.nextArea == -1) return {};
  const auto here = BattleAreaData::GetInstance().GetDataInfo(quest.areaID);
  const auto next = BattleAreaData::GetInstance().GetDataInfo(quest.nextArea);
  if (here && next && here->category == next->category) {
    return {.leavesArea = true, .nextArea = next->id};
  }
  return {.leavesArea = true, .endCaption = "storyEnd_" + std::to_string(quest.nextArea)};
}
}  // namespace QuestChoice
