/*
 * Answers with the server's clock and an error code of 0.
 */
#include "localserver/Handler.h"
#include "localserver/ServerTime.h"

namespace {
const Handler handler("GetServerTime", [](const Call&) {
  return Json::Object({{"errorCode", 0}, {"timeTicks", ServerTime()}});
});
}  // namespace
