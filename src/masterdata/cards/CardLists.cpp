// How lists of cards sort and filter, and which cards the player has marked.
#include "core/settings/ClientConfig.h"
#include "core/texts/Caption.h"
#include "engine/values/Contains.h"
#include "engine/values/Rounding.h"
#include "masterdata/AccountPort.h"
#include "masterdata/FilterQuery.h"
#include "masterdata/SortKey.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/cards/GetStatusInput.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/skills/Strength.h"

namespace {
// Works out the complete status anew for the signed-in player, so sorting by strength or by a stat
// costs one such calculation per card.
AbilityStatus::ForDouble FullStatus(const CardInformation& info, const Card& card) {
  return info.GetStatus_all(GetStatusInput(card, true, AccountPort::Current().myProfile()));
}

// Cards of one character stand together, where the base card has its place.
int CharacterOrder(const CardInformation& info) {
  // A base card with order 40 gives 40 to itself and to its variants. If the base has no record,
  // its id serves as the order, which still keeps the variants together.
  if (info.originIDBind == info.id) return info.order;
  auto base = CardData::GetInstance().Find(info.originIDBind);
  return base ? base->order : info.originIDBind;
}

// The more benefits name a card before others, the higher.
int BonusRank(const CardInformation& info) {
  auto favoured = AccountPort::Current().favouredCards();
  // With three benefits, a card named by the first gets 4, by the third 2, and by none 0, since
  // its priority is then 4. Without a list every card gets 0.
  return favoured ? static_cast<int>(favoured->size()) - info.GetBonusBenefitPriority() + 1 : 0;
}

// Whole numbers that lists sort by. Some are also shown beside the card.
struct SortValue {
  std::string_view sortType;
  // Whether the number is also handed to the caller through `value`.
  bool isShown;
  // The lambdas below capture nothing, so they convert to plain function pointers and the table
  // can be constexpr.
  int (*get)(const CardInformation& info, const Card& card);
};
// GetSortUID searches these names before those of the stats. ROLE is turned round: roles 0, 1 and
// 2 become 2, 1 and 0, and an unset role of -1 becomes 3.
constexpr SortValue kSortValues[] = {
    {"BP", true,
     [](const CardInformation& info, const Card& card) {
       return StrengthOf(FullStatus(info, card));
     }},
    {"ROLE", true, [](const CardInformation& info, const Card&) { return 2 - info.role; }},
    {"KIZUNA", true,
     [](const CardInformation& info, const Card& card) { return card.GetKizunaLevel(&info); }},
    {"BONUSCARD", true, [](const CardInformation& info, const Card&) { return BonusRank(info); }},
    {"MOV", true, [](const CardInformation& info, const Card&) { return info.mov; }},
    {"LEVEL", false,
     [](const CardInformation& info, const Card& card) { return card.GetLevel(&info); }},
    {"MEMORYLEVEL", false,
     [](const CardInformation& info, const Card& card) { return card.GetLevel(&info); }},
    {"RARE", false, [](const CardInformation&, const Card& card) { return card.rare; }},
    {"LIMIT", false, [](const CardInformation&, const Card& card) { return card.limit; }},
    {"CHAR_ID", false,
     [](const CardInformation& info, const Card&) { return CharacterOrder(info); }},
    {"MEMORY_ID", false,
     [](const CardInformation& info, const Card&) { return CharacterOrder(info); }},
};
}  // namespace

std::string CardInformation::GetSortUID(std::string_view sortType, int index, const Card& card,
                                        double& value) const {
  // Set first, so that sort types with nothing to show leave -1 behind.
  value = -1;
  for (const SortValue& sort : kSortValues) {
    if (sort.sortType != sortType) continue;
    int number = sort.get(*this, card);
    if (sort.isShown) value = number;
    return SortKey(number, index);
  }
  if (const AbilityStatus::Stat* stat = AbilityStatus::FindStat(sortType)) {
    double amount = FullStatus(*this, card).*stat->real;
    // Rates are shown as percentages with two decimals, so 0.1234 becomes 12.34; other stats are
    // rounded to whole numbers.
    value = stat->IsRate() ? RoundHalfEven(amount * 100, 2) : RoundToInt(amount);
    // `value` is a double, so whole stats are rounded again to pass an int, as the table's numbers
    // do.
    return stat->IsRate() ? SortKey(value, index) : SortKey(RoundToInt(amount), index);
  }
  // Sort types that are neither in the table nor the name of a stat are left to the base class.
  return SerialDataInfo::GetSortUID(sortType, index, value);
}

int CardInformation::GetBonusBenefitPriority() const {
  auto favoured = AccountPort::Current().favouredCards();
  if (!favoured) return 0;
  for (size_t i = 0; i < favoured->size(); ++i) {
    if (Contains((*favoured)[i], id)) return static_cast<int>(i);
  }
  // One more than the last possible rank, so that BonusRank comes out at exactly 0 for a card that
  // no benefit names.
  return static_cast<int>(favoured->size()) + 1;
}

bool CardInformation::CanDisplay(const std::vector<std::string>& filterList, const Card* card,
                                 bool isIntersection) const {
  int cardID = card ? card->id : id;
  // Gives the card's value for one filter key; FilterQuery compares it with the chosen ones. Marks
  // and skins answer 1 or 0, and an unknown key answers -1.
  auto value = [&](std::string_view key, const FilterQuery::Chosen& chosen) -> int {
    if (key == "JOB") return job;
    if (key == "ELEM") return elem;
    // An owned card is judged by the rarity it has reached, any other by that of its record.
    if (key == "RARE" || key == "MEMORYRARE") return card ? card->rare : rare;
    // Choosing 0 lets owned cards of every limit break through, because the answer is then 0 as
    // well: with 0 and 3 chosen, a card at 2 still answers 0. A card that the player lacks answers
    // -1.
    if (key == "LIMIT") return !card ? -1 : Contains(chosen, 0) ? 0 : card->limit;
    if (key == "FAVORITE") return Contains(CardData::GetFavoriteList(), cardID);
    if (key == "HASSKIN") return CardData::CheckCardSkin(cardID);
    return -1;
  };
  return FilterQuery(filterList).CheckMatch(value, isIntersection);
}

std::string CardData::GetKizunaNameByCardType(int cardType) {
  return Caption::Get("ui_kizuna_cardType_" + std::to_string(cardType));
}
std::string CardData::GetKizunaNameByCardType(const CardInformation& info) {
  return GetKizunaNameByCardType(info.cardType);
}

std::vector<int> CardData::GetFavoriteList() {
  const char* key = ClientConfigKey::ForString::favoriteCardList;
  // Read and parsed on every call, also for each card that CanDisplay checks by this key.
  std::string json = ClientConfig::Get<std::string>(key);
  std::vector<int> favourites;
  if (json.empty()) {
    // Stores an empty list the first time, so that later calls find valid JSON to read.
    ClientConfig::Set(key, "[]");
  } else {
    ReadJson(std::move(json), favourites);
  }
  return favourites;
}

bool CardData::CheckCardSkin(int cardID) {
  return ItemData::GetInstance().FindFirst([cardID](const ItemInformation& info) {
    // `param1` names the card that the skin is made for, whereas Card::GetSkinInfo takes the look
    // from `param2`.
    return info.param1 == cardID && info.HasUsage(ItemUsageType::Skin);
  }) != nullptr;
}

void CardData::SnapShotTableByUID(
    std::string_view sortType, const OrderedMap<std::string, int>& indices,
    const OrderedMap<std::string, std::shared_ptr<const Card>>& cards) {
  // Old texts go first, or cards that left the list would keep theirs from the previous sort.
  snapShotTable.clear();
  for (const auto& [name, card] : cards) {
    auto info = Find(card->id);
    if (!info) {
      LogWarning("Cannot find carddata by " + std::to_string(card->id));
      // Cards without a record or an index get no text, so whoever reads the snapshot must expect
      // missing names.
      continue;
    }
    const int* index = indices.Find(name);
    if (!index) {
      LogWarning("Cannot find index by " + std::to_string(card->id) + " (uuid=" + name + ")");
      continue;
    }
    // GetSortUID assigns this before reading it, so it needs no starting value. The snapshot keeps
    // only the text.
    double unused;
    snapShotTable[name] = info->GetSortUID(sortType, *index, *card, unused);
  }
}
