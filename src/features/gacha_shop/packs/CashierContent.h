// What is in a pack: a screen with the pack's banner and a card to buy it by, or a row of things on
// a card. All but the list may be missing.
// Source: CashierPanel.cpp
#pragma once

#include <functional>

#include "engine/objects/ComponentType.h"
#include "features/gacha_shop/packs/PackRules.h"

class CashierCard;
class Label;
class TypedList;

class CashierContent : public Component {
 public:
  // Shows it. `updateCB` follows a purchase from its card, which also closes it.
  void Setup(PackPtr pack, std::function<void()> updateCB);
  void Close();

 private:
  void ShowBanner(const CashierProduct& pack);

  Ref<Label> nameLabel;
  // The name stands on one line.
  bool replaceNewLine = false;
  // Its rows carry a UIStuff or a UITemplateCard.
  Ref<TypedList> list;
  Ref<Object> bannerAnchor;
  Ref<CashierCard> cashierCardUI;

  Ref<Object> banner_;

  FIELDS(CashierContent, Component, nameLabel, replaceNewLine, list, bannerAnchor, cashierCardUI)
  OPERATIONS(CashierContent, Close)
};
