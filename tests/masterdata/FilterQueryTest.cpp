/*
 * Runs FilterQuery over a table of filters in both of its modes: with false one matching choice is
 * enough, with true all of them must match. Entries that cannot be read are dropped before that.
 */
#include <gtest/gtest.h>

#include "masterdata/FilterQuery.h"

namespace {
// A thing of rarity 3 and class 7.
int ValueOf(std::string_view key, const FilterQuery::Chosen&) {
  // Other keys have the value -1, which is why "OTHER_-1" matches.
  return key == "RARE" ? 3 : key == "JOB" ? 7 : -1;
}

TEST(FilterQuery, LetsThroughWhatWasChosen) {
  struct {
    std::vector<std::string> filter;
    bool any, all;
  } cases[] = {
      {{}, true, true},
      {{"RARE_3"}, true, true},
      {{"RARE_3", "RARE_3"}, true, true},
      {{"RARE_3", "RARE_4"}, true, false},
      {{"RARE_4", "JOB_7"}, true, false},
      {{"RARE_3", "JOB_7"}, true, true},
      {{"RARE_4", "JOB_8"}, false, false},
      {{"OTHER_-1"}, true, true},
      // Nothing that can be read lets everything through.
      {{"RARE", "RARE_x", "_"}, true, true},
      {{"RARE", "RARE_4"}, false, false},
  };
  for (const auto& test : cases) {
    FilterQuery query(test.filter);
    std::string name = test.filter.empty() ? "none" : test.filter[0];
    EXPECT_EQ(query.CheckMatch(ValueOf, false), test.any) << name;
    EXPECT_EQ(query.CheckMatch(ValueOf, true), test.all) << name;
  }
}
}  // namespace
