/*
 * Finds, filters, sorts and shows the player's cards for the lists of other screens. Arrange gives
 * each card that passes the filter one Keyed and sorts those instead of the cards; Show then binds
 * the result to cells. Keys that need stats come from FullStatus, whose shared cache is emptied
 * when the account's state number changes. WorkOutStats can fill that cache in advance.
 */
#include "features/cards/list/CardFill.h"

#include <algorithm>
#include <unordered_map>

#include "engine/Singleton.h"
#include "masterdata/cards/CharBaseData.h"
#include "masterdata/cards/GetStatusInput.h"
#include "masterdata/skills/Strength.h"
#include "model/ClientData.h"
#include "ui/framework/cells/UICard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/sorting/UISortNFilterHint.h"

namespace CardFill {
namespace {
struct KnownStats {
  // The keys are shared pointers, so a cached card stays alive, and its address cannot pass to
  // another card, until the cache is cleared.
  std::unordered_map<CardPtr, AbilityStatus::ForDouble> byCard;
  uint64_t accountState = 0;
};

// Another number after each reply that has brought anything.
uint64_t AccountState() {
  const ClientData& account = ClientData::instance();
  auto state = static_cast<uint64_t>(reinterpret_cast<uintptr_t>(account.myProfile.get()));
  for (const auto& [name, ticks] : account.updateTime) state += static_cast<uint64_t>(ticks);
  return state;
}

// Equal numbers keep the order of the list; texts hold that in themselves.
struct Keyed {
  // The default comparison goes through the members in this order, so their order is part of the
  // sort: number, then text, then index.
  double number = 0;
  std::string text;
  int index = 0;
  auto operator<=>(const Keyed&) const = default;
};

Keyed KeyOf(const CardPtr& card, const std::string& sortType, int index) {
  if (sortType == "BP") return {double(StrengthOf(FullStatus(card))), {}, index};
  if (const auto* stat = AbilityStatus::FindStat(sortType)) {
    return {FullStatus(card).*stat->real, {}, index};
  }
  // GetSortUID also hands back a number through this argument; sorting needs only the text.
  double shown;
  const auto info = CardData::GetInstance().Find(card->id);
  return {0, info->GetSortUID(sortType, index, *card, shown), index};
}
}  // namespace

CardPtr Owned(std::string_view assetID) {
  if (assetID.empty()) return nullptr;
  return FindFirst(ClientData::instance().myCards,
                   [assetID](const Card& card) { return card.assetID == assetID; });
}

CardList AllOwned(const std::vector<std::string>& assetIDs) {
  // The map holds views and pointers into the account's own list, so that list must not change
  // while this function runs.
  std::unordered_map<std::string_view, const CardPtr*> byID;
  for (const CardPtr& card : ClientData::instance().myCards) byID.emplace(card->assetID, &card);
  CardList cards;
  for (const std::string& assetID : assetIDs) {
    if (const auto found = byID.find(assetID); found != byID.end()) cards.push_back(*found->second);
  }
  return cards;
}

CardList OfKind(CardType kind) {
  CardList cards = ClientData::instance().myCards;
  std::erase_if(cards, [kind](const CardPtr& card) {
    const auto info = CardData::GetInstance().Find(card->id);
    return !info || info->cardType != static_cast<int>(kind) ||
           CharBaseData::GetInstance().IsBaseChar(card->id);
  });
  return cards;
}

std::vector<std::string> AssetIDs(const CardList& cards) {
  std::vector<std::string> assetIDs;
  for (const CardPtr& card : cards) assetIDs.push_back(card->assetID);
  return assetIDs;
}

// The reference points into the cache. Adding other cards leaves it valid, but the first call
// after a change of the account clears the map, so use it at once or copy it.
const AbilityStatus::ForDouble& FullStatus(const CardPtr& card) {
  KnownStats& known = Singleton<KnownStats>();
  const uint64_t state = AccountState();
  // Stores the new state and compares the old one with it in a single step.
  if (std::exchange(known.accountState, state) != state) known.byCard.clear();
  const auto [place, isNew] = known.byCard.try_emplace(card);
  if (const auto info = isNew ? CardData::GetInstance().Find(card->id) : nullptr) {
    place->second =
        info->GetStatus_all(GetStatusInput(*card, true, ClientData::instance().myProfile.get()));
  }
  return place->second;
}

Routine WorkOutStats() {
  constexpr size_t kCardsPerFrame = 64;
  // A copy, because the account's list may change while the routine waits between frames.
  const CardList cards = ClientData::instance().myCards;
  for (size_t i = 0; i < cards.size(); ++i) {
    // It waits before the first card too: 200 cards take four waits, at 0, 64, 128 and 192.
    if (i % kCardsPerFrame == 0) co_await NextFrame();
    FullStatus(cards[i]);
  }
}

CardList Arrange(CardList cards, const UISortNFilterHint& bar) {
  std::erase_if(cards, [&bar](const CardPtr& card) {
    const auto info = CardData::GetInstance().Find(card->id);
    return !info || CharBaseData::GetInstance().IsBaseChar(card->id) ||
           !info->CanDisplay(bar.filterList, card.get(), bar.isIntersection);
  });
  std::vector<Keyed> keys;
  // The size before the push is the card's place in the filtered list, by which it is fetched
  // again below.
  for (const CardPtr& card : cards) keys.push_back(KeyOf(card, bar.sortType, int(keys.size())));
  std::sort(keys.begin(), keys.end());
  // Ties are reversed as well: numbers 5, 7, 5 give places 0, 2, 1 ascending and 1, 2, 0
  // descending.
  if (bar.order != SortOrder::ASCENDING) std::ranges::reverse(keys);
  CardList sorted;
  for (const Keyed& key : keys) sorted.push_back(cards[size_t(key.index)]);
  return sorted;
}

void Show(BaseScrollView& list, CardList cards, const Ref<UISortNFilterHint>& bar, Bind bind,
          ListPlace place) {
  list.Show<UICard>(
      std::move(cards),
      [bar, bind = std::move(bind)](UICard& cell, const CardPtr& card, int index) {
        // A cell that already has a bar keeps it. This comes before the binding, so that the
        // cell's setup can use the bar.
        if (!cell.sfoHint) cell.sfoHint = bar;
        bind(cell, card, index);
      },
      place);
}
}  // namespace CardFill
