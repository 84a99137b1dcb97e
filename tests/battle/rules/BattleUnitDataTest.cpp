// How units come from a quest's map and from the player's cards.
#include <gtest/gtest.h>

#include "battle/rules/BattleUnitData.h"
#include "battle/rules/LaneBattle.h"
#include "engine/Log.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/quests/BattleMapInformation.h"
#include "masterdata/skills/AbilityStatus.h"
#include "masterdata/skills/SkillData.h"
#include "model/social/PlayerData.h"

namespace {
// Builds units from one map point, with an optional card, against a small card and skill table.
// Log warnings are collected in a string, because bad input is reported there and not thrown.
class BattleUnitDataTest : public testing::Test {
 protected:
  void SetUp() override {
    SetLogSink([this](LogLevel level, std::string_view text) {
      if (level == LogLevel::Warning) warnings += std::string(text) + "\n";
    });
    // The path is relative, so the tests need a working directory from which it can be found.
    LoadBattleTables("tests/battle/rules/data/tables");
    CardData::GetInstance().SetDataInfo(R"([
      {"id": 1, "name": {"en": "Wenna"}, "hp": 100, "atk": 20, "rare": 3, "initPos": 7, "elem": 2,
       "skills": [101, 102], "awakenSkills": [-1, 201], "ultimate": 901, "awakenUltimate": 902,
       "pskill": 950, "actionTimes": 2}])");
    SkillData::GetInstance().SetDataInfo(R"([
      {"id": 101}, {"id": 102}, {"id": 201}, {"id": 901}, {"id": 902, "preCD": 3},
      {"id": 950, "passiveFlag": 1}])");
    point.id = 1;
    point.type = BattleMapPoint::PointType::Enemy;
  }
  void TearDown() override {
    // The sink holds a pointer to this fixture, so it must be removed before the fixture is
    // destroyed.
    SetLogSink({});
    ResetSingletons();
  }

  // Reads the map, point and card as they are at the time of the call, so a test can change them
  // and build again. The result is constructed directly in the caller's variable, without the copy
  // constructor, which would reset some fields.
  BattleUnitData Build() { return BattleUnitData(&map, &point, nullptr, owner, card); }

  std::string warnings;
  BattleMapInformation map;
  BattleMapPoint point;
  std::shared_ptr<PlayerData> owner = std::make_shared<PlayerData>();
  std::shared_ptr<Card> card;
};

TEST_F(BattleUnitDataTest, UnitsOfTheMapNeedNoCard) {
  map.level = 12;
  map.pointObject.resize(4);
  // The point at x = 3 is also entry 3 of the map, matching the 0003 in the asset ID.
  for (int i = 0; i < 4; ++i) map.pointObject[i].x = static_cast<float>(i);
  point.x = 3;
  point.isAbsolutePos = true;
  // The absolute position wins over the initPos of 7 in the card table.
  point.absoluteInitPos = 55;
  BattleUnitData unit = Build();
  EXPECT_EQ(unit.assetID, "NPC_1_0003");
  EXPECT_EQ(unit.level, 12);
  EXPECT_EQ(unit.rare, 3);
  EXPECT_EQ(unit.Team, 1);
  EXPECT_EQ(unit.initPos, 55);
  EXPECT_EQ(unit.actionTimes, 2);
  EXPECT_EQ(unit.Name, "Wenna");
  EXPECT_EQ(unit.hp, unit.status_all_int->hp);
}

TEST_F(BattleUnitDataTest, ThePointOverridesStats) {
  point.hp = 500;
  point.hpMultiple = 1.5;
  point.atk = 33;
  point.criRate = 0.25;
  BattleUnitData unit = Build();
  // 500 * 1.5 is 750, and with no maxHp on the point the maximum follows the same value.
  EXPECT_EQ(unit.hp, 750);
  EXPECT_EQ(unit.maxHp, 750);
  EXPECT_EQ(unit.atk, 33);
  EXPECT_EQ(unit.cri_rate(), 0.25);
  point.maxHp = 900;
  // Applying the point again starts from its own numbers: hp stays 750 and is not multiplied a
  // second time to 1125.
  unit.SetAbility(point);
  EXPECT_EQ(unit.hp, 750);
  EXPECT_EQ(unit.maxHp, 900);
}

TEST_F(BattleUnitDataTest, TheCardBringsItsSkills) {
  // The rarity of 4 comes from the card and replaces the 3 of the table.
  card = std::make_shared<Card>("C1", 1, 4, 2, 0, 0);
  card->attribute["skill@102"] = 6;
  card->attribute["awakenSkill@102"] = 1;
  card->attribute["skill@901"] = 5;
  BattleUnitData unit = Build();
  EXPECT_EQ(unit.assetID, "C1");
  EXPECT_EQ(unit.rare, 4);
  EXPECT_EQ(unit.limit, 2);
  ASSERT_EQ(unit.SkillList.size(), 2u);
  EXPECT_EQ(unit.SkillList[0]->ID, 101);
  // awakenSkills runs parallel to skills: 102 is awakened and becomes 201, while 101 stays. The
  // level is stored under the original ID, so 201 takes the 6 of skill@102.
  EXPECT_EQ(unit.SkillList[1]->ID, 201);
  EXPECT_EQ(unit.SkillList[1]->Enhance, 6);
  ASSERT_EQ(unit.passiveSkillList.size(), 1u);
  EXPECT_EQ(unit.ultimateSkill->ID, 901);
  // The awakened ultimate is chosen by the ID of the normal one, 901. Its starting cooldown of 3
  // comes from preCD.
  card->attribute["awakenSkill@901"] = 1;
  EXPECT_EQ(Build().ultimateSkill->ID, 902);
  EXPECT_EQ(Build().ultimateSkill->CD, 3);
}

TEST_F(BattleUnitDataTest, ThePointOverridesSkills) {
  // Skills listed on the point replace the card's active skills and its ultimate. The passive
  // skill 950 lands in the ordinary list here, because it is named on the point.
  point.skills = {950, 101};
  point.skillsLevel = {4, 1};
  BattleUnitData unit = Build();
  ASSERT_EQ(unit.SkillList.size(), 2u);
  // Levels on the point count from 1 and Enhance from 0, so level 4 gives 3.
  EXPECT_EQ(unit.SkillList[0]->Enhance, 3);
  EXPECT_EQ(unit.ultimateSkill, nullptr);
  // Warnings pile up during a test, so their absence has to be checked before the levels are
  // cleared.
  EXPECT_EQ(warnings.find("skills count"), std::string::npos) << warnings;
  point.skillsLevel.clear();
  EXPECT_EQ(Build().SkillList[1]->Enhance, 0);
  EXPECT_NE(warnings.find("skills count:2, skillsLevel count:NaN"), std::string::npos) << warnings;
}

TEST_F(BattleUnitDataTest, OnlyWornPiecesCount) {
  EquipmentData::GetInstance().SetDataInfo(R"([{"id": 7, "atk": 50, "tag": [3]}])");
  card = std::make_shared<Card>("C1", 1, 4, 2, 0, 0);
  // Taken before the slot is filled, as the value to compare with.
  int bare = Build().atk;
  card->reference["weaponslot@1"] = "E2";
  for (const char* assetID : {"E1", "E2", "E3"}) {
    auto piece = std::make_shared<Asset>();
    piece->assetID = assetID;
    // The three pieces share one table row, so only the asset ID in the slot can tell which is
    // worn.
    piece->id = 7;
    owner->assets.push_back(piece);
  }
  BattleUnitData unit = Build();
  EXPECT_GT(unit.atk, bare);
  // The worn piece adds both its tag, 3, and its own table ID, 7.
  EXPECT_EQ(unit.bossKillerTags, (std::vector{3, 7}));
  EXPECT_EQ(unit.allTags(), (std::vector{1, 3, 7}));
}

TEST_F(BattleUnitDataTest, AMemoryUnitLendsItsStatsAndPassiveSkills) {
  BattleUnitData unit = Build();
  BattleUnitData memory = Build();
  int alone = unit.atk;
  unit.MergeBattleUnit(memory, point);
  // Both units were built from the same input, so adding the memory's attack in full doubles it.
  EXPECT_EQ(unit.atk, 2 * alone);
  EXPECT_EQ(unit.memorySkillList.Get(1)->ID, 950);
}

TEST_F(BattleUnitDataTest, CopiesAreUnitsOfTheirOwn) {
  BattleUnitData unit = Build();
  unit.pos = 40;
  unit.stayTurn = 2;
  BattleUnitData copy = unit;
  // Buffs are stored by key, so a copy needs a key of its own or it would share the buffs of the
  // original. Position and waiting turns start afresh.
  EXPECT_NE(copy.Key(), unit.Key());
  EXPECT_EQ(copy.pos, 0);
  EXPECT_EQ(copy.stayTurn, 0);
  EXPECT_EQ(copy.hp, unit.hp);
  // Only the pointer is copied: a change made through it shows in both units.
  EXPECT_EQ(copy.status_all, unit.status_all);
}

TEST_F(BattleUnitDataTest, AnUnknownCardIsReported) {
  point.id = 99;
  point.x = 1;
  BattleUnitData unit = Build();
  // Construction still succeeds for an unknown card and leaves the ID at 0, so callers have to
  // check for that.
  EXPECT_EQ(unit.id, 0);
  EXPECT_NE(warnings.find("CardData is missing, point at (1, 0), specify id is 99."),
            std::string::npos)
      << warnings;
}
}  // namespace
