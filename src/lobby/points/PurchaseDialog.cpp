/*
 * Sells one kind of points for gems. A derived dialog sets pointInfo and fills itself in Show with
 * the help of PriceAfter, ShowPrice and ShowLimit. Send lets one request through at a time, and
 * TakeReply unlocks the dialog, then either runs recoverCB and closes or explains the failure and
 * leaves the dialog open. Close clears pointInfo, and without it the dialog closes as soon as it
 * is enabled and sends nothing.
 */
#include "lobby/points/PurchaseDialog.h"

#include "core/texts/Caption.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "masterdata/account/CurveData.h"
#include "masterdata/items/ItemData.h"
#include "model/ClientData.h"
#include "net/ServerAPI.h"
#include "ui/framework/cells/ThingPictures.h"
#include "ui/framework/screens/UILoading.h"
#include "ui/framework/screens/UIPopUp_.h"

using ThingPictures::Write;

void PurchaseDialog::enabled() {
  UIViewFlow::enabled();
  pointInfo ? Show() : Close();
}

void PurchaseDialog::Close() {
  pointInfo = nullptr;
  apiLockerState = false;
  UIViewFlow::Close();
}

int PurchaseDialog::PriceAfter(int count) const {
  // Under the rule "curve", consume_value is the curve to look in and not the price. The step read
  // is that of the next purchase: after 2 purchases it is step 3.
  if (pointInfo->consume_rule != "curve") return pointInfo->consume_value;
  auto step = CurveData::GetInstance().GetDataInfo(pointInfo->consume_value, count + 1);
  return step ? step->param : 0;
}

void PurchaseDialog::ShowPrice(int price, const char* changeKey) {
  const int gems = ClientData::instance().GetGemAmount(ItemData::Currency::GEM);
  Write(consumeLabel, Format("{0:N0}", price));
  Write(consumeChangeLabel,
        Caption::Get(changeKey, {Format("{0:N0}", gems), Format("{0:N0}", gems - price)}));
}

void PurchaseDialog::ShowLimit(int left, const std::string& text) {
  if (dailyTimesLabel) dailyTimesLabel->SetActive(left != -1);
  if (left != -1) Write(dailyTimesLabel, text);
  // -1 hides the label and leaves the button usable, 0 shows the label and turns the button off.
  if (yesBtn) yesBtn->SetInteractable(left == -1 || left > 0);
}

void PurchaseDialog::Send(const std::vector<int>& parameters) {
  if (apiLockerState || !pointInfo) return;
  // The dialog may be gone when the reply comes, so the callback holds a Ref and checks it.
  auto merged = [self = Ref(this)](bool isFailed, int errorCode, const std::string& errorRes,
                                   const auto&) {
    if (self) self->TakeReply(isFailed, errorCode, errorRes);
  };
  // The cover goes with the callback, also where the request is not taken.
  auto reply = [merged, cover = UILoading::Cover()](ServerResponseObject& response) {
    ServerAPI::ProcessUpdateUserData(response, true, merged);
  };
  // A request that is not taken leaves the lock open, so the player can press again.
  apiLockerState = ServerAPI::RecoverPoint(pointInfo->key, parameters, reply);
}

void PurchaseDialog::TakeReply(bool isFailed, int errorCode, const std::string& errorRes) {
  apiLockerState = false;
  if (!isFailed) {
    // Runs on a copy, so the callback may replace recoverCB, and before Close, while pointInfo is
    // still set.
    if (const Action done = recoverCB) done();
    return Close();
  }
  std::string message;
  if (errorCode == ServerAPI::ERROR::RESULT_EMPTY) {
    message = FailureText("error_resultEmpty");
  } else if (errorCode == ServerAPI::ERROR::CONNECT) {
    message = FailureText("error_connect");
  } else {
    message = FailureText("") + (errorRes.empty() ? "" : "\n" + errorRes);
  }
  UIPopUp_::Open(Caption::Get("uipop_system"), message, [] {});
}
