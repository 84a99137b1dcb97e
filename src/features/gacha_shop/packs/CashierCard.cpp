/*
 * Shows one pack on a card and runs its purchase. Setup stores the pack and its callbacks and
 * draws the card, and RefreshUI fills whichever widgets are there. Purchase leads from the
 * server's check through the questions to the player and on to IAPManager. The result comes back
 * to PurchaseCB, which reports a failure or reveals the rewards, and runs the refresh callback
 * that the card held when the purchase was handed over.
 */
#include "features/gacha_shop/packs/CashierCard.h"

#include <algorithm>

#include "core/settings/ConfigStringData.h"
#include "core/texts/Caption.h"
#include "core/time/TimeLeft.h"
#include "engine/values/Clock.h"
#include "engine/values/Contains.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Sprite.h"
#include "features/gacha_shop/packs/CashierButton.h"
#include "features/gacha_shop/packs/CashierContent.h"
#include "features/gacha_shop/packs/CashierPanel.h"
#include "features/gacha_shop/packs/IAPManager.h"
#include "features/gacha_shop/shop/Buying.h"
#include "features/gacha_shop/shop/ShopAPI.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyRewards.h"
#include "lobby/SettleScreens.h"
#include "masterdata/items/QualificationData.h"
#include "model/HintManager.h"
#include "model/battle/BattleResult.h"
#include "model/shop/CashierData.h"
#include "net/BattleReplies.h"
#include "ui/framework/cells/UIStuff.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/screens/CloseOrHide.h"
#include "ui/framework/screens/Dialogs.h"

REGISTER_COMPONENT(CashierCard);
REGISTER_COMPONENT(CashierExtraUI);
REGISTER_COMPONENT(MonthlyPassInfo);

namespace {
// Whether the server would sell it. If not, the player has read why.
RoutineOf<bool> PreCheck(std::string verify) {
  // Ask's own failure message is turned off because the dialog below explains the refusal. A
  // dropped answer counts as a no and gets no dialog.
  const auto answer = co_await AskFor<APIData::Response>(Asking{.showsFailure = false},
                                                         ServerAPI::CashierPreCheck, verify);
  if (answer || answer.isDropped) co_return bool(answer);
  const std::string opening = Caption::Get("99_purhcase_precheckFailed");
  co_await Inform(Caption::Get("99_purhcase_precheck_title"),
                  answer.Explain(opening + "\n", opening));
  co_return false;
}

void ShowUnlessEmpty(const Ref<Label>& label, const std::string& text) {
  SetText(label, text);
  SetShown(label, !text.empty());
}

// The pack must have a price item, since its id is one of the values for the caption. The price
// itself is written with grouped digits and no decimals, so 1200 becomes 1,200.
RoutineOf<bool> AskToBuy(const CashierProduct& pack, const char* title, const char* question) {
  return Buying::ConfirmPrice(title, Caption::Get(question, {pack.GetName(), pack.GetCurreny(),
                                                             Format("{0:N0}", pack.GetPrice()),
                                                             std::to_string(pack.price->id)}));
}

Routine ReceiveCashierEnd(std::shared_ptr<BattleResult> rewards) {
  const std::vector<BattleReward> lines = rewards->GetRewardStuffs();
  // The settle screen waits until the reveal is over.
  co_await LobbyMode::instance->Rewards().Reveal({lines.begin(), lines.end()});
  SettleScreens::OpenRewardSettleUI("2_cashier_ui_cashier_result", rewards, "pack_", {});
}

Routine PurchaseCB(Ref<CashierCard> card, CashierCard::Action refresh,
                   std::optional<FailReason> error, std::string result) {
  if (error) {
    // A failure without a message ends in silence: no dialog, no refresh, and the card stays open.
    if (error->errorMsg.empty()) co_return;
    co_await Inform(error->errorTitle.empty() ? Caption::Get("uipop_system") : error->errorTitle,
                    error->errorMsg);
    if (refresh) refresh();
    // The card may have gone while the dialog was open, so the reference is tested again.
    if (card && error->closeCashierCard) card->Close();
    co_return;
  }
  // First, since a card that closes takes along every screen above it.
  if (refresh) refresh();
  APIData::ExitBattleResult reply;
  if (ReadJson(result, reply) && reply.finalRewards && reply.finalRewards->HasReward() &&
      LobbyMode::instance) {
    co_await ReceiveCashierEnd(reply.finalRewards);
  }
}
}  // namespace

void CashierExtraUI::SetHint(const std::string& text) {
  hintLabel->SetText(hintFormatKey.empty() ? text : Caption::Get(hintFormatKey, text));
}

void MonthlyPassInfo::Setup(const CashierProduct* pack) {
  if (!pack || pack->products.empty()) return SetActive(false);
  // Picks the first content that is not a qualification. A pack of nothing but qualifications
  // hides the reward and its title, yet still shows its description.
  const auto atOnce = std::ranges::find_if(pack->products, [](const Stuff& content) {
    return !QualificationData::GetInstance().Find(content.id);
  });
  const bool hasReward = atOnce != pack->products.end();
  if (hasReward) immediateReward->Setup(0, *atOnce);
  immediateReward->SetActive(hasReward);
  SetShown(immediateTitle, hasReward);
  ShowUnlessEmpty(description, pack->GetInfo());
  SetActive(true);
  if (descriptionView) descriptionView->ResetPosition();
}

// ---- Showing

void CashierCard::Setup(PackPtr pack, Action refresh, Watch watchDetail, bool isActive) {
  product = std::move(pack);
  refreshCB = std::move(refresh);
  watchDetailCB = std::move(watchDetail);
  if (!product || !isActive) return Close();
  // Reads the pack, so it has to stay below the null check.
  MarkSeen();
  // Activating a hidden card reaches RefreshUI through enabled(). A card that is already active
  // gets no such call and is refreshed directly.
  IsActive() ? RefreshUI() : SetActive(true);
}

void CashierCard::Offer(int packID) {
  Setup(
      PackRules::Find(packID),
      [self = Ref(this), packID] {
        // Looks the pack up again by its id, so the card shows its state after the purchase. If it
        // is no longer found, Setup closes the card.
        if (self && self->IsActive()) self->Offer(packID);
      },
      [self = Ref(this)](PackPtr pack) {
        CashierPanel::ShowCashierDetail(nullptr, std::move(pack), self->refreshCB);
      });
}

void CashierCard::OfferWhileForSale(int packID) {
  // With `true`, a pack that is missing or cannot be bought closes the card instead of showing the
  // reason.
  CashierButton::DirectlyOpenCashierCard(packID, this, true);
}

void CashierCard::MarkSeen() const {
  auto& config = ConfigStringData::GetInstance();
  if (!Contains(product->hintKey, config.GetConfig("2_lobby_cashier_UpdatedHint"))) return;
  // Seen packs are remembered by category: a format of "seen_{0}" and category 3 give the key
  // "seen_3".
  const std::string format = config.GetConfig("2_lobby_cashier_UpdatedHint_category_format");
  GoodsRules::MarkSeen(Format(format, product->category), *product);
  HintManager::GetInstance().UpdateHint({HintType::Cashier});
}

void CashierCard::RefreshUI() {
  // enabled() can come before any Setup, and then there is no pack to draw.
  if (!product) return Close();
  SetText(nameLabel, product->GetName());
  SetText(infoLabel, product->GetInfo());
  ShowIcon();
  ShowTerms();
  if (content) content->Setup(product, {});
  if (monthlyPassInfo) monthlyPassInfo->Setup(product.get());
  SetShown(freeHint, product->IsFreeProduct());
  // Needs exactly one entry; none or several hide the hint.
  SetShown(preCashierHint, product->preCashier.size() == 1);
  ShowExtras();
  for (const Ref<Arrangement>& table : tables) table->RepositionLater();
}

void CashierCard::ShowIcon() {
  // Hides the icon of the other style, which a reused cell may still show from its last pack.
  SetShown(product->isItemStyle ? icon : itemStyleIcon, false);
  if (const Ref<Sprite>& shown = product->isItemStyle ? itemStyleIcon : icon) {
    shown->SetActive(!product->iconName.empty() &&
                     SerialDataInfo::GetSprite(shown.Get(), product->atlasName, product->iconName));
  }
  SerialDataInfo::SetDecorateIcons(decorateIcon, product->decorate, decorateIcon_originDepth_);
  // -1 stands for no such thing.
  const bool hasThing = product->decorateStuffID != -1;
  if (decorateCard && hasThing) decorateCard->Setup(0, Stuff(product->decorateStuffID, 1));
  SetShown(decorateCard, hasThing);
}

void CashierCard::ShowTerms() {
  ShowUnlessEmpty(limitLabel, PackRules::LimitText(*product));
  ShowUnlessEmpty(timeLabel, product->dateEnd.empty() ? "" : TimeLeftText(product->time()));
  if (priceStuff && product->price) {
    Buying::ShowPrice(*priceStuff, Stuff(product->price->id, product->price->amount));
  }
  // A free pack drops its price only if the card has a freeHint to say so instead; without that
  // widget the price stays.
  SetShown(priceStuff, product->price && !(freeHint && product->IsFreeProduct()));

  // The reason is looked up only when both widgets that present it exist. A reason hides the buy
  // button; otherwise any price from 0 up keeps it, so free packs can be taken too.
  const std::string reason = cannotBuy && cannotBuyLabel ? PackRules::RefusalOf(*product).text : "";
  SetShown(cannotBuy, !reason.empty());
  SetText(cannotBuyLabel, reason);
  SetShown(buyBtn, reason.empty() && product->GetPrice() >= 0);
}

void CashierCard::ShowExtras() {
  for (const auto& [tag, view] : extraUIs) {
    // Null when the pack lacks the tag, which hides the view. The pointer is tested and not the
    // value, so a number of 0 still shows its badge.
    const double* number = product->extraTag.Find(tag);
    view->SetActive(number);
    auto* badge = view->Get<CashierExtraUI>();
    if (number && badge) badge->SetHint(Format("{0}", *number));
  }
}

void CashierCard::WatchDetail() {
  // Calls a copy, because the callback may set this card up again and so replace watchDetailCB
  // while it runs.
  if (const Watch watch = watchDetailCB) watch(product);
}

void CashierCard::Close() { CloseOrHide(*this); }

// ---- Buying

Routine CashierCard::Purchase() {
  // The list may give this cell another pack meanwhile.
  const PackPtr pack = product;
  if (!pack || pack->GetPrice() < 0) co_return;
  // Pack 12 at time 1700000000 gives "12_1700000000". The check and the purchase must carry the
  // same text, so it is made once.
  const std::string verify =
      Format("{0}_{1}", pack->id, IAPManager::ConvertToUnixTimestamp(Clock::Now()));
  if (!co_await PreCheck(verify)) co_return;
  // Asked after the server's check, so nobody confirms a pack that is then refused. A price of 0
  // gets the wording for free packs.
  if (purchasNeedDoubleCheck &&
      !co_await AskToBuy(*pack, "99_purchase_askTitle_cashier",
                         pack->GetPrice() > 0 ? "99_purhcase_askMsg_cashier"
                                              : "99_purhcase_askMsg_cashier_free")) {
    co_return;
  }
  // Depends on the pack alone, so it is asked even on a card that skips the first question.
  if (pack->needDoubleCheck && !co_await AskToBuy(*pack, "99_purchase_askTitle_cashier_doubleCheck",
                                                  "99_purchase_askMsg_cashier_doubleCheck")) {
    co_return;
  }
  PurchaseOkCB(pack, verify);
}

void CashierCard::PurchaseOkCB(PackPtr pack, std::string verify) {
  // Keeps the refresh callback of this moment and a reference to the card, since the card may have
  // another pack or be gone when the result arrives.
  const auto done = [self = Ref(this), refresh = refreshCB](std::optional<FailReason> error,
                                                            std::string result) {
    ::StartRoutine(PurchaseCB(self, refresh, std::move(error), std::move(result)));
  };
  IAPManager::GetInstance().Purchase({std::move(pack), std::move(verify), done});
}
