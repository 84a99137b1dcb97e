/*
 * Checks the casino's arithmetic without any screen: how rates and payouts are rounded and
 * bounded, where a wheel spin ends, and how a drawn race is ranked.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/values/Random.h"
#include "features/events/casino/CasinoRules.h"

namespace {
using namespace CasinoRules;

TEST(CasinoRules, RatesAreCutAndCapsCountWholeChips) {
  EXPECT_DOUBLE_EQ(ShownRate(2.567), 2.56);
  EXPECT_DOUBLE_EQ(ShownRate(2.3), 2.3);
  EXPECT_EQ(ChipCap(1000, 300), 3);
  EXPECT_EQ(ChipCap(1000, 0), 0);
  // Three times 2,000,000,000 exceeds an int, so the result is held at its largest value.
  EXPECT_EQ(Worth(3, 2'000'000'000), 2'147'483'647);
}

TEST(CasinoRules, TheWheelStopsExactlyAtAnyFrameRate) {
  for (const float frame : {1 / 120.0f, 0.3f, 7.0f}) {
    for (const double normalize : {0.0, 0.25, 0.99}) {
      WheelSpin spin(normalize);
      while (!spin.IsOver()) spin.Advance(frame);
      EXPECT_FLOAT_EQ(spin.Degrees(), static_cast<float>(1440 + 360 * normalize));
    }
  }
}

TEST(CasinoRules, EveryRaceEndsWithTheWinnerAndFillsThePodium) {
  Random random(1);
  for (int draw = 0; draw < 4000; ++draw) {
    const int winner = draw % kRunners;
    const Race race = RandomRank(winner, random);
    ASSERT_EQ(race.rank[winner], 1);
    for (int a = 0; a < kRunners; ++a) {
      const auto ahead = std::ranges::count_if(
          race.n, [&](const Lane& other) { return Score(other) > Score(race.n[a]); });
      ASSERT_EQ(race.rank[a], ahead + 1);
    }
    ASSERT_TRUE(std::ranges::is_permutation(Spread(race.rank), Places{1, 2, 3, 4}));
  }
  // Tied ranks are spread by position: the two 1s become 1 and 2, the two 3s become 3 and 4, left
  // to right.
  EXPECT_EQ(Spread({3, 1, 3, 1}), (Places{3, 1, 4, 2}));
}
}  // namespace
