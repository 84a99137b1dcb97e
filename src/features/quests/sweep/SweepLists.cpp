/*
 * Collects sweepable quests in two ways: by walking the open areas, or by walking the player's
 * cards and then the areas in time. Both demand a mastered quest with plays left. In the second
 * way the errands go in first and the areas only add what is not yet listed, so a quest found as
 * an errand keeps its type and card. The player's cards and open areas are read from ClientData
 * and have to be there beforehand.
 */
#include "features/quests/sweep/SweepLists.h"

#include <algorithm>

#include "engine/values/Contains.h"
#include "engine/values/StableSort.h"
#include "features/quests/entry/PlaysLeft.h"
#include "features/quests/selection/ShownQuests.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/CharEventData.h"
#include "model/ClientData.h"

namespace {
using Quest = BattleMapInformation;
using Area = BattleAreaInformation;
using Entry = QuestSelectorMopupData;

// The item of a card's own pieces has her id and this.
constexpr int kPiecesOffset = 10000;
constexpr bool kOnlyLast = ProjectConfig::BATTLE_QUEST_MOPUP_ONLY_DISPLAY_LEAST;

bool IsMastered(const Quest& quest) {
  if (quest.mapSpeedBattleType != Quest::MapSpeedBattleType::MopUp) return false;
  for (int star = 0; star < std::ssize(quest.starType); ++star) {
    if (!quest.IsGotStar(star)) return false;
  }
  // A quest without stars goes through the loop untested, so this still demands that it was won.
  return quest.IsPassedThisQuest();
}

bool SuitsCards(const Quest& quest) {
  return quest.teamType() == "normal" && IsMastered(quest) && quest.HasDailyLimit() &&
         quest.RestDailyTimes() >= 1;
}

bool IsListed(const SweepList& list, const Quest& quest) {
  return std::ranges::any_of(list, [&](const auto& entry) {
    // Compared by numbers and not by pointer, as the same quest can come from a lookup by event or
    // by area.
    return entry->mapInfo->areaID == quest.areaID && entry->mapInfo->questID == quest.questID;
  });
}

BattleMapData::Infos LatestFirst(const Area& area) {
  BattleMapData::Infos quests = QuestsOf(area);
  // A higher number counts as later. The order matters where a search stops at the first quest
  // that fits.
  StableSort(quests, [](const auto& a, const auto& b) { return a->questID > b->questID; });
  return quests;
}

bool IsOpen(const Area& area, bool isAskedFor) {
  if (!Contains(ClientData::instance().myOpenArea, area.id)) return false;
  if (area.HasDailyLimit() && area.RestDailyTimes() < 1) return false;
  // An area that was asked for is judged by its time alone, while in the full list the display
  // rule can overrule the time.
  return isAskedFor ? area.IsInTime() : IsDisplayed(area);
}

void AddErrands(const std::shared_ptr<Card>& card, SweepList& list) {
  for (const auto& event : CharEventData::GetInstance().GetDataInfos(card->id)) {
    if (event->type != CharEventInformation::CHAR_EVENT_TYPE::BATTLE) continue;
    if (card->GetLevel() < event->level || card->rare < event->rare) continue;
    if (card->GetAttribute("kizuna") < event->kizuna) continue;
    // The event's cardID serves as the id of the area, and the event's own id as the number of the
    // quest in it.
    const auto area = BattleAreaData::GetInstance().Find(event->cardID);
    const auto quest =
        area ? BattleMapData::GetInstance().GetDataInfo(area->id, event->id) : nullptr;
    if (!quest || !SuitsCards(*quest) || IsListed(list, *quest)) continue;
    // For card 23 the pieces are item 10023. A quest that yields it becomes a Card entry and
    // carries her; any other errand becomes Ink and has no card.
    list.push_back(std::make_shared<Entry>(quest->IsContainedLoot(card->id + kPiecesOffset)
                                               ? Entry{quest, area, MopUpQuestType::Card, card}
                                               : Entry{quest, area, MopUpQuestType::Ink}));
  }
}

// What would please one of the player's cards.
bool IsPresent(const Stuff& loot) {
  const auto item = ItemData::GetInstance().Find(loot.id);
  if (!item || item->param1 != ItemParam_Consumable::ATTRIBUTE || item->param2 < 1) return false;
  return std::ranges::any_of(ClientData::instance().myCards, [&](const auto& card) {
    const auto info = CardData::GetInstance().Find(card->id);
    // An item without a rule in paramA1 suits any card that has master data.
    return info && (item->paramA1.empty() || item->Kizuna_IsMatchRule(info.get()));
  });
}
}  // namespace

int QuestSelectorMopupData::RestDailyTimes() const { return PlaysLeft(*mapInfo); }

int QuestSelectorMopupData::Rounds(int wanted) const {
  const int left = RestDailyTimes();
  // The marker for no limit has to be caught first, or min would return it as a number of rounds.
  // Of 5 wanted with 3 left, 3 are played.
  return left == kNoPlayLimit ? wanted : std::min(wanted, left);
}

std::vector<RecordPtr<Area>> AreasInTime() {
  auto areas = BattleAreaData::GetInstance().FindAll([](const Area& area) {
    return area.displayRule != DisplayRule::FORCE_DISABLE && area.IsInTime();
  });
  StableSort(areas, [](const auto& a, const auto& b) { return a->mapName < b->mapName; });
  return areas;
}

SweepList SweepsOfAreas(int areaID) {
  const bool isOne = areaID != -1;
  const auto areas = BattleAreaData::GetInstance().FindAll(
      [&](const Area& area) { return (!isOne || area.id == areaID) && IsOpen(area, isOne); });
  SweepList list;
  for (const auto& area : areas) {
    for (const auto& quest : LatestFirst(*area)) {
      // Quests for other kinds of team appear only when their area was asked for by its id.
      if ((!isOne && quest->teamType() != "normal") || !IsMastered(*quest)) continue;
      if (PlaysLeft(*quest) < 1) continue;
      list.push_back(std::make_shared<Entry>(Entry{quest, area}));
      // Comes after the push, so such an area gives its latest quest that passed all the tests,
      // not merely its latest.
      if (kOnlyLast && area->HasDailyLimit()) break;
    }
  }
  return list;
}

SweepList SweepsOfCards() {
  SweepList list;
  for (const auto& card : ClientData::instance().myCards) AddErrands(card, list);
  for (const auto& area : AreasInTime()) {
    for (const auto& quest : LatestFirst(*area)) {
      if (!quest->IsInTime() || !SuitsCards(*quest) || IsListed(list, *quest)) continue;
      if (std::ranges::none_of(quest->loots, IsPresent)) continue;
      list.push_back(std::make_shared<Entry>(Entry{quest, area}));
      // Here the area's daily limit plays no part: with the switch on, each area adds one quest at
      // most.
      if (kOnlyLast) break;
    }
  }
  return list;
}
