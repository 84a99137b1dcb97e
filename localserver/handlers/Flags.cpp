#include "localserver/Account.h"
#include "localserver/ServerTime.h"

namespace {
const Action setFlag("SetFlag", [](Account& account, const Json& wanted) {
  const std::string flag = wanted["flag"].ToText();
  AddOnce(account["flags"], flag);
  account.GetOrAdd("flagtime", "flag", flag).Set("lastupdate", ServerDate());
  // Also for a flag that is there already: the answer that brought it may have been lost.
  account.also.Set("flags", account["flags"]);
});
}  // namespace
