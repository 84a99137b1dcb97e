// What a quest's record says of itself. How it opens for the player stands in QuestRules.cpp.
#include "masterdata/quests/BattleMapInformation.h"

#include <algorithm>
#include <set>

#include "core/settings/ConfigIntData.h"
#include "core/texts/LanguageLoader.h"
#include "engine/Log.h"
#include "engine/values/TextFormat.h"
#include "masterdata/SerialDataInfo.h"
#include "masterdata/items/GiftLines.h"

namespace {
using Information = BattleMapInformation;
using PointData = Information::PointData;
using WinCondition = Information::WinCondition;

std::string GetCaption(const LanguageTable& text) {
  return LanguageLoader::GetInstance().GetCaption(text);
}

// The first two conditions have parameters of their own, all others share the third list.
template <typename Condition>
std::vector<std::vector<int>> ByCondition(const std::vector<Condition>& conditions,
                                          const std::vector<int>& first,
                                          const std::vector<int>& second,
                                          const std::vector<int>& others) {
  // Entry i belongs to condition i, so the result is as long as `conditions`. With four
  // conditions, entries 2 and 3 are each a copy of `others`; parameters for conditions that do not
  // exist are dropped.
  std::vector<std::vector<int>> params;
  for (size_t i = 0; i < conditions.size(); ++i) {
    params.push_back(i == 0 ? first : i == 1 ? second : others);
  }
  return params;
}
}  // namespace

std::string Information::GetName() const { return GetCaption(questName); }
std::string Information::GetSubName() const { return GetCaption(subName); }
std::string Information::GetInfo() const { return GetCaption(questInfo); }
std::string Information::GetStrategyHint() const { return GetCaption(strategyHint); }
std::string Information::GetOutline(bool isEnd) const {
  return GetCaption(isEnd ? endStoryOutline : storyOutline);
}
bool Information::GetSprite(Sprite* sprite) const {
  return SerialDataInfo::GetSprite(sprite, atlasName, iconName);
}

// ---------------------------------------------------------------------------------------------

bool Information::IsBossQuest() const {
  return teamType_ == "worldboss" || teamType_ == "raidboss";
}
bool Information::hasBoss() const { return std::ranges::any_of(pointObject, &PointData::isBoss); }
// A point with id -1 waits for a card of the player's choice, so a single one makes this false.
// Without any points it is true.
bool Information::IsRolePlay() const {
  return std::ranges::none_of(pointObject, [](const PointData& point) { return point.id == -1; });
}
bool Information::IsGvGBattle() const {
  return std::ranges::any_of(pointObject, [](const PointData& point) { return point.battle >= 0; });
}
// Counts distinct numbers, not points: battles 0, 0 and 1 give 2. The default -1 is a number like
// any other, so a quest that sets none gives 1, and one without points 0.
int Information::BattleCount() const {
  std::set<int> battles;
  for (const PointData& point : pointObject) battles.insert(point.battle);
  return static_cast<int>(battles.size());
}
bool Information::IsEnemyWave() const {
  return std::ranges::any_of(pointObject, [](const PointData& point) { return point.wave >= 1; });
}
bool Information::MyTeamHasMultiWave() const {
  // Exactly twelve open places; eleven or thirteen do not count.
  constexpr int kTwoTeams = 12;
  return std::ranges::count_if(pointObject, &PointData::IsOpenSlot) == kTwoTeams;
}

// One entry for each open place, in the order of `pointObject`. Waves 0, 0, 1 come back as all
// three; 0, 0, 0 gives an empty list.
std::vector<int> Information::GetMyTeammateWave() const {
  std::vector<int> waves;
  for (const PointData& point : pointObject) {
    if (point.IsOpenSlot()) waves.push_back(point.wave);
  }
  bool hasLater = std::ranges::any_of(waves, [](int wave) { return wave >= 1; });
  return hasLater ? waves : std::vector<int>();
}

// Open places appear as -1 and repeated cards stay repeated, so the size equals GetPointCount.
std::vector<int> Information::GetMembers(PointType pointType) const {
  std::vector<int> members;
  for (const PointData& point : pointObject) {
    if (point.type == pointType) members.push_back(point.id);
  }
  return members;
}
int Information::GetPointCount(PointType pointType) const {
  return static_cast<int>(std::ranges::count(pointObject, pointType, &PointData::type));
}

// Compares the floats exactly, without tolerance, and takes the first match. The pointer leads
// into `pointObject`, so it must not be kept across a change of that vector.
const PointData* Information::GetPoint(float x, float y) const {
  auto found = std::ranges::find_if(
      pointObject, [&](const PointData& point) { return point.x == x && point.y == y; });
  return found == pointObject.end() ? nullptr : &*found;
}

bool Information::IsContainedLoot(int itemID) const {
  return std::ranges::find(loots, itemID, &Stuff::id) != loots.end();
}

// Null until AutoSetup has filled `starParam_`. A condition without parameters gives a pointer to
// an empty list, not null.
const std::vector<int>* Information::GetStarCondition(int idx) const {
  bool exists = idx >= 0 && idx < static_cast<int>(starParam_.size());
  return exists ? &starParam_[idx] : nullptr;
}

// ---------------------------------------------------------------------------------------------

void Information::AutoSetup() {
  // Has to come before ByCondition, so that the default condition gets its entry in `_winParam`
  // too.
  if (winType.empty()) winType.push_back(WinCondition::WipeEnemyInTurns);
  _winParam = ByCondition(winType, winParam1, winParam2, winParam3);
  for (size_t i = 0; i < winType.size(); ++i) {
    if (!_winParam[i].empty()) continue;
    if (winType[i] == WinCondition::DefendVIP) {
      // The list stays empty here, so whoever reads `_winParam` has to allow for that.
      LogWarning(
          Format("[{0},{1}] win type[DefendVIP] didn't initialize any param.", areaID, questID));
    } else {
      // With `maxTurn` 3600 and an empty `winParam1`, entry 0 becomes {3600}.
      _winParam[i] = {maxTurn};
    }
  }
  starParam_ = ByCondition(starType, starParam1, starParam2, starParam3);

  // The number of star conditions sets how many gift slots are read: two conditions, two slots.
  gift = GetGifts(*this, static_cast<int>(starType.size()), "", "_gift{0}");
  loots =
      GetGifts(*this, ConfigIntData::GetInstance().GetConfig("stuffMax_mapLoots"), "", "_loots{0}");
}
