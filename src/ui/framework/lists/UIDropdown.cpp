/*
 * Shows named entries in a recycling list and reports the chosen one through its own callback.
 * Setup stores the entries, fills the menu and selects a first one. As the list fills a cell, the
 * cell takes its entry and sends hover and click back to the menu, which moves one shared
 * highlight object between cells, selects and closes.
 */
#include "ui/framework/lists/UIDropdown.h"

#include "engine/Log.h"
#include "engine/widgets/EventListener.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "ui/framework/lists/BaseScrollView.h"

REGISTER_COMPONENT(UIDropdown);
REGISTER_COMPONENT(UIDropdownItem);

// ---- An entry

void UIDropdownItem::Setup(Data entry, UIDropdown& menu) {
  entry_ = std::move(entry);
  menu_ = menu;
  SetText(valueLabel, entry_.name);
}

void UIDropdownItem::FillItem(std::shared_ptr<DataList> datas, int index, int gridIndex,
                              int lineIndex, Panel* panel) {
  BaseScrollViewObject::FillItem(std::move(datas), index, gridIndex, lineIndex, panel);
  EventListener& listener = EventListener::Of(GetObject());
  // The handlers copy menu_ as it stands after the base call, so the item's Setup must have run by
  // then.
  listener.onHover = [menu = menu_](Object& item, bool isOver) { menu->OnItemHover(item, isOver); };
  listener.onClick = [menu = menu_](Object& item) { menu->OnItemClick(item); };
}

// ---- The menu

void UIDropdown::Setup(std::vector<UIDropdownItem::Data> entries, int firstIndex) {
  itemDataList = std::move(entries);
  // Taken back from the cell it was last attached to before the cells are cleared or filled again.
  if (highlightObject && highlightHome_) highlightObject->SetParent(highlightHome_.Get());
  if (menuScrollView) FillMenu();
  // Selecting also runs the entry's callback, so callers must expect it during Setup. An index
  // outside the entries throws; with no entries it is not looked at.
  if (!itemDataList.empty()) Select(itemDataList.at(static_cast<size_t>(firstIndex)));
}

void UIDropdown::FillMenu() {
  menuScrollView->SetEmptyHint(static_cast<int>(itemDataList.size()));
  if (itemDataList.empty()) return menuScrollView->Clear();
  auto fill = [this](const DataList& entries, int index, UIRecycleObjectBase& cell, Panel*) {
    auto* item = cell.GetComponent<UIDropdownItem>();
    if (!item) return LogWarning("[UIDropdownItem] Created failed");
    item->Setup(EntryOf<UIDropdownItem::Data>(entries, index), *this);
  };
  menuScrollView->CreateRecycle(
      std::make_shared<DataList>(itemDataList.begin(), itemDataList.end()),
      ComponentTypeOf<UIDropdownItem>(), fill);
  if (menuScrollView->RecycleGrid) menuScrollView->RecycleGrid->ResetToBegin();
}

// Taken by value, so the entry outlives a callback that sets the menu up anew.
void UIDropdown::Select(UIDropdownItem::Data entry) {
  SetText(currentValueLabel, entry.name);
  if (entry.selectCallback) entry.selectCallback(entry.data);
}

void UIDropdown::Show() { SetShown(dropdownObject, true); }

void UIDropdown::Close() { SetShown(dropdownObject, false); }

void UIDropdown::Highlight(Object* item, bool) {
  if (!item || !highlightObject) return;
  // The first parent is remembered once, before the highlight moves under a cell.
  if (!highlightHome_) highlightHome_ = highlightObject->Parent();
  highlightObject->SetParent(item);
  highlightObject->SetPosition({});
}

void UIDropdown::OnItemHover(Object& item, bool isOver) {
  if (isOver) Highlight(&item);
}

void UIDropdown::OnItemPress(Object& item, bool isPressed) {
  if (isPressed) OnItemClick(item);
}

void UIDropdown::OnItemClick(Object& item) {
  Highlight(&item);
  // The callback runs while the menu is still open. An object without an item selects nothing, yet
  // the menu closes.
  if (const auto* entry = item.Get<UIDropdownItem>()) Select(entry->ItemData());
  Close();
}
