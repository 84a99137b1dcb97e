// The player's profile: levels, action points, who represents the player, and the account's growth.
#include "masterdata/account/CurveAbilityData.h"
#include "masterdata/account/CurveData.h"
#include "masterdata/account/YggdrasillData.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/equipment/RefineData.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/quests/DefPointData.h"
#include "masterdata/quests/ExpeditionAreaData.h"
#include "masterdata/quests/ExpeditionData.h"
#include "masterdata/skills/SkillData.h"
#include "model/ModelTest.h"
#include "model/account/AccountGrowth.h"

namespace {
// Puts a profile into the account before the checks, because static helpers such as
// UserInfo::GetVIPLevel take no profile and read the signed-in one.
class UserInfoTest : public ModelTest {
 protected:
  // Master data and configuration have to be set before this call, since SetLvAndAP works out
  // level and action points from them. The reference points into account.myProfile, so do not use
  // it after another profile is signed in.
  UserInfo& SignIn(const std::string& json) {
    account.myProfile = Read<UserInfo>(json);
    account.myProfile->SetLvAndAP();
    return *account.myProfile;
  }
};
}  // namespace

TEST_F(UserInfoTest, LevelUp) {
  AddCurve(0, 100);
  UserInfo& profile = SignIn(R"({"experience": 0})");
  EXPECT_EQ(profile.GetLevel(), 1);
  EXPECT_EQ(profile.GetNowLevelExperience(), 0);
  EXPECT_EQ(profile.GetNextLevelExperience(), 100);
  EXPECT_EQ(profile.GetLevelMax(), 20);
  // New experience has to be followed by SetLvAndAP before the level is read. At 100 per level,
  // 230 gives level 3 with 30 left over.
  profile.experience = 230;
  profile.SetLvAndAP();
  EXPECT_EQ(profile.GetLevel(), 3);
  EXPECT_EQ(profile.GetNowLevelExperience(), 30);
}

TEST_F(UserInfoTest, RegainActionPoints) {
  AddCurve(0, 100);
  DefPointData::GetInstance().SetDataInfo(
      R"([{"id": 1, "key": "ap", "max_value": 4, "recover_value": 180}])");
  CurveData::GetInstance().SetDataInfo(
      R"([{"type": 4, "ordinal": 1, "param": 8}, {"type": 4, "ordinal": 5, "param": 10}])");
  DateTime now = Clock::Now();
  UserInfo& profile = SignIn(R"({"experience": 850, "point": {"ap": 3.25}})");
  EXPECT_EQ(profile.GetLevel(), 9);
  EXPECT_EQ(profile.ap_max(), 10);
  EXPECT_DOUBLE_EQ(profile.ap_last(), 135);
  EXPECT_EQ(profile.GetActionPoint(), 3);

  // Time adds points up to the maximum: 3.25 + 360 / 180 = 5.25, while 9 + 20 stops at 10. Points
  // already above it, like the 12, neither grow nor shrink. Negative time takes nothing away.
  struct Case {
    double points, secondsAgo, now;
  } cases[] = {
      {3.25, 360, 5.25},
      {9, 3600, 10},
      {12, 3600, 12},
      // The device's clock was set back since.
      {3, -3600, 3},
  };
  for (const Case& c : cases) {
    profile.point["ap"] = c.points;
    profile.point_lastupdate["ap"] = now - TimeSpan::FromSeconds(c.secondsAgo);
    EXPECT_DOUBLE_EQ(profile.GetNowAPPoint(), c.now) << c.points;
  }
}

// Signing in must work with no curves or point rules loaded; 15 points and 180 seconds are the
// fallback.
TEST_F(UserInfoTest, SurviveWithoutPointRules) {
  EXPECT_EQ(SignIn("{}").ap_max(), 15);
  EXPECT_EQ(ClientData::GetAPInterval(), 180);
}

// The guild master takes the player's level, not one from its own curve: 450 is level 5 at 100 per
// level, but would be level 1 at the card's 1000.
TEST_F(UserInfoTest, LeadAsGuildMaster) {
  AddCurve(0, 100);
  AddCurve(2, 1000);
  Configure(R"({"guild_masterID": 9})");
  CardData::GetInstance().SetDataInfo(R"([{"id": 9, "rare": 4, "expCurve": 2}])");
  auto card = SignIn(R"({"UID": "U1", "experience": 450})").GetGuildMasterCardData();
  EXPECT_EQ(card->assetID, "U1_C00000000");
  EXPECT_EQ(card->rare, 4);
  EXPECT_EQ(card->GetLevel(), 5);
}

// With no card to fall back on, an unknown ID is refused and reference stays as it was. Until a
// choice is made, the configured card 2 represents the profile; the memory card has no such
// default.
TEST_F(UserInfoTest, ChooseRepresentatives) {
  Configure(R"({"2_profile_personal_changeDisplay_default": 2, "2_lobbyDisplaySize": 3})");
  CardData::GetInstance().SetDataInfo(R"([{"id": 1, "isMain": true}, {"id": 2}])");
  UserInfo& profile = SignIn("{}");
  EXPECT_FALSE(profile.SetRepresentCard(SupportTime::represents_profile, "c2"));
  account.myCards = ReadList<Card>(R"([{"id": 2, "assetID": "c2"}])");
  EXPECT_FALSE(profile.SetRepresentCard(SupportTime::represents_profile, "x9"));
  EXPECT_TRUE(profile.reference.empty());

  account.myCards = ReadList<Card>(
      R"([{"id": 1, "assetID": "c1"}, {"id": 2, "assetID": "c2"}, {"id": 3, "assetID": "c3"}])");
  auto represents = [&](SupportTime timing, bool isMemoryCard) -> std::string {
    // The card can be null, so the lambda turns that into text the checks can compare.
    auto card = profile.GetRepresentCard(timing, nullptr, isMemoryCard);
    return card ? card->assetID : "";
  };
  EXPECT_EQ(represents(SupportTime::represents_profile, false), "c2");
  EXPECT_EQ(represents(SupportTime::represents_memoryCard, true), "");
  EXPECT_TRUE(profile.SetRepresentCard(SupportTime::represents_profile, "c3"));
  EXPECT_EQ(represents(SupportTime::represents_profile, false), "c3");
  // Nobody else's card; the main card takes its place.
  EXPECT_TRUE(profile.SetRepresentCard(SupportTime::represents_profile, "x9"));
  EXPECT_EQ(profile.reference.Get("represents_profile"), "c1");

  // The list is cut at the configured size of 3, so c1 no longer fits. An ID without a card keeps
  // its place and comes back as a null pointer, which callers have to check for.
  profile.SetLobbyDisplay({"", "c3", "gone", "c2", "c1"});
  EXPECT_EQ(profile.lobbyDisplayList, (std::vector<std::string>{"c3", "gone", "c2"}));
  auto cards = profile.GetLobbyDisplayCards();
  ASSERT_EQ(cards.size(), 3u);
  EXPECT_EQ(cards[1], nullptr);
  // With nothing usable in the list, the main card takes the display.
  profile.SetLobbyDisplay({"", ""});
  EXPECT_EQ(profile.lobbyDisplayList, std::vector<std::string>{"c1"});
}

// The keys are compared as text, so numbers are padded to a fixed width: 55 becomes 0000000055, as
// otherwise 10 would sort before 9. Dates run from year to second for the same reason. The index
// and UID at the end separate players who are equal in the rest.
TEST_F(UserInfoTest, SortPlayers) {
  auto profile = Read<UserInfo>(R"({"UID": "U1", "knightPosition": 1, "knightContribution": 55,
    "lastupdate": {"knight_join": "2024/03/05 07:08:09"}, "updatedAt": "2024/04/01 00:00:00"})");
  struct Case {
    const char *displayType, *sortType, *key;
  } cases[] = {
      {"", "", "0007_U1"},
      {"KnightMember", "POSITION", "98_0007_U1"},
      {"KnightMember", "CONTRIBUTE", "0000000055_0007_U1"},
      {"KnightMember", "JOIN_TIME", "JOIN_240305070809_0007_U1"},
      {"Social", "POSITION", "0007_U1"},
      {"KnightMember", "LOGIN_TIME", "LOGIN_240401000000_0007_U1"},
      {"Social", "ACCOUNT_LEVEL", "001_0007_U1"},
  };
  for (const Case& c : cases) {
    EXPECT_EQ(profile->GetSortUID(c.displayType, c.sortType, 7), c.key);
  }
}

// The VIP level follows from totalCashier on the configured curve: 25 at 10 per level is level 3,
// and 10000 stops at vipMaxLevel. A perk without a row gives neutral values, 1 for param2 and 0
// for param1, so it changes nothing when multiplied or added.
TEST_F(UserInfoTest, GiveVIPPerks) {
  AddCurve(3, 10);
  Configure(R"({"vipExpCurve": 3, "vipMaxLevel": 4})");
  VIPCurveData::GetInstance().SetDataInfo(R"([{"type": 8, "ordinal": 3, "param1": 6}])");
  SignIn(R"({"attribute": {"totalCashier": 25}})");
  EXPECT_EQ(UserInfo::GetVIPLevel(), 3);
  EXPECT_EQ(UserInfo::GetVIPLevel(10000), 4);
  EXPECT_EQ(account.GetVIPProvideGuildPoint(), 6);
  EXPECT_FLOAT_EQ(UserInfo::GetVIPParam(VIPCurveData::TYPE::BattleSpeed).param2, 1);
  EXPECT_EQ(UserInfo::GetVIPParam(VIPCurveData::TYPE::EquipLimit).param1, 0);
}

TEST_F(UserInfoTest, CelebrateBirthday) {
  // The 4 and 3 have to match the day the test clock reports; moving that clock breaks this check.
  UserInfo profile("Ada", 4, 3, Gender::FEMALE, 1, 1);
  EXPECT_TRUE(profile.isTodayBirthday());
  EXPECT_TRUE(profile.HasAvatar());
  EXPECT_FALSE(UserInfo().isTodayBirthday());
}

// The lowest ability sets the layer: atk 12 / 10 gives 1, however high the others are. Layers
// count from 0, so a maximum of 1 leaves layer 0.
TEST_F(UserInfoTest, TrainInLayers) {
  const char* levels = R"({"teamTrainingAbilityLevel": {"hp": 25, "atk": 12, "def": 30, "mag": 40,
    "mdef": 18, "criRate": 15.7, "criDamageRate": 20, "skillPowerRate": 22}})";
  struct Case {
    const char* levels;
    int maxLayer, layer;
  } cases[] = {
      {levels, 5, 1},
      {levels, 1, 0},
      // Nobody has configured how many there are.
      {levels, -1, 1},
      {"{}", 5, 0},
  };
  for (const Case& c : cases) {
    Configure(R"({"2_lobby_teamTraining_layerInterval": 10, "2_lobby_teamTraining_maxLayer": )" +
              std::to_string(c.maxLayer) + "}");
    EXPECT_EQ(Read<UserInfo>(c.levels)->GetTeamTrainingLayer(), c.layer);
  }

  Configure(
      R"({"teamTraining_abilityFactor_atk": 1.5, "teamTraining_abilityFactor_criRate": 0.1})");
  // Levels are multiplied by their factor: 12 * 1.5 = 18. The criRate loses its fraction, so 15.7
  // * 0.1 ends as 1.
  const auto& bonus = SignIn(levels).GetTeamTrainingAbility(false);
  EXPECT_EQ(bonus.atk, 18);
  EXPECT_DOUBLE_EQ(bonus.criRate, 1);
}

TEST_F(UserInfoTest, FindNextTraining) {
  Configure(R"({"2_lobby_teamTraining_layerInterval": 10, "2_lobby_teamTraining_consumeItemID": 5,
    "2_lobby_teamTraining_active_type": "ATK", "teamTraining_consumeFactor": 0.5})");
  UserInfo& profile = SignIn(R"({"teamTrainingAbilityLevel": {"atk": 4}})");
  EXPECT_EQ(TeamTraining::CalcualteConsumeNeed(4), 3);
  account.myItems = ReadList<Item>(R"([{"id": 5, "amount": 2}])");
  EXPECT_FALSE(profile.CanEnhanceTeamTraining());
  account.myItems[0]->amount = 3;
  EXPECT_TRUE(profile.CanEnhanceTeamTraining());
  // The others have to catch up first.
  profile.teamTrainingAbilityLevel.atk = 10;
  // Plenty of items, so that a refusal can come from the layer alone: atk has reached the interval
  // of 10 while the others are at 0.
  account.myItems[0]->amount = 100;
  EXPECT_FALSE(profile.CanEnhanceTeamTraining());
}

// Learned ID 77 has no data and is passed over. Node 2 can be learned once node 1 is and two of
// item 5 are in stock; node 3 still waits for node 2.
TEST_F(UserInfoTest, LearnAtTree) {
  Configure(R"({"2_lobby_yggdrasill_consumeItemID": 5})");
  YggdrasillData::GetInstance().SetDataInfo(
      R"([{"id": 1, "atk": 30, "criRate": 0.5}, {"id": 2, "requireID": 1, "consumeNeed": 2, "hp": 9},
          {"id": 3, "requireID": 2}])");
  UserInfo& profile = SignIn(R"({"yggdrasillLearnedIDs": [1, 77]})");
  const auto& bonus = profile.GetYggdrasillAbility(false);
  EXPECT_EQ(bonus.atk, 30);
  EXPECT_EQ(bonus.criRate, 0);
  EXPECT_FALSE(profile.HasYggdrasillCanLearn());
  account.myItems = ReadList<Item>(R"([{"id": 5, "amount": 2}])");
  EXPECT_TRUE(profile.HasYggdrasillCanLearn());

  // The sum is cached, and bonus refers to that cache. Passing false returns the old sum, so code
  // that changes the learned IDs has to pass true once; the reference then shows the new values.
  profile.yggdrasillLearnedIDs.push_back(2);
  profile.GetYggdrasillAbility(false);
  EXPECT_EQ(bonus.hp, 0);
  profile.GetYggdrasillAbility(true);
  EXPECT_EQ(bonus.hp, 9);
}

// An ability takes its value from the row of its own level: atk at 2 gets 40, but the hp of 9 in
// that row is not given, as hp has no level. The 3.9 counts as level 3.
TEST_F(UserInfoTest, CollectOnExpeditions) {
  Configure(R"({"2_lobby_expeditionCollection_curveAbilityType1": 6})");
  CurveAbilityData::GetInstance().SetDataInfo(
      R"([{"type1": 6, "type2": 11, "ordinal": 2, "atk": 40, "hp": 9},
          {"type1": 6, "type2": 11, "ordinal": 3, "criRate": 0.25}])");
  ExpeditionAreaData::GetInstance().SetDataInfo(R"([{"id": 1}])");
  ExpeditionData::GetInstance().SetDataInfo(
      R"([{"id": 11, "areaID": 1, "refineType": 500, "isEternal": true}])");
  RefineData::GetInstance().SetDataInfo(
      R"([{"type": 501, "enhanceValue": 0, "id_require1": 5, "amount_require1": 1},
          {"type": 501, "enhanceValue": 2, "id_require1": 5, "amount_require1": 3}])");
  UserInfo& profile = SignIn(
      R"({"expeditionCollectionLevel": {"11": {"atk": 2, "criRate": 3.9}, "?": {"atk": 2}}})");
  // The total is 2 + 3.9 + 2 cut to 7. It includes the unknown key, which gives no ability.
  EXPECT_EQ(profile.GetTotalExpeditionCollectionLevel(), 7);
  const auto& bonus = profile.GetExpeditionCollectionAbility(false);
  EXPECT_EQ(bonus.atk, 40);
  EXPECT_EQ(bonus.hp, 0);
  EXPECT_DOUBLE_EQ(bonus.criRate, 0.25);

  // The highest enhanceValue is the last level that can still be raised, so the maximum is 2 + 1 =
  // 3.
  EXPECT_EQ(ExpeditionCollection::GetMaxLevel(11), 3);
  EXPECT_FALSE(profile.CanEnhanceExpeditionCollection());
  account.myItems = ReadList<Item>(R"([{"id": 5, "amount": 3}])");
  EXPECT_TRUE(profile.CanEnhanceExpeditionCollection());
}

TEST_F(UserInfoTest, SpendGuildPoints) {
  Configure(R"({"guild_skill_learnRefine": 700})");
  CardData::GetInstance().SetDataInfo(R"([{"id": 1, "rare": 3}])");
  SkillData::GetInstance().SetDataInfo(
      R"([{"id": 21, "learnPoint": 30, "learnRefineType": -1}, {"id": 22, "learnPoint": 25}])");
  RefineData::GetInstance().SetDataInfo(
      R"([{"type": 700, "enhanceValue": 0, "id_require1": 5, "amount_require1": 1}])");
  // The first card has gained 5 - 3 = 2 rarities. The second lies below its base of 3 and the
  // third has no card data; neither adds or subtracts. With the 40 from the summary that makes 60.
  account.myCards = ReadList<Card>(R"([{"id": 1, "rare": 5}, {"id": 1, "rare": 2}, {"id": 9}])");
  UserInfo& profile = SignIn(R"({"attribute": {"cardLevelSummary": 40}, "guildSkills": [21]})");
  // Two rarities gained, ten points each.
  EXPECT_EQ(profile.GetRestGuildPoint(0), 60);
  // Without an argument the learned skills are paid for: 60 - 30 = 30. That covers the 25 of skill
  // 22, which names no learnRefineType and so needs the item of the configured type 700.
  EXPECT_EQ(profile.GetRestGuildPoint(), 30);
  EXPECT_FALSE(profile.HasGuildSkillCanLearn());
  account.myItems = ReadList<Item>(R"([{"id": 5, "amount": 1}])");
  EXPECT_TRUE(profile.HasGuildSkillCanLearn());
  // Now 60 - 25 = 35 points are left for skill 21 at 30. Its learnRefineType of -1 asks for no
  // items, so empty stock does not matter.
  profile.guildSkills = {22};
  account.myItems.clear();
  EXPECT_TRUE(profile.HasGuildSkillCanLearn());
}
