/*
 * Holds the quests of the map files and answers questions about them. A request by area first
 * makes that area's map the current table_, then lays the quests sent for a battle there over a
 * copy. SetDataInfo stores a parsed map in maps_ under markMapName, so that name must already be
 * the right one when it is called. LoadMap switches between stored maps and has the others set up.
 * Records are handed out together with their table's shared pointer, so a later switch does not
 * invalidate them.
 */
#include "masterdata/quests/BattleMapData.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/values/Contains.h"
#include "engine/values/StableSort.h"
#include "masterdata/MasterDataManager.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/skills/BattlePort.h"

namespace {
using Information = BattleMapInformation;
using Records = BattleMapData::Records;

using QuestKey = std::pair<int, int>;
QuestKey KeyOf(const Information& quest) { return {quest.areaID, quest.questID}; }
bool IsAdult(const Information& quest) { return quest.isAdult == Information::EVENT_TYPE::ADULT; }

// Empty text is a valid map without quests; null is returned only for text that cannot be read.
std::shared_ptr<Records> Read(std::string json) {
  auto records = std::make_shared<Records>();
  std::string problems;
  if (json.empty() || ReadJson(std::move(json), *records, &problems)) return records;
  LogWarning("The quests cannot be read: " + problems);
  return nullptr;
}

// A quest that comes after one of the edition for adults comes after what stands before that.
void SkipAdultQuests(Records& records) {
  // The pointers lead into `records`, so the vector must not grow or shrink below. Adult quests
  // are themselves never changed, which keeps what the pointers show intact.
  std::map<QuestKey, const PreBattle*> adult;
  for (const Information& quest : records) {
    if (IsAdult(quest)) adult.emplace(KeyOf(quest), &quest.preBattle);
  }
  for (Information& quest : records) {
    if (IsAdult(quest)) continue;
    // Remembers the adult quests already passed, so that two that name each other cannot keep the
    // loop running forever.
    std::set<QuestKey> skipped;
    while (true) {
      // Only the first quest listed for the quest's own area is looked at.
      const std::vector<int>* before = quest.preBattle.Find(std::to_string(quest.areaID));
      if (!before || before->empty()) break;
      auto found = adult.find({quest.areaID, before->front()});
      if (found == adult.end() || !skipped.insert(found->first).second) break;
      // The whole condition is replaced, including what it asks of other areas. If 12 needs the
      // adult quest 11 and that needs 10, then 12 now needs 10; the loop goes on in case 10 is an
      // adult quest too.
      quest.preBattle = PreBattle(*found->second);
    }
  }
}

template <typename Test>
RecordPtr<Information> FindFirst(const std::shared_ptr<const Records>& records, Test test) {
  auto found = std::ranges::find_if(*records, test);
  return found == records->end() ? nullptr : RecordPtr<Information>(records, &*found);
}

// No value means that there is no readable map, while an empty list means that the map has no such
// quests.
std::optional<BattleMapData::Infos> QuestsIn(const std::shared_ptr<const Records>& map,
                                             int areaID) {
  if (!map) return {};
  BattleMapData::Infos infos;
  for (const Information& quest : *map) {
    if (quest.areaID == areaID && !IsAdult(quest)) infos.emplace_back(map, &quest);
  }
  return infos;
}
}  // namespace

// ---- Loading.

bool BattleMapData::SetDataInfo(std::string json) {
  auto records = Read(std::move(json));
  if (!records) return false;
  for (Information& quest : *records) quest.AutoSetup();
  SkipAdultQuests(*records);
  table_ = std::move(records);
  maps_[markMapName] = table_;
  return true;
}

void BattleMapData::LoadMap(const std::string& mapName) {
  // ForgetMaps only clears the name. The stored maps are dropped here, at the next load, so that
  // the search below misses them and the file is read again.
  if (markMapName.empty()) maps_.clear();
  if (mapName == markMapName) return;
  auto known = maps_.find(mapName);
  if (known == maps_.end()) return MasterDataManager::instance().SetupMap(mapName);
  table_ = known->second;
  markMapName = mapName;
}

bool BattleMapData::SetOneDataInfo(std::string_view mapData) {
  // The last overlay is reused while both the text and the table beneath it are the same. Holding
  // `original` keeps that table alive, so a newly loaded one can never have its address and pass
  // for it.
  if (overwritten_.original == table_ && overwritten_.mapData == mapData) return true;
  auto overwrites = Read(std::string(mapData));
  if (!overwrites) return false;
  // Works on a copy, because the plain table is shared with maps_ and with records already handed
  // out.
  auto records = std::make_shared<Records>(*table_);
  for (Information& quest : *records) {
    auto overwrite = std::ranges::find(*overwrites, KeyOf(quest), KeyOf);
    // Sent quests only replace those of the table; one that the table lacks is not added.
    if (overwrite == overwrites->end()) continue;
    quest = *overwrite;
    quest.AutoSetup();
  }
  // The replaced quests bring their own conditions, which may name adult quests again.
  SkipAdultQuests(*records);
  overwritten_ = {std::string(mapData), table_, std::move(records)};
  return true;
}

void BattleMapData::LoadMapOf(int areaID, const BattleAreaInformation* areaInfo) {
  RecordPtr<BattleAreaInformation> found;
  if (!areaInfo) {
    found = BattleAreaData::GetInstance().Find(areaID);
    areaInfo = found.get();
  }
  // For an unknown area nothing is loaded, and the map that was current before stays so.
  if (areaInfo) LoadMap(areaInfo->mapName);
}

std::shared_ptr<const Records> BattleMapData::Under(std::string_view mapData) {
  if (mapData.empty()) return table_;
  return SetOneDataInfo(mapData) ? overwritten_.table : nullptr;
}

std::shared_ptr<const Records> BattleMapData::GetMap(int areaID,
                                                     const BattleAreaInformation* areaInfo) {
  LoadMapOf(areaID, areaInfo);
  auto overwrite = BattlePort::Current().overwriteMap();
  // The overlay applies only to the battle's own area. Other areas in the same map file still get
  // the plain table.
  return overwrite && overwrite->areaID == areaID ? Under(overwrite->mapData) : table_;
}

// ---- Quests of an area.

RecordPtr<Information> BattleMapData::GetDataInfo(int areaID, int questID,
                                                  const BattleAreaInformation* areaInfo) {
  auto map = GetMap(areaID, areaInfo);
  if (!map) return nullptr;
  return FindFirst(map, [&](const Information& quest) {
    return KeyOf(quest) == QuestKey(areaID, questID) && !IsAdult(quest);
  });
}

std::optional<BattleMapData::Infos> BattleMapData::GetDataInfos(
    int areaID, const BattleAreaInformation* areaInfo) {
  return QuestsIn(GetMap(areaID, areaInfo), areaID);
}

std::optional<BattleMapData::Infos> BattleMapData::GetSentQuests(int areaID,
                                                                 std::string_view mapData) {
  // Only the text passed in counts here, not the one of a running battle.
  LoadMapOf(areaID, nullptr);
  return QuestsIn(Under(mapData), areaID);
}

RecordPtr<Information> BattleMapData::GetSentQuest(int areaID, int questID,
                                                   std::string_view mapData) {
  for (const auto& quest : GetSentQuests(areaID, mapData).value_or(Infos())) {
    if (quest->questID == questID) return quest;
  }
  return nullptr;
}

RecordPtr<Information> BattleMapData::GetDataInfo_FirstQuest(
    int areaID, const BattleAreaInformation* areaInfo) {
  Infos infos = GetDataInfos(areaID, areaInfo).value_or(Infos());
  auto first =
      std::ranges::min_element(infos, {}, [](const auto& quest) { return quest->questID; });
  return first == infos.end() ? nullptr : *first;
}

std::string BattleMapData::GetQuestName(int areaID, int questID) {
  auto quest = GetDataInfo(areaID, questID);
  return quest ? quest->GetName() : std::string();
}

bool BattleMapData::IsQuestAdault(int areaID, int questID, const BattleAreaInformation* areaInfo) {
  // This has to come first: besides ruling out an ordinary quest, it loads the area's map into
  // table_, which is searched next.
  if (GetDataInfo(areaID, questID, areaInfo)) return false;
  return FindFirst(table_, [&](const Information& quest) {
           return KeyOf(quest) == QuestKey(areaID, questID) && IsAdult(quest);
         }) != nullptr;
}

bool BattleMapData::IsAvailableQuest(int areaID, int questID) {
  auto map = GetMap(areaID, nullptr);
  // An empty map makes the answer true, an unreadable one false.
  if (!map || map->empty()) return map != nullptr;
  // Records may share both ids and differ in their time; the first one whose time has come
  // decides.
  auto quest = FindFirst(map, [&](const Information& quest) {
    return KeyOf(quest) == QuestKey(areaID, questID) && quest.IsInTime();
  });
  return quest && quest->CanOpenQuest(nullptr, false);
}

// ---- Lists of quests.

RecordPtr<Information> BattleMapData::GetFirstMatchFilterQuest(int filter, const Infos& list) {
  auto found = std::ranges::find(list, filter, [](const auto& quest) { return quest->filter; });
  return found == list.end() ? nullptr : *found;
}

std::vector<int> BattleMapData::GetMapFilterList(const Infos& list) {
  std::vector<int> filters;
  for (const auto& quest : list) {
    if (!Contains(filters, quest->filter)) filters.push_back(quest->filter);
  }
  return filters;
}

// With a limit of 3, open quests 1 and 2 and locked ones 3, 4 and 5 of one area give 2, 1, 3. The
// area id is compared before the quest id.
BattleMapData::Infos BattleMapData::GetSortedQuestForSpeedAccess(const Infos& allQuests,
                                                                 int displayLimit) {
  // When everything fits, the list keeps the order it came in and is not sorted.
  if (displayLimit >= static_cast<int>(allQuests.size())) return allQuests;
  Infos open, locked;
  for (const auto& quest : allQuests) {
    (quest->GetLockStatus().isLock ? locked : open).push_back(quest);
  }
  StableSort(open, [](const auto& a, const auto& b) { return KeyOf(*a) > KeyOf(*b); });
  StableSort(locked, [](const auto& a, const auto& b) { return KeyOf(*a) < KeyOf(*b); });
  open.insert(open.end(), locked.begin(), locked.end());
  // The limit is below the number of quests here, so this only shortens the list; a negative limit
  // gives an empty one.
  open.resize(std::max(displayLimit, 0));
  return open;
}
