// The dialog of all sort bars: a list of sort keys and one of filter entries. The bar fills in its
// state and opens it; nothing of it counts before Ok.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/framework/lists/ListRows.h"
#include "ui/framework/screens/UIViewAnimate.h"
#include "ui/framework/sorting/SortOrder.h"

class BaseScrollView;
class Label;
class SwitchGOButton;

class UISortNFilter : public UIViewAnimate {
 public:
  using Order = SortOrder;
  using Callback =
      std::function<void(Order order, const std::string& sortType,
                         const std::vector<std::string>& filterList, bool isIntersection)>;

  static Order GetOrderByInt(int value) {
    return value == 1 ? Order::ASCENDING : Order::DESCENDING;
  }

  void Open() { SetActive(true); }
  void Close() { SetActive(false); }

  // ---- Its controls.
  void SelectSortCB(const std::string& key);
  // Chooses the entry, or lets go of it.
  void SelectFilterCB(const std::string& key);
  void ChangeOrder();
  void TriggerFilterType();
  void Ok();
  void Cancel() { Close(); }

  // Any of the widgets may be missing.
  Ref<BaseScrollView> sortScrollView, filterScrollView;
  Ref<Label> sortHintLabel, filterHintLabel;
  Ref<Sprite> order_ascending, order_descending;
  // Open while one entry is enough, closed while all must hold.
  Ref<SwitchGOButton> filterTypeSwitch;

  std::string displayType;
  Order order = Order::ASCENDING;
  std::string sortType;
  bool isIntersection = false;
  std::vector<std::string> sortTypeList, filterList, displayFilter;
  Callback closeCB;

  void enabled() override;

 private:
  struct Side;
  void ShowSortList(ListPlace place);
  void ShowFilterList(ListPlace place);
  void ShowEntries(const Side& side, ListPlace place);
  void UpdateOrder();
  void UpdateFilterType();

  FIELDS(UISortNFilter, UIViewAnimate, sortScrollView, filterScrollView, sortHintLabel,
         filterHintLabel, order_ascending, order_descending, filterTypeSwitch)
  OPERATIONS(UISortNFilter, ChangeOrder, TriggerFilterType, Ok, Cancel)
};
