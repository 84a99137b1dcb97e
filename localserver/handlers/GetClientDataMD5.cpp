#include "core/DeEncode.h"
#include "localserver/Handler.h"
#include "localserver/LocalServer.h"

namespace {
const Handler handler("GetClientDataMD5", [](const Call& call) {
  std::string tables = call.server.Served("table/clientData.zip").value_or("");
  return Json::Object({{"errorCode", 0}, {"result", DeEncode::GetMd5Hash(tables)}});
});
}  // namespace
