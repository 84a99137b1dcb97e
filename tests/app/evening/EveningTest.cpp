// A player who has never been here goes from the portal to the end of the story, by nothing but
// taps on what is shown. The battles are fought to their end.
//
//   EVENING=17 ./test app/evening          with another player's luck
//   EVENING=17 LAG=1 ./test app/evening    on a line whose answers take up to so many seconds
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

#include "Newcomer.h"
#include "core/texts/ReplaceAll.h"
#include "masterdata/items/Asset.h"
#include "model/ClientData.h"
#include "story/EventMode.h"

namespace {

constexpr int kQuay = 90000;

TEST(Evening, LeadsFromThePortalToTheEndOfTheStory) {
  const char *seed = std::getenv("EVENING"), *lag = std::getenv("LAG");
  Newcomer player(seed ? std::strtoull(seed, nullptr, 10) : 1, lag ? std::atof(lag) : 0);
  player.Arrive();
  // Whoever leaves in the middle of a story or of a battle begins it again.
  player.PlayUntil(EventMode::eventRunning, "first story");
  player.ComeBack();
  player.PlayUntil([&] { return player.Sees("battle_speed"); }, "first battle");
  player.ComeBack();

  // Others come after these, but for that of the voyages: they open on the way, and a slow answer
  // may leave her in the hall just then.
  const std::string met = ReplaceAll(player.PlayUntil(kQuay, 13), "Tutorial_mission ", "");
  EXPECT_TRUE(
      met.starts_with("settings_done notices_close title_start treaty_ok "
                      "Tutorial_1_battle Tutorial_2_battle profile Tutorial_3 Tutorial_4 "
                      "Tutorial_5_gacha Tutorial_5_goStage Tutorial_6 Tutorial_7_battle "
                      "Tutorial_8_1 Tutorial_9 "))
      << met;
  EXPECT_TRUE(player.Sees("lobby_character")) << "nobody stands in the hall";
  // Another one after each night; it may well be one whom she knows.
  const auto timesDrawn = [&] { return std::ranges::count(player.Server().Asked(), "Gacha"); };
  const auto before = timesDrawn();
  player.SeeToTheCrew();
  EXPECT_GT(timesDrawn(), before) << "nobody has come up the stairs";
  const auto account = []() -> const ClientData& { return ClientData::instance(); };
  EXPECT_TRUE(std::ranges::any_of(
      account().myAssets, [](const auto& piece) { return !piece.second->bindingAssetID.empty(); }));

  for (const auto& [area, last] : {std::pair{kQuay + 1, 21}, {kQuay + 2, 30}, {kQuay + 3, 40}}) {
    player.PlayUntil(area, last);
  }
  EXPECT_TRUE(account().HasFlag("TutorialEnd"));
  EXPECT_TRUE(account().HasFlag("TutorialCrafting")) << "the last lesson";
  player.Picture("evening-end");
  EXPECT_LE(player.days, 7);
}

}  // namespace
