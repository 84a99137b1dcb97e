// Lets the client ask a local server for the digest of the master-data archive, as the transport
// would.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "core/Ports.h"
#include "core/files/Base64.h"
#include "core/files/DeEncode.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/values/Json.h"
#include "engine/web/WebRequest.h"
#include "localserver/LocalServer.h"

// The address is taken by value because the coroutine goes on after its caller has returned. If
// the request fails, the digest stays empty.
inline Routine AskDigest(std::string address, std::shared_ptr<std::optional<std::string>> digest) {
  std::string parameters =
      *DeEncode::EncryptString("{\"UID\":\"none\"}", BuiltInContent::Setting("gatewayCryptKey"),
                               BuiltInContent::Setting("gatewayCryptIV"));
  // The method's name is appended as it is, so the address must end with its own slash.
  WebRequest request =
      WebRequest::Post(address + "GetClientDataMD5", Json::Object({{"param", parameters}}).Write());
  request.Send();
  co_await Until([&request] { return request.IsDone(); });
  if (!request.Succeeded()) co_return;
  // Base64 is undone twice: once around the JSON answer, and once around the output inside it.
  Json payload = Json::Parse(FromBase64(Json::Parse(request.Body())["result"].ToText()));
  *digest = FromBase64(payload["output"].ToText());
}

inline void AskForDigestsAt(const LocalServer& server) {
  // The address is copied, so no reference to the server is kept.
  CorePorts::Current().requestArchiveDigest = [address = server.Address()](auto digest) {
    return AskDigest(address, digest);
  };
}
