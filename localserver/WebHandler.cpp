/*
 * Maps paths to the functions that answer them: constructing a WebHandler enters one, and Find
 * looks it up by exact path.
 */
#include "localserver/WebHandler.h"

#include <utility>

namespace {
// Made at first use, so handlers that are static objects elsewhere can register in whatever order
// they are constructed.
std::map<std::string, WebHandler::Answer, std::less<>>& Handlers() {
  static std::map<std::string, WebHandler::Answer, std::less<>> handlers;
  return handlers;
}
}  // namespace

std::string WebCall::Query(std::string_view key) const {
  auto found = query.find(key);
  return found == query.end() ? "" : found->second;
}

WebReply WebReply::Of(const Json& json, int status) {
  return {status, json.Write(), "application/json; charset=utf-8"};
}

WebReply WebReply::Page(std::string html, int status) {
  return {status, std::move(html), "text/html; charset=utf-8"};
}

WebHandler::WebHandler(std::string path, Answer answer) {
  // With two handlers for one path, emplace keeps the first.
  Handlers().emplace(std::move(path), std::move(answer));
}

const WebHandler::Answer* WebHandler::Find(std::string_view path) {
  auto found = Handlers().find(path);
  return found == Handlers().end() ? nullptr : &found->second;
}
