/*
 * Works on the dialog's own copy of the bar's state. Enabling it draws both lists, a tap changes
 * the copy and redraws the list concerned, and Ok hands the result to closeCB. Sorting and
 * filtering share ShowEntries, with a Side holding what differs. The fields must be filled before
 * Open, because enabled reads them.
 */
#include "ui/framework/sorting/UISortNFilter.h"

#include "core/texts/Caption.h"
#include "engine/values/Contains.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Sprite.h"
#include "ui/framework/lists/BaseScrollView.h"
#include "ui/framework/sorting/UISortNFilterObject.h"
#include "ui/framework/widgets/SwitchGOButton.h"

REGISTER_COMPONENT(UISortNFilter);

// One of the two lists.
struct UISortNFilter::Side {
  std::string kind;
  Ref<BaseScrollView> list;
  Ref<Label> hint;
  std::vector<std::string> offered, chosen;
  // A member pointer, so that one fill serves both lists and a tap still reaches the method of its
  // own side.
  void (UISortNFilter::*select)(const std::string& key);
};

namespace {
// Most kinds of list need none.
std::string HintText(const std::string& id) {
  const std::string text = Caption::Get(id);
  // A text equal to the empty caption for this id counts as missing, and the hint is left blank.
  return text == Caption::GetEmptyCaption(id) ? "" : text;
}
}  // namespace

void UISortNFilter::enabled() {
  UIViewAnimate::enabled();
  // With no receiver a choice would lead nowhere, so the dialog switches itself off before it
  // draws anything.
  if (!closeCB) return Close();
  UpdateFilterType();
  UpdateOrder();
  ShowSortList(kListToStart);
  ShowFilterList(kListToStart);
}

void UISortNFilter::ShowSortList(ListPlace place) {
  ShowEntries({"sort",
               sortScrollView,
               sortHintLabel,
               sortTypeList,
               {sortType},
               &UISortNFilter::SelectSortCB},
              place);
}

void UISortNFilter::ShowFilterList(ListPlace place) {
  ShowEntries({"filter", filterScrollView, filterHintLabel, displayFilter, filterList,
               &UISortNFilter::SelectFilterCB},
              place);
}

void UISortNFilter::ShowEntries(const Side& side, ListPlace place) {
  if (!side.list) return;
  if (side.hint) side.hint->SetText(HintText("2_lobby_" + side.kind + "_hint_" + displayType));
  // The side is captured by value: the caller's is a temporary, and a cell filled later would
  // otherwise read a dead object.
  auto fill = [this, side](UISortNFilterObject& cell, const std::string& key, int index) {
    cell.SetupUID(Format("{0}_{1:000}", displayType, index));
    cell.displayType = side.kind;
    cell.key = key;
    cell.isThis = Contains(side.chosen, key);
    cell.cb = [this, select = side.select](const std::string& key) { (this->*select)(key); };
    if (cell.btn) cell.btn->buttonID = side.kind + "_" + key;
    cell.Show();
  };
  side.list->Show<UISortNFilterObject>(side.offered, fill, place);
}

void UISortNFilter::SelectSortCB(const std::string& key) {
  sortType = key;
  // The whole list is drawn again, so the old key loses its mark as the new one gets it; the place
  // stays, so a tap does not scroll.
  ShowSortList(kListStays);
}

void UISortNFilter::SelectFilterCB(const std::string& key) {
  // Erasing nothing means that the key was not chosen yet. From {"RARE_3"}, the key "RARE_3"
  // leaves an empty list and "RARE_4" gives both, in the order of choosing.
  if (std::erase(filterList, key) == 0) filterList.push_back(key);
  ShowFilterList(kListStays);
}

void UISortNFilter::ChangeOrder() {
  order = Flipped(order);
  UpdateOrder();
}

void UISortNFilter::UpdateOrder() { ShowOrderArrows(order, order_ascending, order_descending); }

void UISortNFilter::TriggerFilterType() {
  isIntersection = !isIntersection;
  UpdateFilterType();
}

void UISortNFilter::UpdateFilterType() {
  if (!filterTypeSwitch) return;
  // With no filter entries on offer there is nothing to combine, so the switch is hidden.
  filterTypeSwitch->SetActive(!displayFilter.empty());
  isIntersection ? filterTypeSwitch->ForceClose() : filterTypeSwitch->ForceOpen();
}

void UISortNFilter::Ok() {
  // The copy keeps the function alive if the receiver replaces closeCB while it runs. Cancel skips
  // this step, so the bar's state stays as it was.
  if (const Callback deliver = closeCB) deliver(order, sortType, filterList, isIntersection);
  Close();
}
