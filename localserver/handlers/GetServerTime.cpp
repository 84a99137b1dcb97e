#include <chrono>

#include "localserver/Handler.h"

namespace {
const Handler handler("GetServerTime", [](const Call&) {
  auto now = std::chrono::system_clock::now().time_since_epoch();
  int64_t milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
  return Json::Object({{"errorCode", 0}, {"timeTicks", milliseconds}});
});
}  // namespace
