/*
 * Shows players as sorted rows, of which several can be ticked. Show keeps the contents, readies
 * the sort bar and the row layout, and has Fill sort and draw; a later use of the bar comes back
 * to Fill or goes to the contents' own function. Fill ends a running selection, so ticks do not
 * survive a redraw.
 */
#include "features/social/friends/PlayerList.h"

#include <algorithm>
#include <utility>

#include "core/texts/Caption.h"
#include "engine/values/NameOrder.h"
#include "engine/values/StableSort.h"
#include "features/social/profile/ProfilePersonal.h"
#include "model/ClientData.h"
#include "model/social/PlayerData.h"
#include "ui/framework/bound/ConditionUI.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/sorting/UISortNFilterHint.h"
#include "ui/framework/widgets/UIPlayCycle.h"

REGISTER_COMPONENT(PlayerList);

void PlayerList::Show(Contents contents, ListPlace place) {
  contents_ = std::move(contents);
  // From here on each player has a profile, which Sorted reads without a test.
  std::erase_if(contents_.players, [](const auto& player) { return !player || !player->profile; });
  if (sortNFilter) {
    sortNFilter->Initialize(contents_.displayType, [this] {
      // A copy, because the function may call Show, which replaces contents_ and would destroy it
      // while it runs.
      const auto sorted = contents_.sorted;
      sorted ? sorted() : Fill(kListToStart);
    });
    sortNFilter->ForceSwitchStatus(Count() >= contents_.leastToSort);
  }
  // Remembered before another layout can take its place, so that a later Show without a row gets
  // the original back.
  if (!ownRow_) ownRow_ = scrollView->ObjectPrefab;
  UseRow(contents_.row ? contents_.row : ownRow_);
  Fill(place);
}

void PlayerList::UseRow(const Ref<BaseScrollViewObject>& row) {
  row->SetActive(false);
  if (scrollView->ObjectPrefab == row) return;
  // The rows on view were made from the other prefab; clearing them keeps two layouts from mixing.
  scrollView->Clear();
  scrollView->ObjectPrefab = row;
}

PlayerList::Players PlayerList::Sorted() const {
  struct Entry {
    std::shared_ptr<PlayerData> player;
    bool comesLast;
    std::string key;
  };
  const std::string displayType = sortNFilter ? sortNFilter->GetDisplayType() : "";
  const std::string sortType = sortNFilter ? sortNFilter->GetSortType() : "";
  std::vector<Entry> entries;
  for (const auto& player : contents_.players) {
    const int index = static_cast<int>(entries.size());
    entries.push_back({player, contents_.comesLast && contents_.comesLast(*player),
                       player->profile->GetSortUID(displayType, sortType, index)});
  }
  // Without a sort bar the order is descending.
  const int direction = sortNFilter && sortNFilter->GetOrder() == SortOrder::ASCENDING ? 1 : -1;
  StableSort(entries, [direction](const Entry& a, const Entry& b) {
    // Decided before direction is applied; otherwise a descending order would bring these players
    // to the front.
    if (a.comesLast != b.comesLast) return b.comesLast;
    return direction * CompareNames(a.key, b.key) < 0;
  });
  Players players;
  for (Entry& entry : entries) players.push_back(std::move(entry.player));
  return players;
}

void PlayerList::Fill(ListPlace place) {
  EndSelection();
  // Emptied first, since FillRow registers the new rows' cycles again.
  if (playCycleManual) playCycleManual->Clear();
  scrollView->Show<UISocialCard>(
      Sorted(), [this](UISocialCard& row, const auto& player) { FillRow(row, player); }, place);
  if (Count() == 0 && !contents_.emptyKey.empty()) {
    scrollView->SetEmptyHint(0, Caption::Get(contents_.emptyKey));
  }
}

void PlayerList::FillRow(UISocialCard& row, const std::shared_ptr<PlayerData>& player) {
  UISocialCard::Offer offer = contents_.offer ? contents_.offer(*player) : UISocialCard::Offer();
  // Set after the caller's offer, so these two replace whatever it held there.
  offer.watchDetail = ProfilePersonal::Show;
  offer.multiSelect = std::bind_front(&PlayerList::SelectSocialCardCB, this);
  row.Setup(player, std::move(offer));
  if (contents_.decorate) contents_.decorate(row, *player);
  if (playCycleManual && row.playCycleInfo) playCycleManual->Added(row.playCycleInfo.Get());
}

// ---- Ticking several

void PlayerList::BeginSelection(int limit) {
  limit_ = limit;
  SwitchTicks(true);
}

void PlayerList::EndSelection() {
  if (!isSelecting_) return;
  SwitchTicks(false);
  // isSelecting_ is false by now, so a callback that calls EndSelection again returns at once.
  if (const auto ended = selectionEnded) ended();
}

void PlayerList::SwitchTicks(bool areShown) {
  isSelecting_ = areShown;
  selected_.clear();
  for (UISocialCard* row : scrollView->Rows<UISocialCard>()) row->SwitchMultiSelectMode(areShown);
}

void PlayerList::SelectAll() {
  if (!isSelecting_) return;
  for (UISocialCard* row : scrollView->Rows<UISocialCard>()) {
    const bool isOwn = row->myUID == ClientData::instance().myProfile->UID;
    // A click toggles, so a row that is ticked already must be skipped or it would lose its tick.
    if (!isOwn && std::ranges::count(selected_, row->myUID) == 0) row->ClickMultiSelector();
  }
}

void PlayerList::SelectSocialCardCB(const std::string& UID, UISocialCard& row) {
  // Erasing nothing means that the tick is new. With a limit of 3 and 3 chosen, a fourth is
  // refused: its selector is switched back and selectionChanged is not told.
  if (std::erase(selected_, UID) == 0) {
    if (limit_ != kNoLimit && std::ssize(selected_) >= limit_) {
      return row.multiSelecter->ChangeStatus();
    }
    selected_.push_back(UID);
  }
  if (const auto changed = selectionChanged) changed();
}
