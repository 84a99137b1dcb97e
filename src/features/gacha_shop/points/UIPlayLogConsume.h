// Asks whether the player wants one more use of something that can be done a few times a day, such
// as new goods in a shop. Some uses are free.
#pragma once

#include "features/gacha_shop/points/PurchaseDialog.h"

class UIPlayLogConsume : public PurchaseDialog {
 public:
  // `paramList` tells which shop or campaign is meant.
  static void Open(Type type, Action cb, std::vector<int> paramList);

  void Setup(Type type, Action cb, std::vector<int> paramList);
  void RecoverPoint() { StartRoutine(Send(paramList)); }

  Ref<Label> freeHintLabel;
  Ref<Object> freeHintObject;
  Ref<Label> yesLabel;

 protected:
  void Show() override;
  std::string FailureText(const Outcome& outcome) const override;

 private:
  bool IsFree() const;
  // How many plays there are with the player's benefits; -1 for any number.
  int Limit() const;
  int Parameter(size_t index) const { return index < paramList.size() ? paramList[index] : -1; }

  std::vector<int> paramList;

  FIELDS(UIPlayLogConsume, PurchaseDialog, freeHintLabel, freeHintObject, yesLabel)
  OPERATIONS(UIPlayLogConsume, RecoverPoint)
};
