// Code that answers an address as a web server does: it sees who asks and the query, and chooses
// the status and the kind of its answer. Where JSON in and out is enough, a Handler is shorter.
//
//   const WebHandler hello("site/hello.html", [](const WebCall& call) {
//     return WebReply::Page("<p>Good evening</p>");
//   });
#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/values/Json.h"

class LocalServer;

struct WebCall {
  LocalServer& server;
  // The header of that name.
  std::string authorization;
  // The query and the fields of a posted form, decoded.
  std::map<std::string, std::string, std::less<>> query;
  // Null where it is no JSON.
  Json body;

  // Empty where the query has no such key.
  std::string Query(std::string_view key) const;
};

struct WebReply {
  int status;
  std::string body;
  const char* type;

  static WebReply Of(const Json& json, int status = 200);
  static WebReply Page(std::string html, int status = 200);
};

class WebHandler {
 public:
  using Answer = std::function<WebReply(const WebCall& call)>;
  WebHandler(std::string path, Answer answer);
  // None when no such code answers there.
  static const Answer* Find(std::string_view path);
};
