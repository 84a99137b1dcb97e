#include "localserver/Account.h"
#include "localserver/ServerTime.h"

namespace {
const Action setFlag("SetFlag", [](Account& account, const Json& wanted) {
  AddOnce(account["flags"], wanted["flag"]);
  account.GetOrAdd("flagtime", "flag", wanted["flag"]).Set("lastupdate", ServerDate());
  // Also for a flag that is there already: the answer that brought it may have been lost.
  account.also.Set("flags", account["flags"]);
});
}  // namespace
