/*
 * Holds the rules of the item table: which records a filter, a usage or a card matches, how items
 * sort, and what owned ones add to the stats. ItemInformation judges a single record, and ItemData
 * runs these checks over the table or over a list of owned items. Expiry is measured against the
 * server time of the account port, and the gem ids come from the configuration.
 */
#include "masterdata/items/ItemData.h"

#include <algorithm>

#include "core/settings/ConfigIntData.h"
#include "engine/values/Contains.h"
#include "masterdata/AccountPort.h"
#include "masterdata/FilterQuery.h"
#include "masterdata/SortKey.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/items/Item.h"

REGISTER_TABLE(ItemData, "Item.json");

std::vector<ItemUsageType> ItemInformation::TypeExtra() const {
  std::vector<UsageType> types = usage_extra;
  // The main usage goes last, and is not repeated when the extra ones already name it.
  if (!Contains(types, usage)) types.push_back(usage);
  return types;
}

bool ItemInformation::HasUsage(UsageType wanted) const {
  return usage == wanted || Contains(usage_extra, wanted);
}

TimePeriod ItemInformation::Time() const { return TimePeriod(dateBegin, dateEnd, durationSec); }

bool ItemInformation::CanDisplay(const std::vector<std::string>& filterList,
                                 bool isIntersection) const {
  // Gives the filter a number for each key it asks about: card souls are 0 under CARDTYPE and
  // other items 1, while an unknown key yields -1.
  auto value = [this](std::string_view key, const FilterQuery::Chosen&) {
    if (key == "RARE") return rare;
    if (key == "CARDTYPE") return usage == UsageType::CardSoul ? 0 : 1;
    return -1;
  };
  return FilterQuery(filterList).CheckMatch(value, isIntersection);
}

std::string ItemInformation::GetSortUID(std::string_view sortType, int index, const Item* item,
                                        double& abilityValue) const {
  // Set before any return, so that a caller does not see an old value. Of the sort types handled
  // here, USAGE alone replaces it.
  abilityValue = -1;
  if (sortType == "RARE") return SortKey(rare, id);
  if (sortType == "USAGE") {
    abilityValue = static_cast<int>(usage);
    return SortKey(static_cast<int>(usage), id);
  }
  // Without an owned item the amount, and below it the time, count as 0, so a bare record can
  // still be sorted.
  if (sortType == "AMOUNT") return SortKey(item ? item->amount : 0, id);
  if (sortType == "TIME") return SortKey(item ? item->GetEndTime().Ticks() : int64_t{0}, id);
  return SerialDataInfo::GetSortUID(sortType, index, abilityValue);
}

bool ItemInformation::GetSmallSprite(Sprite* sprite) const {
  bool hasSmall = !s_atlasName.empty() && !s_iconName.empty();
  // The small icon is tried when both of its names are filled; if it cannot be had, the normal
  // sprite takes its place.
  return (hasSmall && SerialDataInfo::GetSprite(sprite, s_atlasName, s_iconName)) ||
         GetSprite(sprite);
}

bool ItemInformation::Kizuna_IsMatchRule(int cardID) const {
  return Kizuna_IsMatchRule(CardData::GetInstance().GetDataInfo(cardID).get());
}

bool ItemInformation::Kizuna_IsMatchRule(const CardInformation* card) const {
  if (!card || paramA1.empty()) return false;
  auto isCardID = [](int value) { return value > 999; };
  // One value above 999 makes the whole list card ids, of which the card must be one. Otherwise
  // every value is a condition: 3 and 21 fit a card with `rare` 3 and `elem` 21, while 3 and 4 fit
  // none, as both ask for `rare`. Values such as 30 belong to no range and fail the list.
  if (std::any_of(paramA1.begin(), paramA1.end(), isCardID)) return Contains(paramA1, card->id);
  return std::all_of(paramA1.begin(), paramA1.end(), [card](int value) {
    if (value >= 1 && value <= 19) return value == card->rare;
    if (value == 0 || (value >= 20 && value <= 29)) return value == card->elem;
    return false;
  });
}

ItemData::Infos ItemData::GetAllDataInfo() const {
  // Read once, so that all records are measured against the same moment.
  DateTime now = AccountPort::Current().serverTime();
  return FindAll([now](const ItemInformation& info) { return !info.Time().IsExpiredTime(now); });
}

ItemData::Infos ItemData::GetInfosByCondition(const FilterCondition& condition) const {
  // No condition gives an empty list, not the whole table.
  if (!condition) return {};
  return FindAll(condition);
}

ItemData::Infos ItemData::GetInfoListByUsage(UsageType usage) const {
  return FindAll([usage](const ItemInformation& info) { return info.HasUsage(usage); });
}

int ItemData::GetIDByUsage(UsageType usage) const {
  // An item that has the usage merely as an extra one counts too.
  auto found = FindFirst([usage](const ItemInformation& info) { return info.HasUsage(usage); });
  if (found) return found->id;
  LogWarning("Missing Item Information: usage " + std::to_string(static_cast<int>(usage)));
  return -1;
}

int ItemData::GetTotalCountByUsage(UsageType usage) const {
  auto table = GetTable();
  return static_cast<int>(std::count_if(
      table->begin(), table->end(),
      [usage](const ItemInformation& info) { return info.order >= 0 && info.HasUsage(usage); }));
}

ValueRange ItemData::GetRareRange() const {
  ValueRange range;
  for (const ItemInformation& info : *GetTable()) {
    // Hidden records, currencies and titles must not widen the range.
    bool isShown = info.order >= 0 && info.usage != UsageType::None &&
                   info.usage != UsageType::Currency && info.usage != UsageType::Title;
    if (isShown) range.Include(info.rare);
  }
  return range;
}

AbilityStatus::ForInt ItemData::GetAbilityFromItemType(
    const std::vector<std::shared_ptr<Item>>& items, UsageType usage) {
  AbilityStatus::ForInt sum;
  for (const auto& item : items) {
    if (item->amount < 1) continue;
    auto info = GetInstance().GetDataInfo(item->id);
    // Here the main usage alone decides, unlike in HasUsage. The amount does not multiply the
    // stats: five of an item give as much as one.
    if (!info || info->usage != usage) continue;
    for (const AbilityStatus::Stat& stat : AbilityStatus::Stats()) {
      // A stat may lack its whole or its rate member; a null member pointer must not be followed.
      if (stat.whole) sum.*stat.whole += (*info).*stat.whole;
      if (stat.rate) sum.*stat.rate += (*info).*stat.rate;
    }
  }
  return sum;
}

bool ItemData::IsGem(int id) {
  // The free gem and the paid gems of both platforms have item ids of their own, and each of them
  // counts as a gem.
  return id == ConfigIntData::GetInstance().GetConfig("itemIDForFreeGem") || IsPaidGem(id);
}

bool ItemData::IsPaidGem(int id) {
  ConfigIntData& config = ConfigIntData::GetInstance();
  return id == config.GetConfig("itemIDForiOSGem") || id == config.GetConfig("itemIDForAndroidGem");
}

bool ItemData::IsGem(Currency currency) {
  return currency == Currency::GEM || currency == Currency::FREE_GEM ||
         currency == Currency::PAID_GEM;
}

void ItemData::SnapShotTableByUID(std::string_view sortType,
                                  const std::vector<std::shared_ptr<Item>>& items) {
  // Starts afresh, so keys of items no longer in the list do not linger. Entries are kept by item
  // id: of two with the same id the later one stays.
  snapShotTable.clear();
  for (size_t i = 0; i < items.size(); ++i) {
    const Item& item = *items[i];
    auto info = Find(item.id);
    if (!info) {
      LogWarning("Cannot find carddata by " + std::to_string(item.id));
      continue;
    }
    double unused;
    // The index is the place in the given list, and items skipped for want of a record still take
    // up theirs.
    snapShotTable[item.id] = info->GetSortUID(sortType, static_cast<int>(i), &item, unused);
  }
}
