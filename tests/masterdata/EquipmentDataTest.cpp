/*
 * Checks what a piece of equipment is worth: its stats after growth and customization, its
 * enhancement cap, its sale proceeds, and its sort key and filters in lists. An
 * EquipmentInformation holds the static values, while an Asset holds the state of one owned piece,
 * such as its enhancement and build. Curves, configuration and types come from shared tables
 * reached through GetInstance, so a test fills the ones it needs before it queries.
 */
#include <gtest/gtest.h>

#include "core/CoreTest.h"
#include "core/settings/ConfigDoubleData.h"
#include "core/settings/ConfigIntData.h"
#include "masterdata/account/CurveAbilityData.h"
#include "masterdata/equipment/BuildData.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/equipment/EquipmentData.h"

namespace {

class Equipment : public CoreTest {
 protected:
  Equipment() {
    UseCaptions(R"({
        "2_lobby_sort_format_8_8": {"en": "{0:00000000.00}_{1}"},
        "2_lobby_character_equipEnhance_empty": {"en": "Nothing"},
        "ability_link_symbol": {"en": "、"},
        "ability_hp": {"en": "HP"},
        "ability_criRate": {"en": "Crit"},
        "ability_enhance": {"en": "+{0}"},
        "ability_enhanceDouble": {"en": "+{0}%"}})");
    // Type 2 is marked as not being equipment, which the totals over worn pieces can leave out.
    // Other types, such as 9 below, have no row at all.
    EquipTypeData::GetInstance().SetDataInfo(R"([{"id": 1}, {"id": 2, "isntEquipment": true}])");
  }

  static std::shared_ptr<const Asset> Piece(int id, OrderedMap<std::string, int> attribute = {}) {
    auto asset = std::make_shared<Asset>();
    asset->assetID = "p" + std::to_string(id);
    asset->id = id;
    asset->rare = 3;
    asset->limit = 1;
    asset->attribute = attribute;
    return asset;
  }
};

TEST_F(Equipment, GrowsWithItsCurves) {
  CurveAbilityData::GetInstance().SetDataInfo(R"([
      {"type1": 10, "type2": 1, "ordinal": 5, "hp": 4, "criRate": 0.25},
      {"type1": 11, "type2": 1, "ordinal": 2, "hp": 3},
      {"type1": 12, "type2": 3, "ordinal": 1, "hp": 2, "mag": 1}])");
  EquipmentInformation info;
  info.hp = 1;
  info.def = 10;
  info.criDamageRate = -0.5;
  info.curveAbilityType1_enhance = 10;
  info.curveAbilityType2_enhance = 1;
  info.curveAbilityType1_limitBreak = 11;
  info.curveAbilityType2_limitBreak = 1;
  // The rates are binary fractions, so the sums below are exact and can be compared with
  // EXPECT_EQ.
  info.criRateEnhanceBonusRate = 0.125;
  info.enhanceBonusRate = 0.5;

  // HP adds the base 1, 4 from the enhancement curve at ordinal 5, 3 from the limit break curve at
  // ordinal 2, and 5 * 0.5 for the enhancement itself, 10.5 in all. The critical rate is 0.25 + 5
  // * 0.125 = 0.875.
  auto status = info.GetStatus(5, 2, 3, 1);
  EXPECT_EQ(status.hp, 10);  // 10.5, the half to the even side.
  // 10 + 2.5 = 12.5 also rounds to the even side.
  EXPECT_EQ(status.def, 12);
  // A stat that is 0 before the bonus doesn't receive it, otherwise 2.5 would show up here as 2.
  EXPECT_EQ(status.atk, 0);
  EXPECT_EQ(status.mag, 0);
  EXPECT_EQ(status.criRate, 0.875);
  // The negative base of -0.5 comes back as 0.
  EXPECT_EQ(status.criDamageRate, 0);

  // The bonus curve adds 2 HP, so 12.5 rounds to 12. It also lifts mag from 0 to 1, which now
  // earns the 2.5 as well.
  info.abCurve_enhanceBonus = 12;
  EXPECT_EQ(info.GetStatus(5, 2, 3, 1).hp, 12);
  EXPECT_EQ(info.GetStatus(5, 2, 3, 1).mag, 4);  // 3.5

  info.hp = info.def = 0;
  info.criRate = 0.123456;
  // Rates are listed as percentages with two decimals, and stats without a positive value are left
  // out.
  EXPECT_EQ(info.GetAbilityList(0, 0, 0, 0), (OrderedMap<std::string, float>{{"criRate", 12.35f}}));
  info.hp = 9;
  EXPECT_EQ(info.GetAbilityString(0, 0, 0, 0), "HP+9、Crit+12.35%");
  EXPECT_EQ(EquipmentInformation().GetAbilityString(0, 0, 0, 0), "Nothing");
}

TEST_F(Equipment, CapsEnhancementByRarity) {
  ConfigIntData::GetInstance().SetDataInfo(
      R"([{"key": "equipLvMax_rareUp_defaultLevelMax", "content": 20},
          {"key": "equipLvMax_rareUp_levelAddPerRare", "content": 5}])");
  EquipmentInformation info;
  // Without a cap of its own, a piece gets 20 + 5 * (rarity - 1) - 1, which is 19 for rarity 1 and
  // 29 for rarity 3. A max_enhance that is set wins over this.
  EXPECT_EQ(info.GetEnhanceMax(1), 19);
  EXPECT_EQ(info.GetEnhanceMax(3), 29);
  info.max_enhance = 40;
  EXPECT_EQ(info.GetEnhanceMax(3), 40);
}

TEST_F(Equipment, SellsForItsFirstTwoProceeds) {
  EquipmentInformation info;
  EXPECT_TRUE(info.GetSellResult(5).empty());
  info.id_sell1 = 1001;
  info.amount_sell1 = 3;
  info.id_sell2 = 1002;
  info.amount_sell2 = 4;
  // The argument limits the number of entries: 1 cuts the two proceeds to one, while 5 leaves
  // both. An entry whose amount is 0 is dropped.
  EXPECT_EQ(info.GetSellResult(1).size(), 1u);
  EXPECT_EQ(info.GetSellResult(5).size(), 2u);
  info.amount_sell2 = 0;
  EXPECT_EQ(info.GetSellResult(5).size(), 1u);
}

TEST_F(Equipment, AddsUpWhatIsWorn) {
  EquipmentData& table = EquipmentData::GetInstance();
  table.SetDataInfo(R"([{"id": 5, "type": 1, "hp": 10, "tag": [8]}, {"id": 6, "type": 2, "hp": 100},
                        {"id": 7, "type": 9, "hp": 1000, "tag": [7]}])");
  // The piece's own id joins its tags, and row 7, which lists itself already, still has a single
  // 7.
  EXPECT_EQ(table.GetDataInfo(5)->tag, (std::vector<int>{8, 5}));
  EXPECT_EQ(table.GetDataInfo(7)->tag, (std::vector<int>{7}));

  AssetList pieces{Piece(5, {{"enhance", 2}}), Piece(6), Piece(7), Piece(8)};
  // Piece 5 gives 10 + 2 for its enhancement and piece 7 gives 1000, although its type has no row.
  // Piece 6 counts only when the last argument is true, and piece 8 has no row to add.
  EXPECT_EQ(EquipmentData::GetAbility(pieces, {}, false).hp, 1012);
  EXPECT_EQ(EquipmentData::GetAbility(pieces, {}, true).hp, 1112);
  // Passing rows restricts the sum to their pieces, here piece 5 alone.
  EXPECT_EQ(EquipmentData::GetAbility(pieces, table.GetDataInfos({5}), true).hp, 12);
}

TEST_F(Equipment, CanBeCustomized) {
  ConfigDoubleData::GetInstance().SetDataInfo(
      R"([{"key": "equipCustomize_random_config_atk", "content": 0.1}])");
  CurveAbilityData::GetInstance().SetDataInfo(
      R"([{"type1": 31, "type2": 3, "ordinal": 2, "atk": 100, "criRate": 0.5}])");
  EquipmentInformation info;
  // Index 9 lies outside the two curves below, so slot 1 adds nothing. Index 1 counts from zero
  // and selects curve 31, whose only row has ordinal 2.
  auto piece = Piece(5, {{"customize_curveIndex_1", 9},
                         {"customize_grade_1", 1},
                         {"customize_curveIndex_2", 1},
                         {"customize_grade_2", 5},
                         {"customize_curveIndex_3", 1}});
  EXPECT_FALSE(info.GetCustomizeAbility(*piece));
  info.max_customize = 3;
  info.refineType_customize = 1;
  info.grade_customize = 3;
  info.curveAbility_customize = {30, 31};
  auto status = info.GetCustomizeAbility(*piece);
  ASSERT_TRUE(status);
  EXPECT_EQ(status->atk, 107);
  EXPECT_EQ(status->criRate, 0.5);
}

TEST_F(Equipment, TakesItsPlaceInLists) {
  BuildData::GetInstance().SetDataInfo(R"([{"id": 3, "grade": 0, "criRate": -0.25}])");
  EquipmentInformation info;
  info.id = 42;
  info.order = 7;
  info.type = 1;
  info.rare = 3;
  info.hp = 120;
  auto piece = Piece(42, {{"buildID", 3}, {"buildID_suffix", 4}, {"enhance", 0}});
  struct {
    const char* sortType;
    const char* text;
    double value;
  } cases[] = {
      {"GAIN", "p42", -1},
      {"HP", "1_00000120.00_p42", 120},
      {"CRIRATE", "0_99999975.00_p42", -25},
      {"BP", "1_00000004.00_p42", 4},
      {"RARE", "00000003.00_p42", -1},
      {"PUBLIC", "00007_00042_p42", -1},
      {"EQUIPBUILD_0", "000003_000004_000042_p42", -1},
      {"EQUIPBUILD_1", "000004_000003_000042_p42", -1},
  };
  for (const auto& test : cases) {
    double value = 0;
    EXPECT_EQ(info.GetSortUID(test.sortType, 0, piece.get(), value), test.text);
    EXPECT_EQ(value, test.value);
  }
  double value = 0;
  // Without a piece, the key falls back to order and id, and the asset id at its end stays empty.
  EXPECT_EQ(info.GetSortUID("RARE", 0, nullptr, value), "00007_00042_");

  // With false one match is enough: the rarity is 3, though the type is 1 and not 2.
  EXPECT_TRUE(info.CanDisplay({"RARE_3", "EQUIPTYPE_2"}, piece.get(), false));
  EXPECT_TRUE(info.CanDisplay({"EQUIPBUILD_1", "EQUIPSTATE_0"}, piece.get(), true));
  EXPECT_FALSE(info.CanDisplay({"EQUIPBUILD_1", "EQUIPSTATE_0"}, nullptr, true));
}

}  // namespace
