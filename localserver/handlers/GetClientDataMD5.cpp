/*
 * Answers with the MD5 hash of the served client tables, or of empty text without them.
 */
#include "core/files/DeEncode.h"
#include "localserver/Handler.h"
#include "localserver/LocalServer.h"

namespace {
const Handler handler("GetClientDataMD5", [](const Call& call) {
  return Json(DeEncode::GetMd5Hash(call.server.Served("table/clientData.zip").value_or("")));
});
}  // namespace
