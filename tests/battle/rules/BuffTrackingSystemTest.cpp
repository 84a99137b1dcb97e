/*
 * Checks that tracked buffs are listed by expiry time, handed out when the clock reaches it, and
 * removable by character.
 */
#include <gtest/gtest.h>

#include "battle/rules/BuffTrackingSystem.h"

namespace {
using Tracking = RBattleSystem::BuffTrackingSystem<int>;

std::vector<std::pair<int, int>> Pairs(const std::vector<Tracking::BuffTracker>& trackers) {
  std::vector<std::pair<int, int>> pairs;
  for (const auto& tracker : trackers) pairs.emplace_back(tracker.charID, tracker.buffID);
  return pairs;
}
using PairList = std::vector<std::pair<int, int>>;

TEST(BuffTrackingSystemTest, HandsOutWhatHasExpired) {
  Tracking tracking;
  tracking.AddOrRefreshBuff(1, 7, 100, false);
  tracking.AddOrRefreshBuff(2, 7, 50, false);
  tracking.AddOrRefreshBuff(1, 8, 60, false);
  EXPECT_EQ(Pairs(tracking.GetBuffOfID(7)), (PairList{{2, 7}, {1, 7}}));
  // Moves this buff's expiry from 100 to 40, so it now stands before buff 8, which expires at 60.
  tracking.AddOrRefreshBuff(1, 7, 40, true);
  EXPECT_EQ(Pairs(tracking.GetBuffOnChar(1)), (PairList{{1, 7}, {1, 8}}));

  // An expiry equal to the new time counts: 50 hands out those at 40 and 50.
  EXPECT_TRUE(tracking.UpdateTime(39).empty());
  EXPECT_EQ(Pairs(tracking.UpdateTime(50)), (PairList{{1, 7}, {2, 7}}));
  EXPECT_EQ(tracking.currentTime, 50);
  EXPECT_EQ(tracking.ForceRemoveBuffOnChar(1), 1);
  EXPECT_TRUE(tracking.buffInstanceList.empty());
}
}  // namespace
