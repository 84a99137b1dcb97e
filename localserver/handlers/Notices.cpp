#include "localserver/Notices.h"

void TellNotices(Account& account) {
  const Json::List& waiting = account["_notices"].Items();
  if (!waiting.empty()) account.also.Set("Notify", waiting.front());
  if (!account["popupBanner"].IsNull()) account.also.Set("popupBanner", account["popupBanner"]);
}

namespace {
// A badge that the player has seen goes out; a notice gives way to the next.
const Action setNotifyFinish("SetNotifyFinish", [](Account& account, const Json& wanted) {
  const Json& notify = wanted["notify"];
  if (notify["type"] == "hint") {
    account["hints"].Set(notify["title"].ToText(), 0);
  } else {
    account.Remove("_notices", "stamp", notify["stamp"]);
  }
  TellNotices(account);
});
}  // namespace
