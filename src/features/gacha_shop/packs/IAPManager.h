// Carries out the purchase of a pack that the player has agreed to, in the way of the edition. Here
// packs are paid with items.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/values/DateTime.h"
#include "features/gacha_shop/packs/PackRules.h"

struct Outcome;

struct FailReason {
  int errorCode = -1;
  std::string errorMsg;
  // Empty for the usual one.
  std::string errorTitle;
  // The card goes when the player has read it.
  bool closeCashierCard = false;
};

struct IAP_Param {
  PackPtr product;
  // The purchase key. The server sells once for each.
  std::string verify;
  // Called once: with a failure, or with the reply's text.
  std::function<void(std::optional<FailReason> error, std::string result)>
      Callback_PurchaseCallBack;
};

class IIapPurchaseStrategy {
 public:
  virtual ~IIapPurchaseStrategy() = default;
  virtual void Purchase(IAP_Param param) = 0;
};

// The end of a purchase, whatever the strategy.
struct IAPCommon {
  static void PurchaseSucceed(const IAP_Param& param, const Outcome& response);
};

class CorvinaAndroidIAP : public IIapPurchaseStrategy {
 public:
  void Purchase(IAP_Param param) override;
};

class IAPManager {
 public:
  static IAPManager& GetInstance();
  // Milliseconds since 1970, cut to whole seconds.
  static int64_t ConvertToUnixTimestamp(DateTime date);

  void Purchase(IAP_Param param) { iapPurchaseStrategy->Purchase(std::move(param)); }

 private:
  std::unique_ptr<IIapPurchaseStrategy> iapPurchaseStrategy = std::make_unique<CorvinaAndroidIAP>();
};
