// Nothing that a player does on a bad line ends the game, holds them up for good, or makes them pay
// twice. Each seed is a storm of its own, and does the same each time:
//
//   STORM=17 ./test app/storm                  the one with that seed
//   STORM=17-80 DEEDS=2000 ./test app/storm    all of these, each so long
//   SHOW_LOG=1 STORM=17 ./test app/storm       every deed among what the game logs
#include <gtest/gtest.h>

#include <cstdlib>
#include <iostream>
#include <utility>

#include "Belongings.h"
#include "PlayerInStorm.h"
#include "core/settings/ConfigStringData.h"
#include "core/texts/ReplaceAll.h"
#include "lobby/ScreenName.h"

namespace {

// All that the configuration names and the packages hold.
std::set<std::string> AllScreens() {
  std::set<std::string> screens;
  for (const auto& row : ConfigStringData::GetInstance().GetTable()) {
    if (row.key.find("_uiAsset") == row.key.npos) continue;
    const std::string key = ReplaceAll(row.key, "_uiAsset", "_uiBundle");
    const ScreenName name{ConfigStringData::GetInstance().GetConfig(key), row.content};
    if (name.Exists()) screens.insert(name.bundle + "_" + name.asset);
  }
  return screens;
}

class Storm : public testing::TestWithParam<uint64_t> {
 protected:
  // A storm that leaves out half of the game is none.
  static void TearDownTestSuite() {
    std::cout << "The storm came to " << seen.size() << " places and " << touched.size()
              << " controls:";
    for (const std::string& place : seen) std::cout << " " << place;
    std::cout << "\nNot to:";
    for (const std::string& screen : all) {
      if (!seen.contains(screen)) std::cout << " " << screen;
    }
    std::cout << std::endl;
  }

  static inline std::set<std::string> all, seen;
  static inline std::map<std::string, int> touched;
};

int Setting(const char* name, int fallback) {
  const char* text = std::getenv(name);
  return text ? std::atoi(text) : fallback;
}

std::vector<uint64_t> Seeds() {
  const std::string text = std::getenv("STORM") ? std::getenv("STORM") : "1-4";
  std::vector<uint64_t> seeds;
  const size_t dash = text.find('-');
  const uint64_t first = std::stoull(text);
  const uint64_t last = dash == text.npos ? first : std::stoull(text.substr(dash + 1));
  for (uint64_t seed = first; seed <= last; ++seed) seeds.push_back(seed);
  return seeds;
}

// A request was carried out again before it was answered, or though the player has not asked again.
void ExpectNothingPaidTwice(PlayerInStorm& player) {
  std::map<std::pair<std::string, size_t>, LocalServer::Booking> latest;
  for (const LocalServer::Booking& next : player.Server().Bookings()) {
    const auto [entry, isFirst] = latest.try_emplace({next.function, next.parameters}, next);
    const LocalServer::Booking last = std::exchange(entry->second, next);
    if (isFirst) continue;
    EXPECT_LE(last.answered, next.asked) << next.function << " was booked twice at once";
    EXPECT_TRUE(player.HasActed(last.asked, next.asked)) << next.function << " was booked again";
  }
}

void ExpectTheAccountToBeRight(PlayerInStorm& player) {
  player.Refresh();
  const Belongings client = OnTheClient(), server = OnTheServer(player);
  for (const auto& [name, json] : server) EXPECT_EQ(client.at(name), json) << name;
}

TEST_P(Storm, LeavesThePlayerInTheHallWithEverythingInOrder) {
  PlayerInStorm player(GetParam());
  if (all.empty()) all = AllScreens();
  for (int left = Setting("DEEDS", 250); left > 0 && !HasFailure(); left -= 100) {
    player.Rage(std::min(left, 100));
    if (!HasFailure()) player.ComeHome();
    if (!HasFailure()) ExpectTheAccountToBeRight(player);
  }
  ExpectNothingPaidTwice(player);
  seen.insert(player.Seen().begin(), player.Seen().end());
  touched.insert(player.Touched().begin(), player.Touched().end());
}

INSTANTIATE_TEST_SUITE_P(Seeds, Storm, testing::ValuesIn(Seeds()));

}  // namespace
