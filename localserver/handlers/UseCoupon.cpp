#include "engine/files/Files.h"
#include "localserver/Account.h"
#include "localserver/LocalServer.h"

namespace {
// Each account may use a coupon once. What it brings stands in answers/account/coupons.json.
const Handler useCoupon("UseCoupon", [](const Call& call) {
  Json coupons = Json::Parse(
      ReadFile(call.server.GetOptions().content + "/answers/account/coupons.json").value_or("{}"));
  std::string code = call.parameters["code"].ToText();
  const Json& gifts = coupons[code];
  Account account(call);
  if (gifts.IsNull()) return Account::Refuse(-1, "No such coupon.");
  if (!account["_coupons"][code].IsNull()) return Account::Refuse(-1, "This one has been used.");
  account["_coupons"].Set(code, true);
  for (const Json& gift : gifts.Items())
    account.AddItem(gift["id"].ToInt(), gift["amount"].ToInt());
  account["rewardList"] = gifts;
  return account.Reply({"item", "rewardList"});
});
}  // namespace
