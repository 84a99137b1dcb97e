// What the player has done, whom they know, and what the server has granted them.
#include "masterdata/FlagTime.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/UnlockConditions.h"
#include "model/ModelTest.h"
#include "model/Ports.h"
#include "model/Unlocking.h"
#include "model/account/Benefit.h"
#include "model/account/FlagTimeData.h"
#include "model/account/UserInfoPrivate.h"
#include "model/battle/Team.h"
#include "model/features/CampaignInfo.h"
#include "model/shop/GachaInfo.h"
#include "model/things/Preset.h"
#include "model/things/Qualify.h"

namespace {
using ProgressTest = ModelTest;
}

TEST_F(ProgressTest, ChangeTeams) {
  std::vector<std::shared_ptr<Team>> sent;
  // Stands in for the server and notes each team that would be sent.
  ModelPorts::Current().updateTeam = [&](const auto& team, const auto&) { sent.push_back(team); };
  account.myTeams = ReadList<Team>(
      R"([{"type": "normal", "id": 1, "member": ["a"]}, {"type": "mopup", "id": 1}])");

  // Type and ID together identify a team. This one replaces the members of the first, the next is
  // new and gets appended, and null is ignored: two sent, three kept.
  account.UpdateTeammate(Read<Team>(R"({"type": "normal", "id": 1, "member": ["b"]})"));
  account.UpdateTeammate(Read<Team>(R"({"type": "normal", "id": 2, "member": ["c"]})"));
  account.UpdateTeammate(nullptr);
  EXPECT_EQ(sent.size(), 2u);
  ASSERT_EQ(account.myTeams.size(), 3u);
  EXPECT_EQ(account.myTeams[0]->member, Team::AssetIDs{"b"});
  account.RevertTeammate("normal", 1, {"a"});
  EXPECT_EQ(account.GetTeam("normal", 1)->member, Team::AssetIDs{"a"});

  // For an unknown ID the caller gets a team with that ID and no type, never null. It is not added
  // to the account's teams.
  EXPECT_EQ(account.GetTeam("normal", 9)->id, 9);
  EXPECT_EQ(account.GetTeam("normal", 9)->type(), "");
  EXPECT_EQ(account.myTeams.size(), 3u);
}

TEST_F(ProgressTest, KeepTeamType) {
  Team team;
  team.SetType("normal");
  team.SetType("mopup");
  // The first type stays; the attempt to change it is logged and otherwise has no effect.
  EXPECT_EQ(team.type(), "normal");
  EXPECT_EQ(Logged("Why change Team.type"), 1);
  // It comes back as it was sent.
  EXPECT_EQ(Read<Team>(WriteJson(team))->type(), "normal");
}

TEST_F(ProgressTest, NameFlags) {
  // The name is the type followed by the fields that count for it. A rare of -1 and a level of 0
  // are left out, an ID means nothing to an account, and a birthday keeps even negative days. An
  // unknown type has no name.
  struct Case {
    const char *rule, *name;
  } cases[] = {
      {R"({"type": "BattleProgress", "areaID": 3, "questID": 12})",
       "BattleProgress_areaID#3_questID#12"},
      {R"({"type": "Card", "id": 5, "level": 10, "rare": -1})", "Card_id#5_level#10"},
      {R"({"type": "Account", "level": 0, "id": 4})", "Account"},
      {R"({"type": "Birthday", "beforeDays": -3})", "Birthday_beforeDays#-3"},
      {R"({"type": "Birthday", "beforeDays": 2, "afterDays": 1})",
       "Birthday_beforeDays#2_afterDays#1"},
      {R"({"type": "Unknown", "id": 4})", ""},
  };
  for (const Case& c : cases) EXPECT_EQ(Read<FlagTime>(c.rule)->GetFlagName(), c.name);
}

TEST_F(ProgressTest, TellHowLongAgo) {
  DateTime now = Clock::Now();
  // Flags are stored under the names that FlagTime builds. The entry with the empty name is there
  // for the last check.
  account.flagTime = {{"Account_level#5", now - TimeSpan::FromMinutes(10)}, {"", now}};
  auto rule = Read<FlagTime>(R"({"type": "Account", "level": 5})");
  // The limit is in minutes and inclusive: exactly 10 minutes ago is within 10 but not within 9.
  EXPECT_TRUE(account.IsInFlagTime(*rule, 10));
  EXPECT_FALSE(account.IsInFlagTime(*rule, 9));
  EXPECT_FALSE(account.IsInFlagTime(*rule, 0));
  // The server's time counts, not the device's.
  CorePorts::Current().serverTime = [now] { return now + TimeSpan::FromMinutes(1); };
  // By the server's clock 11 minutes have passed, which is past the limit.
  EXPECT_FALSE(account.IsInFlagTime(*rule, 10));
  // An unknown type yields an empty name. It must not find the entry stored under "", so the
  // result is the lowest time.
  EXPECT_EQ(account.GetFlagEventTime(*Read<FlagTime>(R"({"type": "?"})")), DateTime::MinValue);
}

TEST_F(ProgressTest, SendFlagOnce) {
  int sent = 0;
  ModelPorts::Current().setFlag = [&](const std::string&, const MergeCallback& done) {
    ++sent;
    // Answers at once, and always with a failure, so the flag stays unconfirmed.
    done(true, -5, "no");
  };
  account.flags = {"old"};
  account.SetFlag("old");
  EXPECT_EQ(sent, 0);
  account.SetFlag("new");
  EXPECT_EQ(sent, 1);
  EXPECT_EQ(Logged("SetFlag response failed. errorCode=-5. errorRes=no"), 1);

  // It holds all the same, and is sent again until the server has it.
  account.UpdateFlags({"old"});
  EXPECT_TRUE(account.HasFlag("new"));
  // The server's list lacks "new", so it is sent a second time.
  EXPECT_EQ(sent, 2);
  account.UpdateFlags({"old", "new"});
  account.UpdateFlags({"old"});
  // Once a list from the server has contained "new", it counts as delivered. When a later list
  // lacks it, the server's word holds: the flag is gone and isn't sent again.
  EXPECT_EQ(sent, 2);
  EXPECT_FALSE(account.HasFlag("new"));
}

TEST_F(ProgressTest, FindBenefits) {
  BattleAreaData::GetInstance().SetDataInfo(R"([{"id": 7, "category": 101}])");
  // In a benefit, -1 fits anything, and so does a -1 in the question. Without an area the quest
  // isn't compared either. If paramArray1 is given it replaces param1, so area 7 fails against 5
  // and 6. With filter 1 the area's category decides, 101 for area 7; without the filter the
  // category is ignored.
  struct Case {
    const char* benefit;
    int area, quest;
    bool applies;
  } cases[] = {
      {R"("param1": -1, "param2": -1)", 7, 1, true},
      {R"("param1": 7, "param2": -1)", 7, 1, true},
      {R"("param1": 7, "param2": 2)", 7, 1, false},
      {R"("param1": 7, "param2": 2)", 7, -1, true},
      {R"("param1": 8, "param2": 2)", -1, 1, true},
      {R"("param1": 7, "param2": -1, "paramArray1": [5, 6])", 7, 1, false},
      {R"("param1": 7, "param2": -1, "paramArray1": [5, 6])", 6, 1, true},
      {R"("param1": 8, "category": 101, "filter": 1)", 7, -1, true},
      {R"("param1": 8, "category": 102, "filter": 1)", 7, -1, false},
      {R"("param1": 8, "category": 101)", 7, -1, false},
  };
  for (const Case& c : cases) {
    account.benefit = ReadList<Benefit>(R"([{"condition": "times", "paramType": "battle", )" +
                                        std::string(c.benefit) + "}]");
    // One benefit is loaded at a time, so the size is 0 or 1 and can be compared with the bool.
    EXPECT_EQ(account.GetBenefit("times", "battle", c.area, c.quest).size(), c.applies)
        << c.benefit << " " << c.area << " " << c.quest;
    EXPECT_TRUE(account.GetBenefit("times", "shop", c.area, c.quest).empty());
  }
}

TEST_F(ProgressTest, FavourCards) {
  account.benefit = ReadList<Benefit>(
      R"([{"paramArray1": [3], "paramArray4": [10]}, {"paramArray2": [2], "paramArray4": [11]}])");
  // paramArray4 is matched with the first argument, paramArray1 with the second and paramArray2
  // with the third. An array that is absent sets no condition.
  EXPECT_TRUE(account.IsBonusCard(10, 3, 1));
  EXPECT_FALSE(account.IsBonusCard(10, 4, 1));
  // An argument of -1 passes the check that 4 failed above.
  EXPECT_TRUE(account.IsBonusCard(10, -1, 1));
  EXPECT_TRUE(account.IsBonusCard(11, 4, 2));
  EXPECT_FALSE(account.IsBonusCard(11, 4, 1));
}

TEST_F(ProgressTest, FindRatesOfGacha) {
  account.gachaRateList = {{.gachaID = 1, .id = 10}, {.gachaID = 2, .id = 11}, {.gachaID = 1}};
  EXPECT_EQ(account.GetGachaInfoByGachaID(1).size(), 2u);
  account.item_gachaRateList[1] = {{.gachaID = 1, .id = 12}};
  // Rates stored for this gacha in the item list go before the two in the common list; they are
  // not merged.
  EXPECT_EQ(account.GetGachaInfoByGachaID(1).at(0).id, 12);
  // The ensured rates have a list of their own, which nothing has filled.
  EXPECT_TRUE(account.GetGachaInfoEnsureByGachaID(1).empty());
}

TEST_F(ProgressTest, FindEvents) {
  account.pvpInfo["a"] = Read<CampaignInfo>(R"({"id": 1, "areaID": 5})");
  account.wbInfo["a"] = Read<CampaignInfo>(R"({"id": 1, "areaID": 6})");
  account.wbInfo["b"] = Read<CampaignInfo>(R"({"id": 2})");
  // Both maps have an entry "a" with ID 1; area 5 shows that the one in pvpInfo is found first.
  EXPECT_EQ(account.GetCampaignInfo("a", 1)->areaID, 5);
  EXPECT_EQ(account.GetCampaignInfo("b", 2)->id, 2);
  // The key alone is not enough: the entry under "b" has ID 2.
  EXPECT_EQ(account.GetCampaignInfo("b", 1), nullptr);
  EXPECT_EQ(account.GetPVPInfoByArea(5)->id, 1);
  // Area 6 belongs to an entry in wbInfo, which this search doesn't look at.
  EXPECT_EQ(account.GetPVPInfoByArea(6), nullptr);
}

TEST_F(ProgressTest, NamePlayer) {
  EXPECT_EQ(account.GetEventName(), "");
  account.myProfile = Read<UserInfo>(R"({"name": "Ada"})");
  account.myProfilePrivate = Read<UserInfoPrivate>(R"({"nickName": {"3": "Captain"}})");
  EXPECT_EQ(account.GetEventName(), "Ada");
  EXPECT_EQ(account.GetNickName("3"), "Captain");
  // Falls back from the nickname to the event name and then to the profile's name. With no event
  // name yet, that is "Ada".
  EXPECT_EQ(account.GetNickName("4"), "Ada");
  account.myProfilePrivate->eventName = "Traveller";
  EXPECT_EQ(account.GetNickName("4"), "Traveller");
}

TEST_F(ProgressTest, NamePresets) {
  UseCaptions(R"({"2_lobby_preset_defaultName": {"en": "Set {0}"},
                  "2_lobby_preset_defaultName_vip": {"en": "VIP {0}"}})");
  Configure(R"({"preset_vipStartID": 5})");
  // Names count from 1 while IDs start at 0. From preset_vipStartID on the count begins anew: ID 5
  // is 5 - 5 + 1, the first VIP preset.
  EXPECT_EQ(account.GetPreset(0)->name, "Set 1");
  EXPECT_EQ(account.GetPreset(4)->name, "Set 5");
  EXPECT_EQ(account.GetPreset(5)->name, "VIP 1");
  account.preset["id_5"] = Read<Preset>(R"({"id": 5, "name": "Storm"})");
  // A stored preset, kept under "id_" and its ID, goes before the made-up name.
  EXPECT_EQ(account.GetPreset(5)->name, "Storm");
}

TEST_F(ProgressTest, UnlockFeatures) {
  UseCaptions(R"({"ui_locker_hint_playerLevel": {"en": "Reach level {0}"},
    "ui_locker_hint_cardLevel": {"en": "{0} at level {1}"},
    "ui_locker_hint_stage": {"en": "Win {0}"}, "2_Qualify_Day_Locker_Msg": {"en": "Tomorrow"}})");
  // A level lasts until its total is reached: 450 lies between 400 and 500 and means level 5, and
  // the card's 250 means level 3.
  AddCurve(0, 100);
  CardData::GetInstance().SetDataInfo(R"([{"id": 5, "name": {"en": "Mira"}}])");
  account.myProfile = Read<UserInfo>(R"({"experience": 450})");
  account.myCards = ReadList<Card>(R"([{"id": 5, "experience": 250}])");
  account.myQuestProgress["3"]["1"] = {0};
  // The third day of five.
  account.myQualifies = {{8, (Clock::Now() + TimeSpan::FromDays(2.5)).ToString()}};
  // The hint is filled for open conditions too. Empty conditions count as closed. Where a stage is
  // given it decides alone: the fourth case is open although its player level of 9 isn't reached.
  // A QualifyID that the account lacks stays closed from the first day.
  struct Case {
    UnlockConditions conditions;
    bool isOpen;
    const char* hint;
  } cases[] = {
      {{}, false, ""},
      {{.PlayerLevel = 5}, true, "Reach level 5"},
      {{.PlayerLevel = 6}, false, "Reach level 6"},
      {{.LimitArea = 3, .LimitStage = 1, .LevelStage = 31, .PlayerLevel = 9}, true, "Win 31"},
      {{.LimitArea = 3, .LimitStage = 2, .LevelStage = 32}, false, "Win 32"},
      {{.CardID = 5, .CardLevel = 3}, true, "Mira at level 3"},
      {{.CardID = 5, .CardLevel = 4}, false, "Mira at level 4"},
      {{.QualifyID = 8, .TotalQualifyDays = 5, .QualifyDayCount = 3}, true, "Tomorrow"},
      {{.QualifyID = 8, .TotalQualifyDays = 5, .QualifyDayCount = 4}, false, "Tomorrow"},
      {{.QualifyID = 9, .TotalQualifyDays = 5, .QualifyDayCount = 1}, false, "Tomorrow"},
  };
  for (const Case& c : cases) {
    std::string hint;
    EXPECT_EQ(IsUnlocked(hint, c.conditions), c.isOpen) << c.hint;
    EXPECT_EQ(hint, c.hint);
  }
}
