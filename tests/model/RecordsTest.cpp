// The small records of the account, each with its rule.
#include "masterdata/cards/CardData.h"
#include "model/ModelTest.h"
#include "model/account/Benefit.h"
#include "model/account/LoginBonus.h"
#include "model/account/PlayLog.h"
#include "model/battle/BattleResult.h"
#include "model/battle/Team.h"
#include "model/features/CampaignInfo.h"
#include "model/shop/CashierData.h"
#include "model/shop/GachaInfo.h"
#include "model/shop/GoodsInfo.h"
#include "model/shop/ShopInfo.h"
#include "model/social/KnightActionLog.h"
#include "model/social/KnightInfo.h"
#include "model/social/PlayerData.h"
#include "model/social/Ranking.h"
#include "model/things/Gift.h"
#include "model/things/Qualify.h"

namespace {
using RecordsTest = ModelTest;
}

// A limit counts when it has both a key and a playLogLimit above 0; otherwise the rest is -1.
// HasDailyLimit(false) asks for the key alone. Of two entries under one key the first is used: 3 -
// 2 = 1.
TEST_F(RecordsTest, LimitUses) {
  account.playLogs = {{.key = "daily", .counter = 2}, {.key = "daily", .counter = 9}};
  struct Case {
    const char* limit;
    int rest;
    bool canUse, isLimited, isCounted;
  } cases[] = {
      {R"({"playLogKey": "daily", "playLogLimit": 0})", -1, true, false, true},
      {R"({"playLogLimit": 3})", -1, true, false, false},
      {R"({"playLogKey": "daily", "playLogLimit": 3})", 1, true, true, true},
      {R"({"playLogKey": "daily", "playLogLimit": 1})", 0, false, true, true},
      {R"({"playLogKey": "other", "playLogLimit": 3})", 3, true, true, true},
  };
  for (const Case& c : cases) {
    auto limit = Read<PlayLogLimit>(c.limit);
    EXPECT_EQ(limit->RestDailyTimes(), c.rest) << c.limit;
    EXPECT_EQ(limit->CanUse(), c.canUse) << c.limit;
    EXPECT_EQ(limit->HasDailyLimit(), c.isLimited) << c.limit;
    EXPECT_EQ(limit->HasDailyLimit(false), c.isCounted) << c.limit;
  }
  // The 2 logged uses overdraw this limit of 1, yet the free count stops at 0. A null limit is
  // accepted too.
  auto limit = Read<PlayLogLimit>(cases[3].limit);
  auto info = PlayLogLimit::GetPlayLogLimitInfo(5, limit.get());
  EXPECT_EQ(info.todaysFreeCount, 0);
  EXPECT_EQ(info.currentAdditional, 4);
  EXPECT_EQ(PlayLogLimit::GetPlayLogLimitInfo(5, nullptr).currentAdditional, 0);
}

TEST_F(RecordsTest, RefreshShopForFree) {
  auto shop = Read<ShopInfo>(R"({"shopID": 4, "category": 3, "playLogKey": "r", "playLogLimit": 2,
    "bannerAsset": "quay", "dateEnd": "2024/04/04 00:00:00"})");
  EXPECT_EQ(shop->type(), "tab_3");
  EXPECT_EQ(shop->banner().bannerAsset, "quay");
  EXPECT_EQ(shop->time().GetEndTime(), DateTime(2024, 4, 4));
  // The brace stays open so that each use can add its own rate and value. Two values of 1 turn the
  // limit into 2 + 1 + 1 = 4, and a rate of 1.5 gives 2 * 1.5 = 3.
  std::string benefit = R"({"condition": "free_times", "paramType": "shop", "param1": 4)";
  account.benefit = ReadList<Benefit>("[" + benefit + R"(, "rate": 1, "value": 1},)" + benefit +
                                      R"(, "rate": 1, "value": 1}])");
  EXPECT_EQ(shop->GetPlayLogLimit(), 4);
  EXPECT_EQ(shop->RestDailyTimes(), 4);
  account.benefit = ReadList<Benefit>("[" + benefit + R"(, "rate": 1.5}])");
  EXPECT_EQ(shop->GetPlayLogLimit(), 3);
  // Zero still means unlimited while a benefit is in force, so the rest is -1.
  shop->playLogLimit = 0;
  EXPECT_EQ(shop->RestDailyTimes(), -1);
}

// A price of 0 is not enough: goods count as free while a limit guards them and has something
// left, be it their restLimit or a play log.
TEST_F(RecordsTest, TellFreeGoods) {
  account.playLogs = {{.key = "taken", .counter = 1}};
  struct Case {
    const char* goods;
    bool isFree;
  } cases[] = {
      {R"({"price": 0})", false},
      {R"({"price": 0, "limit": 1, "restLimit": 1})", true},
      {R"({"price": 5, "limit": 1, "restLimit": 1})", false},
      {R"({"price": 0, "limit": 1, "restLimit": 0})", false},
      {R"({"price": 0, "playLogKey": "taken", "playLogLimit": 1})", false},
      {R"({"price": 0, "playLogKey": "fresh", "playLogLimit": 1})", true},
  };
  for (const Case& c : cases)
    EXPECT_EQ(Read<GoodsInfo>(c.goods)->IsFreeGood(), c.isFree) << c.goods;
}

TEST_F(RecordsTest, ApplyBenefits) {
  struct Case {
    int now;
    const char* benefits;
    int value;
  } cases[] = {
      {10, "[]", 10},
      {10, R"([{"rate": 1.5}])", 15},
      {10, R"([{"rate": 1.5}, {"rate": 1.5}])", 30},
      {10, R"([{"rate": 1, "value": 2}])", 12},
      {10, R"([{"rate": 1.5, "value": -1}])", 14},
      {3, R"([{"rate": 0.5}])", 2},
      {0, R"([{"rate": 1, "value": 3}, {"rate": 1, "value": 2}])", 5},
      {2147483646, R"([{"rate": 1, "value": 2147483647}, {"rate": 1, "value": 1}])", 2147483647},
  };
  // The last case would leave the range of int, so the result has to stop at 2147483647 instead of
  // wrapping round.
  for (const Case& c : cases) {
    auto change = Benefit::CalculateValue(c.now, ReadList<Benefit>(c.benefits));
    EXPECT_EQ(change.value, c.value) << c.benefits;
    EXPECT_EQ(change.hasChanged, c.value != c.now) << c.benefits;
  }
}

// A benefit's own info wins over the captions. Otherwise a template joins where it applies, {0},
// and what it does, {1}. The template is looked up by condition and paramType, with the default as
// fallback; without a paramType the first part stays empty, hence the leading bar.
TEST_F(RecordsTest, DescribeBenefits) {
  UseCaptions(R"({"2_lobby_benefit_combine_default": {"en": "{0}|{1}"},
    "2_lobby_benefit_combine_times_battle": {"en": "In {0}: {1}"},
    "2_lobby_benefit_info_battle_p1-1": {"en": "all quests"},
    "2_lobby_benefit_info_battle_cf": {"en": "{0}, {1}"},
    "ui_area_category_103": {"en": "events"},
    "2_lobby_benefit_info_point_cost_rate_<": {"en": "at {0}/10"},
    "2_lobby_benefit_info_point_cost_value_-": {"en": "{0} less"},
    "2_lobby_benefit_info_point_cost_invalid": {"en": "nothing"},
    "2_lobby_benefit_info_times_+": {"en": "+{0}"},
    "2_lobby_benefit_info_item_gain_>": {"en": "x{0} of {1}"},
    "2_lobby_benefit_info_item_gain_invalid": {"en": "nothing"},
    "2_lobby_benefit_info_probability_+": {"en": "+{0} %"}})");
  // The caption key ends in < or > for a rate below or above 1, in + or - for the sign of a value,
  // and in invalid when nothing would change. Numbers are scaled for reading: 0.8 becomes 8 of 10,
  // a probability of 250 becomes 2.5.
  struct Case {
    const char *benefit, *text;
  } cases[] = {
      {R"({"info": {"en": "My own"}})", "My own"},
      {R"({"condition": "times", "paramType": "battle", "value": 2})", "In all quests: +2"},
      {R"({"condition": "times", "paramType": "battle", "value": 2, "category": 103})",
       "In events, all quests: +2"},
      {R"({"condition": "point_cost", "rate": 0.8})", "|at 8/10"},
      {R"({"condition": "point_cost", "rate": 1, "value": -5})", "|5 less"},
      {R"({"condition": "point_cost", "rate": 1})", "|nothing"},
      {R"({"condition": "item_gain", "rate": 1.5})", "|x1.5 of 全"},
      {R"({"condition": "item_gain", "rate": 1})", "|nothing"},
      {R"({"condition": "probability", "rate": 1, "value": 250})", "|+2.5 %"},
  };
  for (const Case& c : cases) EXPECT_EQ(Read<Benefit>(c.benefit)->GetInfo(), c.text) << c.benefit;
}

TEST_F(RecordsTest, CountDrawsToGuarantee) {
  auto gacha = Read<GachaInfo>(R"({"id": 105, "extraPickAmount": 9, "gachaAnimBundle": "",
    "combo": -10, "campaignV1_content": {"id_gift2": 5, "amount_gift2": 1}})");
  EXPECT_TRUE(gacha->HasExtraEnsure());
  EXPECT_EQ(gacha->GetExtraEnsureRemain(), 0);
  // The count is held by the account under the gacha's ID as text; an ID without an entry gives 0.
  account.gachaExtraEnsureCountList["105"] = 4;
  EXPECT_EQ(gacha->GetExtraEnsureRemain(), 4);
  EXPECT_EQ(gacha->gachaAnimBundle(), "lobbyui2");
  EXPECT_EQ(gacha->comboType(), GachaInfo::ComboType::OnlyTen);
  // The JSON numbers this gift 2, but it lands at index 0: missing numbers leave no hole in the
  // list.
  EXPECT_EQ(gacha->GetCampaignV1Gifts().at(0).id, 5);
  EXPECT_TRUE(gacha->CanUse());
  account.playLogs = {{.key = "draws", .counter = 1}};
  gacha->playForGachaLimit = Read<PlayLogLimit>(R"({"playLogKey": "draws", "playLogLimit": 1})");
  EXPECT_FALSE(gacha->CanUse());
}

// The present lies past dateEnd but before viewDateEnd, so the campaign is still shown though it
// no longer runs. Callers have to ask the window that fits their purpose.
TEST_F(RecordsTest, ShowCampaignBeyondItsHours) {
  auto campaign = Read<CampaignInfo>(R"({"type": "casino", "dateBegin": "2024/04/01 00:00:00",
    "dateEnd": "2024/04/02 00:00:00", "viewDateEnd": "2024/04/09 00:00:00", "weekdays": [0],
    "lobbyBannerAsset": "harbour", "race": {"playLogKey": "race", "consume": 3}})");
  EXPECT_EQ(campaign->type, CampaignInfo::GetType(CampaignInfo::Type::CASINO));
  EXPECT_EQ(CampaignInfo::GetType(static_cast<CampaignInfo::Type>(2)), "");
  EXPECT_FALSE(campaign->time().IsInTime(Clock::Now()));
  EXPECT_TRUE(campaign->viewTime().IsInTime(Clock::Now()));
  EXPECT_EQ(campaign->lobbyBanner().bannerAsset, "harbour");
  EXPECT_EQ(campaign->race->consume, 3);
}

// The level is worked out from the contribution, and the 99 in the JSON is ignored. At 100 per
// level, 450 fills four levels and leaves 50 in the fifth.
TEST_F(RecordsTest, GrowGuild) {
  Configure(R"({"2_lobby_knight_expCurve": 4})");
  AddCurve(4, 100);
  auto guild = Read<KnightInfo>(R"({"contribution": 450, "knightSkills": [3, 3, 7], "level": 99})");
  EXPECT_EQ(guild->level(), 5);
  EXPECT_EQ(guild->nowLevelContribution(), 50);
  EXPECT_EQ(guild->nextLevelContribution(), 100);
  // A level gives one point and a learned entry costs one: 5 - 3 = 2. The argument replaces the
  // number spent. A skill's level is how often its ID is listed, so duplicates must be kept.
  EXPECT_EQ(guild->GetRestKnightPoint(), 2);
  EXPECT_EQ(guild->GetRestKnightPoint(0), 5);
  EXPECT_EQ(guild->GetKnightSkillLevel(3), 2);
  EXPECT_FALSE(guild->IsLearnedKnightSkill(8));
  guild->SetContribution(0);
  EXPECT_EQ(guild->level(), 1);
  EXPECT_EQ(guild->nextLevelContribution(), 100);

  auto entry = Read<KnightActionLog>(R"({"createdAt": "2024/03/05 07:08:09"})");
  EXPECT_EQ(entry->uuid(), "240305070809");
}

// The lookup goes from type with ID to type alone, then to -1 when neither is configured.
TEST_F(RecordsTest, CapRewardLevels) {
  Configure(R"({"rewardPointMax_normal": 30, "rewardPointMax_normal_12": 8})");
  EXPECT_EQ(Read<Ranking>(R"({"type": "normal", "id": 12})")->GetRewardPointMax(), 8);
  EXPECT_EQ(Read<Ranking>(R"({"type": "normal", "id": 13})")->GetRewardPointMax(), 30);
  EXPECT_EQ(Read<Ranking>(R"({"type": "other", "id": 13})")->GetRewardPointMax(), -1);
}

// The gift comes first with the caption as its hint, and loot follows without one. A null among
// the loot is skipped. One amount above 0 is enough for HasAnyExp.
TEST_F(RecordsTest, ListBattleRewards) {
  UseCaptions(R"({"2_lobby_questInfo_gifts": {"en": "Won"}})");
  auto result = Read<BattleResult>(
      R"({"gift2": {"id": 1}, "loots": [null, {"id": 2}], "experience_card": [0, 0, 5]})");
  auto rewards = result->GetRewardStuffs();
  ASSERT_EQ(rewards.size(), 2u);
  EXPECT_EQ(rewards[0].hint, "Won");
  EXPECT_EQ(rewards[1].hint, "");
  EXPECT_TRUE(result->HasReward());
  EXPECT_TRUE(result->HasAnyExp());
  EXPECT_FALSE(BattleResult().HasReward());
  EXPECT_FALSE(BattleResult().HasAnyExp());
}

TEST_F(RecordsTest, RestAfterHelping) {
  PlayerData player;
  SupportTime battle = SupportTime::represents_battle_normal;
  EXPECT_FALSE(player.IsCDing(battle));
  EXPECT_EQ(player.GetLastUseTime(battle), 0);
  player.lastupdate["represents_battle_normal"] = Clock::Now() - TimeSpan::FromMinutes(10);
  EXPECT_TRUE(player.IsCDing(battle));
  // Ten minutes have passed since the last use. The configured number works as minutes, whatever
  // its key says: as seconds, 15 would be long over.
  for (auto [minutes, isResting] : {std::pair(15, true), {5, false}}) {
    Configure(R"({"5_represents_battle_normal_supportCDsec": )" + std::to_string(minutes) + "}");
    EXPECT_EQ(player.IsCDing(battle), isResting);
  }
}

// Lines are read from the unnumbered one upwards until a number is missing. The gap at 3 ends the
// list, so id_5 is not reached and the size is 3.
TEST_F(RecordsTest, UnpackGifts) {
  auto gift = Read<Gift>(R"({"id": 1, "amount": 1, "id_1": 2, "id_2": 301, "amount_2": 3,
    "rare_2": 4, "limit_2": 1, "id_5": 9, "ticks": 638000000000000000})");
  EXPECT_EQ(gift->GetGiftSize(), 3);
  auto lines = gift->GetGiftList();
  ASSERT_EQ(lines.size(), 3u);
  EXPECT_TRUE(lines[2].IsEqual(Stuff(301, 0, 4, 1, 0, 0)));
  EXPECT_EQ(lines[2].amount, 3);
  EXPECT_FALSE(gift->GetGift(3));
  EXPECT_EQ(gift->time().GetEndTime(), DateTime::MaxValue);
  EXPECT_EQ(Gift().GetGiftSize(), 0);

  auto received = Read<GiftReceived>(R"({"id": 1, "receivedTime": "2024/03/05 07:08:09"})");
  EXPECT_EQ(received->GetReceivedTime(), DateTime(2024, 3, 5, 7, 8, 9));
}

// The end is exclusive: a privilege ending at this very second is gone, while one second more
// still holds it.
TEST_F(RecordsTest, HoldPrivileges) {
  DateTime now = Clock::Now();
  EXPECT_TRUE(Qualify(1, "").HasQualify());
  EXPECT_FALSE(Qualify(1, now.ToString("yyyy/MM/dd HH:mm:ss")).HasQualify());
  EXPECT_TRUE(
      Qualify(1, (now + TimeSpan::FromSeconds(1)).ToString("yyyy/MM/dd HH:mm:ss")).HasQualify());
}

// Cards are found by assetID in the account, their cost by id in the card data: 10 + 12 = 22. A
// card the account does not own adds nothing.
TEST_F(RecordsTest, CostOfTeam) {
  CardData::GetInstance().SetDataInfo(R"([{"id": 1, "baseCost": 10}, {"id": 2, "baseCost": 12}])");
  account.myCards = ReadList<Card>(R"([{"id": 1, "assetID": "a"}, {"id": 2, "assetID": "b"}])");
  EXPECT_EQ(Team(0, {"a", "", "borrowed", "b"}, {"a"}).GetTotalCost(), 22);
}

// A limit of -1 sets no cap, which leaves one condition to decide those cases. A play log with key
// and limit replaces billingTimes: 1 use of 2 sells a pack billed 3 times of 3. With the key
// alone, billingTimes decides again. One unplayed battle in preBattle is enough to refuse.
TEST_F(RecordsTest, SellPacks) {
  account.myProfile = std::make_shared<UserInfo>();
  account.myQuestProgress["3"]["1"] = {0};
  account.playLogs = {{.key = "taken", .counter = 1}};
  struct Case {
    const char* pack;
    bool canBuy;
  } cases[] = {
      {R"({"limit": -1})", true},
      {R"({"limit": 3, "billingTimes": 3})", false},
      {R"({"limit": 3, "billingTimes": 2})", true},
      {R"({"limit": -1, "playLogKey": "taken", "playLogLimit": 1})", false},
      {R"({"limit": 3, "billingTimes": 3, "playLogKey": "taken", "playLogLimit": 2})", true},
      {R"({"limit": 3, "billingTimes": 3, "playLogKey": "taken"})", false},
      {R"({"limit": -1, "dateBegin": "2024/04/04 00:00:00"})", false},
      {R"({"limit": -1, "dateEnd": "2024/04/01 00:00:00"})", true},
      {R"({"limit": -1, "preBattle": {"3": [1]}})", true},
      {R"({"limit": -1, "preBattle": {"3": [1, 2]}})", false},
      {R"({"limit": -1, "accountLevel_up": 2})", false},
      {R"({"limit": -1, "accountLevel_down": 1})", true},
      {R"({"limit": -1, "preCashier": [4]})", false},
      {R"({"limit": -1, "preCashier": [4], "hadBeenPurchasedIDList": [4]})", true},
  };
  for (const Case& c : cases) EXPECT_EQ(Read<CashierProduct>(c.pack)->CanBuy(), c.canBuy) << c.pack;

  auto pack = Read<CashierProduct>(R"({"limit": -1, "price": {"id": 5, "amount": 0}})");
  EXPECT_TRUE(pack->IsFreeProduct());
  EXPECT_EQ(pack->GetPrice(), 0);
  // Once a productID is set, the price record no longer decides: the pack stops being free and
  // GetPrice gives -2.
  pack->productID = "pearls";
  EXPECT_FALSE(pack->IsFreeProduct());
  EXPECT_EQ(pack->GetPrice(), -2);
}

// Categories are listed once, from high to low. The pack with displayRule 2 is hidden and category
// 4 is outside its dates; category 5 has the same dates, but its displayRule 1 shows it anyway.
TEST_F(RecordsTest, SortPacksByCategory) {
  CashierData& packs = CashierData::GetInstance();
  EXPECT_TRUE(packs.IsProductUpdated(Clock::Now()));
  packs.SetProductList(ReadList<CashierProduct>(R"([{"category": 1}, {"category": 3},
    {"category": 2, "displayRule": 2}, {"category": 4, "dateBegin": "2024/04/01",
    "dateEnd": "2024/04/02"}, {"category": 5, "dateBegin": "2024/04/01", "dateEnd": "2024/04/02",
    "displayRule": 1}, {"category": 3}])"));
  EXPECT_EQ(packs.cashCategory(), (std::vector<int>{5, 3, 1}));
  DateTime shown = Clock::Now();
  EXPECT_FALSE(packs.IsProductUpdated(shown));
  // The clock has to move on, since an update made at the very time of shown does not count as
  // newer. Setting the same products again keeps the old update time; the change to an empty list
  // sets a new one.
  Clock::Fix(Clock::UtcNow() + TimeSpan::FromHours(1), TimeSpan::FromHours(8));
  packs.SetProductList(RecordList<CashierProduct>(packs.productList()));
  EXPECT_FALSE(packs.IsProductUpdated(shown));
  packs.SetProductList({});
  EXPECT_TRUE(packs.IsProductUpdated(shown));
}

// A date in UTC is held in local time, here eight hours ahead: 07:08 becomes 15:08. Writing has to
// undo the shift, or a round trip would move the date.
TEST_F(RecordsTest, SendDatesBackAsTheyCame) {
  auto profile = Read<UserInfo>(R"({"createdAt": "2024-03-05T07:08:09.000Z"})");
  EXPECT_EQ(profile->createdAt, DateTime(2024, 3, 5, 15, 8, 9));
  // A missing date is MinValue, which has no room for eight hours less, yet it must survive the
  // round trip unchanged.
  EXPECT_EQ(profile->updatedAt, DateTime::MinValue);
  auto again = Read<UserInfo>(WriteJson(*profile));
  EXPECT_EQ(again->createdAt, profile->createdAt);
  EXPECT_EQ(again->updatedAt, DateTime::MinValue);
}
