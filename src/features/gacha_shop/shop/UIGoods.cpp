/*
 * Fills a cell with one offer, keeps its time left and its refusal up to date, and lets the player
 * buy it or set its amount in the cart. Setup gives the cell its goods, and UpdateStatus must
 * follow, since only that works out whether they can be had. A tap goes to SelectGoods, which
 * calls the owner's callback or, while the cart is for this shop, steers the quantity control.
 * That control checks a new quantity against the budget before it reports it back to the cart.
 * UIGoodsButton uses the same cell outside a shop and runs the purchase itself.
 */
#include "features/gacha_shop/shop/UIGoods.h"

#include <algorithm>

#include "core/texts/Caption.h"
#include "core/time/TimeLeft.h"
#include "engine/loop/Time.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Toggle.h"
#include "features/gacha_shop/shop/Buying.h"
#include "features/gacha_shop/shop/ShopAPI.h"
#include "features/gacha_shop/shop/ShoppingCart.h"
#include "features/gacha_shop/shop/UIGoodsButton.h"
#include "features/gacha_shop/shop/UIShopChangeQuantity.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyRewards.h"
#include "model/ClientData.h"
#include "model/shop/GoodsInfo.h"
#include "ui/framework/Ports.h"
#include "ui/framework/cells/UIStuff.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/UIPopUpNoReply.h"

REGISTER_COMPONENT(UIGoods);
REGISTER_COMPONENT(UIGoods_direct);
REGISTER_COMPONENT(UIGoodsButton);
REGISTER_COMPONENT(UIShopChangeQuantity);

using std::to_string;

namespace {
ShoppingCart& Cart() { return ShoppingCart::Instance(); }

struct PeriodCaptions {
  const char *limit, *rest;
};
// Periods other than month and week fall back to the daily captions.
PeriodCaptions CaptionsOf(EndTimeType period) {
  switch (period) {
    case EndTimeType::NextMonth:
      return {"2_lobby_shop_goods_monthlylimit", "2_lobby_shop_goods_monthlyRest"};
    case EndTimeType::NextWeek:
      return {"2_lobby_shop_goods_weeklylimit", "2_lobby_shop_goods_weeklyRest"};
    default:
      return {"2_lobby_shop_goods_dailylimit", "2_lobby_shop_goods_dailyRest"};
  }
}
}  // namespace

// ---- UIGoods

void UIGoods::Setup(GoodsPtr shown, Callback cb) {
  // cannotMultiBuy still holds the answer for the former goods here, so the cart controls are
  // right only once UpdateStatus has run.
  goods = std::move(shown);
  clkCB = std::move(cb);
  Buying::ShowPrice(*priceStuff, GoodsRules::Price(*goods));
  goodsStuff->Setup(0, GoodsRules::Line(*goods), [this](auto&, auto) { SelectGoods(); });
  multiGoodsHint->SetActive(!GoodsRules::Extras(*goods).empty());
  vipHint->SetActive(!goods->vipLevel.empty());
  freeHint->SetActive(goods->IsFreeGood());
  ShowLimit();
  SetupShopChangeQuantity();
  UpdateMultiBuyUI();
  table->RepositionLater();
}

void UIGoods::ShowLimit() {
  limitGO->SetActive(goods->HasDailyLimit() || goods->HasLimit());
  // The periodic limit goes first: goods that have both kinds show only this one.
  if (goods->HasDailyLimit()) {
    const PeriodCaptions captions = CaptionsOf(goods->playLogType);
    limitLabel->SetText(Caption::Get(captions.limit));
    restLimit->SetText(Caption::Get(captions.rest, to_string(goods->RestDailyTimes())));
  } else {
    limitLabel->SetText(Caption::Get("2_lobby_shop_goods_limit", to_string(goods->limit)));
    restLimit->SetText(Caption::Get("2_lobby_shop_goods_rest", to_string(goods->restLimit)));
  }
}

void UIGoods::UpdateStatus() {
  // The count starts again whoever calls, so frame waits a full interval after a refresh from
  // outside.
  timer = 0;
  const std::string rest = goods->time().HasEndDate() ? TimeLeftText(goods->time()) : "";
  restTime->SetText(rest);
  restTime->SetActive(!rest.empty());
  const std::string refusal = GoodsRules::Refusal(*goods, isEquipReachMax);
  // Kept in a field because UpdateMultiBuyUI and SelectGoods go by it between refreshes.
  cannotMultiBuy = !refusal.empty();
  cannotBuy->SetActive(cannotMultiBuy);
  if (cannotMultiBuy) {
    cannotBuyHint->SetText(Caption::Get(refusal));
    // Its controls go, so nobody could take it out again.
    Cart().Remove(ShoppingCartGoods(*goods));
  }
  // Comes after the removal, so that the toggle reads the cart without these goods.
  UpdateMultiBuyUI();
  table->RepositionLater();
}

// Time alone can change the text and the refusal, so both are worked out again every 60 seconds. A
// cell without goods only counts.
void UIGoods::frame() {
  timer += Time::Delta();
  if (goods && timer >= REFREAH_INTERVAL_SEC) UpdateStatus();
}

bool UIGoods::MultiBuyMode() const { return goods && Cart().IsFor(goods->shopID); }

bool UIGoods::MultiBuySelect() const {
  return goods && Cart().GetGoodsAmount(ShoppingCartGoods(*goods)) > 0;
}

void UIGoods::SetupShopChangeQuantity() {
  if (!uIShopChangeQuantity || !goods) return;
  // The control keeps the callbacks after this call ends, so they hold their own copy of the line.
  const ShoppingCartGoods line(*goods);
  uIShopChangeQuantity->Setup(
      goods, Cart().GetGoodsAmount(line), Cart().GetBuyMaxQuality(*goods),
      [line](int quantity) { return Cart().CheckBudget(line, quantity); },
      [this, line](int quantity) {
        // The quantity is the new total and not the step: going from 2 to 3 passes 3.
        Cart().Add(line, quantity);
        UpdateMultiBuyUI();
      });
}

void UIGoods::UpdateMultiBuyUI() {
  SetShown(multiBuyRootUI, MultiBuyMode() && !cannotMultiBuy);
  if (multiBuySelectToggle) multiBuySelectToggle->SetValueQuietly(MultiBuySelect());
}

void UIGoods::SelectGoods() {
  if (!goods) return;
  if (!MultiBuyMode()) {
    // The callback is copied first, because it may lead to a new Setup, which would replace clkCB
    // while it runs.
    if (const Callback buy = clkCB) buy(goods->id);
  } else if (uIShopChangeQuantity && !cannotMultiBuy && uIShopChangeQuantity->Max() >= 1) {
    // In cart mode a tap takes all out or puts one in: with 3 in the cart it asks for 0, and the
    // next tap asks for 1. The test of Max above is needed because the control does not check the
    // range itself.
    uIShopChangeQuantity->ForceUpdateQuality(MultiBuySelect() ? 0 : 1);
  }
}

// ---- UIShopChangeQuantity

void UIShopChangeQuantity::Setup(GoodsPtr goods, int held, int max, Check check, Changed cb) {
  // Takes over the cart's state without calling `cb`, as nothing has changed yet. Letting go of
  // both buttons keeps a hold on the former goods from stepping the new ones.
  goodsInfo = std::move(goods);
  quantity = held;
  qualityMax = max;
  checkFunc = std::move(check);
  clkCB = std::move(cb);
  LetGo();

  // Compares the purse with the price of a single one, whatever quantity is held. The price turns
  // red in either mode, the name only while the cart is in use.
  const bool isTooDear = ClientData::instance().GetAmount(goodsInfo->priceID) < goodsInfo->price;
  const bool isChoosing = Cart().IsFor(goodsInfo->shopID);
  goodsStuff->stuffName->SetColor(isTooDear && isChoosing ? cannotBuyColor : defaultColor);
  target->StuffNum->SetColor(isTooDear ? cannotBuyColor : defaultColor);

  hasLimit = goodsInfo->HasDailyLimit() || goodsInfo->HasLimit();
  restTime = goodsInfo->RestDailyTimes() > 0 ? goodsInfo->RestDailyTimes() : goodsInfo->limit;
  SetText(restLimit, to_string(restTime));
  ShowQuantity();
  if (!toMaxBtn) return;
  toMaxBtn->buttonID = "QualiftyToMax_" + to_string(goodsInfo->priceID);
  toMaxBtn->RegisterID();
}

// Accepts the wanted quantity whole or not at all: if 5 are wanted and the check answers 3, the
// quantity stays as it was and does not become 3. Without a check the answer counts as 0, so
// anything above 0 is refused. The range from qualityMin to qualityMax is the caller's duty.
bool UIShopChangeQuantity::AfterChange(int wanted) {
  if ((checkFunc ? checkFunc(wanted) : 0) < wanted) {
    UIPopUpNoReply::Quick(Caption::Get("2_lobby_shop_MultiBuyGoods_OutofBudget"));
    return false;
  }
  // Stored and shown before the callback runs, so that whatever it triggers finds the new quantity
  // here.
  quantity = wanted;
  ShowQuantity();
  if (const Changed changed = clkCB) changed(quantity);
  return true;
}

// With a limit the label reads like "2 / 5", else just "2". At either end of the range the buttons
// that lead further out are disabled.
void UIShopChangeQuantity::ShowQuantity() {
  Buying::ShowPrice(*target, GoodsRules::Price(*goodsInfo), quantity);
  countLabel->SetText(hasLimit ? Format("{0} / {1}", quantity, restTime) : to_string(quantity));
  for (const Ref<Button>& less : {minusBtn, toMinBtn}) {
    if (less) less->SetInteractable(qualityMin < quantity);
  }
  for (const Ref<Button>& more : {plusBtn, toMaxBtn}) {
    if (more) more->SetInteractable(quantity < qualityMax);
  }
  SetShown(minusDisableObj, quantity <= qualityMin);
  SetShown(plusDisableObj, quantity >= qualityMax);
}

// The comparison adds or takes 1 inside the range and 0 at its end: with a maximum of 5, plus
// turns 4 into 5 and leaves 5 alone.
void UIShopChangeQuantity::ClickMinus() { AfterChange(quantity - (quantity > qualityMin)); }
void UIShopChangeQuantity::ClickPlus() { AfterChange(quantity + (quantity < qualityMax)); }

// Only sets the flag; the steps themselves are made in frame.
void UIShopChangeQuantity::Press(bool& hold) {
  UIPorts::Current().playSound("ui_yes");
  hold = true;
}

// Makes one step per call while a button is held, and minus wins if both are. The hold ends at the
// end of the range or at the first refusal, so the toast of AfterChange does not come up again
// each frame.
void UIShopChangeQuantity::frame() {
  if (!isHoldMinus && !isHoldPlus) return;
  const int next =
      isHoldMinus ? std::max(quantity - 1, qualityMin) : quantity + (quantity < qualityMax);
  const bool isLast = isHoldMinus ? next <= qualityMin : next >= qualityMax;
  if (!AfterChange(next) || isLast) {
    LetGo();
    UIPorts::Current().playSound("ui_no");
  } else if (qualityChangeSFXSpeed < 1 || next % qualityChangeSFXSpeed == 0) {
    // With a speed of 10, the step to 20 is heard and the step to 21 is not. The test for less
    // than 1 comes first and also keeps the remainder from dividing by zero.
    UIPorts::Current().playSound("ui_yes");
  }
}

// ---- UIGoodsButton

void UIGoodsButton::enabled() {
  // Has to be matched by the removal in disabled, with the same handler, or a disabled button
  // would still be told of new accounts.
  EventNote::EventNote::RegisterEvent(EventNote::EventName::AccountFetched,
                                      EventNote::Handler<&UIGoodsButton::AccountFetched>(this));
  InitializeButton();
}

void UIGoodsButton::disabled() {
  EventNote::EventNote::RemoveEvent(EventNote::EventName::AccountFetched,
                                    EventNote::Handler<&UIGoodsButton::AccountFetched>(this));
}

// Looks the goods up afresh on each call, since a new shop list may hold other records. If they
// are not found, the cell stays as it was.
void UIGoodsButton::InitializeButton() {
  goodsData = ui ? GoodsRules::FindGoods(shopID, goodsID) : nullptr;
  if (!goodsData) return;
  // With autoSetActiveState, goods with a limit of 3 stay hidden until sold out, while those with
  // -1 are shown at once.
  const bool isHidden =
      autoSetActiveState && goodsData->limit != -1 && !GoodsRules::IsSoldOut(*goodsData);
  ui->SetActive(!isHidden);
  if (isHidden) return;
  ui->Setup(goodsData, [this](int) { StartRoutine(ClickGoodsCB()); });
  ui->UpdateStatus();
}

// Asks for the quantity, buys, shows the rewards and fetches the list again, each step only if the
// one before succeeded. A quantity below 1 ends it before anything is sent to the server.
Routine UIGoodsButton::ClickGoodsCB() {
  if (!goodsData) co_return;
  const int quantity = co_await Buying::AskQuantity(goodsData, nullptr);
  if (quantity < 1) co_return;
  const Answer answer = co_await Ask(Buying::kBuy, ServerAPI::BuyGoods, shopID, goodsID, quantity);
  if (!answer) co_return;
  LobbyMode::instance->Rewards().ShowList({Buying::kResultTitle, RewardsOf(answer)});
  // The purchase may have used up a limit, so the cell is filled again from the new list. If that
  // request fails, the cell keeps its old state, though the rewards were shown.
  if (co_await Ask(Buying::kList, ServerAPI::GetShopList)) InitializeButton();
}
