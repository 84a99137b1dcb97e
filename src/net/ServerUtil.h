// Carries requests to the game server and brings back its answers, deciphered: sessions, ciphers,
// headers, resends. Also the server's clock, which every rule that depends on time reads.
//
// Screens do not call the transport; they send the requests of net/ServerAPI.h.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/loop/Routine.h"
#include "engine/values/DateTime.h"
#include "engine/values/Fields.h"
#include "net/RequestParameters.h"
#include "net/ServerResponseObject.h"

enum class GoScene;

class ServerUtil {
 public:
  // ---- Requests.
  // Adds what every request tells, creates or renews the session where need be, and sends. When the
  // server's day has changed meanwhile, the player signs in anew instead.
  static Routine RESTCall(std::string functionName, RequestParameters param,
                          std::shared_ptr<ServerResponseObject> output);

  // The session with one gateway.
  struct Session {
    std::string ID;
    // Enciphers requests and replies.
    std::string Key;
    FIELDS(Session, void, ID, Key)
  };
  static std::optional<Session> GetSession(std::string_view host);
  static void SetSession(std::string_view host, Session session);
  static void RemoveSession(std::string_view host);

  // ---- The sign-in.
  // To the scene that says why the player has to sign in anew, and then leads to `back`.
  static void SendAway(const std::string& reason, GoScene back);
  // Its number; 0 from then on, until the next one begins.
  static int SignIn();
  // Leaves behind what is still on its way.
  static void BeginSignIn();

  // "https://game.example.org:443/", from the server settings.
  static std::string GetDefaultGateWay();
  static std::string GetServerProtocol();
  // Functions that always begin a session of their own, and those that have one at all.
  static bool NeedCreateSession(std::string_view functionName);
  static bool NeedCheckSession(std::string_view functionName);
  // Tells one action from the next. A request that is sent again keeps its own, so that the server
  // does not carry it out twice.
  static int GenToken();

  // Supplied to the build.
  static const std::string& sid();
  static const std::string& rest_id();
  static const std::string& cryptKey();
  static const std::string& cryptIV();
  // The kind of client.
  static constexpr int platform = 201;
  // The title sets it when another account has signed in: the next refresh begins a new session.
  static bool& transferAccountBySDK();

  // ---- The server's clock, in the device's time zone.
  // Estimated from its latest answer; the device's own time before the first.
  static DateTime serverTime();
  // In milliseconds since 1970.
  static void SetServerTime(int64_t timeTicks);
  static void SyncServerTime();
  // Whether midnight lies between the two moments at so many hours ahead of UTC.
  static bool isCrossDays(DateTime d1, DateTime d2, int timeZone);
  // Only the lobby sends the player to a new day.
  static bool CanActiveCrossDayProcess(std::string_view functionName);

  // ---- The notice that the server sends in place of replies while it is being maintained.
  static bool CheckMaintenanceKeyword(std::string_view text);
  // The reply that such a text carries; empty when it is none.
  static std::string GetMaintenaceFakeResponse(std::string_view text);
  static bool IsInMaintenance(std::string_view text);
  // The notice as a reply that failed, in the player's language.
  static std::string ReadNotice(std::string_view text);

 private:
  // Whether a day has begun on the server since the last request.
  static bool HasDayChanged();
};
