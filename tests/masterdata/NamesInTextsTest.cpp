/*
 * Fills the area, map, card and item tables and has RegText replace the tags in one sentence by
 * names from them. The quest tag takes an area and a quest, and its map file is found through the
 * area's mapName.
 */
#include "core/CoreTest.h"
#include "core/utilities/MiscUtilities.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/quests/BattleAreaData.h"

using NamesInTextsTest = CoreTest;

TEST_F(NamesInTextsTest, ComeFromTheTables) {
  CorePorts::Current().player = [] { return CorePorts::Player{.name = "Rin"}; };
  ASSERT_TRUE(BattleAreaData::GetInstance().SetDataInfo(
      R"([{"id": 1, "name": {"en": "Coast"}, "mapName": "coast"}])"));
  LocalDatabase::AddTable("Map/coast.json",
                          Encipher(R"([{"areaID": 1, "questID": 2, "questName": {"en": "Ebb"}}])"));
  CardData::GetInstance().SetDataInfo(
      R"([{"id": 12, "name": {"en": "Kaia"}, "title": {"en": "Ferrywoman"}}])");
  ItemData::GetInstance().SetDataInfo(R"([{"id": 5, "name": {"en": "lantern"}}])");
  // There is no item 6, so its tag stays in the text as written.
  EXPECT_EQ(MiscUtilities::RegText("<areaName_1>, <questName_1_2>: <cardName_12>, <cardTitle_12>, "
                                   "with a <itemName_5> and <itemName_6>"),
            "Coast, Ebb: Kaia, Ferrywoman, with a lantern and <itemName_6>");
}
