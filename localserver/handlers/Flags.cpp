#include "localserver/Account.h"
#include "localserver/ServerTime.h"

namespace {
const Handler setFlag("SetFlag", [](const Call& call) {
  Account account(call);
  const Json& flag = call.parameters["flag"];
  bool isNew = true;
  for (const Json& held : account["flags"].Items()) isNew = isNew && held != flag;
  if (isNew) account["flags"].Add(flag);
  Json* time = account.Find("flagtime", "flag", flag);
  if (!time) time = &account["flagtime"].Add(Json::Object({{"flag", flag}}));
  time->Set("lastupdate", ServerDate());
  return account.Reply({"flags", "flagtime"});
});

// A badge that the player has seen goes out.
const Handler setNotifyFinish("SetNotifyFinish", [](const Call& call) {
  Account account(call);
  const Json& notify = call.parameters["notify"];
  if (notify["type"].ToText() == "hint") account["hints"].Set(notify["title"].ToText(), 0);
  return account.Reply({"hints"});
});
}  // namespace
