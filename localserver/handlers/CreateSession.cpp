#include "localserver/Captcha.h"
#include "localserver/Handler.h"
#include "localserver/LocalServer.h"

namespace {
const Handler createSession("CreateSession", [](const Call& call) {
  std::string puzzle = call.server.Memory<Captcha>().Ask(call.parameters["captcha"].ToText());
  return puzzle.empty() ? call.server.Wire().CreateSession(call.parameters["UID"].ToText())
                        : GameServerWire::AskForCaptcha(puzzle);
});

const Handler checkCaptcha("CheckCaptcha", [](const Call& call) {
  std::string token = call.server.Memory<Captcha>().Check(call.parameters["captcha"].ToText());
  return Json::Object({{"errorCode", 0}, {"state", token.empty() ? 0 : 1}, {"token", token}});
});
}  // namespace
