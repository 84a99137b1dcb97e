/*
 * Looks a coupon code up in the account's data, refuses it if unknown or already marked in
 * "_coupons", and marks it before giving its gifts.
 */
#include "localserver/Account.h"

namespace {
// Each account may use a coupon once.
const Action useCoupon("UseCoupon", [](Account& account, const Json& wanted) {
  std::string code = wanted["code"].ToText();
  const Json& gifts = account.Data()["account/coupons"][code];
  if (gifts.IsNull()) throw Refusal("No such coupon.");
  if (!account["_coupons"][code].IsNull()) throw Refusal("This one has been used.");
  account["_coupons"].Set(code, true);
  account.Reward(gifts.Items());
});
}  // namespace
