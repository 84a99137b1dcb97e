/*
 * Works on plain lists of asset ids, where the position in the list is the place in the team. The
 * static functions work out who can be offered or how cards are dealt and change no draft. The
 * placing functions first pad both lists, so that a swap can use one index for a member and her
 * memory card. Sorting moves members alone and leaves the lists' lengths as they were.
 */
#include "features/quests/team/TeamDraft.h"

#include <algorithm>
#include <iterator>
#include <limits>

#include "engine/values/Contains.h"
#include "engine/values/StableSort.h"
#include "features/cards/list/CardFill.h"

namespace {
using AssetIDs = TeamDraft::AssetIDs;

// -1 for nobody.
int PositionOf(const AssetIDs& list, const std::string& assetID) {
  const auto place = std::ranges::find(list, assetID);
  // The empty id counts as nobody, although the list may hold it. Otherwise emptying a place would
  // find the first empty one and swap with it.
  return assetID.empty() || place == list.end() ? -1 : int(place - list.begin());
}

bool HasCopyOf(const CardList& cards, const Card& card) {
  return std::ranges::any_of(cards, [&](const auto& other) { return other->id == card.id; });
}

// The lent place is taken out before sorting and put back empty at the same index, so the others
// are ordered around it. With lent = 1, [c, "", a, ""] becomes [a, "", c, ""] if a comes before c.
// Empty places have the highest key and go to the end.
void SortByInitPos(AssetIDs& members, int lent) {
  const auto key = [](const std::string& assetID) {
    return assetID.empty() ? std::numeric_limits<int>::max()
                           : CardData::GetInitPosByAssetID(assetID);
  };
  const bool isLent = lent >= 0 && lent < std::ssize(members);
  if (isLent) members.erase(members.begin() + lent);
  StableSort(members, [&](const auto& a, const auto& b) { return key(a) < key(b); });
  if (isLent) members.emplace(members.begin() + lent);
}
}  // namespace

std::string TeamDraft::At(const AssetIDs& list, int position) {
  return position >= 0 && position < std::ssize(list) ? list[size_t(position)] : "";
}

AssetIDs TeamDraft::Deal(AssetIDs cards, int places, int battles) {
  // Enough cards for all places are taken in their order, without dealing.
  if (std::ssize(cards) >= places) return {cards.begin(), cards.begin() + places};
  AssetIDs dealt(static_cast<size_t>(places));
  const int each = battles > 0 ? places / battles : 0;
  for (int k = 0; k < std::ssize(cards) && k < each * battles; ++k) {
    // Card k goes to battle k % battles, at place k / battles within it. With 12 places, 3 battles
    // and 5 cards, the cards land on places 0, 4, 8, 1 and 5.
    dealt[size_t(k % battles * each + k / battles)] = cards[size_t(k)];
  }
  return dealt;
}

AssetIDs TeamDraft::Candidates(const Card* inSlot, const AssetIDs& team, CardType kind) {
  const bool isMemory = kind == CardType::MemoryCard;
  const CardList all = CardFill::OfKind(isMemory ? kind : CardType::Unit);
  const CardList members = CardFill::AllOwned(team);
  AssetIDs offered;
  for (const auto& card : all) {
    // Cards with the same id are copies of one another, and a team holds one of them. The slot's
    // own card may be replaced by another copy, but is not offered itself, unless it is the
    // player's sole memory card. Other cards are offered when the team has no copy of them.
    const bool isOffered = inSlot && card->id == inSlot->id
                               ? card->assetID != inSlot->assetID || (isMemory && all.size() == 1)
                               : !HasCopyOf(members, *card);
    if (isOffered) offered.push_back(card->assetID);
  }
  return offered;
}

AssetIDs TeamDraft::CandidatesWithin(int costMax, const Card* inSlot, const AssetIDs& team) {
  const CardList members = CardFill::AllOwned(team);
  // What the rest of the team leaves over. With costMax 20 and members of 5, 6 and 4, replacing
  // the one of 6 leaves 20 - 9 = 11.
  int rest = costMax;
  for (const auto& member : members) {
    if (!inSlot || member->assetID != inSlot->assetID) rest -= member->GetCost();
  }
  const auto isOffered = [&](const Card& card) {
    if (inSlot && card.id == inSlot->id) return card.assetID != inSlot->assetID;
    // Moving the first member to an empty slot would swap the emptiness into the first place.
    if (!inSlot && card.assetID == At(team, 0)) return false;
    // A member who is already in the team would only change places, which leaves the total cost as
    // it is, so her cost is not compared. Another copy of a member is not offered.
    return HasCopyOf(members, card) ? Contains(team, card.assetID) : card.GetCost() <= rest;
  };
  AssetIDs offered;
  for (const auto& card : CardFill::OfKind(CardType::Unit)) {
    if (isOffered(*card)) offered.push_back(card->assetID);
  }
  return offered;
}

void TeamDraft::Pad(int places) {
  // Neither list shrinks, and the memory cards end up at least as many as the members, so each
  // member's index is valid in both.
  const size_t size = std::max({size_t(places), memberList.size(), memoryCardList.size()});
  memberList.resize(std::max(memberList.size(), size_t(places)));
  memoryCardList.resize(size);
}

void TeamDraft::PlaceMember(int position, const std::string& assetID) {
  Pad(position + 1);
  const auto here = size_t(position);
  // A swap with her own place changes nothing. A newcomer, in contrast, takes over the memory card
  // that lies at the place.
  if (const int from = PositionOf(memberList, assetID); from != -1) {
    std::swap(memberList[here], memberList[size_t(from)]);
    std::swap(memoryCardList[here], memoryCardList[size_t(from)]);
    return;
  }
  memberList[here] = assetID;
  if (assetID.empty()) memoryCardList[here].clear();
}

void TeamDraft::PlaceMemoryCard(int position, const std::string& assetID) {
  Pad(position + 1);
  // Looked up before writing, since afterwards the search could find the new place. The card that
  // lay here goes to where the new one came from; a card put on its own place stays.
  const int from = PositionOf(memoryCardList, assetID);
  const std::string old = std::exchange(memoryCardList[size_t(position)], assetID);
  if (from != -1) memoryCardList[size_t(from)] = old;
}

bool TeamDraft::Trim(int places) {
  // The length of the member list alone decides; the memory cards are then brought to the same
  // length.
  if (std::ssize(memberList) <= places) return false;
  memberList.resize(size_t(places));
  memoryCardList.resize(size_t(places));
  return true;
}

void TeamDraft::SortMemberListByInitPos(int lent) { SortByInitPos(memberList, lent); }

void TeamDraft::SortEachPage(int lent) {
  for (int start = 0; start < std::ssize(memberList); start += kPageSize) {
    const auto first = memberList.begin() + start;
    AssetIDs page(first, std::ranges::next(first, kPageSize, memberList.end()));
    // The lent place is counted from the page's start. For lent = 5 the pages get 5, 1 and -3, and
    // only the second finds it in range.
    SortByInitPos(page, lent - start);
    std::ranges::move(page, first);
  }
}
