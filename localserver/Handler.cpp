/*
 * Keeps a sorted table from path to answering function, filled by the constructors of Handler
 * objects and searched when a request comes.
 */
#include "localserver/Handler.h"

#include <map>
#include <stdexcept>

namespace {
std::map<std::string, Handler::Answer, std::less<>>& Handlers() {
  // Made at the first call, so it exists for handlers in other files whatever the order in which
  // those are initialised.
  static std::map<std::string, Handler::Answer, std::less<>> handlers;
  return handlers;
}
}  // namespace

Handler::Handler(std::string path, Answer answer) {
  const auto [entry, isNew] = Handlers().emplace(std::move(path), std::move(answer));
  if (!isNew) throw std::logic_error("Two handlers answer " + entry->first);
}

std::vector<std::string> Handler::Paths() {
  std::vector<std::string> paths;
  for (const auto& [path, answer] : Handlers()) paths.push_back(path);
  return paths;
}

const Handler::Answer* Handler::Find(std::string_view path) {
  auto found = Handlers().find(path);
  return found == Handlers().end() ? nullptr : &found->second;
}
