// Code that answers one address of the local server. Each stands in a file of its own in handlers/
// and registers itself:
//
//   const Handler getServerTime("GetServerTime", [](const Call& call) -> Json { ... });
//
// Where an answer depends on nothing, a file answers/NAME.json serves without any code.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/Json.h"

class LocalServer;

struct Call {
  LocalServer& server;
  // The address without its first slash and its query: for the game server, the function's name.
  std::string path;
  // What came along, already deciphered.
  Json parameters;
  // The game server's session; empty for functions that need none.
  std::string sessionID;
};

class Handler {
 public:
  using Answer = std::function<Json(const Call& call)>;
  Handler(std::string path, Answer answer);
  // None when no code answers there.
  static const Answer* Find(std::string_view path);
  // Everything that code answers.
  static std::vector<std::string> Paths();
};
