/*
 * Holds the table of all cards, merges newly loaded records into it and picks lists and filter
 * ranges from it. Queries scan the records in table order, and a negative `order` keeps a card out
 * of the player lists and the ranges. Which cards are owned comes from the current account, not
 * from the table. The list of memory cards and the records behind cached names are kept between
 * calls, and Loaded does not reset them.
 */
#include "masterdata/cards/CardData.h"

#include <algorithm>

#include "core/texts/Caption.h"
#include "core/texts/LanguageLoader.h"
#include "engine/values/Contains.h"
#include "engine/values/StableSort.h"
#include "masterdata/AccountPort.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CharBaseData.h"
#include "masterdata/cards/CharInfoData.h"

REGISTER_TABLE(CardData, "Card.json");

namespace {
// Behind every card of a team.
constexpr int kNoInitPos = 999999999;

// A card without the value, -1, adds no choice to a filter.
ValueRange RangeOf(const CardData& cards, int CardInformation::*value) {
  // The member pointer lets one scan serve limit, job, element and card type.
  ValueRange range;
  for (const CardInformation& info : *cards.GetTable()) {
    if (info.order >= 0 && info.*value >= 0) range.Include(info.*value);
  }
  return range;
}

// Compares card ids, not asset ids, so one copy is enough. It walks the whole list of owned cards
// when there is no match.
bool IsOwned(const CardInformation& info) {
  const CardList& cards = AccountPort::Current().cards();
  return std::any_of(cards.begin(), cards.end(),
                     [&info](const auto& card) { return card->id == info.id; });
}
}  // namespace

std::string CardInformation::GetName(const UserInfo* profile) const {
  if (isMain) {
    AccountPort& account = AccountPort::Current();
    // A given profile goes before the signed-in one. With neither, the avatar is named like any
    // other card.
    if (!profile) profile = account.myProfile();
    if (profile) return account.avatar(*profile).name;
  }
  std::string own = SerialDataInfo::GetName(profile);
  // A variant without a name of its own borrows that of its base card. GetCacheName reads the
  // caption directly instead of calling GetName, so the fallback goes one step and cannot loop.
  bool hasBase = originIDBind > 0 && originIDBind != id;
  return own.empty() && hasBase ? CardData::GetCacheName(originIDBind) : own;
}

std::string CardInformation::GetTitle() const {
  return LanguageLoader::GetInstance().GetCaption(title);
}

std::string CardInformation::GetJob() const {
  return Caption::Get("2_lobby_filter_JOB_" + std::to_string(job));
}

std::optional<std::pair<float, float>> CardInformation::checkMultiGrid() const {
  // A footprint of 2 by 1 is returned, while 1 by 1 and the unset -1 count as a single cell.
  if (gridRangeX < 1 || gridRangeY < 1 || (gridRangeX == 1 && gridRangeY == 1)) return {};
  return std::pair<float, float>(gridRangeX, gridRangeY);
}

bool CardInformation::HasLibraryAbility() const {
  // All three values start at -1, and the ability exists only once each of them is set.
  return libraryAbilityLevel >= 0 && libraryAbilityLimit >= 0 && libraryAbilitySkill >= 0;
}

bool CardData::SetDataInfo(std::string json) {
  // Empty text counts as success and leaves the table as it stands.
  return json.empty() || Table::SetDataInfo(std::move(json));
}

void CardData::Loaded(Records& records) {
  for (CardInformation& info : records) {
    // Done before the merge, while the new records are still in place; the loop below moves them
    // out.
    if (info.id != 0 && !Contains(info.tag, info.id)) info.tag.push_back(info.id);
  }

  Records merged = *GetTable();
  merged.reserve(merged.size() + records.size());
  std::unordered_map<int, size_t> places;
  for (size_t i = 0; i < merged.size(); ++i) places[merged[i].id] = i;
  for (CardInformation& info : records) {
    // The size of `merged` is the index that push_back will fill next, so a new id is noted with
    // its final place. An id already known, even from earlier in the same load, keeps its place
    // and gets the later record: a table of 1, 2 that receives 2, 3 becomes 1, new 2, 3.
    auto [place, isNew] = places.emplace(info.id, merged.size());
    if (isNew) {
      merged.push_back(std::move(info));
    } else {
      merged[place->second] = std::move(info);
    }
  }
  records = std::move(merged);
}

RecordPtr<CardInformation> CardData::GetDataInfo(int id) const {
  auto found = Find(id);
  // Find alone stays silent, for callers to whom a missing card is normal.
  if (!found) LogWarning("Cannot find id: " + std::to_string(id));
  return found;
}

RecordPtr<CardInformation> CardData::GetDataInfoMain() const {
  const CardList& cards = AccountPort::Current().cards();
  int firstID = cards.empty() ? -1 : cards.front()->id;
  return FindFirst(
      [firstID](const CardInformation& info) { return info.isMain || info.id == firstID; });
}

int CardData::GetCardBaseID(int cardID) const {
  auto info = GetDataInfo(cardID);
  return info ? info->originIDBind : -1;
}

std::string CardData::GetCacheName(int cardID) {
  CardData& cards = GetInstance();
  // Creates an empty entry on the first request. A failed lookup leaves it empty, so the next call
  // tries again and can find a card loaded since. Only the record is kept; the caption is fetched
  // on each call.
  RecordPtr<CardInformation>& cached = cards.cacheNameList_[cardID];
  if (!cached) cached = cards.GetDataInfo(cardID);
  return cached ? LanguageLoader::GetInstance().GetCaption(cached->name) : std::string();
}

int CardData::GetInitPosByAssetID(std::string_view assetID) {
  for (const auto& card : AccountPort::Current().cards()) {
    if (card->assetID != assetID) continue;
    auto info = GetInstance().GetDataInfo(card->id);
    // An owned card without a record also goes behind the others.
    return info ? info->initPos : kNoInitPos;
  }
  return kNoInitPos;
}

CardData::Infos CardData::GetPlayerCardDatas(const NeedFilter& needFilter) const {
  CharBaseData& characters = CharBaseData::GetInstance();
  return FindAll([&](const CardInformation& info) {
    return info.order >= 0 && info.cardType == static_cast<int>(Type::Unit) &&
           !characters.IsBaseChar(info.id) && !(needFilter && needFilter(info));
  });
}

const CardData::Infos& CardData::GetPlayerMemoryCardData(const NeedFilter& needFilter) {
  // An empty list is the sign that nothing was found yet, so the search repeats until it finds
  // something. Callers get a reference to the member, not a copy.
  if (memoryCardTable_.empty()) {
    memoryCardTable_ = FindAll([&](const CardInformation& info) {
      return info.order >= 0 && info.cardType == static_cast<int>(Type::MemoryCard) &&
             !(needFilter && needFilter(info));
    });
  }
  return memoryCardTable_;
}

CardData::Infos CardData::GetMonsterCardDatas(bool needCharInfo,
                                              const NeedFilter& needFilter) const {
  CharInfoData& characters = CharInfoData::GetInstance();
  return FindAll([&](const CardInformation& info) {
    // Takes orders of 0 and below, whereas the player lists take 0 and above, so a card of order 0
    // can pass both.
    return info.order <= 0 && !(needFilter && needFilter(info)) &&
           (!needCharInfo || characters.GetDataInfo(info.libraryInfo));
  });
}

CardData::Infos CardData::GetSortedQuestForSpeedAccess(const Infos& allCards, int displayLimit) {
  // When everything fits, the list comes back in its incoming order, without sorting.
  if (displayLimit >= static_cast<int>(allCards.size())) return allCards;
  struct Ranked {
    RecordPtr<CardInformation> info;
    bool isOwned;
  };
  std::vector<Ranked> ranked;
  // Ownership is settled once per card here, since asking within the comparison would scan the
  // account's cards again and again.
  for (const auto& info : allCards) ranked.push_back({info, IsOwned(*info)});
  StableSort(ranked, [](const Ranked& a, const Ranked& b) {
    // Owned cards come first, then the higher `order`. With a limit of 2, an owned card of order 5
    // and others of 9 and 7 give 5, then 9.
    return a.isOwned != b.isOwned ? a.isOwned : a.info->order > b.info->order;
  });
  // The early return above ensures that this only shortens the list; a negative limit gives an
  // empty one.
  ranked.resize(std::max(displayLimit, 0));
  Infos first;
  for (Ranked& card : ranked) first.push_back(std::move(card.info));
  return first;
}

ValueRange CardData::GetLimitRange() const {
  // The choice starts at 0 whatever the lowest limit in the table is.
  return {0, RangeOf(*this, &CardInformation::limit).max};
}

ValueRange CardData::GetRareRange() const {
  ValueRange range;
  for (const CardInformation& info : *GetTable()) {
    // Both ends count, because an owned card has a rarity of its own, and CanDisplay filters by
    // that one.
    if (info.order >= 0 && info.rare >= 1) range.Include(info.rare, info.RareMax());
  }
  return range;
}

ValueRange CardData::GetJobRange() const { return RangeOf(*this, &CardInformation::job); }
ValueRange CardData::GetElemRange() const { return RangeOf(*this, &CardInformation::elem); }
ValueRange CardData::GetCardTypeRange() const { return RangeOf(*this, &CardInformation::cardType); }
