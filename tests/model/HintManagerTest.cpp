// The badges that the client counts itself.
#include "core/settings/ClientConfig.h"
#include "masterdata/account/FarmingCraftingRecipeData.h"
#include "masterdata/cards/CharBaseData.h"
#include "masterdata/lobby/NextData.h"
#include "masterdata/quests/ExpeditionData.h"
#include "model/HintManager.h"
#include "model/ModelTest.h"
#include "model/Ports.h"
#include "model/account/Notify.h"
#include "model/features/Expedition.h"
#include "model/features/FarmingInfo.h"
#include "model/shop/CashierData.h"
#include "model/shop/GoodsInfo.h"
#include "model/shop/ShopInfo.h"

namespace {
class HintManagerTest : public ModelTest {
 protected:
  // Gives -1 for a badge that doesn't exist, which tells "not touched" apart from a count of 0.
  int Hint(std::string_view key) { return account.myHints.Get(key, -1); }
  // Opened once the player has reached that level.
  static std::string Rule(const std::string& systemKey, int level) {
    // Builds one row of the table as JSON; callers join the rows and add the brackets.
    return R"({"systemKey": ")" + systemKey + R"(", "PlayerLevel": )" + std::to_string(level) + "}";
  }
};
}  // namespace

TEST_F(HintManagerTest, LeaveClosedFeaturesAlone) {
  Configure(R"({"2_lobby_crafting_HintKey": "craft"})");
  account.myHints["craft"] = 7;
  // No profile is set here, so level 5 is not reached and the old count of 7 must stay.
  NextData::GetInstance().SetDataInfo("[" + Rule("CRAFTING", 5) + "]");
  account.UpdateHint({HintType::Crafting});
  EXPECT_EQ(Hint("craft"), 7);
  // A feature without a rule is open. Still, the empty request below counts nothing; the badge
  // drops to 0 only when Crafting is asked for, as there are no recipes.
  NextData::GetInstance().SetDataInfo("[]");
  account.UpdateHint({});
  EXPECT_EQ(Hint("craft"), 7);
  account.UpdateHint({HintType::Crafting});
  EXPECT_EQ(Hint("craft"), 0);
}

TEST_F(HintManagerTest, CountCrafting) {
  Configure(R"({"2_lobby_crafting_HintKey": "craft"})");
  // The text ends just before the fourth amount, which add() fills in, so the two recipes differ
  // in that amount alone.
  std::string resources = R"("resourceItemID1": 8, "resourceItemAmount1": 1, "resourceItemID2": 8,
    "resourceItemAmount2": 1, "resourceItemID3": 8, "resourceItemAmount3": 1, "resourceItemID4": 8,
    "resourceItemAmount4": )";
  auto add = [&](const std::string& head, const std::string& last) {
    account.myFarmingCraftingRecipe.push_back(
        Read<FarmingCraftingRecipeInformation>("{" + head + resources + last + "}"));
  };
  add(R"("id": 1, "rewardItemID": 50, )", "2");
  add(R"("id": 2, "rewardItemID": 51, )", "9");
  account.myItems = ReadList<Item>(R"([{"id": 8, "amount": 2}])");
  account.UpdateHint({HintType::Crafting});
  // Each line is compared with the stock by itself: 1, 1, 1 and 2 all fit into the 2 owned,
  // although they come to 5 together. The 9 of the second recipe does not.
  EXPECT_EQ(Hint("craft"), 1);
  EXPECT_EQ(Hint("craft_1"), 1);
  EXPECT_EQ(Hint("craft_2"), 0);
}

TEST_F(HintManagerTest, CountEmptyPlots) {
  Configure(R"({"2_lobby_farming_seedSlot_Limit": 4, "2_lobby_Farming_EmptySlot_HintKey": "farm",
                "2_lobby_Farming_EmptySlot_Hint_format": "farm_{0}"})");
  ItemData::GetInstance().SetDataInfo(R"([{"id": 8, "usage": 8}])");
  account.myFarming =
      ReadList<FarmingInfo>(R"([{"slotID": 2, "seedID": 8}, {"slotID": 1, "seedID": -1}])");
  account.UpdateHint({HintType::Farming});
  // Plots are empty, but the player has no seed to put in them, so there is nothing to point out.
  EXPECT_EQ(Hint("farm"), 0);
  account.myItems = ReadList<Item>(R"([{"id": 8, "amount": 1}])");
  account.UpdateHint({HintType::Farming});
  // Four plots less the one with seed 8. Plot 1 is listed with seed -1 and counts as empty, and so
  // do the plots that are not listed at all.
  EXPECT_EQ(Hint("farm"), 3);
  EXPECT_EQ(Hint("farm_1"), 1);
  EXPECT_EQ(Hint("farm_2"), 0);
}

TEST_F(HintManagerTest, CountExpeditions) {
  Configure(R"({"2_lobby_expedition_processing_Max": 2,
    "2_lobby_expedition_isEternal_Reward_HintKey": "idle_reward",
    "2_lobby_expedition_isntEternal_Reward_HintKey": "reward",
    "2_lobby_expedition_idleSlot_HintKey": "slot"})");
  // The player reaches level 1 but not 9, so only the first kind of expedition is counted. The
  // badge for the other is never written and reads -1.
  NextData::GetInstance().SetDataInfo("[" + Rule("EXPEDITION_isntEternal", 1) + "," +
                                      Rule("EXPEDITION_isEternal", 9) + "]");
  account.myProfile = std::make_shared<UserInfo>();
  ExpeditionData::GetInstance().SetDataInfo(
      R"([{"id": 1, "rare": 1}, {"id": 2, "rare": 1}, {"id": 3, "rare": 0}])");
  account.myCards = ReadList<Card>(R"([{"id": 5, "assetID": "a"}, {"id": 6, "assetID": "b"}])");
  account.myExpedition = ReadList<Expedition>(
      R"([{"id": 1, "isStarted": true, "accumulateCount": 2, "assetIDs": ["a"]}, {"id": 2}])");
  account.UpdateHint({HintType::Expedition});
  // Counts expeditions with something to collect, not what has accumulated: one expedition with 2
  // gives 1.
  EXPECT_EQ(Hint("reward"), 1);
  // Two may run and one does, and card "b" is at home to be sent.
  EXPECT_EQ(Hint("slot"), 1);
  EXPECT_EQ(Hint("idle_reward"), -1);
  // Everyone is away.
  account.myExpedition[0]->assetIDs = {"a", "b"};
  account.UpdateHint({HintType::Expedition});
  EXPECT_EQ(Hint("slot"), 0);
  // As many as may be under way.
  account.myExpedition[0]->assetIDs.clear();
  // The cards are free again, but with two expeditions started the maximum of 2 is reached.
  account.myExpedition[1]->isStarted = true;
  account.UpdateHint({HintType::Expedition});
  EXPECT_EQ(Hint("slot"), 0);
}

TEST_F(HintManagerTest, ShowCharactersOnceTheyCanBeWon) {
  Configure(R"({"z_next_get_base_character_key": "char_{0}",
                "z_notify_get_base_character_key": "hint_{0}"})");
  CharBaseData::GetInstance().SetDataInfo(R"([{"id": 1}, {"id": 2}, {"id": 3}])");
  NextData::GetInstance().SetDataInfo("[" + Rule("char_1", 9) + "," + Rule("char_2", 1) + "]");
  account.myProfile = std::make_shared<UserInfo>();
  for (const char* key : {"hint_1", "hint_2", "hint_3"}) account.myHints[key] = 2;
  account.UpdateHint({HintType::Character});
  // Here a closed rule does set the badge to 0, unlike the features above, which keep theirs. An
  // open rule (2) and a missing one (3) leave the 2 alone.
  EXPECT_EQ(Hint("hint_1"), 0);
  EXPECT_EQ(Hint("hint_2"), 2);
  EXPECT_EQ(Hint("hint_3"), 2);
}

TEST_F(HintManagerTest, CountShopNewsUntilSeen) {
  const char* keys = R"({"2_lobby_shop_UpdatedHint": "shop_new",
    "2_lobby_shop_UpdatedHint_format": "shop_new_{0}", "2_lobby_shop_freeHint": "shop_free",
    "2_lobby_shop_freeHint_tab_format": "shop_free_{0}",
    "2_lobby_shop_category_format": "shop_category_{0}",
    "2_lobby_shop_cashier_tab_format": "shop_tab"})";
  Configure(keys);
  account.shopList = ReadList<ShopInfo>(
      R"([{"shopID": 1, "category": 5, "playLogKey": "a"}, {"shopID": 2, "category": 5,
          "playLogKey": "b"}, {"shopID": 3, "category": 6}])");
  account.myHints["mail"] = 4;
  account.UpdateHint({HintType::Shop});
  // Shops 1 and 2 count. Shop 3 has no playLogKey and so has no news to show.
  EXPECT_EQ(Hint("shop_new"), 2);
  EXPECT_EQ(Hint("shop_new_1"), 1);
  EXPECT_EQ(Hint("shop_category_5"), 2);
  // The tab's badge tells whether there is news, not how much: it is 1 for two shops and still 1
  // for one.
  EXPECT_EQ(Hint("shop_tab"), 1);

  // A date stored under the shop's own badge key marks its news as seen.
  ClientConfig::Set("shop_new_2", "2024-04-03");
  account.UpdateHint({HintType::Shop});
  EXPECT_EQ(Hint("shop_new"), 1);
  EXPECT_EQ(Hint("shop_tab"), 1);
  ClientConfig::Set("shop_new_1", "2024-04-03");
  account.UpdateHint({HintType::Shop});
  EXPECT_EQ(Hint("shop_new"), 0);
  // Seeing the news brings the shop badge down to 0, while the category is expected to keep its
  // count of 2.
  EXPECT_EQ(Hint("shop_category_5"), 2);
  EXPECT_EQ(Hint("shop_tab"), 0);

  account.goodsList["3"] =
      ReadList<GoodsInfo>(R"([{"shopID": 3, "limit": 1, "restLimit": 1}, {"shopID": 3}])");
  account.UpdateHint({HintType::Shop});
  // Neither of the goods has a price, but only the one with a limit and something left of it
  // counts as free.
  EXPECT_EQ(Hint("shop_free"), 1);
  EXPECT_EQ(Hint("shop_free_3"), 1);
  EXPECT_EQ(Hint("shop_category_6"), 1);
  EXPECT_EQ(Hint("shop_tab"), 1);
  // Counting the shop's badges must not touch badges that belong to others.
  EXPECT_EQ(Hint("mail"), 4);
}

TEST_F(HintManagerTest, KeepBadgesWithoutConfiguration) {
  account.shopList = ReadList<ShopInfo>(R"([{"shopID": 1, "playLogKey": "a"}])");
  account.myHints["mail"] = 4;
  account.UpdateHint({HintType::Shop, HintType::Cashier, HintType::Sdk, HintType::Farming});
  // With no keys configured, nothing may be stored, not even under an empty key. The account has
  // to end up with the one badge it began with.
  EXPECT_EQ(account.myHints.size(), 1u);
  EXPECT_EQ(Hint("mail"), 4);
}

TEST_F(HintManagerTest, CountPacks) {
  Configure(R"({"2_lobby_cashier_UpdatedHint": "pack_new",
                "2_lobby_cashier_UpdatedHint_category_format": "pack_new_{0}"})");
  CashierData::GetInstance().SetProductList(ReadList<CashierProduct>(
      R"([{"category": 1, "limit": -1, "hintKey": ["pack_new", "pack_free"],
           "price": {"id": 5, "amount": 0}},
          {"category": 2, "limit": -1, "hintKey": ["pack_new", "pack_free"]},
          {"category": 3, "limit": 1, "billingTimes": 1, "hintKey": ["pack_new"]}])"));
  account.UpdateHint({HintType::Cashier});
  // The third pack has been bought as often as its limit allows, so it no longer counts. A limit
  // of -1 does not restrict the first two.
  EXPECT_EQ(Hint("pack_new"), 2);
  EXPECT_EQ(Hint("pack_new_1"), 1);
  EXPECT_EQ(Hint("pack_new_3"), 0);
  // Both packs name this badge, but only the one with a stated price of 0 is free. A pack without
  // a price entry is not.
  EXPECT_EQ(Hint("pack_free"), 1);
  ClientConfig::Set("pack_new_1", "2024-04-03");
  account.UpdateHint({HintType::Cashier});
  EXPECT_EQ(Hint("pack_new"), 1);
  // Having seen the pack takes it out of the news only; it can still be had for free.
  EXPECT_EQ(Hint("pack_free"), 1);
}

TEST_F(HintManagerTest, ReportSeenBadge) {
  std::vector<std::string> seen;
  ModelPorts::Current().setNotifyFinish = [&](const Notify& notify) {
    seen.push_back(notify.type + " " + notify.title);
  };
  account.myHints["hint_1"] = 2;
  // The first call reports the badge and sets it to 0. The second finds 0 and the third finds no
  // badge, so neither reports anything.
  HintManager::RemoveNotifyHint("hint_1");
  HintManager::RemoveNotifyHint("hint_1");
  HintManager::RemoveNotifyHint("none");
  EXPECT_EQ(seen, std::vector<std::string>{"hint hint_1"});
  EXPECT_EQ(Hint("hint_1"), 0);
}
