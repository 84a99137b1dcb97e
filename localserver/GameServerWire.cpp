/*
 * Deciphers requests to the game server and enciphers what goes back, with the key of the caller's
 * session or, for some functions that need no session, with a built-in one. CreateSession makes
 * the session, SignIn binds it to a player, and Read checks the player named in the parameters
 * against it. The sessions are kept in memory under one mutex; Find hands out copies, so nobody
 * holds on to an entry after the lock is gone.
 */
#include "localserver/GameServerWire.h"

#include <algorithm>
#include <random>
#include <stdexcept>

#include "core/files/Base64.h"
#include "core/files/DeEncode.h"
#include "engine/packages/BuiltInContent.h"

namespace {
bool IsOneOf(std::string_view name, std::initializer_list<std::string_view> names) {
  return std::find(names.begin(), names.end(), name) != names.end();
}

bool HasBuiltInCipher(std::string_view function) {
  return IsOneOf(function, {"CreateSession", "CheckCaptcha"});
}

// Their requests are deciphered with the built-in key, but only the two above also get enciphered
// answers; the rest are answered in plain Base64.
bool NeedsNoSession(std::string_view function) {
  return HasBuiltInCipher(function) ||
         IsOneOf(function, {"GetServerTime", "GetClientInfo", "GetClientDataMD5", "UseTransferID",
                            "CheckTransferStatus", "GetUserInfoForQuillonGamer",
                            "TransferToTollenGamesAccount", "GetTollenGamesTransferStatus"});
}

// What the title asks before anybody has signed in, and the replay tools.
bool IsForAnybody(std::string_view function) {
  return IsOneOf(function, {"Login", "SDKFailedWarning", "GetAnnouncement", "GetWebviewContent",
                            "QueryBattleReplay", "SaveProblemReplay"});
}

std::string DrawText(size_t length) {
  constexpr std::string_view kLetters = "abcdefghijklmnopqrstuvwxyz0123456789";
  std::random_device random;
  std::uniform_int_distribution<size_t> any(0, kLetters.size() - 1);
  std::string text;
  while (text.size() < length) text += kLetters[any(random)];
  return text;
}

const std::string& Key() { return BuiltInContent::Setting("gatewayCryptKey"); }
const std::string& Vector() { return BuiltInContent::Setting("gatewayCryptIV"); }
}  // namespace

std::string GameServerWire::Read(std::string_view function, const std::string& body,
                                 Request& request) {
  const std::string unknown = "401", elsewhere = "800";
  Json json = Json::Parse(body);
  request.sessionID = json["sessionID"].ToText();
  std::string parameters = json["param"].ToText();
  const Session session = Find(request.sessionID);
  try {
    if (NeedsNoSession(function)) {
      parameters = DeEncode::Decrypt(parameters, Key(), Vector()).value_or("");
    } else {
      if (session.key.empty()) return unknown;
      if (session.isLeft) return elsewhere;
      parameters = DeEncode::DecryptFast(parameters, session.key);
    }
  } catch (const std::invalid_argument&) {
    return unknown;
  }
  request.parameters = Json::Parse(parameters);
  // A session without a player can only call functions of the two groups; for the others the
  // parameters must name the session's own player.
  const bool isOwn = NeedsNoSession(function) || IsForAnybody(function) ||
                     (!session.uid.empty() && request.parameters["UID"] == session.uid);
  return request.parameters.IsObject() && isOwn ? "" : unknown;
}

std::string GameServerWire::Write(std::string_view function, const std::string& sessionID,
                                  const Json& reply) {
  std::string text = reply.IsText() ? reply.ToText() : reply.Write();
  // A new session is sent as it is, while other replies are packed as Base64 in "output".
  std::string payload =
      function == "CreateSession" ? text : Json::Object({{"output", ToBase64(text)}}).Write();
  std::string result;
  if (HasBuiltInCipher(function)) {
    result = DeEncode::EncryptString(payload, Key(), Vector()).value_or("");
  } else if (NeedsNoSession(function)) {
    result = ToBase64(payload);
  } else {
    // SignIn leaves the key as it is, so the answer to a login is enciphered with the key that its
    // request came with.
    result = DeEncode::EncryptFast(payload, Find(sessionID).key);
  }
  return Json::Object({{"result", result}}).Write();
}

std::string GameServerWire::WriteError(const std::string& error) {
  return Json::Object({{"result", ""}, {"error", error}}).Write();
}

GameServerWire::Session GameServerWire::Find(const std::string& sessionID) {
  std::lock_guard lock(mutex_);
  auto session = sessions_.find(sessionID);
  return session == sessions_.end() ? Session() : session->second;
}

Json GameServerWire::CreateSession(std::string uid) {
  std::string id = DrawText(24), key = DrawText(32);
  std::lock_guard lock(mutex_);
  // The map is keyed by the id itself while the client is told it in Base64, so Read expects it
  // back decoded.
  sessions_[id] = {.key = key, .uid = std::move(uid)};
  return Json::Object({{"sessionID", ToBase64(id)}, {"sessionKey", key}});
}

// Goes through all sessions, because the player's earlier ones must be marked as left too. They
// stay in the map, so that Read can answer them with 800 and not with the 401 of an unknown id.
void GameServerWire::SignIn(const std::string& sessionID, const std::string& uid) {
  std::lock_guard lock(mutex_);
  for (auto& [id, session] : sessions_) {
    if (id == sessionID) {
      session.uid = uid;
    } else if (session.uid == uid) {
      session.isLeft = true;
    }
  }
}

// Has the form of a new session, but holds the puzzle's offset where the key would be; nothing is
// added to the sessions.
Json GameServerWire::AskForCaptcha(const std::string& offset) {
  return Json::Object({{"sessionID", ToBase64("DoCaptcha")}, {"sessionKey", offset}});
}
