// What the player owns and can spend.
#include <limits>

#include "masterdata/account/FarmingCraftingRecipeData.h"
#include "masterdata/equipment/EquipTypeData.h"
#include "masterdata/equipment/EquipmentData.h"
#include "masterdata/items/GiftContents.h"
#include "masterdata/items/GiftLines.h"
#include "model/ModelTest.h"
#include "model/social/KnightInfo.h"

namespace {
using Currency = ItemData::Currency;

// Starts each test with 5 free gems, 30 and 70 bought ones on two platforms, and 250 of an
// ordinary item.
class OwnedThingsTest : public ModelTest {
 protected:
  OwnedThingsTest() {
    Configure(R"({"itemIDForFreeGem": 1001, "itemIDForiOSGem": 1002, "itemIDForAndroidGem": 1003,
                  "gemSeperatePlatform": 1})");
    account.myItems = ReadList<Item>(R"([{"id": 1001, "amount": 5}, {"id": 1002, "amount": 30},
      {"id": 1003, "amount": 70}, {"id": 1010, "amount": 250}])");
  }
};
}  // namespace

TEST_F(OwnedThingsTest, CountGems) {
  // With gemSeperatePlatform at 1 both platforms count: 30 + 70. GEM adds the 5 free ones.
  EXPECT_EQ(account.GetGemAmount(Currency::PAID_GEM), 100);
  EXPECT_EQ(account.GetGemAmount(Currency::GEM), 105);
  EXPECT_EQ(account.GetGemAmount(Currency::GOLD), 0);
  // The ID of free gems stands for all gems, and the ID of either kind of bought gems for the
  // bought ones together.
  EXPECT_EQ(account.GetAmount(1001), 105);
  EXPECT_EQ(account.GetAmount(1002), 100);
  // A price in free gems can be paid with bought ones, not the other way round.
  EXPECT_TRUE(account.IsConsumeEnough(1001, 105));
  // There are 105 gems in all, but the 5 free ones can't help with a price in bought gems, so 100
  // is the most.
  EXPECT_FALSE(account.IsConsumeEnough(1003, 101));
  EXPECT_TRUE(account.IsConsumeEnough({Stuff(1010, 250), Stuff(1001, 1)}));
  // One line that can't be paid is enough to refuse the whole price.
  EXPECT_FALSE(account.IsConsumeEnough({Stuff(1001, 1), Stuff(1010, 251)}));

  Configure(R"({"itemIDForFreeGem": 1001, "itemIDForiOSGem": 1002, "itemIDForAndroidGem": 1003,
                "gemSeperatePlatform": 0})");
  // With the setting at 0 only the 70 of item 1003 are left in the count.
  EXPECT_EQ(account.GetGemAmount(Currency::PAID_GEM), 70);
}

TEST_F(OwnedThingsTest, CountPurchases) {
  // Rounds down: 250 / 100 gives 2. A price of 0 would mean dividing by zero and gives -1 instead.
  EXPECT_EQ(account.CountCanUseMaxTimes(1010, 100), 2);
  EXPECT_EQ(account.CountCanUseMaxTimes(1010, 0), -1);
  // The free gem's ID counts all 105 gems, so a price of 50 can be paid twice.
  EXPECT_EQ(account.CountCanUseMaxTimes(1001, 50), 2);
  EXPECT_EQ(account.CountCanUseMaxTimes(Stuff(1003, 100)), 1);
}

TEST_F(OwnedThingsTest, ReadPointsAsItems) {
  ItemData::GetInstance().SetDataInfo(
      R"([{"id": 1, "usage": 998}, {"id": 2, "usage": 999}, {"id": 3, "usage": 995},
          {"id": 4, "usage": 5}])");
  // These amounts come from the profile and the knight record. While those are null the answer is
  // 0.
  EXPECT_EQ(account.GetItemAmount(1), 0);
  account.myProfile = Read<UserInfo>(R"({"experience": 44, "point": {"ap": 7.5}})");
  account.myKnightInfo = Read<KnightInfo>(R"({"contribution": 1, "knightSkills": []})");
  // Points can be fractional, an item amount can't: 7.5 is cut to 7.
  EXPECT_EQ(account.GetItemAmount(1), 7);
  EXPECT_EQ(account.GetItemAmount(2), 44);
  EXPECT_EQ(account.GetItemAmount(3), 1);
  EXPECT_EQ(account.GetItemAmount(4), 0);
  // Asking does not add anything.
  EXPECT_EQ(account.myItems.size(), 4u);
}

TEST_F(OwnedThingsTest, SortEquipment) {
  Configure(R"({"serialRange": 10, "serialIndexEquip": 6, "serialRangeEquip": 10})");
  EquipTypeData::GetInstance().SetDataInfo(R"([{"id": 1}, {"id": 2, "isntEquipment": true}])");
  EquipmentData::GetInstance().SetDataInfo(R"([{"id": 60, "type": 1}, {"id": 61, "type": 2}])");
  // Asset e4 has an ID that the equipment table lacks, to show which lists leave such a piece out.
  for (auto [assetID, id] : {std::pair("e1", 60), {"e2", 61}, {"e3", 60}, {"e4", 99}}) {
    auto asset = std::make_shared<Asset>();
    asset->assetID = assetID;
    asset->id = id;
    account.myAssets[assetID] = asset;
  }
  auto size = account.GetAssetSize();
  // Counts e4 as equipment along with e1 and e3, whereas the lists by ID and by type below leave
  // it out.
  EXPECT_EQ(size.equip, 3);
  EXPECT_EQ(size.isntEquip, 1);
  EXPECT_EQ(account.GetAmount(60), 2);
  EXPECT_EQ(account.GetAssetIDs(ClientData::Type::EQUIPMENT),
            (std::vector<std::string>{"e1", "e2", "e3"}));
  EXPECT_EQ(account.GetEquipListByType("Equip_isntEquipment").at(0)->assetID, "e2");
  EXPECT_EQ(account.GetEquipListByType("Equip").size(), 2u);
  auto chosen = account.GetAssets(ClientData::Type::EQUIPMENT);
  account.myAssets.Remove("e1");
  // The list was taken before e1 was removed; refreshing it drops the piece that is gone and keeps
  // the other two.
  EXPECT_EQ(account.UpdateEquipListBaseOnTarget(chosen).size(), 2u);
  // Of type 1 only e3 is left. Once it is bound to a card it is no longer available, and the
  // answer turns to false.
  EXPECT_TRUE(account.HasOtherEquip(1));
  account.myAssets["e3"]->bindingAssetID = "c1";
  EXPECT_FALSE(account.HasOtherEquip(1));
  EXPECT_EQ(account.GetAsset("e2")->id, 61);
  EXPECT_EQ(account.GetAsset(""), nullptr);
  EXPECT_EQ(account.GetAsset("gone"), nullptr);
  EXPECT_EQ(Logged("Cannot find assetID: gone"), 1);

  account.myCards = ReadList<Card>(R"([{"assetID": "c1"}, {"assetID": "m1", "cardType": 1}])");
  EXPECT_EQ(account.GetAssets(ClientData::Type::CARD).size(), 2u);
  // Both cards are assets, but the list of IDs passes over the one with cardType 1.
  EXPECT_EQ(account.GetAssetIDs(ClientData::Type::CARD), std::vector<std::string>{"c1"});
}

TEST_F(OwnedThingsTest, CountWhatCanBeCrafted) {
  std::string recipe = R"({"id": 5, "rewardItemID": 50, "resourceItemID1": 1010,
    "resourceItemAmount1": 100, "resourceItemID2": 1002, "resourceItemAmount2": 5)";
  account.myFarmingCraftingRecipe.push_back(Read<FarmingCraftingRecipeInformation>(
      recipe + R"(, "resourceItemID3": 1002, "resourceItemAmount3": 5,
      "resourceItemID4": 1002, "resourceItemAmount4": 5})"));
  // The scarcest resource decides: 250 / 100 gives 2, while the three lines of 5 from item 1002
  // would allow more.
  EXPECT_EQ(account.GetCraftingMaxAmount(50), 2);
  EXPECT_EQ(account.GetCraftingMaxAmount(51), 0);
  account.myFarmingCraftingRecipe = {Read<FarmingCraftingRecipeInformation>(recipe + "}")};
  // The same recipe with its third and fourth lines missing can't be crafted at all, though the
  // first two could be paid.
  EXPECT_EQ(account.GetCraftingMaxAmount(50), 0);
}

TEST_F(OwnedThingsTest, MergeLinesOfTheSameThing) {
  // Has the ID of the other lines for thing 1 but differs in its third value, so it must stay a
  // line of its own.
  Stuff rare(1, 7, 5, -1, 0, 0);
  constexpr int kMost = std::numeric_limits<int>::max();
  auto merged =
      ClientData::MergeSameContent({Stuff(1, 5), rare, Stuff(2, 1), Stuff(1, 7), Stuff(2, kMost)});
  ASSERT_EQ(merged.size(), 3u);
  // 5 + 7, merged into the place where the thing first appeared.
  EXPECT_EQ(merged[0].amount, 12);
  EXPECT_EQ(merged[1].amount, 7);
  // kMost + 1 would overflow an int; the sum stops at the maximum.
  EXPECT_EQ(merged[2].amount, kMost);
}

TEST_F(OwnedThingsTest, ReadRewardSlots) {
  auto contents = Read<GiftContents>(R"({"id_gift1": 8, "amount_gift1": 2, "rare_gift1": 3,
    "id_gift2": 9, "id_gift10": 10, "amount_gift10": 1, "limit_gift10": -1})");
  auto lines = GetGifts(*contents, -1, "", "_gift{0}");
  // Slot 2 has no amount and is left out, and the gap from 3 to 9 does not end the search before
  // slot 10.
  ASSERT_EQ(lines.size(), 2u);
  EXPECT_EQ(lines[0].rare, 3);
  EXPECT_EQ(lines[1].id, 10);
  // The slot's limit of -1 arrives as 0.
  EXPECT_EQ(lines[1].limit, 0);
  // A maximum of 9 slots ends before slot 10; -1 above sets no such end.
  EXPECT_EQ(GetGifts(*contents, 9, "", "_gift{0}").size(), 1u);
}
