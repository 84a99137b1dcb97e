/*
 * Checks the sums and texts that AbilityStatus makes of a set of stats, against numbers worked out
 * beforehand. Sets come as ForDouble or ForInt, and several results depend on which of the two is
 * given. Rates are kept as fractions and turned into percentages for display. Whole sets are
 * compared through WriteJson, so a failure prints the stats themselves. The last test alone fills
 * a shared table, and resets the singletons first.
 */
#include <gtest/gtest.h>

#include <limits>

#include "core/settings/ConfigDoubleData.h"
#include "engine/Singleton.h"
#include "masterdata/skills/AbilityStatus.h"
#include "masterdata/skills/Strength.h"

namespace {

using AbilityStatus::ForDouble;
using AbilityStatus::ForInt;

// A stat that is no number adds nothing: beside it, an agi of 1 still gives its 20.
constexpr double kNoNumber = std::numeric_limits<double>::quiet_NaN();
// Far beyond what an int holds; the power stops at the largest int.
constexpr double kHuge = 1e300;

TEST(AbilityStatus, WeighsBattlePower) {
  // mp has no weight, and negative stats do not push the power below 0. The hp cases fit 0.03 a
  // point with halves rounded to the even number: 150 gives 4.5 and so 4, 50 gives 1.5 and so 2.
  // The last two cases differ in criRate alone; 4.95 more adds 1980, which fits 400 for a whole 1,
  // without a limit at 1.
  struct {
    ForDouble status;
    int power;
  } cases[] = {
      {{}, 0},
      {{.mp = 500}, 0},
      {{.hp = -100, .atk = -5, .criRate = -1}, 0},
      {{.hp = 150}, 4},
      {{.hp = 50}, 2},
      {{.atk = 1}, 8},
      {{.atk = kNoNumber, .agi = 1}, 20},
      {{.hp = kHuge}, std::numeric_limits<int>::max()},
      {{.hp = 1000, .atk = 100, .def = 50, .agi = 10, .mag = 20, .mdef = 30, .criRate = 0.05},
       1910},
      {{.hp = 1000, .atk = 100, .def = 50, .agi = 10, .mag = 20, .mdef = 30, .criRate = 5}, 3890},
  };
  for (const auto& test : cases) {
    EXPECT_EQ(AbilityStatus::GetBP_Double(test.status), test.power) << WriteJson(test.status);
  }
  EXPECT_EQ(AbilityStatus::GetBP_Int({.hp = 1000, .criDamageRate = 0.5}), 130);
  // With 30 for the hp in both, a criDamageRate of 0.5 counts 100 in GetBP_Int but 10000 here.
  EXPECT_EQ(StrengthOf({.hp = 999.6, .criDamageRate = 0.5}), 10030);
}

TEST(AbilityStatus, MergesRoundedSides) {
  ForDouble status{.hp = 2.5, .criRate = 0.125};
  AbilityStatus::MergeAbility(status, ForDouble{.hp = 0.5, .criRate = 0.0625, .hitRate = 1});
  // Both sides are rounded before they are added: 2.5 becomes 2 and 0.5 becomes 0, where the plain
  // sum would be 3. Rates are added unrounded, and hitRate is not merged.
  EXPECT_EQ(status.hp, 2);
  EXPECT_EQ(status.criRate, 0.1875);
  EXPECT_EQ(status.hitRate, 0);

  // The last argument lifts main stats to at least 1. With a ForDouble on the other side mp and
  // agi are not lifted; with a ForInt, below, they are.
  ForDouble real{.mp = -5};
  AbilityStatus::MergeAbility(real, ForDouble{}, true);
  EXPECT_EQ(WriteJson(real),
            WriteJson(ForDouble{.hp = 1, .atk = 1, .def = 1, .mag = 1, .mdef = 1}));

  ForDouble whole{.mp = -5};
  AbilityStatus::MergeAbility(whole, ForInt{}, true);
  EXPECT_EQ(
      WriteJson(whole),
      WriteJson(ForDouble{.hp = 1, .mp = 1, .atk = 1, .def = 1, .agi = 1, .mag = 1, .mdef = 1}));
}

TEST(AbilityStatus, ShowsRatesAsPercentages) {
  ForInt whole{.hp = 7, .agi = 3, .mdef = 2, .criRate = 0.123456, .penetrationReduce = 0.001};
  EXPECT_EQ(AbilityStatus::ParseForView(whole).criRate, 12.346);
  EXPECT_EQ(AbilityStatus::ParseForView(whole).hp, 7);
  // Stats of 0 are left out, but a rate that merely rounds to 0 stays: 0.001 is 0.1 percent,
  // listed as 0. A ForDouble keeps two decimals, ParseForView three.
  EXPECT_EQ(whole.GetAbilityList(),
            (OrderedMap<std::string, int>{
                {"hp", 7}, {"mdef", 2}, {"agi", 3}, {"criRate", 12}, {"penetrationReduce", 0}}));
  EXPECT_EQ(ForDouble(whole).GetAbilityList(), (OrderedMap<std::string, double>{
                                                   {"hp", 7},
                                                   {"mdef", 2},
                                                   {"agi", 3},
                                                   {"criRate", 12.35},
                                                   {"penetrationReduce", 0.1},
                                               }));

  EXPECT_EQ(whole.GetAbility("criRate"), 12);
  EXPECT_EQ(whole.GetAbility("HP"), 7);
  // A ForDouble gives the plain fraction, a ForInt the whole percentage. Names are matched without
  // regard to case.
  EXPECT_EQ(ForDouble(whole).GetAbility("CRIRATE"), 0.123456);
  EXPECT_EQ((ForDouble{.hitRate = 1}.GetAbility("hitRate")), 0);
}

TEST(AbilityStatus, WritesChanges) {
  // invisibleZero looks at the sum of both changes, so 5 and -5 give no text at all. Where text is
  // written, both pairs of colour marks are there, empty for a change of 0.
  struct {
    bool invisibleZero;
    double value, change1, change2;
    const char* text;
  } cases[] = {
      {true, 100, 0, 0, ""},
      {true, 100, 5, -5, ""},
      {false, 100, 0, 0, "100[92A8F3][-][FFD95F][-]"},
      {false, 100, 5, -3, "100[92A8F3]+5[-][FFD95F]-3[-]"},
      {true, 12.5, 0, 7, "12.5[92A8F3][-][FFD95F]+7[-]"},
  };
  for (const auto& test : cases) {
    EXPECT_EQ(AbilityStatus::ValueChangeProcess(test.invisibleZero, test.value, test.change1,
                                                test.change2),
              test.text);
  }
}

TEST(AbilityStatus, TakesStatsFromTheConfiguration) {
  ResetSingletons();
  ConfigDoubleData::GetInstance().SetDataInfo(
      R"([{"key": "bond_hp", "content": 4}, {"key": "bond_criRate", "content": 0.5}])");
  // Turns down a value of -1, which then gets the 0 of `none` and not the -2 that `twice` would
  // make of it.
  auto isThere = [](std::string_view, double value) { return value != -1; };
  auto twice = [](std::string_view, double value) { return value * 2; };
  auto none = [](std::string_view, double) { return 0.0; };
  EXPECT_EQ(WriteJson(AbilityStatus::GetConfig("bond", isThere, twice, none)),
            WriteJson(ForDouble{.hp = 8, .criRate = 1}));
  // Without a second function nothing is taken, not even the hp that passes the first.
  EXPECT_EQ(WriteJson(AbilityStatus::GetConfig("bond", isThere, nullptr, none)),
            WriteJson(ForDouble{}));
}

}  // namespace
