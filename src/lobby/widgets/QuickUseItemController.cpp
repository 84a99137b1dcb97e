/*
 * Offers the consumables that the player has in stock, out of a given set of item ids, as one card
 * and a list. While enabled it listens for item updates, and Refresh rebuilds the offer from the
 * account each time. A tap in either place goes through Use to the item dialog, whose callback
 * remembers the item and refreshes again.
 */
#include "lobby/widgets/QuickUseItemController.h"

#include <algorithm>

#include "core/scenes/CoRoutineHub.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ConfigStringData.h"
#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Optional.h"
#include "lobby/ports/ItemDialogPorts.h"
#include "masterdata/items/Item.h"
#include "masterdata/items/ItemData.h"
#include "model/ClientData.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/lists/BaseScrollView.h"

REGISTER_COMPONENT(QuickUseItemController);

void QuickUseItemController::enabled() {
  EventNote::EventNote::RegisterEvent(
      EventNote::EventName::UpdateItem,
      EventNote::Handler<&QuickUseItemController::OnUpdateItem>(this));
  ReadItemIDList();
  Refresh();
}

void QuickUseItemController::disabled() {
  // Has to name the same event and handler as enabled(), or updates would go on reaching a
  // disabled controller.
  EventNote::EventNote::RemoveEvent(
      EventNote::EventName::UpdateItem,
      EventNote::Handler<&QuickUseItemController::OnUpdateItem>(this));
}

void QuickUseItemController::ReadItemIDList() {
  // Without a key, or with an empty setting, the ids already in itemIDList stay.
  if (itemIDListConfigStringKey.empty()) return;
  std::string list = ConfigStringData::GetInstance().GetConfig(itemIDListConfigStringKey);
  if (list.empty()) return;
  // The setting may leave out the brackets: "12,34" becomes "[12,34]", which can be read as a JSON
  // array.
  if (!list.starts_with('[')) list.insert(0, "[");
  if (!list.ends_with(']')) list += "]";
  ReadJson(std::move(list), itemIDList);
}

void QuickUseItemController::Refresh() {
  canUseItemList.clear();
  for (int id : itemIDList) {
    auto info = ItemData::GetInstance().GetDataInfo(id);
    // Ids without a record and items that are not consumables are left out; the rest keep the
    // order of itemIDList.
    if (!info || info->usage != ItemData::UsageType::Consumables) continue;
    auto item = ClientData::instance().GetItem(id, info.get());
    if (item && item->amount > 0) canUseItemList.push_back(std::move(item));
  }
  SetShown(root, !canUseItemList.empty());
  if (canUseItemList.empty()) return;
  const char* key = ClientConfigKey::ForNumber::GetKey(lastUsedItemClientConfigKey);
  // An empty key means that nothing is remembered, and -1 then stands for no item.
  const int lastUsed = *key ? ClientConfig::Get<int>(key) : -1;
  auto first = std::find_if(canUseItemList.begin(), canUseItemList.end(),
                            [lastUsed](const auto& item) { return item->id == lastUsed; });
  // The remembered item may be used up. With 5, 7 and 9 in stock and 7 used last, the card shows
  // 7; once 7 is gone it shows 5.
  if (first == canUseItemList.end()) first = canUseItemList.begin();
  if (lastUsedItemCard) {
    lastUsedItemCard->Setup(-1, *first, [this](UITemplateCard& cell, auto) { Use(cell.id); });
  }
  if (itemScrollView) ShowItemList();
  SetShown(openListButton, canUseItemList.size() > 1);
}

void QuickUseItemController::ShowItemList() {
  itemScrollView->SetSort(BaseScrollView::SortByNumericNameAscending);
  auto showRow = [self = Ref(this)](int index, const auto& item, BaseScrollViewObject& row,
                                    bool& res) { res = self->ShowRow(item, index, row); };
  CoRoutineHub::GetInstance().StartRoutine(
      itemScrollView->ShowList(canUseItemList, showRow, {}, 0, -1));
}

bool QuickUseItemController::ShowRow(const std::shared_ptr<Item>& item, int index,
                                     BaseScrollViewObject& row) {
  auto* cell = row.GetComponent<UITemplateCard>();
  if (!cell) {
    LogWarning(Format("Didn't attach UITemplateCard script. (id: {0})", item->id));
    return false;
  }
  cell->Setup(index, item, [this](UITemplateCard& chosen, auto) { Use(chosen.id); });
  // The row counts as shown only if the card is still active after its Setup.
  return cell->IsActive();
}

void QuickUseItemController::Use(int itemID) {
  // The dialog may answer after this controller is gone, hence the Ref and the test.
  auto used = [self = Ref(this), itemID] {
    if (!self) return;
    const char* key = ClientConfigKey::ForNumber::GetKey(self->lastUsedItemClientConfigKey);
    // Stored before Refresh, which reads it back to choose the card.
    if (*key) ClientConfig::Set(key, itemID);
    self->Refresh();
  };
  ItemDialogPorts::Current().useItem(itemID, used);
}
