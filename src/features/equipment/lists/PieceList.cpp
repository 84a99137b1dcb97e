/*
 * Turns an offer of equipment into a sorted, filtered list on screen and keeps the picks made from
 * it. Offer stores the pieces and rules, Fill runs Arrange and hands the result to the scroll
 * view, and Draw and Mark dress its rows. Picks live twice, as an ordered list and as a set of
 * ids, and the two have to change together. Account events merely mark the list as stale;
 * afterFrame then calls Update, which reads offer and picks anew and fills again.
 */
#include "features/equipment/lists/PieceList.h"

#include <algorithm>

#include "features/equipment/pieces/UIEquipmentInfo.h"
#include "masterdata/items/Asset.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/sorting/UISortNFilterHint.h"

REGISTER_COMPONENT(PieceList);

namespace {
using EventNote::EventName;
constexpr EventName kChanges[] = {EventName::UpdateAsset, EventName::EquipmentLockChange};
constexpr float kFocusStrength = 8;

// A rule that is not set holds for no piece.
bool Holds(const PieceList::Rule& rule, const Asset& piece) { return rule && rule(piece); }
}  // namespace

// Fill has to follow, since the old listing is emptied here. The picks handed in are taken as they
// are, without a check against `most` or canSelect.
void PieceList::Offer(Pieces::List pieces, int most, const Pieces::List& picked, Rules rules) {
  offered_ = std::move(pieces);
  std::erase(offered_, nullptr);
  listed_.clear();
  most_ = most;
  rules_ = std::move(rules);
  isStale_ = false;
  SetPicks(picked);
}

// ---- Drawing

void PieceList::Arrange() {
  struct Entry {
    int pin;
    double stat;
    std::string key;
    const Piece* piece;
  };
  const std::string sortType = sfoHint ? sfoHint->sortType : "";
  const bool ascends = !sfoHint || sfoHint->order == SortOrder::ASCENDING;
  const bool isFiltered = sfoHint && !sfoHint->filterList.empty();
  std::vector<Entry> entries;
  entries.reserve(offered_.size());
  // A piece without a record, or one that the filter refuses, stays in the offer and is just not
  // listed.
  for (const Piece& piece : offered_) {
    const Pieces::Record record = Pieces::RecordOf(*piece);
    if (!record) continue;
    if (isFiltered &&
        !record->CanDisplay(sfoHint->filterList, piece.get(), sfoHint->isIntersection)) {
      continue;
    }
    // Spelling thousands of numbers out as sort texts would take longer than working them out.
    const std::optional<double> stat = record->SortedStat(sortType, *piece);
    double unused = 0;
    // The pins give -2 for top, -1 for both, 0 for neither and 1 for end, so a piece with both
    // still stands above the unpinned ones. Where there is a number the id becomes the key, which
    // gives equal numbers a fixed order; otherwise the sort text decides.
    entries.push_back(
        {Holds(rules_.pinToEnd, *piece) - 2 * Holds(rules_.pinToTop, *piece), stat.value_or(0),
         stat ? piece->assetID : record->GetSortUID(sortType, 0, piece.get(), unused), &piece});
  }
  std::ranges::sort(entries, [ascends](const Entry& a, const Entry& b) {
    // Pins are compared before the direction counts, so that a descending sort does not send the
    // top ones to the bottom.
    if (a.pin != b.pin) return a.pin < b.pin;
    const auto first = std::tie(a.stat, a.key), second = std::tie(b.stat, b.key);
    return ascends ? first < second : second < first;
  });
  listed_.clear();
  for (const Entry& entry : entries) listed_.push_back(*entry.piece);
}

void PieceList::Fill(ListPlace place) {
  Arrange();
  scrollView->Show<UIEquipmentInfo>(
      listed_,
      [this](UIEquipmentInfo& cell, const Piece& piece, int index) { Draw(cell, piece, index); },
      place);
  scrollView->SetEmptyHint(static_cast<int>(listed_.size()), emptyHint);
}

void PieceList::Draw(UIEquipmentInfo& cell, const Piece& piece, int index) {
  // A cell that brings its own hint keeps it.
  if (!cell.sfoHint) cell.sfoHint = sfoHint;
  // Copies, since a host may set the list up anew while it is told.
  cell.Setup(index, piece, [this](UITemplateCard&, Piece tapped) {
    if (const auto tell = clicked) tell(std::move(tapped));
  });
  cell.longPressCB = [this](UITemplateCard&, Piece held) {
    if (const auto tell = pressed) tell(std::move(held));
  };
  cell.ShowDisableMask(Holds(rules_.isGreyed, *piece));
  if (cell.isLibrary) cell.SetOwnLibrary(false);
  Mark(cell);
}

void PieceList::Mark(UIEquipmentInfo& cell) const {
  if (!cell.thisAsset) return;
  cell.SetSelector(marksPicks && IsPicked(*cell.thisAsset));
  // Without the first test an empty highlight would match a piece whose id is empty.
  cell.SetSelecting(!highlightedID.empty() && cell.thisAsset->assetID == highlightedID);
}

void PieceList::DrawMarks() {
  for (UIEquipmentInfo* cell : scrollView->Rows<UIEquipmentInfo>()) Mark(*cell);
}

void PieceList::Focus(const Asset& piece) {
  for (UIEquipmentInfo* cell : scrollView->Rows<UIEquipmentInfo>()) {
    // Compares the object, not the id: an older copy of the same piece finds no row, and then
    // nothing moves.
    if (cell->thisAsset.get() == &piece) {
      return scrollView->FocusItem(cell->GetObject(), true, kFocusStrength);
    }
  }
}

PieceList::Piece PieceList::FindListed(const std::string& assetID) const {
  const auto found = std::ranges::find(listed_, assetID, &Asset::assetID);
  return found == listed_.end() ? nullptr : *found;
}

// ---- Picks

void PieceList::SetPicks(const Pieces::List& picks) {
  // Copied before anything is cleared, as a caller may pass Picks() itself. Null and repeated
  // pieces fall out, and the first of each id keeps its place.
  Pieces::List kept = picks;
  picked_.clear();
  std::erase_if(kept, [this](const Piece& piece) {
    return !piece || !picked_.insert(piece->assetID).second;
  });
  picks_ = std::move(kept);
}

bool PieceList::Pick(const Piece& piece) {
  if (!CanPick(*piece)) return false;
  picked_.insert(piece->assetID);
  picks_.push_back(piece);
  return true;
}

bool PieceList::CanPick(const Asset& piece) const {
  return HasRoom() && !IsPicked(piece) && (!rules_.canSelect || rules_.canSelect(piece));
}

// Taking a pick back works even when the list is full or canSelect refuses the piece; only a new
// pick has to pass CanPick.
bool PieceList::Toggle(const Piece& piece) {
  if (!picked_.erase(piece->assetID)) return Pick(piece);
  std::erase_if(picks_, [&](const Piece& pick) { return pick->assetID == piece->assetID; });
  return true;
}

// Goes in the listed order, so with room for 3 more the first 3 that are allowed get picked.
void PieceList::PickAll(const Rule& skips) {
  for (const Piece& piece : listed_) {
    if (!Holds(skips, *piece)) Pick(piece);
  }
}

void PieceList::DropListed() {
  for (const Piece& piece : listed_) picked_.erase(piece->assetID);
  // The set has already lost the listed ids, so what remains are picks that the filter hides: of
  // picks a, b, c with only b listed, a and c stay.
  std::erase_if(picks_, [this](const Piece& pick) { return !IsPicked(*pick); });
}

bool PieceList::CanPickAll(const Rule& skips) const {
  return std::ranges::any_of(
      listed_, [&](const Piece& piece) { return !Holds(skips, *piece) && CanPick(*piece); });
}

bool PieceList::CanDropListed() const {
  return std::ranges::any_of(listed_, [this](const Piece& piece) { return IsPicked(*piece); });
}

// ---- Following the account

void PieceList::Update() {
  // Cleared first, so that a change reported during the update asks for another one.
  isStale_ = false;
  if (isLibrary) return;
  offered_ = Pieces::Fresh(offered_);
  Pieces::List picks = Pieces::Fresh(picks_);
  if (rules_.canSelect) {
    std::erase_if(picks, [this](const Piece& pick) { return !rules_.canSelect(*pick); });
  }
  SetPicks(picks);
  // Keeps the scroll place, since the player has not asked for a new list.
  Fill(kListStays);
  if (const auto tell = updated) tell();
}

void PieceList::afterFrame() {
  // However many events a frame brings, they end in one Update.
  if (isStale_) Update();
}

void PieceList::enabled() {
  for (const EventName change : kChanges) {
    EventNote::EventNote::RegisterEvent(change,
                                        EventNote::Handler<&PieceList::AccountChanged>(this));
  }
}

void PieceList::disabled() {
  for (const EventName change : kChanges) {
    // Has to name the same handler that enabled registered, or the events would go on reaching
    // this list.
    EventNote::EventNote::RemoveEvent(change, EventNote::Handler<&PieceList::AccountChanged>(this));
  }
}
