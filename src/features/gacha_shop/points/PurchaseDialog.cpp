/*
 * Holds the steps that the point dialogs share: working out and showing the price and the limit,
 * sending the request and ending the dialog. A derived dialog sets `pointInfo` before it is
 * enabled, since enabling fills the dialog from it or else closes it, and closing clears it again.
 */
#include "features/gacha_shop/points/PurchaseDialog.h"

#include <algorithm>

#include "core/texts/Caption.h"
#include "core/texts/CountText.h"
#include "engine/values/Rounding.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "lobby/LobbyAPI.h"
#include "masterdata/account/CurveData.h"
#include "masterdata/items/ItemData.h"
#include "model/ClientData.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"

void PurchaseDialog::enabled() {
  UIViewFlow::enabled();
  pointInfo ? Show() : Close();
}

void PurchaseDialog::Close() {
  pointInfo = nullptr;
  UIViewFlow::Close();
}

int PurchaseDialog::PriceAfter(int count) const {
  // Outside a curve `consume_value` is the price itself; with one it names the curve. After 2
  // purchases the price is that of step 3, and a step that is not there costs 0.
  if (pointInfo->consume_rule != "curve") return pointInfo->consume_value;
  const int next = SaturatingCast<int>(count + 1.0);
  auto step = CurveData::GetInstance().GetDataInfo(pointInfo->consume_value, next);
  return step ? step->param : 0;
}

void PurchaseDialog::ShowPrice(int price, const char* changeKey) {
  const int64_t gems = ClientData::instance().GetGemAmount(ItemData::Currency::GEM);
  SetText(consumeLabel, CountText(price));
  SetText(consumeChangeLabel, Caption::Get(changeKey, {CountText(gems), CountText(gems - price)}));
}

int PurchaseDialog::TimesLeft(int limit, int count) {
  // Never below zero: a limit of 3 with 5 purchases leaves 0, which disables the button in
  // `ShowLimit`.
  return limit == -1 ? -1 : SaturatingCast<int>(std::max(static_cast<double>(limit) - count, 0.0));
}

void PurchaseDialog::ShowLimit(int left, const std::string& text) {
  if (dailyTimesLabel) dailyTimesLabel->SetActive(left != -1);
  if (left != -1) SetText(dailyTimesLabel, text);
  if (yesBtn) yesBtn->SetInteractable(left == -1 || left > 0);
}

Routine PurchaseDialog::Send(std::vector<int> parameters) {
  if (!pointInfo) co_return;
  const Answer answer = co_await Ask(Asking{.followsUp = true, .showsFailure = false},
                                     ServerAPI::RecoverPoint, pointInfo->key, parameters);
  // A dropped request leaves the dialog open and says nothing.
  if (answer.isDropped) co_return;
  if (!answer) co_return co_await Inform(Caption::Get("uipop_system"), FailureText(answer));
  // What follows may open the screen below anew.
  const Action done = recoverCB;
  // The local copy keeps the callback whole even if the dialog is set up again while it runs.
  Close();
  if (done) done();
}
