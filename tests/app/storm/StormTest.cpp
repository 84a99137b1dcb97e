// Nothing that a player does on a bad line ends the game, holds them up for good, or makes them pay
// twice. Each seed is a storm of its own, and does the same each time:
//
//   STORM=17 ./test app/storm                  the one with that seed
//   STORM=17-80 DEEDS=2000 ./test app/storm    all of these, each so long
//   SHOW_LOG=1 STORM=17 ./test app/storm       every deed among what the game logs
//
// Every third one has a slow line, on which answers overlap; with every sixth that is all.
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <regex>
#include <utility>

#include "Belongings.h"
#include "OpenedTemplates.h"
#include "PlayerInStorm.h"
#include "engine/files/Files.h"
#include "localserver/Handler.h"

namespace {

// All templates of their package but those that are only parts of others.
std::set<std::string> AllScreens() {
  std::set<std::string> screens, parts;
  const char* folder = "content/packages/screens/template";
  for (const auto& file : std::filesystem::directory_iterator(folder)) {
    screens.insert("screens/" + file.path().stem().string());
    const std::string text = *ReadFile(file.path());
    const std::regex include(R"x("include": "(screens/\w+)")x");
    for (std::sregex_iterator part(text.begin(), text.end(), include), end; part != end; ++part) {
      parts.insert((*part)[1]);
    }
  }
  for (const std::string& part : parts) screens.erase(part);
  return screens;
}

class Storm : public testing::TestWithParam<uint64_t> {
 protected:
  static void TearDownTestSuite() {
    const std::set<std::string>& opened = OpenedTemplates::names;
    std::set<std::string> missed = AllScreens();
    const size_t all = missed.size();
    for (const std::string& screen : opened) missed.erase(screen);
    std::cout << "The storm came to " << all - missed.size() << " of " << all
              << " screens. Not to:";
    for (const std::string& screen : missed) std::cout << " " << screen.substr(8);
    std::cout << std::endl;
    TellTheWeather();

    // What four of them together have to come to.
    constexpr size_t kStorms = 4, kPercent = 70;
    if (count < kStorms || opened.empty()) return;
    EXPECT_GE((all - missed.size()) * 100, all * kPercent);
    for (const char* place : {"battle/LaneBattle", "battle/TurnBattle", "lobbyui1/EventMode"}) {
      EXPECT_TRUE(opened.contains(place)) << place;
    }
  }

  // Which of the game server's functions met the storm.
  static void TellTheWeather() {
    int all = 0, spoilt = 0, kinds = 0;
    std::string hit, spared, unasked;
    for (const std::string& path : Handler::Paths()) {
      if (path.find('/') != path.npos) continue;
      const PlayerInStorm::Answers& known = PlayerInStorm::answers[path];
      all += known.all;
      spoilt += known.spoilt;
      kinds += known.spoilt > 0;
      (known.spoilt > 0 ? hit : known.all > 0 ? spared : unasked) += " " + path;
    }
    std::cout << "Of " << all << " answers " << spoilt << " were spoilt, of " << kinds
              << " kinds:" << hit << "\nAsked, but never spoilt:" << spared
              << "\nNever asked:" << unasked << std::endl;
  }

  static inline size_t count = 0;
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
    // How strong the cards are is told anew whenever it changes, also by an answer that is damaged
    // or overtaken, and by the sound one after it.
    if (next.function == "UpdateTotalCardBp") continue;
    const auto [entry, isFirst] = latest.try_emplace({next.function, next.parameters}, next);
    const LocalServer::Booking last = std::exchange(entry->second, next);
    if (isFirst) continue;
    EXPECT_LE(last.answered, next.asked) << next.function << " was booked twice at once";
    // What only reads is asked again after a change that has overtaken it, and the games table of
    // that kind can pull its own lever.
    if (next.function.starts_with("Get")) continue;
    EXPECT_TRUE(player.HasActed(last.asked, next.asked)) << next.function << " was booked again";
  }
}

// The server counts on by itself.
std::string WithoutClocks(const std::string& json) {
  Json record = Json::Parse(json);
  for (const char* clock : {"point", "point_lastupdate", "lastupdate", "updatedAt"}) {
    if (record.IsObject()) record.Remove(clock);
  }
  return record.Write();
}

void ExpectTheAccountToBeRight(PlayerInStorm& player) {
  player.AwaitAnswers();
  // The last answers of the storm may have sent the player away again.
  if (!player.IsHome()) player.ComeHome();
  // Where no answer was lost, nothing is missing that would have to be fetched anew.
  if (!player.AreAnswersSpoilt()) {
    const Belongings client = OnTheClient(), server = OnTheServer(player);
    for (const char* name : {"item", "card", "asset", "userdata"}) {
      EXPECT_EQ(WithoutClocks(client.at(name)), WithoutClocks(server.at(name)))
          << name << ", before a refresh";
    }
  }
  Belongings client, server;
  const auto refresh = [&] {
    player.Refresh();
    // What the new account has led to.
    player.AwaitAnswers();
    client = OnTheClient();
    server = OnTheServer(player);
  };
  refresh();
  // A spark may have come back just then, and another one will not so soon.
  const std::string &told = client.at("userdata"), &kept = server.at("userdata");
  if (told != kept && WithoutClocks(told) == WithoutClocks(kept)) refresh();
  for (const auto& [name, json] : server) EXPECT_EQ(client.at(name), json) << name;
}

TEST_P(Storm, LeavesThePlayerInTheHallWithEverythingInOrder) {
  PlayerInStorm player(GetParam());
  constexpr int kStretch = 5;
  for (int left = Setting("DEEDS", 280); left > 0 && !HasFailure(); left -= kStretch) {
    player.SetOff();
    player.Rage(std::min(left, kStretch));
    if (!HasFailure()) player.ComeHome();
    if (!HasFailure()) ExpectTheAccountToBeRight(player);
  }
  ExpectNothingPaidTwice(player);
  ++count;
}

INSTANTIATE_TEST_SUITE_P(Seeds, Storm, testing::ValuesIn(Seeds()));

}  // namespace
