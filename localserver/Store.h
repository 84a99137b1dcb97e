// What the local server knows of its players: JSON records by collection and key, kept in SQLite.
// Each request is one transaction, so a handler only changes what it wants changed:
//
//   Json& chat = call.server.Records().Edit("chat", "messages");
//
// It is written before the request is answered. When the handler throws, or the write fails,
// everything is as it was. Requests wait for each other.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/values/Json.h"

struct sqlite3;

class Store {
 public:
  // Names the file and what is wrong with it.
  struct Failure : std::runtime_error {
    using std::runtime_error::runtime_error;
  };
  using Collection = std::map<std::string, Json, std::less<>>;

  // In memory without a file. Throws for a damaged one, and leaves it alone, and for one that
  // another server is using.
  explicit Store(std::string file);
  ~Store();

  void Transact(const std::function<void()>& work);

  // ---- Inside a transaction.
  // Null when it is new. One that is left null is not kept.
  Json& Edit(const std::string& collection, const std::string& key);
  const Collection& All(const std::string& collection) { return collections_[collection]; }

 private:
  void Load();
  void Write();
  void Undo();
  // `row` hears each row's columns.
  void Run(const char* sql, std::initializer_list<std::string_view> values = {},
           const std::function<void(const std::vector<std::string>& row)>& row = {});
  [[noreturn]] void Fail(const std::string& reason) const;

  std::string file_;
  std::unique_ptr<sqlite3, int (*)(sqlite3*)> database_;
  std::mutex mutex_;
  std::map<std::string, Collection> collections_;
  // What the running transaction has taken up, as it was then.
  std::map<std::pair<std::string, std::string>, Json> before_;
};
