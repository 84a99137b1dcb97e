/*
 * Sends the purchase of a pack to the server and hands the result to the callback in the
 * parameters. The manager passes the request to its strategy, which starts a routine; that routine
 * waits for the answer and gives it to the shared ending, which logs a success or words a failure.
 */
#include "features/gacha_shop/packs/IAPManager.h"

#include "core/scenes/TrackLogController.h"
#include "engine/Singleton.h"
#include "engine/values/Clock.h"
#include "features/gacha_shop/shop/Buying.h"
#include "features/gacha_shop/shop/ShopAPI.h"
#include "model/shop/CashierData.h"
#include "ui/framework/screens/Ask.h"

namespace {
// A failure is not shown by `Ask`, since its text goes to the callback instead.
constexpr Asking kPay{.captions = Buying::kBuy.captions, .followsUp = true, .showsFailure = false};

Routine Pay(IAP_Param param) {
  const Answer answer = co_await Ask(kPay, ServerAPI::CashierForNotRealMoney, param.verify);
  IAPCommon::PurchaseSucceed(param, answer);
}
}  // namespace

void IAPCommon::PurchaseSucceed(const IAP_Param& param, const Outcome& response) {
  if (response) {
    TrackLogController& analytics = TrackLogController::GetInstance();
    analytics.LogEvent(
        {.logType = TrackLogType::purchase, .product = std::to_string(param.product->id)});
    // What is paid for in gems brings no money.
    const CashierProduct& product = *param.product;
    if (!product.productID.empty() && product.price) {
      const double price = product.price->amount;
      analytics.LogEvent({.logType = TrackLogType::revenue, .price = price});
    }
    return param.Callback_PurchaseCallBack(std::nullopt, response.text);
  }
  // A dropped request still reaches the callback as a failure, but with an empty message.
  const std::string message = response.isDropped ? "" : response.Explain(kPay.captions);
  param.Callback_PurchaseCallBack(FailReason{.errorMsg = message}, {});
}

// On the persistent host: what is paid for is shown, whatever becomes of its card.
void CorvinaAndroidIAP::Purchase(IAP_Param param) { StartRoutine(Pay(std::move(param))); }

IAPManager& IAPManager::GetInstance() { return Singleton<IAPManager>(); }

int64_t IAPManager::ConvertToUnixTimestamp(DateTime date) {
  constexpr int64_t kSecond = 1000;
  const int64_t time = Clock::ToUtc(date).UnixMilliseconds();
  // The remainder is made non-negative first, so that times before 1970 are cut downwards too:
  // 1999 gives 1000, and -1 gives -1000 rather than 0.
  return time - (time % kSecond + kSecond) % kSecond;
}
