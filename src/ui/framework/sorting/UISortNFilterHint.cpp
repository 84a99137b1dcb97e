/*
 * Holds a list's sort key, order, filter and mode, and carries them to the dialog and back.
 * Initialize loads them through Restore, OpenDialog copies them into the dialog, and SortNFilterCB
 * takes the result, saves what changed, redraws the bar and tells the list. ChangeOrderDirectly
 * takes the same last step without the dialog, so a change is saved and told in one place.
 */
#include "ui/framework/sorting/UISortNFilterHint.h"

#include "core/settings/ClientConfig.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "ui/framework/Ports.h"
#include "ui/framework/screens/UIPopUp_.h"
#include "ui/framework/screens/UIViewFlow.h"
#include "ui/framework/sorting/DisplayTypeData.h"
#include "ui/framework/sorting/UISortNFilter.h"

REGISTER_COMPONENT(UISortNFilterHint);

void ShowOrderArrows(SortOrder order, const Ref<Sprite>& ascending, const Ref<Sprite>& descending) {
  SetShown(ascending, order == SortOrder::ASCENDING);
  SetShown(descending, order == SortOrder::DESCENDING);
}

std::string UISortNFilterHint::save_config_key() const {
  return SortOffer::SettingsKey(displayType);
}

void UISortNFilterHint::Initialize(const std::string& displayType, Callback cb) {
  // The callback is renewed even when the state is kept. It is not called from here, so the list
  // has to fill itself the first time.
  okCB = std::move(cb);
  if (!isInitialize || displayType != this->displayType) {
    this->displayType = displayType;
    Restore();
  }
  UpdateUI();
  isInitialize = true;
}

// What the player chose last, or else what such lists begin with.
void UISortNFilterHint::Restore() {
  // A type without an offer gets no sort keys and no filters, and keeps the order that the bar has
  // already.
  const SortOffer offer = SortOffer::Of(displayType).value_or(SortOffer{.order = order});
  sortList = offer.sortKeys;
  displayFilter = offer.filters;
  filterList.clear();

  const std::string key = save_config_key();
  // Key, order and mode lie under the same settings key and are told apart by the type asked for.
  sortType = ClientConfig::Get<std::string>(key);
  if (sortType.empty() && !sortList.empty()) sortType = sortList.front();
  const int savedOrder = ClientConfig::Get<int>(key);
  // A saved 1 is ascending and a higher number descending. Zero or less falls back to the offer's
  // order, so NONE is not restored.
  order = savedOrder > 0 ? UISortNFilter::GetOrderByInt(savedOrder) : offer.order;
  isIntersection = ClientConfig::Get<bool>(key);
}

void UISortNFilterHint::UpdateUI() {
  const bool isFiltering = !filterList.empty();
  ShowOrderArrows(order, order_ascending, order_descending);
  if (sortLabel) {
    // An empty key would ask for the bare prefix "2_lobby_sort_", so the label is blanked instead.
    sortLabel->SetText(sortType.empty() ? "" : Caption::Get("2_lobby_sort_" + sortType));
  }
  if (filterLabel) {
    filterLabel->SetText(Caption::Get(isFiltering ? "2_lobby_filter_1" : "2_lobby_filter_0"));
  }
  SetShown(filtering, isFiltering);
  // A button disappears when its half of the dialog would have nothing to offer.
  SetShown(openUiBtn_filter, !displayFilter.empty());
  SetShown(openUiBtn, !sortList.empty());
}

void UISortNFilterHint::ForceSwitchStatus(bool ready) {
  for (const Ref<Button>& button : {openUiBtn, openUiBtn_filter}) {
    if (button) button->SetStateCustom(ready);
  }
  if (orderBtn) orderBtn->SetInteractable(ready);
  // Both arrows are tinted although at most one is shown, so the colour is already right when the
  // order flips.
  for (const Ref<Sprite>& arrow : {order_ascending, order_descending}) {
    if (arrow) arrow->SetColor(ready ? order_normalColor : order_disableColor);
  }
}

// ---- The dialog

void UISortNFilterHint::OnClick() { OpenDialog({}); }
void UISortNFilterHint::OpenSort() { OpenDialog("2_lobby_sort"); }
void UISortNFilterHint::OpenFilter() { OpenDialog("2_lobby_filter"); }

void UISortNFilterHint::OpenDialog(const std::string& key) {
  // "2_lobby_sort" looks up "2_lobby_sort_uiBundle" and "2_lobby_sort_uiAsset"; an empty key gives
  // two empty names without a lookup.
  auto name = [&key](const char* ending) {
    return key.empty() ? "" : ConfigStringData::GetInstance().GetConfig(key + ending);
  };
  UISortNFilter* dialog = UIPorts::Current().getSortNFilterUI(name("_uiBundle"), name("_uiAsset"));
  // If the dialog can't be had, the player gets a message and the bar's state stays untouched.
  if (!dialog) {
    return UIPopUp_::Open(Caption::Get("2_lobby_sfo_error_title"),
                          Caption::Get("2_lobby_sfo_error_msg"), [] {});
  }
  UIViewFlow::PutUIToTheTop(dialog->GetObject());
  // All of this must be set before Open, which enables the dialog and makes it draw from these
  // fields. The lists are copies, so what the player taps there does not reach the bar before Ok.
  dialog->displayType = displayType;
  dialog->order = order;
  dialog->sortType = sortType;
  dialog->isIntersection = isIntersection;
  dialog->sortTypeList = sortList;
  dialog->filterList = filterList;
  dialog->displayFilter = displayFilter;
  // The dialog may outlive the bar, so the callback holds a Ref and does nothing once the bar is
  // gone.
  dialog->closeCB = [self = Ref(this)](const auto&... result) {
    if (self) self->SortNFilterCB(result...);
  };
  dialog->Open();
}

void UISortNFilterHint::SortNFilterCB(SortOrder order, const std::string& sortType,
                                      const std::vector<std::string>& filterList,
                                      bool isIntersection) {
  const std::string key = save_config_key();
  // The comparisons must come before the assignments below, or nothing would differ and nothing be
  // saved. Flipping from ascending writes just the number 2.
  if (sortType != this->sortType) ClientConfig::Set(key, sortType);
  if (order != this->order) ClientConfig::Set(key, static_cast<int>(order));
  if (isIntersection != this->isIntersection) ClientConfig::Set(key, isIntersection);
  this->order = order;
  this->sortType = sortType;
  this->filterList = filterList;
  this->isIntersection = isIntersection;
  UpdateUI();
  // A copy, because the list may set the bar up again.
  if (const Callback changed = okCB) changed();
}

void UISortNFilterHint::ChangeOrderDirectly() {
  // The key and the filter go in as references to the bar's own fields; assigning them to
  // themselves changes nothing.
  SortNFilterCB(Flipped(order), sortType, filterList, isIntersection);
}
