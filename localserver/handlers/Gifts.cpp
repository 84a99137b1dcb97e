// The gift box.
#include "localserver/Account.h"
#include "localserver/ServerTime.h"

namespace {
const Action getGiftList("GetGiftList", [](Account& account, const Json&) {
  account.also.Set("giftList", account["giftList"]);
});

const Action receiveGifts("ReceiveGifts", [](Account& account, const Json& wanted) {
  for (const Json& uuid : wanted["uuid"].Items()) {
    // A copy, because the entry leaves "giftList" below while the gift goes on to "giftLog" with
    // its time of receipt.
    Json gift = account.Get("giftList", "uuid", uuid);
    Json::List lines = Lines(gift, "id_{0}");
    // The gift's plain "id" goes before the numbered ones.
    if (gift["id"].ToInt() > 0) lines.insert(lines.begin(), Line(gift, "id"));
    // A gift with nothing in it is still moved to the log.
    if (!lines.empty()) account.Reward(lines);
    account.Remove("giftList", "uuid", uuid);
    gift.Set("receivedTime", ServerDate());
    account["giftLog"].Add(std::move(gift));
  }
});

const Action getExtraData("GetExtraData", [](Account& account, const Json& wanted) {
  for (const Json& type : wanted["types"].Items()) {
    if (type == "gift_log") account.also.Set("giftLog", account["giftLog"]);
  }
});
}  // namespace
