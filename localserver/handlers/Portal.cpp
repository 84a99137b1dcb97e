// The portal through which players sign in. It lets in whoever gives a name. Its refresh tokens
// name their player and are sealed, so that they are good for as long as the build's keys, also
// when the server was started anew; the others are for one run.
#include <map>
#include <mutex>

#include "core/files/DeEncode.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/values/Random.h"
#include "localserver/Handler.h"
#include "localserver/LocalServer.h"

namespace {

struct Members {
  std::mutex mutex;
  std::map<std::string, std::string> byAccessToken;
};

std::string Seal(const std::string& name) {
  return DeEncode::GetMd5Hash(name + BuiltInContent::Setting("gatewayRestKey")) + name;
}

// Empty for a token that is not ours.
std::string Unseal(const std::string& token) {
  constexpr size_t kSeal = 32;
  std::string name = token.size() > kSeal ? token.substr(kSeal) : "";
  return !name.empty() && Seal(name) == token ? name : "";
}

Json SignIn(const Call& call, const std::string& name) {
  if (name.empty()) return Json::Object();
  auto& members = call.server.Memory<Members>();
  std::lock_guard lock(members.mutex);
  std::string token = MakeIdentifier();
  members.byAccessToken[token] = name;
  return Json::Object({{"access_token", token},
                       {"refresh_token", Seal(name)},
                       {"expires_in", 3600},
                       {"token_type", "Bearer"},
                       {"scope", "game"},
                       {"member_id", static_cast<int64_t>(std::hash<std::string>()(name) >> 12)}});
}

const Handler login("portal/login", [](const Call& call) {
  return SignIn(call, call.parameters["name"].ToText());
});

const Handler refresh("portal/refresh", [](const Call& call) {
  return SignIn(call, Unseal(call.parameters["refresh_token"].ToText()));
});

const Handler profile("portal/profile", [](const Call& call) {
  auto& members = call.server.Memory<Members>();
  std::lock_guard lock(members.mutex);
  auto member = members.byAccessToken.find(call.parameters["access_token"].ToText());
  Json entries = Json::Array();
  if (member != members.byAccessToken.end()) {
    entries.Add(Json::Object({{"id", "corvina-" + member->second}}));
  }
  return Json::Object({{"entry", entries}});
});

}  // namespace
