// What the local server knows by heart, as plain JSON: the tables that the client has too, and what
// only a server knows, such as what shops sell. Files are read when first asked for.
#pragma once

#include <map>
#include <mutex>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/values/Json.h"

class LocalServer;

class ServerData {
 public:
  enum class Kind { Other, Card, Item, Equipment, Pass };
  using Members = std::initializer_list<std::pair<std::string_view, Json>>;

  static ServerData& Of(LocalServer& server);

  // Ends with a slash.
  const std::string& Folder() const { return folder_; }
  // Below answers/: "tables/Refine", "account/shops". Null when there is no such file.
  const Json& operator[](std::string_view name);
  // The record of a table whose members have those values; null when there is none.
  const Json& Find(std::string_view table, Members members);
  const Json& Find(std::string_view table, int id) { return Find(table, {{"id", id}}); }
  // The card, item, equipment or pass of that id.
  const Json& Thing(int id);
  int Config(std::string_view key, int fallback = 0);
  static Kind KindOf(int id);

  // The level that experience gives on a curve, and the experience that a level begins with.
  int LevelOf(int curve, int experience);
  int ExperienceOf(int curve, int level);
  // The value of a step; beyond the last one that of the last one.
  int Step(int type, int ordinal);

 private:
  std::once_flag opened_;
  std::string folder_;
  std::mutex mutex_;
  std::map<std::string, Json, std::less<>> files_;
  // The experience at which each level of a curve ends.
  const std::vector<int>& LevelsOf(int curve);
  std::map<int, std::vector<int>> curves_;
};

// The numbered lines of things that records carry: {"id_gift{0}"} gives id, amount, rare ... of all
// that are filled in.
Json::List Lines(const Json& record, std::string_view id);
// One line, with its number or without ("gift_id").
Json Line(const Json& record, std::string id);
