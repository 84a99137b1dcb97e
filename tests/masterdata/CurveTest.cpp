/*
 * Checks lookups over rows loaded from JSON: experience to level and back along one curve, and
 * matches by exact keys in the ability tables. Each test fills its own local table through
 * SetDataInfo before querying it, so no state passes between them. Curves and rows that don't
 * exist are queried too, which pins down the answers callers get for them.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "masterdata/account/CurveAbilityData.h"
#include "masterdata/account/CurveData.h"
#include "masterdata/account/ExpCurveData.h"

namespace {

TEST(ExpCurve, TurnsExperienceIntoLevelsAndBack) {
  ExpCurveData curves;
  curves.SetDataInfo(R"([{"curve": 1, "level": 3, "totalExperience": 600},
                         {"curve": 0, "level": 1, "totalExperience": 10},
                         {"curve": 1, "level": 1, "totalExperience": 100},
                         {"curve": 1, "level": 2, "totalExperience": 300}])");

  // The level is one more than the number of steps reached: 599 is past 100 and 300, giving 3, and
  // 600 reaches the last step, giving 4.
  std::pair<int, int> levels[] = {{-5, 1}, {0, 1}, {99, 1}, {100, 2}, {599, 3}, {600, 4}, {900, 4}};
  for (auto [experience, level] : levels) {
    EXPECT_EQ(curves.GetLevelByExp(experience, 1), level) << experience;
  }
  std::pair<int, int> totals[] = {{0, 0}, {1, 100}, {3, 600}, {7, 600}};
  for (auto [level, total] : totals) {
    EXPECT_EQ(curves.GetTotalExpByLevel(level, 1), total) << level;
  }
  for (int level = 1; level <= 4; ++level) {
    const int most = curves.GetMostExpOfLevel(level, 1);
    EXPECT_EQ(curves.GetLevelByExp(most, 1), level) << most;
  }

  // The curve comes first here, unlike in the lookups above. 150 is 50 past the step at 100, out
  // of 200 up to 300, so the ratio is 1 + 50 / 200 = 1.25.
  EXPECT_EQ(curves.GetExpOfNowLevel(1, 150), 50);
  EXPECT_EQ(curves.GetExpOfNextLevel(1, 150), 200);
  EXPECT_EQ(curves.GetNowLevelRatioByExp(1, 150), 1.25);
  EXPECT_EQ(curves.GetNowLevelRatioByExp(-1, 5), 0.5);
  // Nothing is left to gain at the highest level.
  EXPECT_EQ(curves.GetExpOfNextLevel(1, 700), 0);
  // The span to the next level is 0, so 100 / 0 gives infinity and, at exactly 600, 0 / 0 gives
  // NaN.
  EXPECT_TRUE(std::isinf(curves.GetNowLevelRatioByExp(1, 700)));
  EXPECT_TRUE(std::isnan(curves.GetNowLevelRatioByExp(1, 600)));

  // A curve without steps.
  EXPECT_EQ(curves.GetLevelByExp(500, 9), 1);
  EXPECT_EQ(curves.GetTotalExpByLevel(5, 9), 0);
}

TEST(Curve, AnswersTheFirstOfEqualSteps) {
  CurveData values;
  EXPECT_EQ(values.GetDataInfo(1, 1), nullptr);
  values.SetDataInfo(R"([{"type": 2, "ordinal": 1, "param": 5}, {"type": 1, "ordinal": 1},
                         {"type": 2, "ordinal": 1, "param": 6}])");
  // Two rows share these keys: the first answers, but GetDataInfos keeps both.
  EXPECT_EQ(values.GetDataInfo(2, 1)->param, 5);
  EXPECT_EQ(values.GetDataInfos(2).size(), 2u);
  EXPECT_EQ(values.GetDataInfo(2, 3), nullptr);

  CurveAbilityData stats;
  stats.SetDataInfo(R"([{"type1": 1, "type2": 2, "ordinal": 3, "hp": 7, "criRate": 0.5}])");
  EXPECT_EQ(stats.GetDataInfo(1, 2, 3)->hp, 7);
  EXPECT_EQ(stats.GetDataInfo(1, 2, 3)->criRate, 0.5);
  EXPECT_EQ(stats.GetDataInfo(2, 1, 3), nullptr);
  stats.SetDataInfo("");
  EXPECT_EQ(stats.GetDataInfo(1, 2, 3), nullptr);
}

}  // namespace
