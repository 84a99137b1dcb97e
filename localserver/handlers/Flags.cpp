#include "localserver/Account.h"
#include "localserver/ServerTime.h"

namespace {
const Action setFlag("SetFlag", [](Account& account, const Json& wanted) {
  AddOnce(account["flags"], wanted["flag"]);
  account.GetOrAdd("flagtime", "flag", wanted["flag"]).Set("lastupdate", ServerDate());
});

// A badge that the player has seen goes out.
const Action setNotifyFinish("SetNotifyFinish", [](Account& account, const Json& wanted) {
  const Json& notify = wanted["notify"];
  if (notify["type"] == "hint") account["hints"].Set(notify["title"].ToText(), 0);
});
}  // namespace
