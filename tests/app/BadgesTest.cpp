// A badge that nobody counts would never be seen.
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/files/Files.h"
#include "engine/values/Json.h"
#include "model/ClientData.h"
#include "player/PlayerInLobby.h"

namespace {

void CollectBadges(const Json& json, std::vector<std::string>& keys) {
  for (const Json& item : json.Items()) CollectBadges(item, keys);
  for (const auto& [name, value] : json.Entries()) {
    if (name == "HintUISetByKey") keys.push_back(value["key"].ToText());
    if (name == "HintUISetByKeyList") {
      for (const Json& key : value["keyList"].Items()) keys.push_back(key.ToText());
    }
    CollectBadges(value, keys);
  }
}

// The server and the client count all that they know, also where there is nothing.
TEST(Badges, AreCounted) {
  PlayerInLobby player;
  size_t found = 0;
  for (const auto& file : std::filesystem::recursive_directory_iterator("content")) {
    if (file.path().parent_path().filename() != "template") continue;
    std::vector<std::string> keys;
    CollectBadges(Json::Parse(ReadFile(file.path()).value_or("")), keys);
    for (const std::string& key : keys) {
      if (key.empty()) continue;  // set by code
      ++found;
      EXPECT_TRUE(ClientData::instance().myHints.Contains(key))
          << file.path() << " has a badge for \"" << key << "\", which nobody counts";
    }
  }
  EXPECT_GT(found, 10U);
}

}  // namespace
