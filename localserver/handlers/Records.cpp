/*
 * Takes "totalCardBp" from the request as it comes and replies with "userdata".
 */
#include "localserver/Account.h"

namespace {
const Handler updateTotalCardBp("UpdateTotalCardBp", [](const Call& call) {
  Account account(call);
  account["userdata"].Set("totalCardBp", call.parameters["totalCardBp"]);
  return account.Reply({"userdata"});
});
}  // namespace
