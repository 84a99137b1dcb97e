// The bar of a list that says how it is sorted and filtered, and opens the dialog that changes it.
// The player's choice of key, order and mode is kept on the device; the filter is not.
//
//   { "include": "interface/sort-bar", "name": "sort" }
//
//   sortBar->Initialize(DisplayTypeData::CARD, [this] { Fill(); });
//   ... card->CanDisplay(sortBar->GetFilterList(), owned, sortBar->isIntersection)
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "engine/values/VectorFields.h"
#include "ui/framework/sorting/SortOrder.h"

class Button;
class Label;
class UISortNFilter;

class UISortNFilterHint : public Component {
 public:
  using Callback = std::function<void()>;

  // `cb` is told of every change. With the type that it has already, the bar keeps its state.
  void Initialize(const std::string& displayType, Callback cb);
  void UpdateUI();
  // Whether its buttons can be used.
  void ForceSwitchStatus(bool ready);

  SortOrder GetOrder() const { return order; }
  const std::string& GetDisplayType() const { return displayType; }
  const std::string& GetSortType() const { return sortType; }
  std::vector<std::string>& GetFilterList() { return filterList; }
  std::string save_config_key() const;

  // ---- Its buttons.
  void OnClick();
  void OpenSort();
  void OpenFilter();
  void ChangeOrderDirectly();

  // The dialog's result.
  void SortNFilterCB(SortOrder order, const std::string& sortType,
                     const std::vector<std::string>& filterList, bool isIntersection);

  // Any of the widgets may be missing.
  Ref<Sprite> order_ascending, order_descending;
  Color order_normalColor, order_disableColor{0.5f, 0.5f, 0.5f, 1};
  Ref<Label> sortLabel, filterLabel;
  // Shown while the filter leaves something out.
  Ref<Object> filtering;
  Ref<Button> orderBtn, openUiBtn_filter, openUiBtn;

  bool isInitialize = false;
  std::string displayType;
  SortOrder order = SortOrder::ASCENDING;
  std::string sortType;
  // Texts as "RARE_3".
  std::vector<std::string> filterList;
  // All of them must hold, not just one.
  bool isIntersection = false;
  // What the dialog offers.
  std::vector<std::string> sortList, displayFilter;

 private:
  void Restore();
  // By the configuration's key for its screen; without one the common dialog.
  void OpenDialog(const std::string& key);

  Callback okCB;

  FIELDS(UISortNFilterHint, Component, order_ascending, order_descending, order_normalColor,
         order_disableColor, sortLabel, filterLabel, filtering, orderBtn, openUiBtn_filter,
         openUiBtn, sortType, filterList, isIntersection)
  OPERATIONS(UISortNFilterHint, OnClick, OpenSort, OpenFilter, ChangeOrderDirectly)
};
