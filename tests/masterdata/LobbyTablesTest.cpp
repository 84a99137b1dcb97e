// The small tables of the lobby and of the guild.
#include "core/CoreTest.h"
#include "core/settings/ClientConfig.h"
#include "masterdata/AccountPort.h"
#include "masterdata/account/ExpCurveData.h"
#include "masterdata/account/KnightFlagData.h"
#include "masterdata/account/KnightJobData.h"
#include "masterdata/account/RewardPointData.h"
#include "masterdata/account/VIPCurveData.h"
#include "masterdata/account/YggdrasillData.h"
#include "masterdata/lobby/BannerData.h"
#include "masterdata/lobby/CampaignListData.h"
#include "masterdata/lobby/InvisibleButtonData.h"
#include "masterdata/lobby/NextData.h"
#include "masterdata/lobby/NotificationData.h"
#include "masterdata/lobby/OshiraseData.h"

using LobbyTablesTest = CoreTest;

TEST_F(LobbyTablesTest, BannersShowToThosePlayersTheyAreFor) {
  BannerData& banners = BannerData::GetInstance();
  // Banner 2 is ruled out by its version, 4 by its type, 8 by a battle not yet won and 9 by its
  // weekday. Banner 5 has both level bounds and shows at level 5 but not at 25; banner 6 has only
  // the upper field, 20, and shows at 25 but not at 5. Banner 7 is for language 1 alone.
  banners.SetDataInfo(R"([{"id": 1}, {"id": 2, "versionControl": 1}, {"id": 3, "versionControl": 2},
    {"id": 4, "type": 1}, {"id": 5, "accountLevel_down": 10, "accountLevel_up": 20},
    {"id": 6, "accountLevel_up": 20}, {"id": 7, "allowedLangIds": [1]},
    {"id": 8, "preBattle": {"1": [1]}}, {"id": 9, "weekdays": [1]}])");
  auto shown = [&banners](int level, int language) {
    // The level is captured by value because the port keeps this function after shown has
    // returned, when the parameter is gone.
    AccountPort::Current().level = [level] { return level; };
    ClientConfig::Set(ClientConfigKey::ForNumber::system_language, language);
    std::vector<int> ids;
    for (const auto& banner : banners.GetActiveList(BannerData::Type::LOBBY_BANNER)) {
      ids.push_back(banner->id);
    }
    return ids;
  };
  EXPECT_EQ(shown(5, 1), (std::vector<int>{1, 3, 5, 7}));
  EXPECT_EQ(shown(25, 2), (std::vector<int>{1, 3, 6}));
  EXPECT_EQ(banners.GetInfo(BannerData::Type::LOADING_AD, 4)->id, 4);
  // Banner 1 exists, but the type has to fit as well as the id.
  EXPECT_EQ(banners.GetInfo(BannerData::Type::LOADING_AD, 1), nullptr);
}

TEST_F(LobbyTablesTest, ButtonsAreKnownByEditionAndPlatform) {
  InvisibleButtonData& buttons = InvisibleButtonData::GetInstance();
  // Keys are asked for with a bare @ or $, and the edition or platform is filled in behind each
  // sign before the lookup: "a$b$" becomes "a$Androidb$Android". The expected message shows the
  // completed key, so the test counts on Android as the platform.
  buttons.SetDataInfo(
      R"([{"key": "shop@Corvina"}, {"key": "a$Androidb$Android", "invisible": true}])");
  EXPECT_TRUE(buttons.GetDataInfo("shop@"));
  EXPECT_TRUE(buttons.GetDataInfo("a$b$")->invisible);
  EXPECT_EQ(buttons.GetDataInfo("event$"), nullptr);
  EXPECT_EQ(Logged("Missing InvisibleButtonData Information: event$Android"), 1);
}

TEST_F(LobbyTablesTest, CampaignsShowWhileTheyRun) {
  UseCaptions(R"({"2_lobby_campaignList_GO": {"en": "Go"}})");
  CampaignListData& campaigns = CampaignListData::GetInstance();
  // Three of the five remain, with the highest order first: 5, 3, 1. The campaign of order 9 is of
  // type 1 and has no login bonus under its key, and that of order 8 is over. The one of order 5
  // has no button text of its own and falls back to the caption "Go".
  campaigns.SetDataInfo(R"([{"order": 1, "goBtnText": {"en": "Look"}}, {"order": 5},
    {"order": 3, "type": 1, "id_key": "spring"}, {"order": 9, "type": 1, "id_key": "winter"},
    {"order": 8, "dateBegin": "2020/1/1", "dateEnd": "2020/1/2"}])");
  AccountPort::Current().hasLoginBonus = [](std::string_view key) { return key == "spring"; };
  auto shown = campaigns.GetAvailableDataInfos();
  ASSERT_EQ(shown.size(), 3u);
  EXPECT_EQ(shown[0]->GetButtonText(), "Go");
  EXPECT_EQ(shown[1]->id_key, "spring");
  EXPECT_EQ(shown[2]->GetButtonText(), "Look");
}

TEST_F(LobbyTablesTest, FeaturesOpenOneAfterTheOther) {
  NextData& features = NextData::GetInstance();
  // The records stand in reverse, so the answers show that order decides and not the place in the
  // table. With levels up to 5 open, features 2 and 3 are locked: 2 comes first, but passing true
  // steps over it as invisible and gives 3.
  features.SetDataInfo(R"([{"id": 3, "order": 3, "PlayerLevel": 9, "systemKey": "arena",
      "name": {"en": "Arena"}},
    {"id": 2, "order": 2, "PlayerLevel": 7, "isInvisible": true, "VIPLevel": 2, "LevelStage": 4},
    {"id": 1, "order": 1, "PlayerLevel": 3, "LimitArea": 1, "CardID": 5}])");
  AccountPort::Current().isUnlocked = [](std::string& hint, const UnlockConditions& conditions) {
    // Feature 2 asks for VIPLevel 2 and LevelStage 4, yet the port must see neither: these two are
    // taken out before the question is put.
    EXPECT_EQ(conditions.VIPLevel, 0);
    EXPECT_EQ(conditions.LevelStage, -1);
    hint = "level " + std::to_string(conditions.PlayerLevel);
    return conditions.PlayerLevel <= 5;
  };
  std::string hint;
  EXPECT_EQ(features.GetFirstLockedData(hint, false)->id, 2);
  EXPECT_EQ(features.GetFirstLockedData(hint, true)->id, 3);
  EXPECT_EQ(hint, "level 9");
  EXPECT_TRUE(features.IsUnlock(hint, 1));
  EXPECT_FALSE(features.IsUnlock(hint, "arena"));
  // An unknown key counts as locked and empties the hint, so no reason is left over from the call
  // before.
  EXPECT_FALSE(features.IsUnlock(hint, "castle"));
  EXPECT_EQ(hint, "");
  EXPECT_EQ(features.GetUnlockSystemNameByPlayerLevel(9), "Arena");

  UnlockConditions locker;
  locker.LimitStage = 8;
  locker.CardID = 6;
  // Fills in only what the locker leaves open: PlayerLevel 3 comes from feature 1, while the
  // locker's CardID 6 stays although the feature has 5.
  features.OverwriteSettingForLocker(1, locker);
  EXPECT_EQ(locker.PlayerLevel, 3);
  EXPECT_EQ(locker.LimitStage, 8);
  EXPECT_EQ(locker.CardID, 6);
}

TEST_F(LobbyTablesTest, NotificationsComeAgainUnlessTheyEnd) {
  NotificationInformation info;
  EXPECT_TRUE(info.isLoop());
  // A date that cannot be read counts as no end, so the notification still loops.
  info.dateEnd = "some day";
  EXPECT_TRUE(info.isLoop());
  info.SetEndDate(DateTime(2024, 4, 3, 21, 5));
  EXPECT_EQ(info.dateEnd, "2024/04/03 21:05:00");
  EXPECT_EQ(info.EndDate(), DateTime(2024, 4, 3, 21, 5));
  EXPECT_FALSE(info.isLoop());
  info.group = "taskDailyDateEnd";
  EXPECT_TRUE(info.isSpecialCase());
  info.group = "taskEventDailyDateEnd";
  EXPECT_FALSE(info.isSpecialCase());
  EXPECT_TRUE(info.IsTaskEventDailyDateEnd());
  EXPECT_EQ(OshiraseInformation().GetDate(), DateTime::MaxValue);
}

TEST_F(LobbyTablesTest, RanksFollowFromPoints) {
  // The points that end a level belong to the next one: on curve 2 level 1 reaches to 100, so 0
  // points give level 1 and 100 points already level 2. Beyond the last level the last one stays,
  // even though its curve 7 has no records here.
  ExpCurveData::GetInstance().SetDataInfo(R"([{"curve": 2, "level": 1, "totalExperience": 100},
    {"curve": 2, "level": 2, "totalExperience": 300}])");
  RewardPointData& ranks = RewardPointData::GetInstance();
  ranks.SetDataInfo(R"([{"type": "arena", "level": 1, "curve": 2, "id_gift1": 9},
    {"type": "boss", "level": 1}, {"type": "arena", "level": 2, "curve": 7}])");
  EXPECT_EQ(ranks.GetDataInfo("arena", 0)->id_gift1, 9);
  EXPECT_EQ(ranks.GetDataInfo("arena", 100)->level, 2);
  EXPECT_EQ(ranks.GetDataInfo("arena", 9999)->level, 2);
  EXPECT_EQ(ranks.GetDataInfo("race", 1), nullptr);
}

TEST_F(LobbyTablesTest, AccountsGrow) {
  VIPCurveData& perks = VIPCurveData::GetInstance();
  perks.SetDataInfo(R"([{"type": 0, "ordinal": 1, "param2": 2}, {"type": 1, "ordinal": 1}])");
  EXPECT_EQ(perks.GetDataInfo(VIPCurveData::TYPE::BattleSpeed, 1)->param2, 2);
  // Asks by ordinal alone and so gathers the perks of both types.
  EXPECT_EQ(perks.GetDataInfoByLevel(1).size(), 2u);
  EXPECT_EQ(perks.GetDataInfo(VIPCurveData::TYPE::FriendLimit, 3), nullptr);
  EXPECT_EQ(Logged("Missing CurveData Information. type:2, ordinal:3"), 1);

  YggdrasillInformation node;
  node.skillPowerRate = 0.1;
  EXPECT_TRUE(node.ValueIsDouble());
  EXPECT_EQ(node.GetDoubleValue(), 0.1);
  // As soon as a whole number is set it takes precedence over the rate, which is still 0.1.
  node.atk = 30;
  EXPECT_FALSE(node.ValueIsDouble());
  EXPECT_EQ(node.GetIntValue(), 30);
}

TEST_F(LobbyTablesTest, GuildsHaveFlagsAndJobs) {
  KnightFlagData& flags = KnightFlagData::GetInstance();
  flags.SetDataInfo(R"([{"id": 3, "type": 1}, {"id": 4, "type": 2}])");
  EXPECT_TRUE(flags.GetDataInfo(3, KnightFlagType::main));
  // Flag 3 exists only as a main flag; the id alone is not enough.
  EXPECT_EQ(flags.GetDataInfo(3, KnightFlagType::background), nullptr);
  EXPECT_EQ(Logged("Missing KnightFlagData Information, id(3), type(background)"), 1);

  KnightJobData& jobs = KnightJobData::GetInstance();
  // Two records share the job, and the positions of both are looked through. A position that
  // neither names has no permission.
  jobs.SetDataInfo(R"([{"job": 3, "position": [1, 2]}, {"job": 3, "position": [3]}])");
  EXPECT_TRUE(jobs.CheckPermission(KnightPosition::VicePresident, KnightJob::KickOutFromKnight));
  EXPECT_FALSE(jobs.CheckPermission(KnightPosition::Member1, KnightJob::KickOutFromKnight));
  EXPECT_FALSE(jobs.CheckPermission(KnightJob::Undefined));
  EXPECT_EQ(Logged("Missing KnightJobData Information, job(Undefined)"), 1);
}
