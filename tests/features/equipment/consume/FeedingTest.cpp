/*
 * Checks the sums behind feeding books, without any screen. MostOf says how many books a line may
 * hold within the room, the stock and the gold, and Choose fills the counts to reach a wanted
 * experience.
 */
#include <gtest/gtest.h>

#include "features/equipment/consume/Feeding.h"

namespace {

TEST(Feeding, StaysWithinLevelBooksAndGold) {
  const struct {
    const char* what;
    // In order: the lines (experience, stock, count already chosen), the room for experience, the
    // gold per point and the gold held. With room for 250, three books of 100 fit, since the one
    // that crosses the limit still counts.
    Feeding feeding;
    int most;
  } kCases[] = {
      {"the last book passes the limit", {{{100, 9}}, 250, 1, 9000}, 3},
      {"few books", {{{100, 2}}, 250, 1, 9000}, 2},
      {"little gold", {{{100, 9}}, 900, 1, 150}, 1},
      {"free of charge", {{{100, 9}}, 250, 0, 0}, 3},
      {"at her limit", {{{100, 9}}, 0, 1, 9000}, 0},
      {"another line has taken the room", {{{100, 9}, {500, 1, 1}}, 450, 1, 9000}, 0},
      {"another line has taken the gold", {{{100, 9}, {500, 1, 1}}, 2000, 2, 1250}, 1},
      {"a book without experience", {{{0, 9}, {100, 9}}, 250, 1, 9000}, 0},
      {"riches", {{{100000, 2000000000}}, 250000, 1000, 2000000000}, 3},
  };
  for (const auto& [what, feeding, most] : kCases) EXPECT_EQ(feeding.MostOf(0), most) << what;
}

TEST(Feeding, AShortcutReachesItsLevel) {
  const struct {
    const char* what;
    int64_t experience;
    std::vector<Feeding::Line> lines;
    int gold;
    std::vector<int> counts;
    bool isReached;
  } kCases[] = {
      {"one book", 30, {{100, 4}}, 9000, {1}, true},
      {"rounded up", 201, {{100, 4}}, 9000, {3}, true},
      {"too few books", 800, {{100, 4}}, 9000, {4}, false},
      {"the first line is enough", 400, {{100, 4}, {1000, 3}}, 9000, {4, 0}, true},
      {"the others help", 2300, {{100, 4}, {1000, 3}}, 9000, {3, 2}, true},
      {"a large book does it alone", 950, {{100, 4}, {1000, 3}}, 9000, {0, 1}, true},
      {"the first line is used up", 950, {{100, 0}, {0, 9}, {1000, 3}}, 9000, {0, 0, 1}, true},
      {"too little gold", 2300, {{100, 4}, {1000, 3}}, 1500, {4, 1}, false},
  };
  for (const auto& [what, experience, lines, gold, counts, isReached] : kCases) {
    // Built anew for each case because Choose writes the counts. At 1 gold a point, 1500 gold pays
    // for one book of 1000 and four of 100, so 2300 stays out of reach.
    Feeding feeding{lines, 9000, 1, gold};
    EXPECT_EQ(feeding.Choose(experience), isReached) << what;
    for (size_t i = 0; i < counts.size(); ++i) EXPECT_EQ(feeding.lines[i].count, counts[i]) << what;
  }
}

}  // namespace
