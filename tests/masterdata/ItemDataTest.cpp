/*
 * Fills the item table from short JSON texts and checks lookups, expiry, sort keys, display
 * filters and serial ids against it. The tables are singletons, so a test sets them with
 * SetDataInfo before it asks, and the answers follow from that last call.
 */
#include "core/CoreTest.h"
#include "core/settings/ConfigIntData.h"
#include "masterdata/AccountPort.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/items/Item.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/items/QualificationData.h"

namespace {
using Ids = std::vector<int>;
using Usage = ItemUsageType;

Ids IdsOf(const ItemData::Infos& infos) {
  Ids ids;
  for (const auto& info : infos) ids.push_back(info->id);
  return ids;
}

class ItemDataTest : public CoreTest {
 protected:
  // Joins two numbers, each padded to at least four digits: 3 and 1 give "0003_0001".
  ItemDataTest() { UseCaptions(R"({"2_lobby_sort_format_8_8": {"en": "{0:0000}_{1:0000}"}})"); }
  ItemData& items = ItemData::GetInstance();
};
}  // namespace

TEST_F(ItemDataTest, FindsItemsByAllOfTheirUsages) {
  items.SetDataInfo(R"([{"id": 1, "order": 1, "usage": 7, "usage_extra": [1]},
    {"id": 2, "usage": 1}, {"id": 3, "order": 0, "usage": 7, "usage_extra": [7, 1]}])");
  // Skin is 7 and Consumables is 1. The main usage goes after the extra ones unless it is already
  // among them: [1] with 7 gives 1, 7, while [7, 1] stays as it is.
  EXPECT_EQ(items.GetDataInfo(1)->TypeExtra(), (std::vector{Usage::Consumables, Usage::Skin}));
  EXPECT_EQ(items.GetDataInfo(3)->TypeExtra(), (std::vector{Usage::Skin, Usage::Consumables}));
  EXPECT_EQ(IdsOf(items.GetInfoListByUsage(Usage::Consumables)), (Ids{1, 2, 3}));
  EXPECT_EQ(items.GetTotalCountByUsage(Usage::Consumables), 2);
  EXPECT_EQ(items.GetIDByUsage(Usage::Skin), 1);
  EXPECT_EQ(items.GetIDByUsage(Usage::VIP_EXP), -1);
  EXPECT_EQ(Logged("Missing Item Information: "), 1);
}

TEST_F(ItemDataTest, LeavesOutWhatHasExpired) {
  // The result rests on the test's clock, which has to stand between 19:00 and 21:00 of that day.
  // An item without an end stays.
  items.SetDataInfo(R"([{"id": 1}, {"id": 2, "dateEnd": "2024/04/03 19:00"},
                        {"id": 3, "dateEnd": "2024/04/03 21:00"}])");
  EXPECT_EQ(IdsOf(items.GetAllDataInfo()), (Ids{1, 3}));
}

TEST_F(ItemDataTest, KnowsTheRaritiesOfWhatPlayersSee) {
  EXPECT_EQ(items.GetRareRange().min, -1);
  // Item 3 is left out for its usage 101, item 4 for its usage 0 and item 5 for having no order,
  // so only the rarities 4 and 2 count.
  items.SetDataInfo(R"([{"id": 1, "order": 1, "usage": 1, "rare": 4},
    {"id": 2, "order": 1, "usage": 5, "rare": 2}, {"id": 3, "order": 1, "usage": 101, "rare": 9},
    {"id": 4, "order": 1, "usage": 0, "rare": 0}, {"id": 5, "usage": 1, "rare": 8}])");
  EXPECT_EQ(items.GetRareRange().min, 2);
  EXPECT_EQ(items.GetRareRange().max, 4);
}

TEST_F(ItemDataTest, SuitsGiftsToCards) {
  CardInformation card;
  card.id = 1005;
  card.rare = 5;
  card.elem = 21;
  // A first number like 1005 is a card id, and the second then has no say: {1005, 3} suits a card
  // of rarity 5. A first number like 5 is a rarity, and a second one is the element, which must
  // match as well.
  const std::pair<Ids, bool> cases[] = {{{}, false},      {{1005, 3}, true}, {{1000, 5}, false},
                                        {{5}, true},      {{5, 21}, true},   {{5, 22}, false},
                                        {{4, 21}, false}, {{0}, false},      {{35}, false}};
  for (const auto& [rule, isMatch] : cases) {
    ItemInformation gift;
    gift.paramA1 = rule;
    EXPECT_EQ(gift.Kizuna_IsMatchRule(&card), isMatch) << (rule.empty() ? 0 : rule[0]);
    EXPECT_FALSE(gift.Kizuna_IsMatchRule(nullptr));
  }
}

TEST_F(ItemDataTest, SortsByWhatThePlayerHas) {
  items.SetDataInfo(R"([{"id": 1, "order": 6, "rare": 3, "usage": 5}, {"id": 2}])");
  auto info = items.GetDataInfo(1);
  Item item(1, 20, "2024/04/03 21:00");
  // The time is counted in ticks of 100 nanoseconds since the year 1. With no sort type the key is
  // made of order, id and the 4 passed in.
  const std::tuple<const char*, const char*, double> cases[] = {
      {"RARE", "0003_0001", -1},
      {"USAGE", "0005_0001", 5},
      {"AMOUNT", "0020_0001", -1},
      {"TIME", "638477748000000000_0001", -1},
      {"", "0006_0001_0004", -1}};
  for (const auto& [sortType, key, shown] : cases) {
    // Starts at 0 so that a -1 proves that the call has written it.
    double value = 0;
    EXPECT_EQ(info->GetSortUID(sortType, 4, &item, value), key) << sortType;
    EXPECT_EQ(value, shown) << sortType;
  }
  double value;
  EXPECT_EQ(info->GetSortUID("TIME", 4, nullptr, value), "0000_0001");

  items.SnapShotTableByUID("AMOUNT", {std::make_shared<Item>(1, 7), std::make_shared<Item>(9, 7)});
  // Item 9 has no record, so it is logged and left out. The size is checked first because reading
  // with [] could add a key.
  EXPECT_EQ(items.snapShotTable.size(), 1u);
  EXPECT_EQ(items.snapShotTable[1], "0007_0001");
  EXPECT_EQ(Logged("Cannot find carddata by 9"), 1);
}

TEST_F(ItemDataTest, ListsWhatThePlayerHas) {
  ItemInformation info;
  info.rare = 3;
  // An amount of 0 hides the item even where the filter matches, unless zeros are asked for.
  const std::tuple<int, bool, const char*, bool> cases[] = {
      {1, false, "RARE_3", true}, {1, false, "RARE_4", false},    {0, false, "RARE_3", false},
      {0, true, "RARE_3", true},  {1, false, "CARDTYPE_1", true}, {1, false, "CARDTYPE_0", false}};
  for (const auto& [amount, isDisplayZero, filter, isShown] : cases) {
    EXPECT_EQ(Item(1, amount).CanDisplay({filter}, isDisplayZero, &info, false), isShown) << filter;
  }
  EXPECT_FALSE(Item(1, 1).CanDisplay({}, true, nullptr, false));
}

TEST_F(ItemDataTest, TellsGems) {
  ConfigIntData::GetInstance().SetDataInfo(R"([{"key": "itemIDForFreeGem", "content": 1},
    {"key": "itemIDForiOSGem", "content": 2}, {"key": "itemIDForAndroidGem", "content": 3}])");
  const std::tuple<int, bool, bool> cases[] = {
      {1, true, false}, {2, true, true}, {3, true, true}, {4, false, false}};
  for (auto [id, isGem, isPaid] : cases) {
    EXPECT_EQ(ItemData::IsGem(id), isGem) << id;
    EXPECT_EQ(ItemData::IsPaidGem(id), isPaid) << id;
  }
  EXPECT_TRUE(ItemData::IsGem(ItemData::Currency::FREE_GEM));
  EXPECT_FALSE(ItemData::IsGem(ItemData::Currency::GOLD));
}

TEST_F(ItemDataTest, FindsEveryRecordByItsSerialID) {
  // A serial id divided by the range of 1000 gives the index of its table: 1001 leads to 1, the
  // items, 2001 to 2, the qualifications, and 3001 to none.
  ConfigIntData::GetInstance().SetDataInfo(R"([{"key": "serialRange", "content": 1000},
    {"key": "serialIndexItem", "content": 1}, {"key": "serialRangeItem", "content": 1000},
    {"key": "serialIndexQualify", "content": 2}, {"key": "serialRangeQualify", "content": 1000}])");
  SerialDataInfo::ClearStaticData();
  items.SetDataInfo(R"([{"id": 1001}])");
  QualificationData& passes = QualificationData::GetInstance();
  passes.SetDataInfo(R"([{"id": 2001, "command_strParam1": "open"},
    {"id": 2002, "command_strParam1": "open", "command_strParam2": "task"}])");
  EXPECT_EQ(SerialDataInfo::GetDataInfoByID(1001), items.GetDataInfo(1001));
  EXPECT_EQ(SerialDataInfo::GetDataInfoByID(2001), passes.GetDataInfo(2001));
  EXPECT_EQ(SerialDataInfo::GetDataInfoByID(3001), nullptr);
  EXPECT_FALSE(passes.GetDataInfo(2001)->HasCommand());
  EXPECT_TRUE(passes.GetDataInfo(2002)->HasCommand());
}
