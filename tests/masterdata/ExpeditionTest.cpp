/*
 * Checks expeditions and what surrounds them: gifts and loot, yield times, the conditions for
 * opening missions and areas, and recipes. Master data is loaded from JSON into shared tables,
 * while the player's side is supplied by callbacks on AccountPort. The fixture's callbacks return
 * its own progress and cards by reference, so a test can change these after loading an expedition
 * and ask the same record again.
 */
#include "core/CoreTest.h"
#include "core/settings/ConfigIntData.h"
#include "core/settings/ConfigStringData.h"
#include "masterdata/AccountPort.h"
#include "masterdata/account/CurveData.h"
#include "masterdata/account/FarmingCraftingRecipeData.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/lobby/NextData.h"
#include "masterdata/quests/ExpeditionAreaData.h"
#include "masterdata/quests/ExpeditionData.h"

namespace {
class ExpeditionTest : public CoreTest {
 protected:
  ExpeditionTest() {
    AccountPort& account = AccountPort::Current();
    // The callbacks capture the fixture, so they may only be called while it is alive.
    account.questProgress = [this]() -> const QuestProgress& { return progress; };
    account.cards = [this]() -> const CardList& { return cards; };
  }
  // Takes a single JSON object, replaces the table with it and returns a handle to the row inside
  // the table, not to a copy.
  static RecordPtr<ExpeditionInformation> Load(const std::string& json) {
    ExpeditionData::GetInstance().SetDataInfo("[" + json + "]");
    return {ExpeditionData::GetInstance().GetTable(),
            &ExpeditionData::GetInstance().GetTable()->front()};
  }

  QuestProgress progress;
  CardList cards;
};
}  // namespace

TEST_F(ExpeditionTest, StrongTeamsBringMore) {
  // The cards get the asset ids "0" to "3". The expedition below sends the first three, whose
  // limit breaks add up to 1 + 2 + 2 = 5; the fourth stays at home and must not count.
  for (int limit : {1, 2, 2, 3}) {
    std::string assetID = std::to_string(cards.size());
    cards.push_back(std::make_shared<Card>(assetID, 7, 1, limit, 0, 0));
  }
  AccountPort::Current().expeditionAssetIDs = [](int id) {
    return id == 5 ? std::vector<std::string>{"0", "1", "2"} : std::vector<std::string>();
  };
  auto slots = [](int needed) {
    return Load(R"({"id": 5, "id_gift1": 1, "amount_gift1": 1, "id_gift2": 2, "amount_gift2": 1,
      "id_gift3": 3, "amount_gift3": 0, "id_gift4": 4, "amount_gift4": 1, "id_loots3": 9,
      "amount_loots3": 9, "limitBreakForExtraGiftSize": )" +
                std::to_string(needed) + "}");
  };
  // A total of 5 meets a requirement of 5 and brings a third gift, but misses 6. A requirement of
  // 0 turns the extra gift off instead of granting it to everyone. Gift 3 has no amount and is
  // skipped.
  EXPECT_EQ(slots(5)->GetGifts().size(), 3u);
  EXPECT_EQ(slots(6)->GetGifts().size(), 2u);
  EXPECT_EQ(slots(0)->GetGifts().size(), 2u);
  // Loot slots 1 and 2 are unset, so slot 3 moves to the front.
  EXPECT_EQ(slots(0)->GetLoots()[0].amount, 9);
  ConfigIntData::GetInstance().SetDataInfo(
      R"([{"key": "stuffMax_expeditionGifts", "content": 1}])");
  // The configured maximum cuts the list even when more gifts are due.
  EXPECT_EQ(slots(0)->GetGifts().size(), 1u);
}

TEST_F(ExpeditionTest, YieldInTime) {
  CurveData::GetInstance().SetDataInfo(R"([{"type": 2, "ordinal": 1, "param": 10},
    {"type": 2, "ordinal": 5, "param": 20}, {"type": 2, "ordinal": 10, "param": 30}])");
  auto info = Load(R"({"reduceCDTimeCurve": 2})");
  // The highest ordinal not above the level applies: level 4 still uses ordinal 1, and 99 uses
  // ordinal 10. The first pair names its type because bare braces alone give the loop nothing to
  // deduce it from.
  for (auto [level, reduced] : {std::pair(0, 0), {1, 10}, {4, 10}, {5, 20}, {99, 30}}) {
    EXPECT_EQ(info->GetReduceTimeByLevel(level), reduced);
  }
  // With neither a value of its own nor a configured one, the expedition answers -1. The
  // configuration is read on each call, so the record loaded earlier sees the 30 minutes set
  // below.
  EXPECT_EQ(info->GetPerSecond(), -1);
  ConfigIntData::GetInstance().SetDataInfo(
      R"([{"key": "2_lobby_expedition_perMinutes", "content": 30}])");
  EXPECT_EQ(info->GetPerSecond(), 1800);
  // The expedition's own 2 minutes win over the configured 30.
  EXPECT_EQ(Load(R"({"perMinutes": 2})")->GetPerSecond(), 120);
}

TEST_F(ExpeditionTest, MissionsOpenWithTheirCharacters) {
  CardData::GetInstance().SetDataInfo(R"([{"id": 101, "originIDBind": 7},
    {"id": 102, "originIDBind": 9}, {"id": 103, "originIDBind": 0}])");
  ConfigStringData::GetInstance().SetDataInfo(
      R"([{"key": "z_next_get_base_character_key", "content": "base_{0}"}])");
  NextData::GetInstance().SetDataInfo(R"([{"id": 1, "systemKey": "base_7", "PlayerLevel": 3},
                                          {"id": 2, "systemKey": "base_9", "PlayerLevel": 8}])");
  // Stands in for the unlock check with a player of level 5: base_7 asks for 3 and passes, base_9
  // asks for 8 and doesn't. It is set before loading because referenceBaseCardID is read as a
  // plain field.
  AccountPort::Current().isUnlocked = [](std::string&, const UnlockConditions& conditions) {
    return conditions.PlayerLevel <= 5;
  };
  EXPECT_EQ(
      Load(R"({"requireCards": [101, 102, 103], "availableCards": [101]})")->referenceBaseCardID,
      9);
  EXPECT_EQ(Load(R"({"isEternal": true, "requireCards": [101]})")->referenceBaseCardID, -1);

  auto mission = Load(R"({"requireCards": [101], "availableCards": [101, 102]})");
  EXPECT_FALSE(mission->CanOpenExpedition());
  cards.push_back(std::make_shared<Card>("a", 101, 1, 0, 0, 0));
  // Owning the required card 101 isn't enough here. With onlyRequireCard it is, even though the
  // available card 102 isn't owned.
  EXPECT_FALSE(mission->CanOpenExpedition());
  EXPECT_TRUE(Load(R"({"requireCards": [101], "availableCards": [102], "onlyRequireCard": true})")
                  ->CanOpenExpedition());

  auto idle = Load(R"({"isEternal": true, "preBattle": {"3": [5]}})");
  EXPECT_FALSE(idle->CanOpenExpedition());
  // A quest counts as won once it has an entry, even if the value in it is 0.
  progress["3"]["5"] = {0};
  EXPECT_TRUE(idle->CanOpenExpedition());
}

TEST_F(ExpeditionTest, AreasOpenByTheQuestsWon) {
  ExpeditionAreaData& areas = ExpeditionAreaData::GetInstance();
  EXPECT_FALSE(areas.SetDataInfo(""));
  EXPECT_TRUE(areas.SetDataInfo(R"([{"id": 1, "questAreaID": 3, "preBattle": {"3": [5, 6]}},
    {"id": 2, "preBattle": {"3": []}}, {"id": 3, "bgOffset": {"localPosition": [1, 0, 0]}}])"));
  // Broken JSON is refused and leaves the three rows in place.
  EXPECT_FALSE(areas.SetDataInfo("[{"));
  EXPECT_EQ(areas.GetTable()->size(), 3u);
  progress["3"]["5"] = {0};
  // Both quests 5 and 6 have to be won, and so far only 5 is.
  EXPECT_FALSE(areas.IsAvailableArea(1));
  progress["3"]["6"] = {0};
  EXPECT_TRUE(areas.IsAvailableArea(1));
  // An area that names a quest group with an empty list stays closed, whereas area 3, with no
  // preBattle at all, is open.
  EXPECT_FALSE(areas.IsAvailableArea(2));
  EXPECT_TRUE(areas.IsAvailableArea(3));
  EXPECT_EQ(areas.GetDataInfoByQuestArea(3)->id, 1);
  EXPECT_FALSE(areas.GetDataInfo(1)->bgOffset);
  EXPECT_TRUE(areas.GetDataInfo(3)->bgOffset);
}

TEST_F(ExpeditionTest, RecipesAreLearnedWithAllTheirResources) {
  FarmingCraftingRecipeInformation recipe;
  ASSERT_TRUE(ReadJson(R"({"resourceItemID1": 4, "resourceItemAmount1": 1,
    "resourceItemAmount2": 1, "resourceItemAmount3": 1})",
                       recipe));
  // The recipe counts as learned once all four amounts are set. The missing ids of resources 2 to
  // 4 don't matter.
  EXPECT_FALSE(recipe.IsLearned());
  recipe.resourceItemAmount4 = 2;
  EXPECT_TRUE(recipe.IsLearned());
  EXPECT_EQ(recipe.ResourceItems()[0].id, 4);
}
