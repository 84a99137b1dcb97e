#include "localserver/Account.h"
#include "localserver/Captcha.h"
#include "localserver/LocalServer.h"

namespace {
// A player's id is no secret, but the id of their device is: who knows both goes on as that player.
// Everybody else has to sign in first.
const Handler createSession("CreateSession", [](const Call& call) {
  const Json& wanted = call.parameters;
  std::string puzzle = call.server.Memory<Captcha>().Ask(wanted["captcha"].ToText());
  if (!puzzle.empty()) return GameServerWire::AskForCaptcha(puzzle);
  const std::string uid = wanted["UID"].ToText();
  const bool isKnown = Account::IsOwnedBy(call, uid, wanted["deviceID"]);
  return call.server.Wire().CreateSession(isKnown ? uid : "");
});

const Handler checkCaptcha("CheckCaptcha", [](const Call& call) {
  std::string token = call.server.Memory<Captcha>().Check(call.parameters["captcha"].ToText());
  return Json::Object({{"errorCode", 0}, {"state", token.empty() ? 0 : 1}, {"token", token}});
});
}  // namespace
