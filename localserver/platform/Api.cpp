// What the account platform answers its client.
#include <functional>

#include "engine/packages/BuiltInContent.h"
#include "localserver/LocalServer.h"
#include "localserver/WebHandler.h"
#include "localserver/platform/Platform.h"

namespace {

// Lives for one call. It holds the WebCall by reference, so it must not outlast the handler that
// made it.
struct Request {
  const WebCall& call;
  Platform platform;

  // A member of the body that has to be there.
  std::string operator[](const std::string& field) const {
    if (!call.body.IsObject()) throw PlatformError{400, "INVALID_REQUEST", "Invalid request body"};
    // An empty text counts as missing, so an answer below never gets an empty field from here.
    std::string text = call.body[field].ToText();
    if (text.empty()) throw PlatformError{400, "MISSING_FIELD", "Missing required field: " + field};
    return text;
  }
  std::string User() { return platform.Bearer(call.authorization); }
  // For requests about game accounts, which name their game.
  Platform& Game() {
    // The game is checked before the arguments of the call that follows it are worked out, so a
    // wrong game_id is reported ahead of a bad token or a missing field.
    if ((*this)["game_id"] == BuiltInContent::Setting("platform_game_id")) return platform;
    throw PlatformError{400, "INVALID_GAME_ID", "Invalid game ID"};
  }
};

// Puts "platform/" before the path, so "auth/login" answers at "platform/auth/login". The answer
// is copied into the handler, which outlives this call. Only a PlatformError becomes an error
// reply; other exceptions go on to the caller.
WebHandler Api(const std::string& path, std::function<Json(Request&)> answer) {
  return WebHandler("platform/" + path, [answer](const WebCall& call) {
    try {
      Request request{call, Platform(call.server.Records())};
      return WebReply::Of(answer(request));
    } catch (const PlatformError& error) {
      const Json detail = Json::Object({{"code", error.code}, {"message", error.message}});
      return WebReply::Of(Json::Object({{"error", detail}}), error.status);
    }
  });
}

// Nothing reads this array: constructing its elements is what has the effect.
const WebHandler handlers[] = {
    Api("auth/register",
        [](Request& it) {
          // C++ leaves the order of these arguments open, so with several fields missing it is not
          // fixed which one the error names. The key that Register returns goes straight into
          // OpenSession, so a new user is logged in at once.
          const auto user = it.platform.Register(it["email"], it["password"], it["display_name"]);
          return it.platform.OpenSession(user);
        }),
    Api("auth/login",
        [](Request& it) {
          return it.platform.OpenSession(it.platform.LogIn(it["email"], it["password"]));
        }),
    Api("auth/social/login",
        [](Request& it) {
          return it.platform.OpenSession(it.platform.LogInWith(it["provider"], it["id_token"]));
        }),
    Api("auth/refresh", [](Request& it) { return it.platform.Refresh(it["refresh_token"]); }),
    Api("auth/me", [](Request& it) { return it.platform.Profile(it.User()); }),
    Api("game/guest/create", [](Request& it) { return it.Game().CreateGuest(); }),
    Api("game/guest/login",
        [](Request& it) { return it.Game().LogInGuest(it["game_account_id"], it["guest_token"]); }),
    Api("game/account/preregister", [](Request& it) { return it.Game().Preregister(it.User()); }),
    Api("game/account/restore", [](Request& it) { return it.Game().Restore(it.User()); }),
    Api("game/account/bind",
        [](Request& it) {
          return it.Game().Bind(it.User(), it["game_account_id"], it["guest_token"]);
        }),
};

}  // namespace
