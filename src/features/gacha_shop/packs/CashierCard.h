// One pack with its price, its limit and why it cannot be had, and the way to buy it. It is a cell
// of the pack list, a part of the detail view, or a small screen of its own. Any of its widgets may
// be missing.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "features/gacha_shop/packs/PackRules.h"
#include "lobby/commands/Destinations.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class Arrangement;
class Button;
class CashierContent;
class Label;
class ScrollView;
class Sprite;
class UIStuff;
class UITemplateCard;

// A badge of a card, with the number that the pack has for it.
class CashierExtraUI : public Component {
 public:
  void SetHint(const std::string& text);

 private:
  Ref<Label> hintLabel;
  // A caption with a place for the text; may be empty.
  std::string hintFormatKey;

  FIELDS(CashierExtraUI, Component, hintLabel, hintFormatKey)
};

// What a pack says of itself, beside the first thing that it brings at once.
class MonthlyPassInfo : public Component {
 public:
  void Setup(const CashierProduct* pack);

 private:
  Ref<UITemplateCard> immediateReward;
  Ref<Label> immediateTitle, description;
  Ref<ScrollView> descriptionView;

  FIELDS(MonthlyPassInfo, Component, immediateReward, immediateTitle, description, descriptionView)
};

class CashierCard : public BaseScrollViewObject, public PackScreen {
 public:
  using Action = std::function<void()>;
  using Watch = std::function<void(PackPtr pack)>;

  // `refresh` follows each purchase, also a failed one.
  void Setup(PackPtr pack, Action refresh, Watch watchDetail, bool isActive = true);
  void Offer(int packID) override;
  void OfferWhileForSale(int packID) override;

  Routine Purchase();
  void WatchDetail();
  void Close();

  // Asks before any purchase; a pack may ask once more.
  bool purchasNeedDoubleCheck = true;
  // In a list, a pack that is sold out keeps its place.
  bool withoutChangeUIDPrefix = false;

  void enabled() override { RefreshUI(); }

 private:
  struct ExtraView {
    std::string tag;
    Ref<Object> view;
    FIELDS(ExtraView, void, tag, view)
  };

  void RefreshUI();
  void ShowIcon();
  void ShowTerms();
  void ShowExtras();
  void MarkSeen() const;
  void PurchaseOkCB(PackPtr pack, std::string verify);

  Ref<Label> nameLabel, infoLabel, limitLabel, timeLabel, cannotBuyLabel;
  Ref<Sprite> icon, itemStyleIcon;
  std::vector<Ref<Sprite>> decorateIcon;
  Ref<UITemplateCard> decorateCard;
  Ref<UIStuff> priceStuff;
  // Gives way to the reason why it cannot be bought. A pack without a price in an item has none.
  Ref<Button> buyBtn;
  Ref<Object> cannotBuy, freeHint, preCashierHint;
  Ref<CashierContent> content;
  Ref<MonthlyPassInfo> monthlyPassInfo;
  std::vector<ExtraView> extraUIs;
  std::vector<Ref<Arrangement>> tables;

  PackPtr product;
  Action refreshCB;
  Watch watchDetailCB;
  std::map<int, int> decorateIcon_originDepth_;

  FIELDS(CashierCard, BaseScrollViewObject, nameLabel, infoLabel, limitLabel, timeLabel,
         cannotBuyLabel, icon, itemStyleIcon, decorateIcon, decorateCard, priceStuff, buyBtn,
         cannotBuy, freeHint, preCashierHint, content, monthlyPassInfo, extraUIs, tables,
         purchasNeedDoubleCheck, withoutChangeUIDPrefix)
  OPERATIONS(CashierCard, Purchase, WatchDetail, Close)
};
