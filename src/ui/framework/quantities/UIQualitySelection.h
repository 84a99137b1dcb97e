// The dialog that asks how many of a thing, and shows what they cost and what would be left:
//
//   auto* dialog = screens.OpenUIByConfig<UIQualitySelection>("2_lobby_qualitySelection2", false);
//   dialog->Setup(goods, price, limit, "shop_howMany", "", [this](int amount) { Buy(amount); });
//
// It offers no more than the player has room for.
// Source: Quantities.cpp
#pragma once

#include <optional>
#include <string>

#include "masterdata/items/Stuff.h"
#include "ui/framework/quantities/UIQuality.h"

class Arrangement;
class UIStuff;
class UITemplateCard;
struct EquipmentInformation;
struct Item;
struct ItemInformation;

class UIQualitySelection : public UIQuality {
 public:
  using OkCallback = QualityCallback;
  using NoCallback = std::function<void()>;

  // Shows the dialog. `consume` is the cost of one. `infoOverwrite` takes the place of the thing's
  // own description unless it is empty.
  void Setup(const Stuff& stuff, const std::optional<Stuff>& consume, int max,
             const std::string& msgKey, const std::string& infoOverwrite, OkCallback ok,
             NoCallback no = {}, QualityCallback update = {}, ValidateFunc validate = {});
  void ClickOk();
  void ClickCancel();
  void Close();

  void CalculateQualityMaxByItem(const ItemInformation* info, const Item* held);
  void CalculateQualityMaxByEquipment(const EquipmentInformation& info);
  void UpdateUI() override;

  Ref<Label> msgLabel;
  Ref<UITemplateCard> target;
  Ref<Arrangement> table;
  // Shown when there is a cost: the sum, and what is left after it.
  Ref<Object> consumeRoot;
  Ref<UIStuff> consumeStuff;
  Ref<Label> consumePredic;
  Ref<Button> okBtn;

 private:
  void ShowCost(const std::optional<Stuff>& consume);

  OkCallback okCB;
  NoCallback cancelCB;
  int consumeOrigAmount = 0;
  // The cost of one; -1 for none.
  int consumeGap = -1;

  FIELDS(UIQualitySelection, UIQuality, msgLabel, target, table, consumeRoot, consumeStuff,
         consumePredic, okBtn)
  OPERATIONS(UIQualitySelection, ClickOk, ClickCancel, Close)
};
