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
  // False when the body is none that the client sends, or names an unknown session.
  bool Read(std::string_view function, const std::string& body, Request& request);
  // A reply that is a text alone goes out without quotes.
  std::string Write(std::string_view function, const std::string& sessionID, const Json& reply);
  static std::string WriteError(const std::string& error);

  // What "CreateSession" answers: a new session, or a puzzle that comes first.
  Json CreateSession();
  static Json AskForCaptcha(const std::string& offset);

 private:
  std::string KeyOf(const std::string& sessionID);

  std::mutex mutex_;
  std::map<std::string, std::string> sessions_;  // the key by the session's id
};
