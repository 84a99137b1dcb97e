// Affixes, requirements of upgrades, and what makes one piece differ from another.
#include <gtest/gtest.h>

#include "core/CoreTest.h"
#include "core/settings/ConfigDoubleData.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Label.h"
#include "masterdata/AccountPort.h"
#include "masterdata/equipment/BuildData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/equipment/RefineTypeAction.h"
#include "masterdata/equipment/SeededRoll.h"
#include "masterdata/equipment/VariedStat.h"
#include "masterdata/items/Asset.h"

namespace {

using Lines = std::vector<std::pair<int, int>>;

// Reduces requirements to pairs of ID and amount, so that a whole list can be compared with ==,
// its order included. Other fields of a Stuff are not compared.
Lines LinesOf(const std::vector<Stuff>& require) {
  Lines lines;
  for (const Stuff& line : require) lines.emplace_back(line.id, line.amount);
  return lines;
}

class Upgrades : public CoreTest {};

// Known values of the generator that clients and server have in common.
TEST_F(Upgrades, RollAlikeForEveryone) {
  EXPECT_EQ(SeededRoll::HashOf(""), 371857150);
  EXPECT_EQ(SeededRoll::HashOf("abc"), 1099313834);
  EXPECT_EQ(SeededRoll(0).Next(), 1559595546);
  // The seed is the hash of "abc" from above. A seed one higher, on the next line, already draws 1
  // instead of 4.
  EXPECT_EQ(SeededRoll(1099313834).Draw(5), 4);
  EXPECT_EQ(SeededRoll(1099313835).Draw(5), 1);
  // The lowest int has no positive counterpart in an int, so it is expected to roll like the
  // highest one instead of overflowing.
  EXPECT_EQ(SeededRoll(std::numeric_limits<int>::min()).Next(),
            SeededRoll(std::numeric_limits<int>::max()).Next());
}

TEST_F(Upgrades, MoveStatsBySteps) {
  ConfigDoubleData::GetInstance().SetDataInfo(
      R"([{"key": "by_hp", "content": 0.5}, {"key": "by_atk", "content": 0.1}])");
  // The configured share is scaled by step over steps: 100 * (1 + 0.5 * -4 / 5) = 60.
  EXPECT_EQ(VariedStat("by_", "hp", 100, -4, 5, true), 60);
  // Rounding goes away from zero on both sides: 7 * 0.75 = 5.25 becomes 6, and below, -7 * 1.25 =
  // -8.75 becomes -9.
  EXPECT_EQ(VariedStat("by_", "hp", 7, -2, 4, true), 6);
  EXPECT_EQ(VariedStat("by_", "hp", -7, 2, 4, true), -9);
  EXPECT_EQ(VariedStat("by_", "atk", 100, 2, 3, true), 107);
  // Without rounding the fraction stays: 100 * (1 + 0.1 * 2 / 3), which the line above rounds to
  // 107.
  EXPECT_NEAR(VariedStat("by_", "atk", 100, 2, 3, false), 106.6667, 0.0001);
  // Nothing is configured for it.
  EXPECT_EQ(VariedStat("by_", "def", 100, 2, 3, true), 100);
}

TEST_F(Upgrades, GiveEachPieceItsOwnAffixes) {
  // The key is the prefix followed by the stat's name. Grade 5 allows steps of a fifth, so the 70
  // mp expected below are 100 * (1 + 0.5 * -3 / 5).
  ConfigDoubleData::GetInstance().SetDataInfo(R"([{"key": "build_random_config_hp", "content": 0.5},
                                                  {"key": "build_random_config_mp", "content": 0.5}])");
  BuildData::GetInstance().SetDataInfo(R"([{"id": 12, "grade": 5, "hp": 100, "mp": 100},
                                           {"id": 13, "grade": 0, "hp": 7, "criRate": 0.25},
                                           {"id": 14, "hp": 1000}])");
  Asset piece;
  piece.assetID = "abc";
  // Rewrites the attributes of the one shared piece, so whatever asset ID it has at the time of
  // the call counts.
  auto statusWith = [&](int buildID, int suffix) {
    piece.attribute = {{"buildID", buildID}, {"buildID_suffix", suffix}};
    return BuildData::GetInstance().GetStatus(piece);
  };
  EXPECT_EQ(statusWith(12, 0).hp, 100);
  EXPECT_EQ(statusWith(12, 0).mp, 70);
  // The same affix at both ends is expected to give 100 hp, not twice that.
  EXPECT_EQ(statusWith(12, 12).hp, 100);
  // Both affixes add up: the fixed 7 of grade 0 and the 100 of affix 12.
  EXPECT_EQ(statusWith(13, 12).hp, 107);
  EXPECT_EQ(statusWith(13, 12).criRate, 0.25);
  // Unlike affix 13, which states grade 0, this one has no grade at all and gives nothing.
  EXPECT_EQ(statusWith(14, 0).hp, 0);
  piece.assetID.clear();
  // A piece without an asset ID gets nothing, not even the 7 hp of affix 13 that do not vary.
  EXPECT_EQ(statusWith(12, 13).hp, 0);
}

TEST_F(Upgrades, NameTheAffixesOfAPiece) {
  UseCaptions(R"({"2_lobby_build_prefix_combine": {"en": "{0}{2}{1}"},
                  "2_lobby_build_prefix_combine_tag": {"en": " & "},
                  "2_lobby_build_hasTag": {"en": "<{0}>"}})");
  BuildData& builds = BuildData::GetInstance();
  builds.SetDataInfo(R"([{"id": 1, "name": {"en": "Swift"}}, {"id": 2, "name": {"en": "Stout"}}])");
  // The separator is argument {2} of the combining caption, and the tag caption then goes around
  // the whole.
  EXPECT_EQ(builds.GetPrefixName(1, 2), "<Swift & Stout>");
  // ID 0 means no affix, so the combining caption and its separator are left out.
  EXPECT_EQ(builds.GetPrefixName(0, 2), "<Stout>");
  EXPECT_EQ(builds.GetPrefixName(0, 0), "");
  // An ID that is not in the table leaves its placeholder standing.
  EXPECT_EQ(builds.GetPrefixName(9, 2), "<{0} & Stout>");

  Label& name = Object::Create("name").Add<Label>();
  Label& affixes = Object::Create("affixes").Add<Label>();
  name.SetText("Sword");
  EXPECT_TRUE(builds.SetPrefixName_byID(&name, &affixes, 1, 0));
  EXPECT_EQ(name.Text(), "<Sword>");
  // GetPrefixName has already put one pair of brackets around "Swift"; writing it to the label
  // adds the second.
  EXPECT_EQ(affixes.Text(), "<<Swift>>");
  EXPECT_FALSE(builds.SetPrefixName_byAsset(&name, &affixes, nullptr));
  EXPECT_FALSE(affixes.IsActive());
  // A piece that has yet to draw its affixes.
  EXPECT_FALSE(builds.SetPrefixName_byID(&name, &affixes, 0, -1, true));
  // The label still held "<Sword>" from the first call. The call wraps the text it finds, so a
  // caller has to set the name afresh for another piece.
  EXPECT_EQ(name.Text(), "<<Sword>>");
}

TEST_F(Upgrades, AskForWhatTheirPlaceholdersMean) {
  RefineData::GetInstance().SetDataInfo(R"([
      {"type": 7, "enhanceValue": 1, "id_require1": 1, "amount_require1": 2,
       "id_require2": 2, "amount_require2": 1, "id_require3": 5, "amount_require3": 3,
       "id_require4": 1005, "amount_require4": 10, "id_require5": 1006},
      {"type": 7, "enhanceValue": 4, "id_require1": 1, "amount_require1": 1,
       "id_require2": 1, "amount_require2": 2, "id_require3": 4, "amount_require3": 3}])");
  BuildData::GetInstance().SetDataInfo(R"([{"id": 20, "id_extraRequire3": 1300}])");
  BuildInformation target;
  target.id = 1002;
  target.id_extraRequire1 = 1003;
  const RefineData& refine = RefineData::GetInstance();

  // ID 1 stands for the target's extra requirement of the same slot and ID 2 for the target
  // itself, while 1005 is taken literally. The third line yields nothing here, nor does the fifth,
  // which has no amount.
  EXPECT_EQ(LinesOf(refine.GetRefineRequire(target, 7, 1)),
            (Lines{{1003, 2}, {1002, 1}, {1005, 10}}));
  std::map<int, int> overrides{{1, 1100}};
  // An override changes the ID that is asked for, but the amount of 2 still comes from the table.
  EXPECT_EQ(LinesOf(refine.GetRefineRequire(target, 7, 1, {}, &overrides))[0], std::pair(1100, 2));

  // The second line asks for the second extra, which the target lacks; the third is the affix's.
  EXPECT_EQ(LinesOf(refine.GetRefineRequire(target, 7, 4, {0, 20})), (Lines{{1003, 1}, {1300, 3}}));
  EXPECT_EQ(LinesOf(refine.GetRefineRequire(target, 7, 4)), (Lines{{1003, 1}}));
  EXPECT_EQ(LinesOf(refine.GetRefineRequire(target, 7, 4, {0, 21})), (Lines{{1003, 1}}));

  // The maximum is the highest enhanceValue among the rows of that type, or 0 if it has none.
  EXPECT_EQ(refine.GetEnhanceMax(7), 4);
  EXPECT_EQ(refine.GetEnhanceMax(8), 0);
  // Level 2 lies between the rows for 1 and 4 but has none of its own; no neighbouring row steps
  // in.
  EXPECT_TRUE(refine.GetRefineRequire(target, 7, 2).empty());
}

TEST_F(Upgrades, TakeThePriceThatThePlayerCanPay) {
  RefineData::GetInstance().SetDataInfo(
      R"([{"type": 7, "id_require1": 1001, "amount_require1": 5},
          {"type": 8, "id_require1": 1002, "amount_require1": 5}])");
  int owned = 1002;
  // Captures owned by reference, so that assigning to it later changes what the player can pay
  // with.
  AccountPort::Current().amount = [&](int id) { return id == owned ? 5 : 0; };

  int index = 0;
  EXPECT_EQ(LinesOf(RefineTypeAction::GetReplaceStuff({7, 8}, index, 0)), (Lines{{1002, 5}}));
  EXPECT_EQ(index, 1);
  owned = 0;
  // If no price can be paid the result is empty and the index keeps its value. Only an empty list
  // of types, below, sets it to -1.
  EXPECT_TRUE(RefineTypeAction::GetReplaceStuff({7, 8}, index, 0).empty());
  EXPECT_EQ(index, 1);
  EXPECT_TRUE(RefineTypeAction::GetReplaceStuff({}, index, 0).empty());
  EXPECT_EQ(index, -1);
}

}  // namespace
