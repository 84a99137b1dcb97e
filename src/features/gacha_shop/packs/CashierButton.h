// The ways to packs from other screens.
// Source: CashierPanel.cpp
#pragma once

#include <functional>
#include <vector>

#include "engine/objects/ComponentType.h"

class CashierCard;

// Puts one pack on a card whenever it is shown.
class CashierButton : public Component {
 public:
  using Action = std::function<void()>;

  // `refreshCB` follows each purchase.
  void InitializeButton(Action refreshCB = {});
  // Without a card it opens the card's screen. With `autoSetActiveState` a pack that cannot be
  // bought hides its card.
  static void DirectlyOpenCashierCard(int id, CashierCard* card, bool autoSetActiveState,
                                      Action refreshCB = {});

  // May be missing.
  Ref<CashierCard> ui;
  int cashierID = -1;
  bool autoSetActiveState = false;

  void enabled() override { InitializeButton(); }

 private:
  FIELDS(CashierButton, Component, ui, cashierID, autoSetActiveState)
};

// Opens a screen of those packs.
class CashierButton_list : public Component {
 public:
  void OpenCashierList();

  std::vector<int> cashierIDs;

 private:
  FIELDS(CashierButton_list, Component, cashierIDs)
  OPERATIONS(CashierButton_list, OpenCashierList)
};
