// The market: a row of tabs over two pages, the packs and the shops. The pages are screens of their
// own, which stand above this one. It asks for what is on sale each time it is shown.
#pragma once

#include <string>

#include "lobby/commands/Destinations.h"
#include "ui/framework/screens/UIViewFlow.h"

class CashierPanel;
class UIShopPanel;
class UITab;

class UICommercePanel : public UIViewFlow, public CommerceScreen {
 public:
  // A type with "cashier" in it opens the packs, any other a shop. -1 leaves a choice open.
  void PresetSelect(const std::string& type, int shop, int goods, int pack) override;
  void Clear() { PresetSelect("", -1, -1, -1); }
  void Close() override;

  void enabled() override;

 private:
  Routine Fetch();
  void SetUpTabs();
  void StartSwitch();
  Routine SwitchPage();
  UIViewFlow& ShowPacks();
  UIViewFlow& ShowShops();

  Ref<UITab> uiTab;

  Ref<CashierPanel> cashierPanel;
  Ref<UIShopPanel> shopPanel;
  std::string selectType;
  int selectShopID = -1, selectGoodsID = -1, previewCashierID = -1;
  RoutineHandle switch_;

  FIELDS(UICommercePanel, UIViewFlow, uiTab)
};
