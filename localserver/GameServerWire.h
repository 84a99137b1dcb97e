// How requests to the game server and its answers are enciphered.
#pragma once

#include <map>
#include <mutex>
#include <string>
#include <string_view>

#include "engine/values/Json.h"

class GameServerWire {
 public:
  struct Request {
    std::string sessionID;
    Json parameters;
  };
  // Empty, or the error to answer with: for a body that the client does not send, for a session
  // that is unknown or another player's, and for one whose player has signed in elsewhere since.
  std::string Read(std::string_view function, const std::string& body, Request& request);
  // A reply that is a text alone goes out without quotes.
  std::string Write(std::string_view function, const std::string& sessionID, const Json& reply);
  static std::string WriteError(const std::string& error);

  // What "CreateSession" answers: a new session, which is nobody's yet without an id, or a puzzle
  // that comes first.
  Json CreateSession(std::string uid);
  // From now on the session is that player's, and no other one is.
  void SignIn(const std::string& sessionID, const std::string& uid);
  static Json AskForCaptcha(const std::string& offset);

 private:
  struct Session {
    std::string key, uid;
    bool isLeft = false;
  };
  // Without a key where there is none.
  Session Find(const std::string& sessionID);

  std::mutex mutex_;
  std::map<std::string, Session> sessions_;
};
