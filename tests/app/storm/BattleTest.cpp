// Whatever is pressed in a battle, and however often: it goes on to its result, and from there
// home.
//
//   BATTLES=40 ./test app/storm Fidgeting    so many of each kind
#include <gtest/gtest.h>

#include <cstdlib>

#include "PlayerInStorm.h"

namespace {

uint64_t Battles() {
  const char* text = std::getenv("BATTLES");
  return text ? std::strtoull(text, nullptr, 10) : 1;
}

struct Fidgeting : testing::TestWithParam<std::tuple<bool, uint64_t>> {};
INSTANTIATE_TEST_SUITE_P(Battles, Fidgeting,
                         testing::Combine(testing::Bool(), testing::Range<uint64_t>(0, Battles())));

TEST_P(Fidgeting, NeitherFreezesABattleNorHidesTheWayOut) {
  const auto [isInTurns, seed] = GetParam();
  PlayerInStorm player(seed);
  player.Fidget(isInTurns, 60);
  player.SeeTheBattleThrough();
  player.ComeHome();
}

}  // namespace
