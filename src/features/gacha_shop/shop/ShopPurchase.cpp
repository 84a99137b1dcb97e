// How the shop screen sells: one of its goods through the dialog, or many through the cart.
#include <cstdint>

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Optional.h"
#include "features/gacha_shop/shop/Buying.h"
#include "features/gacha_shop/shop/ShopAPI.h"
#include "features/gacha_shop/shop/ShopOpenContext.h"
#include "features/gacha_shop/shop/ShoppingCart.h"
#include "features/gacha_shop/shop/UIGoods.h"
#include "features/gacha_shop/shop/UIShopPanel.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyRewards.h"
#include "masterdata/SerialDataInfo.h"
#include "model/shop/GoodsInfo.h"
#include "ui/display/effects/WidgetSpiritGatherEffect.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopUpNoReply.h"

namespace {
ShoppingCart& Cart() { return ShoppingCart::Instance(); }

std::string NameOfThing(int id) {
  const auto thing = SerialDataInfo::GetDataInfoByID(id);
  return thing ? thing->GetName() : "";
}

RoutineOf<bool> DoubleCheck(const GoodsInfo& goods, int quantity) {
  return Buying::ConfirmPrice(
      "99_purchase_askTitle_shop_doubleCheck",
      Caption::Get("99_purchase_askMsg_shop_doubleCheck",
                   {NameOfThing(goods.id_goods), NameOfThing(goods.priceID),
                    CountText(int64_t{goods.price} * quantity), std::to_string(goods.priceID)}));
}
}  // namespace

// ---- One by one

Routine UIShopPanel::ClickGoodsCB(int goodsID) {
  // Stored before any early return, because PlayGatherEffect() later looks for the cell with this
  // id.
  selectGoodsID = goodsID;
  const GoodsPtr goods = GoodsRules::FindGoods(selectShopID, goodsID);
  // The goods may have left the account's list since the cell was drawn, or an earlier purchase
  // may have met the need they served.
  if (!goods || (shopOpenContext && !shopOpenContext->CanDisplay(*goods))) co_return;
  const int quantity = co_await Buying::AskQuantity(goods, shopOpenContext);
  if (quantity < 1) co_return;
  // Asked after the quantity, since the question names the total price.
  if (goods->needDoubleCheck && !co_await DoubleCheck(*goods, quantity)) co_return;
  co_await GoodsQualitySelectionCB(goods, quantity);
}

Routine UIShopPanel::GoodsQualitySelectionCB(GoodsPtr goods, int quantity) {
  // Checked again after the dialogs, as the context is shared and its needs may have shrunk while
  // the player was answering.
  if (shopOpenContext && shopOpenContext->GetPurchaseLimit(*goods) < quantity) co_return;
  const Answer answer =
      co_await Ask(Buying::kBuy, ServerAPI::BuyGoods, goods->shopID, goods->id, quantity);
  co_await BuyGoodsCB(answer, {{goods, quantity}});
}

// ---- The end of either way

Routine UIShopPanel::BuyGoodsCB(Answer answer, std::vector<Bought> bought) {
  // A lost answer closes the screen, and the next line stops everything that did not succeed, so
  // needs, rewards and listeners change only after a successful purchase.
  if (answer.isLost) Close();
  if (!answer) co_return;
  for (const auto& [goods, quantity] : bought) {
    // The needs must fall before RefreshUI() below, so that the screen is redrawn with what is
    // still lacking. The goods are null when a cart line could no longer be found in the account's
    // list.
    if (shopOpenContext && goods) shopOpenContext->ApplyPurchase(*goods, quantity);
  }
  // Awaited, so that the reveal is over before the list of rewards opens.
  co_await LobbyMode::instance->Rewards().Reveal(RewardsOf(answer));
  ReceivedShopEnd(RewardsOf(answer));
  buyGoodsCB.Invoke(GetObject());
  RefreshUI();
}

void UIShopPanel::ReceivedShopEnd(std::vector<Stuff> rewards) {
  LobbyMode::instance->Rewards().ShowList({.titleKey = Buying::kResultTitle,
                                           .lines = std::move(rewards),
                                           .closeCB = [self = Ref(this)] {
                                             // The list may outlast this panel, hence a Ref that
                                             // is tested before use.
                                             if (self) self->PlayGatherEffect();
                                           }});
}

void UIShopPanel_direct::ReceivedShopEnd(std::vector<Stuff> rewards) {
  // Without the result list there is no closing callback to wait for, so the effect starts at
  // once.
  if (displayResultUI) return UIShopPanel::ReceivedShopEnd(std::move(rewards));
  PlayGatherEffect();
}

void UIShopPanel::PlayGatherEffect() {
  if (!spiritGatherEffectShop || !IsActive()) return;
  auto& sources = spiritGatherEffectShop->sourcePoints;
  sources.clear();
  for (UIGoods* cell : Cells()) {
    // EnterMultiBuyMode() leaves -1 here, which matches no cell with an ordinary id, so the effect
    // then has no source and does not play.
    if (cell->GetInfo()->id == selectGoodsID) sources.emplace_back(cell->GetObject());
  }
  if (!sources.empty()) spiritGatherEffectShop->Play();
}

// ---- By cart

void UIShopPanel::EnterMultiBuyMode() {
  Cart().Setup(selectShopID, shopOpenContext);
  selectGoodsID = -1;
  RefreshMultiBuyModeUI();
}

void UIShopPanel::CancelMultiBuyMode() {
  Cart().Clear();
  RefreshMultiBuyModeUI();
}

void UIShopPanel::RefreshMultiBuyModeUI() {
  // The cart itself is the record of the mode: Setup() and Clear() change its shop, and this
  // method brings the buttons and cells into line. It has to run after either of them.
  const bool isOn = Cart().IsFor(selectShopID);
  SetShown(btnMultiBuyMode, !isOn && !nowGoodsList.empty());
  for (const Ref<Object>& object : multiBuyObjs) SetShown(object, isOn);
  for (UIGoods* cell : Cells()) {
    cell->SetupShopChangeQuantity();
    cell->UpdateMultiBuyUI();
  }
  for (const Ref<Arrangement>& table : uiTables) table->RepositionLater();
}

void UIShopPanel::AutoMultiBuy() {
  // Goods earlier in the list get the money first. With 100 in hand, goods at 30 limited to 2 take
  // 60; the next at 20, allowed 5, get only the 2 that the remaining 40 can pay for.
  for (const GoodsPtr& goods : nowGoodsList) {
    if (!GoodsRules::Refusal(*goods, GoodsRules::StoragesOf(*goods).IsAnyFull()).empty()) continue;
    const ShoppingCartGoods line(*goods);
    const int quantity = Cart().CheckBudget(line, Cart().GetBuyMaxQuality(*goods));
    if (quantity > 0) Cart().Add(line, quantity);
  }
  RefreshMultiBuyModeUI();
}

Routine UIShopPanel::BtnCashier() {
  const ShoppingCart::Bill bill = Cart().Cashier();
  // An empty cart gets a short message instead of a question about buying nothing.
  if (bill.count == 0) {
    co_return UIPopUpNoReply::Quick(Caption::Get("2_lobby_shop_MultiBuyGoods_EmptyList"));
  }
  const std::string question = Caption::Get("2_lobby_shop_MultiBuyGoods_BuyHint",
                                            {std::to_string(bill.count), bill.priceStr});
  if (co_await Buying::ConfirmPrice("2_lobby_shop_MultiBuyGoods", question)) {
    co_await MultiBuyConfirm();
  }
}

Routine UIShopPanel::MultiBuyConfirm() {
  std::vector<OrderedMap<std::string, int>> items;
  // Both lists are filled before the request, because CancelMultiBuyMode() empties the cart while
  // BuyGoodsCB() still needs the goods and quantities.
  std::vector<Bought> bought;
  for (const ShoppingCartGoods& line : Cart().GoodsList()) {
    items.push_back({{"id", line.ID}, {"quantity", line.Amount}});
    bought.push_back({GoodsRules::FindGoods(line.ShopID, line.ID), line.Amount});
  }
  // The question was open in the meantime, so the cart is looked at afresh and nothing is sent for
  // an empty one.
  if (items.empty()) co_return;
  const Answer answer =
      co_await Ask(Buying::kBuy, ServerAPI::BuyMultiGoods, Cart().ShopID(), items);
  // A dropped request leaves the cart as it was. Any other outcome, failure included, ends the
  // cart mode before the answer is handled.
  if (answer.isDropped) co_return;
  CancelMultiBuyMode();
  co_await BuyGoodsCB(answer, std::move(bought));
}
