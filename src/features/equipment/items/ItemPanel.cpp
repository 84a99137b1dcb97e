/*
 * Lists the player's items, or the pieces of cards, and opens the one that is tapped. Initialize
 * runs on each enabling: it prepares the sorting, collects itemList, refreshes the rest and fills
 * the list. ShowList draws what Arranged makes of itemList by filtering and sorting, and ends in
 * EndShowListCB. The variant with a picked item beside the list overrides these steps, so that a
 * tap picks and a tap on the large item opens.
 */
#include "features/equipment/items/ItemPanel.h"

#include <algorithm>

#include "core/texts/Caption.h"
#include "core/time/UITimePeriod.h"
#include "engine/values/StableSort.h"
#include "engine/widgets/Optional.h"
#include "features/quests/sweep/QuestPrepareUIForMopup.h"
#include "lobby/items/ItemUse.h"
#include "masterdata/items/ItemData.h"
#include "model/ClientData.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/sorting/DisplayTypeData.h"
#include "ui/framework/sorting/UISortNFilterHint.h"

REGISTER_COMPONENT(ItemPanel);
REGISTER_COMPONENT(ItemPanel_subUI);

namespace {
// A list that is longer keeps its place when it is filled again.
constexpr size_t CAN_VIEWER_ITEM_COUNT = 18;

RecordPtr<ItemInformation> RecordOf(const Item& item) {
  return ItemData::GetInstance().GetDataInfo(item.id);
}
}  // namespace

void ItemPanel::enabled() {
  UIViewFlow::enabled();
  Initialize();
}

void ItemPanel::Initialize() {
  InitializeSortNFilter();
  InitializeItemList();
  RefreshOtherUI();
  ShowList();
}

// Collects the items again but leaves the sorting and the title alone; isFirstTime is already
// cleared after a fill, so a long list keeps its place.
void ItemPanel::AccountFetched() {
  InitializeItemList();
  ShowList();
}

void ItemPanel::Close() {
  // An opener may have changed the display type, so the one from the layout is put back for the
  // next.
  displayType = authoredType_;
  UIViewFlow::Close();
}

bool ItemPanel::IsFragments() const { return displayType == DisplayTypeData::ITEM_FRAGMENT; }

void ItemPanel::InitializeSortNFilter() {
  if (!sfoHint) return;
  sfoHint->Initialize(displayType.empty() ? DisplayTypeData::ITEM : displayType,
                      [self = Ref(this)] { self->SortNFilterCB(); });
}

void ItemPanel::SortNFilterCB() {
  // Another order or filter makes the old position meaningless, so the next fill starts at the
  // top.
  isFirstTime = true;
  InitializeItemList();
  ShowList();
}

void ItemPanel::InitializeItemList() {
  itemList.clear();
  for (const ItemPtr& item : ClientData::instance().myItems) {
    const auto info = item ? RecordOf(*item) : nullptr;
    // Items without a record stop here. PassesFilter and Sorted rely on that, and Sorted uses the
    // record without a test.
    if (!info) continue;
    const bool isFragment =
        info->usage == ItemUsageType::CardSoul || info->usage == ItemUsageType::MemoryCardSoul;
    // Pieces of cards are taken by usage alone; isVisible matters only for the ordinary list.
    if (IsFragments() ? isFragment : info->isVisible) itemList.push_back(item);
  }
}

void ItemPanel::RefreshOtherUI() {
  if (!title) return;
  SetShown(mopUpBtnObj, IsFragments());
  title->SetText(
      Caption::Get(IsFragments() ? "2_lobby_card_title_character" : "2_lobby_item_title"));
}

// ---- The list

bool ItemPanel::PassesFilter(const Item& item, bool withZero) const {
  static const std::vector<std::string> kNone;
  return item.CanDisplay(sfoHint ? sfoHint->filterList : kNone, withZero, RecordOf(item).get(),
                         sfoHint && sfoHint->isIntersection);
}

ItemList ItemPanel::Sorted(ItemList items) const {
  if (!sfoHint) return items;
  std::vector<std::pair<std::string, ItemPtr>> keyed;
  for (ItemPtr& item : items) {
    // GetSortUID gives a text key to compare by. The key is made before the item is moved into the
    // pair, since it needs the item.
    double value = -1;
    std::string key = RecordOf(*item)->GetSortUID(sfoHint->sortType, static_cast<int>(keyed.size()),
                                                  item.get(), value);
    keyed.emplace_back(std::move(key), std::move(item));
  }
  const bool ascends = sfoHint->order == SortOrder::ASCENDING;
  // Descending order swaps the comparison instead of reversing the result, so items with equal
  // keys keep their order both ways.
  StableSort(keyed, [ascends](const auto& a, const auto& b) {
    return ascends ? a.first < b.first : b.first < a.first;
  });
  std::ranges::transform(keyed, items.begin(), [](const auto& entry) { return entry.second; });
  return items;
}

ItemList ItemPanel::Arranged() const {
  ItemList items = itemList;
  // Pieces of cards that the player has none of stay out, even with isDisplayZero.
  const bool withZero = isDisplayZero && !IsFragments();
  std::erase_if(items, [&](const ItemPtr& item) { return !PassesFilter(*item, withZero); });
  return Sorted(std::move(items));
}

void ItemPanel::ShowList() {
  if (!scrollView) return Close();
  const ItemList items = Arranged();
  // A refill of 19 items keeps its place, one of 18 returns to the start. The flag is read here,
  // before EndShowListCB clears it.
  const bool stays = !isFirstTime && items.size() > CAN_VIEWER_ITEM_COUNT;
  scrollView->Show<UITemplateCard>(
      items, [this](auto& cell, const ItemPtr& item, int index) { SetupItem(index, item, cell); },
      stays ? kListStays : kListToStart);
  EndShowListCB();
}

void ItemPanel::SetupItem(int index, const ItemPtr& item, UITemplateCard& cell) {
  cell.Setup(index, item, [this](UITemplateCard& tapped, auto) { ClickItemCB(tapped); });
}

void ItemPanel::OpenItem(const UITemplateCard& cell) {
  const Ref<ItemPanel> self(this);
  // Using an item may finish after the panel was closed or hidden; it is then not redrawn.
  const auto used = [self] {
    if (self && self->IsActive()) self->AccountFetched();
  };
  ItemUse::ClickItem(cell.id, used, [self] {
    if (self) self->Close();
  });
}

void ItemPanel::EnterMopup() { QuestEntry::ForceIntoMopUp({.isCard = true}); }

// ---- With the picked one beside it

void ItemPanel_subUI::RefreshOtherUI() {
  ItemPanel::RefreshOtherUI();
  // Drops the old pick before the list is filled; EndShowListCB picks again afterwards.
  Select(nullptr);
}

void ItemPanel_subUI::SetupItem(int index, const ItemPtr& item, UITemplateCard& cell) {
  ItemPanel::SetupItem(index, item, cell);
  // A cell that is set up has to show the mark itself, because Select only reaches the rows that
  // exist when it runs.
  cell.SetSelector(selectItem_data && selectItem_data->id == item->id);
}

void ItemPanel_subUI::EndShowListCB() {
  const ItemList items = Arranged();
  // Each fill picks the first entry in the displayed order, also after an item was used; an empty
  // list leaves nothing picked.
  Select(items.empty() ? nullptr : items.front());
}

void ItemPanel_subUI::ClickItemCB(UITemplateCard& cell) { Select(cell.thisItem); }

void ItemPanel_subUI::Select(ItemPtr item) {
  // Stored first, because SetupItem compares later cells with it.
  selectItem_data = item;
  for (UITemplateCard* cell : scrollView->Rows<UITemplateCard>()) {
    cell->SetSelector(item && cell->id == item->id);
  }
  const auto info = item ? RecordOf(*item) : nullptr;
  SetShown(nonSelectedHint, !item);
  SetShown(selectItem_ui, item != nullptr);
  // The period is shown only for an item whose record has an end date.
  SetShown(timeHint, info && !info->dateEnd.empty());
  if (!info || !selectItem_ui) return;
  selectItem_ui->Setup(0, item, [this](UITemplateCard& card, auto) { OpenItem(card); });
  if (timeHint) timeHint->Setup(info->Time());
}
