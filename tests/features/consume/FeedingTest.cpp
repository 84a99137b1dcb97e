/*
 * Checks how many books of one kind can be fed, given the experience still wanted, the gold and
 * what other lines have taken. The last book may pass the limit.
 */
#include <gtest/gtest.h>

#include "features/equipment/consume/Feeding.h"

namespace {

TEST(Feeding, StaysWithinLevelBooksAndGold) {
  // A line is experience, number held and number chosen. With 1250 gold at 2 per experience, the
  // chosen 500 costs 1000; the 250 left pays for one book at 200.
  const struct {
    const char* what;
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
  const Feeding feeding{{{100, 4}}, 900, 1, 9000};
  EXPECT_EQ(feeding.CountFor(0, 30), 1);
  // Rounded up: 201 needs three books of 100. For 800, the four held are the end.
  EXPECT_EQ(feeding.CountFor(0, 201), 3);
  EXPECT_EQ(feeding.CountFor(0, 800), 4);
}

}  // namespace
