/*
 * Decides whether a quest area is open and how many plays are left in it today, and translates
 * between categories and screen tabs. CanUse builds on RestDailyTimes, which subtracts the plays
 * made from the limit that GetPlayLogLimit has adjusted by the player's benefits.
 */
#include "masterdata/quests/BattleAreaData.h"

#include <algorithm>

#include "masterdata/AccountPort.h"
#include "masterdata/quests/BattleMapData.h"

REGISTER_TABLE(BattleAreaData, "Map/BattleArea.json");

namespace {
using Category = BattleAreaInformation::Category;
constexpr std::pair<Category, std::string_view> kTabs[] = {
    {Category::MAIN, "tab_0"}, {Category::OTHER, "tab_1"}, {Category::EVENT, "tab_2"}};
}  // namespace

bool BattleAreaInformation::CanOpenArea(const QuestProgress* progress) const {
  if (preBattle.empty()) return true;
  // An area without quests asks for nothing, but some quest has to be asked for.
  PreBattle asked;
  // Areas with an empty list are dropped before the check. If all lists are empty, nothing is left
  // to ask for and the area stays closed, unlike one with an empty preBattle, which is open.
  for (const auto& [areaID, quests] : preBattle) {
    if (!quests.empty()) asked[areaID] = quests;
  }
  return !asked.empty() && BattleMapData::IsPreBattleeAllPassed(asked, progress);
}

int BattleAreaInformation::GetPlayLogLimit() const {
  int limit = playLogLimit ? playLogLimit->playLogLimit : 0;
  return AccountPort::Current().withBenefits(limit, "times", id, -1).value;
}

int BattleAreaInformation::RestDailyTimes(int logCount) const {
  if (!HasDailyLimit()) return -1;
  // The limit check above also guarantees that playLogLimit holds a value here.
  if (logCount < 0) logCount = AccountPort::Current().playLogCount(playLogLimit->playLogKey);
  // Five plays against a limit of three give 0 and not -2; a negative result would be confused
  // with the -1 for no limit.
  return std::max(GetPlayLogLimit() - logCount, 0);
}

bool BattleAreaInformation::CanUse(int logCount) const {
  return !HasDailyLimit() || RestDailyTimes(logCount) > 0;
}

std::string BattleAreaInformation::GetCategory(Category category) {
  for (const auto& [known, tab] : kTabs) {
    if (known == category) return std::string(tab);
  }
  return {};
}

Category BattleAreaInformation::GetCategory(std::string_view tab) {
  for (const auto& [category, known] : kTabs) {
    if (known == tab) return category;
  }
  return Category::NONE;
}

std::vector<RecordPtr<BattleAreaInformation>> BattleAreaData::GetDataInfo(Category category) const {
  return FindAll([category](const Information& area) { return area.category == category; });
}

int BattleAreaData::GetLatestAreaByCategory(Category category) const {
  auto area = FindFirst([category](const Information& area) { return area.category == category; });
  return area ? area->id : -1;
}
