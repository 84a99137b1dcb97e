// The quests and their areas: map files, and the rules by which quests open.
#include "core/CoreTest.h"
#include "core/settings/ConfigIntData.h"
#include "masterdata/AccountPort.h"
#include "masterdata/cards/Card.h"
#include "masterdata/cards/CardData.h"
#include "masterdata/items/ItemData.h"
#include "masterdata/quests/BattleAreaData.h"
#include "masterdata/quests/BattleMapData.h"
#include "masterdata/quests/DefPointData.h"
#include "masterdata/skills/BattlePort.h"

namespace {
using Quest = BattleMapInformation;

// Ties the account to the two members below: a test changes progress or cards, and the next
// question to the tables sees it without further calls.
class QuestTest : public CoreTest {
 protected:
  QuestTest() {
    UseCaptions(R"json({
      "2_lobby_areaLock_time": {"en": "from {0:yyyy/M/d}"},
      "2_lobby_areaLock_time_end": {"en": "over since {0:yyyy/M/d}"},
      "2_lobby_areaLock_level": {"en": "level {0}"},
      "2_lobby_areaLock_preBattle": {"en": "win {0}: {1}"},
      "2_lobby_areaLock_preBattles": {"en": "first of all {0}: {1}"},
      "2_lobby_character_story_cantWatch_cardID": {"en": "needs {0} {1}"},
      "2_lobby_character_story_cantWatch_lv": {"en": "her level {0}"},
      "2_lobby_character_story_cantWatch_kizuna": {"en": "{0} {1}"},
      "2_lobby_character_story_cantWatch_rare": {"en": "her rarity {0}"},
      "2_lobby_character_story_cantWatch_needItem": {"en": "needs {0}"},
      "2_lobby_character_story_cantWatch_needItem_withAmount": {"en": "needs {0} x{1}"},
      "ui_kizuna_cardType_0": {"en": "bond"},
      "2_lobby_btSettle_winCon_0": {"en": "win in {0}"},
      "2_lobby_btSettle_winCon_3": {"en": "protect {0} {1}"},
      "2_lobby_btSettle_starCon_0": {"en": "win"},
      "2_lobby_btSettle_starCon_3": {"en": "within {0}"},
      "2_lobby_btSettle_starCon_5": {"en": "{1}: {2}"},
      "2_lobby_btSettle_starCon_5_add": {"en": " and "}})json");
    // Hands out the member itself and not a copy. The functions hold this, so they must not be
    // called once the fixture is gone.
    AccountPort::Current().questProgress = [this]() -> const QuestProgress& { return progress; };
    AccountPort::Current().cards = [this]() -> const CardList& { return cards; };
  }

  // ASSERT_TRUE needs a function that returns void, and on failure it leaves only this helper; the
  // test itself goes on.
  static void SetAreas(std::string json) {
    ASSERT_TRUE(BattleAreaData::GetInstance().SetDataInfo(std::move(json)));
  }
  // The name is what an area gives as its mapName. Adding a map again replaces the file, but not
  // what has already been read from it.
  static void AddMap(const std::string& name, const std::string& json) {
    LocalDatabase::AddTable("Map/" + name + ".json", Encipher(json));
  }
  // The only quest of a map of its own.
  static std::shared_ptr<const Quest> Load(const std::string& json) {
    // Goes past the areas and sets the table directly.
    EXPECT_TRUE(quests().SetDataInfo("[" + json + "]"));
    // Points at the first record but shares ownership of the whole table, so the quest stays valid
    // when a later Load puts another table in place.
    return {quests().GetTable(), &quests().GetTable()->front()};
  }
  // No answer and an empty answer both give an empty list here; tests that care about the
  // difference look at the optional itself.
  static std::vector<int> IDs(const std::optional<BattleMapData::Infos>& infos) {
    std::vector<int> ids;
    for (const auto& quest : infos.value_or(BattleMapData::Infos())) ids.push_back(quest->questID);
    return ids;
  }
  void Own(int id, int experience, int rare, int kizuna) {
    // The number of cards so far serves as the unique id, so two cards with the same id can be
    // told apart.
    auto card = std::make_shared<Card>(std::to_string(cards.size()), id, rare, 0, experience, 0);
    card->attribute["kizuna"] = kizuna;
    cards.push_back(card);
  }
  static BattleMapData& quests() { return BattleMapData::GetInstance(); }

  // Keyed by area and then by quest, both as text. A quest counts as won once its list has an
  // entry, as with {0}; an empty list is not enough.
  QuestProgress progress;
  CardList cards;
};
}  // namespace

TEST_F(QuestTest, MapsAreReadWhenTheirAreasAreAskedFor) {
  SetAreas(R"([{"id": 1, "mapName": "coast"}, {"id": 2, "mapName": "coast"},
               {"id": 3, "mapName": "hills"}])");
  AddMap("coast", R"([{"areaID": 1, "questID": 2}, {"areaID": 2, "questID": 1},
                      {"areaID": 1, "questID": 1, "questName": {"en": "Low tide"}}])");
  AddMap("hills", R"([{"areaID": 3, "questID": 7}])");

  // Quests keep the order of the file, whereas the first quest below is the one with the number 1,
  // although it stands last.
  EXPECT_EQ(IDs(quests().GetDataInfos(1)), (std::vector<int>{2, 1}));
  EXPECT_EQ(quests().GetDataInfo_FirstQuest(1)->GetName(), "Low tide");
  // Areas 1 and 2 share a map, so asking for area 2 must not read it again. Holding the old table
  // keeps its address taken, so equal pointers really mean the same table.
  auto coast = quests().GetTable();
  EXPECT_EQ(IDs(quests().GetDataInfos(2)), std::vector<int>{1});
  EXPECT_EQ(quests().GetTable(), coast);
  EXPECT_EQ(quests().markMapName, "coast");
  EXPECT_TRUE(quests().GetDataInfo(3, 7));
  EXPECT_EQ(quests().GetDataInfo(3, 8), nullptr);

  // Until the title forgets them, maps are not read again.
  AddMap("coast", R"([{"areaID": 1, "questID": 9}])");
  EXPECT_EQ(IDs(quests().GetDataInfos(1)), (std::vector<int>{2, 1}));
  // The mark names the map that was read last. Clearing it makes the next question read the file
  // anew.
  quests().markMapName.clear();
  EXPECT_EQ(IDs(quests().GetDataInfos(1)), std::vector<int>{9});
}

TEST_F(QuestTest, MapsNeverLeadOutOfTheirFolder) {
  std::string outside = LocalDatabase::dir() + "Map/../../outside.json";
  // The path runs through Map, so the folder has to exist before a file can be written by way of
  // it.
  std::filesystem::create_directories(LocalDatabase::dir() + "Map");
  WriteFile(outside, Encipher(R"([{"areaID": 1, "questID": 1}])"));
  // The file is really there and readable, so the null below comes from refusing the name and not
  // from a missing file.
  ASSERT_TRUE(std::filesystem::exists(outside));
  SetAreas(R"([{"id": 1, "mapName": "../../outside"}])");
  EXPECT_EQ(quests().GetDataInfo(1, 1), nullptr);
  EXPECT_TRUE(quests().GetTable()->empty());
}

TEST_F(QuestTest, ADamagedMapLeavesTheOthers) {
  SetAreas(R"([{"id": 1, "mapName": "coast"}, {"id": 2, "mapName": "torn"},
               {"id": 3, "mapName": "page"}])");
  AddMap("coast", R"([{"areaID": 1, "questID": 1}])");
  // Cut off in the middle of the JSON, while the next one is not enciphered. Both give an empty
  // list and not a missing one, and the coast can still be read afterwards.
  AddMap("torn", R"([{"areaID": 2,)");
  LocalDatabase::AddTable("Map/page.json", "<html>");
  EXPECT_TRUE(quests().GetDataInfo(1, 1));
  EXPECT_TRUE(quests().GetDataInfos(2)->empty());
  EXPECT_TRUE(quests().GetDataInfos(3)->empty());
  EXPECT_TRUE(quests().GetDataInfo(1, 1));
}

TEST_F(QuestTest, AvailabilityDoesNotDependOnTheMapUsedLast) {
  // With no areas set there is nothing that closes a quest, so it counts as available.
  EXPECT_TRUE(quests().IsAvailableQuest(1, 1));
  SetAreas(R"([{"id": 1, "mapName": "coast"}, {"id": 2, "mapName": "hills"}])");
  AddMap("coast", R"([{"areaID": 1, "questID": 1}, {"areaID": 1, "questID": 2,
    "dateBegin": "2020/1/1", "dateEnd": "2020/1/2"}])");
  AddMap("hills", R"([{"areaID": 2, "questID": 1, "preBattle": {"1": [1]}}])");
  // Each round goes from the coast to the hills and back, and the second finds both maps read
  // before. Quest 1 exists in both areas, so an answer taken from the wrong map would show.
  for (int round = 0; round < 2; ++round) {
    EXPECT_TRUE(quests().IsAvailableQuest(1, 1));
    EXPECT_FALSE(quests().IsAvailableQuest(2, 1));
    // Quest 2 is over and quest 3 does not exist; both are unavailable.
    EXPECT_FALSE(quests().IsAvailableQuest(1, 2));
    EXPECT_FALSE(quests().IsAvailableQuest(1, 3));
  }
  progress["1"]["1"] = {0};
  EXPECT_TRUE(quests().IsAvailableQuest(2, 1));
}

TEST_F(QuestTest, QuestsForAdultsAreSteppedOver) {
  SetAreas(R"([{"id": 10, "mapName": "night"}])");
  // Quest 3 waits for 2, which is for adults and waits for 1, so 3 ends up waiting for 1. Quests 4
  // and 5 are both for adults and wait for each other; following them from quest 6 has to come to
  // an end.
  AddMap("night", R"([{"areaID": 10, "questID": 1},
    {"areaID": 10, "questID": 2, "isAdult": 1, "preBattle": {"10": [1]}},
    {"areaID": 10, "questID": 3, "preBattle": {"10": [2]}},
    {"areaID": 10, "questID": 4, "isAdult": 1, "preBattle": {"10": [5]}},
    {"areaID": 10, "questID": 5, "isAdult": 1, "preBattle": {"10": [4]}},
    {"areaID": 10, "questID": 6, "preBattle": {"10": [5]}}])");
  EXPECT_EQ(IDs(quests().GetDataInfos(10)), (std::vector<int>{1, 3, 6}));
  EXPECT_EQ(quests().GetDataInfo(10, 3)->preBattle, (PreBattle{{"10", {1}}}));
  EXPECT_TRUE(quests().IsQuestAdault(10, 2));
  EXPECT_FALSE(quests().IsQuestAdault(10, 3));
  EXPECT_FALSE(quests().IsQuestAdault(10, 7));
  // Nothing has been won here, yet quest 2 does not stand in the way, because it is one that is
  // stepped over.
  EXPECT_TRUE(BattleMapData::IsPreBattleeAllPassed({{"10", {2}}}));
}

TEST_F(QuestTest, TheServerSendsQuestsForOneBattle) {
  SetAreas(R"([{"id": 900, "mapName": "arena"}])");
  AddMap("arena", R"([{"areaID": 900, "questID": 1, "bgm": "plain"},
                      {"areaID": 900, "questID": 2, "bgm": "plain"}])");
  std::string sent = R"([{"areaID": 900, "questID": 1, "bgm": "duel"}, {"areaID": 8}])";
  // Refers to sent, so changing that text below changes what the next question receives.
  BattlePort::Current().overwriteMap = [&] {
    return std::optional(BattlePort::OverwriteMap{900, sent});
  };
  EXPECT_EQ(quests().GetDataInfo(900, 1)->bgm, "duel");
  // Quests that are sent are completed like those from a file: without a winType they get the one
  // default.
  EXPECT_EQ(quests().GetDataInfo(900, 1)->winType.size(), 1u);
  EXPECT_EQ(quests().GetDataInfo(900, 2)->bgm, "plain");
  sent = "[{";
  // If what was sent cannot be read there is no answer at all, rather than the quests of the map
  // file.
  EXPECT_FALSE(quests().GetDataInfos(900));
  // The old bgm is back, so what was sent never entered the map's own records. This also drops the
  // function that refers to the local text.
  BattlePort::Current().overwriteMap = [] { return std::optional<BattlePort::OverwriteMap>(); };
  EXPECT_EQ(quests().GetDataInfo(900, 1)->bgm, "plain");
}

TEST_F(QuestTest, RecordsAreCompletedOnceRead) {
  // Only the first two loot slots are read, which is why loot 22 in slot 3 is not found below.
  ConfigIntData::GetInstance().SetDataInfo(R"([{"key": "stuffMax_mapLoots", "content": 2}])");
  auto plain = Load("{}");
  // A record without conditions asks to wipe out the enemy, with 3600 as the parameter.
  EXPECT_EQ(plain->winType, std::vector{Quest::WinCondition::WipeEnemyInTurns});
  EXPECT_EQ(plain->_winParam, (std::vector<std::vector<int>>{{3600}}));
  EXPECT_EQ(plain->teamType(), "normal");
  EXPECT_EQ(plain->GetStarCondition(0), nullptr);

  auto quest = Load(R"({"areaID": 5, "questID": 3, "maxTurn": 9, "winType": [3, 0, 5, 5],
    "winParam3": [7], "starType": [0, 1, 3], "starParam3": [60], "teamType": "worldboss",
    "id_gift1": 11, "amount_gift1": 2, "rare_gift1": 3, "id_gift2": 12, "id_gift3": 13,
    "amount_gift3": 1, "id_loots2": 21, "amount_loots2": 1, "id_loots3": 22, "amount_loots3": 1})");
  // Parameters go by position: the second condition has no winParam2 and takes maxTurn, 9, and the
  // fourth takes the 7 of the third, which is of the same type. The first finds nothing, stays
  // empty and is logged.
  EXPECT_EQ(quest->_winParam, (std::vector<std::vector<int>>{{}, {9}, {7}, {7}}));
  EXPECT_EQ(Logged("[5,3] win type[DefendVIP] didn't initialize any param."), 1);
  EXPECT_EQ(*quest->GetStarCondition(2), std::vector<int>{60});
  EXPECT_TRUE(quest->IsBossQuest());
  // Gift 2 has no amount and is left out, so gift 13 moves up to index 1.
  ASSERT_EQ(quest->gift.size(), 2u);
  EXPECT_EQ(quest->gift[0].rare, 3);
  EXPECT_EQ(quest->gift[1].id, 13);
  EXPECT_TRUE(quest->IsContainedLoot(21));
  EXPECT_FALSE(quest->IsContainedLoot(22));
}

TEST_F(QuestTest, MapsKnowTheirPoints) {
  // Points without a _type are teammates, and without a wave they stand in wave 0. Without a
  // battle they belong to battle 0, so with the one in battle 1 there are two battles.
  auto quest = Load(R"({"pointObject": [{"id": -1, "x": 1.5, "y": 2}, {"id": -1, "wave": 2},
    {"id": 7, "_type": 1, "battle": 1, "isBoss": true, "atk": 12}, {"id": -1, "_type": 1}]})");
  EXPECT_EQ(quest->GetMyTeammateWave(), (std::vector<int>{0, 2}));
  EXPECT_EQ(quest->GetMembers(Quest::PointType::Enemy), (std::vector<int>{7, -1}));
  EXPECT_EQ(quest->GetPointCount(Quest::PointType::Teammate), 2);
  EXPECT_EQ(quest->BattleCount(), 2);
  EXPECT_TRUE(quest->IsGvGBattle() && quest->hasBoss() && quest->IsEnemyWave());
  EXPECT_FALSE(quest->IsRolePlay() || quest->MyTeamHasMultiWave() || quest->HasPoint(1.5f, 3));
  const BattleMapPoint* point = quest->GetPoint(1.5f, 2);
  ASSERT_TRUE(point);
  // Values that the map does not give stay at -1, which tells them from a real 0.
  EXPECT_EQ(point->atk, -1);
  EXPECT_EQ(point->criRate, -1);
  EXPECT_EQ(quest->pointObject[2].atk, 12);

  auto none = Load("{}");
  // A map without points is pure story, with no battle of either kind.
  EXPECT_TRUE(none->IsRolePlay());
  EXPECT_FALSE(none->hasBattle() || none->IsGvGBattle());
  EXPECT_TRUE(none->GetMyTeammateWave().empty());
}

TEST_F(QuestTest, OtherQuestsComeFirst) {
  SetAreas(R"([{"id": 3, "mapName": "hills", "name": {"en": "Hills"}}])");
  AddMap("hills", R"([{"areaID": 3, "questID": 1, "questName": {"en": "Dawn"}}])");
  // Quest 1 of area 3 is won; quest 4 has an entry but nothing in it and so is still to be won.
  progress = {{"3", {{"1", {0}}, {"4", {}}}}};
  struct {
    PreBattle preBattle;
    bool isPassed;
    int area, quest;
  } const cases[] = {{{}, true, -1, -1},
                     {{{"3", {1}}}, true, -1, -1},
                     {{{"3", {1, 2}}}, false, 3, 2},
                     {{{"3", {4}}}, false, 3, 4},
                     {{{"3", {}}}, false, -1, -1},
                     {{{"3", {1}}, {"5", {6}}}, false, 5, 6}};
  for (const auto& test : cases) {
    EXPECT_EQ(BattleMapData::IsPreBattleeAllPassed(test.preBattle), test.isPassed);
    // Starts at 0 so that the -1 for nothing found has to come from the call. An area without
    // quests also gives -1, although it counts as not passed, and is logged.
    int area = 0, quest = 0;
    BattleMapData::GetOneNoPassedID(nullptr, test.preBattle, area, quest);
    EXPECT_EQ(std::pair(area, quest), std::pair(test.area, test.quest));
  }
  EXPECT_EQ(Logged("must give questID at area key: 3"), 1);

  Quest quest;
  quest.preBattle = {{"3", {1, 2}}};
  EXPECT_EQ(quest.GetLockStatus().lockReason, "win Hills: Dawn");
  // Closed also where there is no name to tell what comes first.
  quest.preBattle = {{"5", {6}}};
  EXPECT_EQ(quest.GetLockStatus().lockReason, "");
  EXPECT_TRUE(quest.GetLockStatus().isLock);
}

TEST_F(QuestTest, SomeQuestsAskForACard) {
  CardData::GetInstance().SetDataInfo(
      R"([{"id": 1001, "title": {"en": "Keeper"}, "name": {"en": "Ayla"}}])");
  Quest quest;
  quest.ownCardID = 1001;
  quest.ownCardRare = 5;
  quest.ownCardKizuna = 40;
  EXPECT_FALSE(quest.CanOpenQuest(nullptr, false));
  EXPECT_EQ(quest.GetLockStatus().lockReason, "needs Keeper Ayla");
  Own(1001, 0, 3, 50);
  // With false it is enough to own the card; with true its rarity and kizuna count too.
  EXPECT_TRUE(quest.CanOpenQuest(nullptr, false));
  EXPECT_FALSE(quest.CanOpenQuest(nullptr, true));
  EXPECT_EQ(quest.GetLockStatus().lockReason, "her rarity 5");
  // The first card has the kizuna but not the rarity, the second the rarity but not the kizuna.
  // Together they open the quest: each condition may be met by a different copy.
  Own(1001, 0, 5, 0);
  EXPECT_TRUE(quest.CanOpenQuest(nullptr, true));
  EXPECT_FALSE(quest.GetLockStatus().isLock);
  quest.ownCardKizuna = 60;
  quest.ownCardLevel = 2;
  // The best kizuna among the copies is 50, short of 60. Reasons stand on lines of their own, the
  // level before the kizuna.
  EXPECT_EQ(quest.GetLockStatus().lockReason, "her level 2\nbond 60");
}

TEST_F(QuestTest, LocksGiveAllReasonsInOrder) {
  ItemData::GetInstance().SetDataInfo(R"([{"id": 7, "name": {"en": "lamp"}}])");
  SetAreas(R"([{"id": 3, "mapName": "hills", "name": {"en": "Hills"}}])");
  AddMap("hills", R"([{"areaID": 3, "questID": 1, "questName": {"en": "Dawn"}}])");
  EXPECT_FALSE(Quest().GetLockStatus().isLock);
  Quest lamp;
  lamp.ownItemID = 7;
  // Without a count the caption has no amount; with ownItemCount 3 the other caption gives "x3".
  EXPECT_EQ(lamp.GetLockStatus().lockReason, "needs lamp");

  Quest quest;
  quest.ownItemID = 7;
  quest.ownItemCount = 3;
  quest.dateBegin = "2020/1/1";
  quest.dateEnd = "2020/1/2";
  // Two areas call for the caption "first of all". Two quests of one area do not; they keep to
  // "win".
  quest.preBattle = {{"3", {1}}, {"4", {1}}};
  // Two lamps where three are needed, so the item is among the reasons.
  AccountPort::Current().amount = [](int id) { return id == 7 ? 2 : 0; };
  // The order is fixed: date, battles, item. The end has passed, so the date comes from the
  // caption for quests that are over and names the end, not the beginning.
  EXPECT_EQ(quest.GetLockStatus().lockReason,
            "over since 2020/1/2\nfirst of all Hills: Dawn\nneeds lamp x3");
}

TEST_F(QuestTest, TellTheirConditions) {
  CardData::GetInstance().SetDataInfo(
      R"([{"id": 1001, "title": {"en": "Keeper"}, "name": {"en": "Ayla"}},
          {"id": 1002, "name": {"en": "Mira"}}])");
  // The parameter of win type 0 is divided by 60 and cut off: 5459 gives 90, not 91. Star type 3
  // shows its 90 as it is. Star type 5 takes pairs of card and value: 1001 with 500, 9999 with
  // 300, 1002 with 800, and the 7 without a partner is dropped.
  auto quest = Load(R"({"winType": [0, 3, 3], "winParam1": [5459], "winParam2": [1001],
    "winParam3": [9999], "starType": [5, 3, 0],
    "starParam1": [1001, 500, 9999, 300, 1002, 800, 7], "starParam2": [90]})");
  EXPECT_EQ(quest->GetWinConditionInfo(0), "win in 90");
  EXPECT_EQ(quest->GetWinConditionInfo(1), "protect Keeper Ayla");
  // Card 9999 has no record, so the text is empty and the id is logged. An index past the last
  // condition is also empty, but without a message.
  EXPECT_EQ(quest->GetWinConditionInfo(2), "");
  EXPECT_EQ(Logged("Win condition specify card, invalid ID: 9999"), 1);
  EXPECT_EQ(quest->GetWinConditionInfo(3), "");
  // The unknown card is left out together with its value, and " and " stands only between those
  // that remain.
  EXPECT_EQ(quest->GetStarConditionInfo(0), "Ayla: 500 and Mira: 800");
  EXPECT_EQ(Logged("Star condition specify card, invalid ID: 9999"), 1);
  EXPECT_EQ(quest->GetStarConditionInfo(1), "within 90");
  EXPECT_EQ(quest->GetStarConditionInfo(2), "win");
}

TEST_F(QuestTest, QuickAccessPutsTheLatestOpenOnesFirst) {
  BattleMapData::Infos all;
  for (auto [area, quest, isOpen] :
       {std::tuple(3, 1, false), std::tuple(1, 9, true), std::tuple(2, 4, true),
        std::tuple(1, 1, false), std::tuple(2, 5, true)}) {
    auto info = std::make_shared<Quest>();
    info->areaID = area;
    info->questID = quest;
    // Waits for a quest that nobody has won, which keeps this one closed.
    if (!isOpen) info->preBattle = {{"9", {9}}};
    all.push_back(info);
  }
  // A list that fits the limit comes back in its old order; sorting starts only when something has
  // to be left out.
  EXPECT_EQ(BattleMapData::GetSortedQuestForSpeedAccess(all, 5), all);
  // Open quests run from the highest area and quest down: 2-5, 2-4, 1-9. Closed ones follow from
  // the lowest up, so 1-1 takes the fourth place and 3-1 falls away.
  EXPECT_EQ(BattleMapData::GetSortedQuestForSpeedAccess(all, 4),
            (BattleMapData::Infos{all[4], all[2], all[1], all[3]}));
}

TEST_F(QuestTest, BenefitsChangeCostAndPlays) {
  AccountPort::Current().withBenefits = [](int value, std::string_view condition, int areaID,
                                           int questID) {
    // Quest -1 stands for the area as a whole, which is how the area below gets the benefit too.
    bool isHere = areaID == 1 && (questID == 2 || questID == -1);
    if (!isHere) return AccountPort::Benefited{value, false};
    return AccountPort::Benefited{condition == "times" ? value + 2 : value / 2, true};
  };
  AccountPort::Current().playLogCount = [](std::string_view key) { return key == "plays" ? 4 : 0; };
  Quest quest;
  quest.areaID = 1;
  quest.questID = 2;
  quest.cost = 10;
  bool hasBenefit = false;
  EXPECT_EQ(quest.GetCost(&hasBenefit), 5);
  EXPECT_TRUE(hasBenefit);
  // Without a log key there is no limit, told by -1.
  EXPECT_EQ(quest.RestDailyTimes(), -1);
  quest.playLogKey = "plays";
  quest.playLogLimit = 3;
  // The benefit raises the limit from 3 to 5, and 4 plays are used up, which leaves 1.
  EXPECT_EQ(quest.RestDailyTimes(), 1);

  BattleAreaInformation area;
  area.id = 1;
  EXPECT_EQ(area.RestDailyTimes(), -1);
  EXPECT_TRUE(area.CanUse());
  // Takes over just the key and the limit of the quest, so the area counts the same 4 plays.
  area.playLogLimit = PlayLogLimit(quest);
  EXPECT_EQ(area.RestDailyTimes(), 1);
  EXPECT_FALSE(area.CanUse(5));
}

TEST_F(QuestTest, AreasOpenByTheirOwnRules) {
  // Area 301 has two records: one that is over and one that waits for quests 4 and 5. Both count
  // in the list of the category, which makes three with area 305.
  SetAreas(R"([{"id": 301, "category": 103, "dateBegin": "2020/1/1", "dateEnd": "2020/1/2"},
    {"id": 301, "category": 103, "preBattle": {"1": [4, 5]}}, {"id": 305, "category": 103},
    {"id": 1, "name": {"en": "Coast"}, "mapName": "coast"},
    {"id": 6, "level": 9, "dateBegin": "2030/1/1", "dateEnd": "2030/1/2", "preBattle": {"1": [4]}},
    {"id": 7, "preBattle": {"1": []}}])");
  AddMap("coast", R"([{"areaID": 1, "questID": 4, "questName": {"en": "Low tide"}}])");
  BattleAreaData& areas = BattleAreaData::GetInstance();
  EXPECT_EQ(areas.GetLatestAreaByCategory(BattleAreaData::Category::EVENT), 301);
  EXPECT_EQ(areas.GetLatestAreaByCategory(BattleAreaData::Category::MAIN), -1);
  EXPECT_EQ(areas.GetDataInfo(BattleAreaData::Category::EVENT).size(), 3u);
  EXPECT_EQ(areas.GetAreaName(1), "Coast");

  progress["1"]["4"] = {0};
  // Quest 4 alone is not enough; the second record wants quest 5 as well.
  EXPECT_FALSE(areas.IsAvailableArea(301));
  progress["1"]["5"] = {0};
  // One open record opens the area, even though the other is over.
  EXPECT_TRUE(areas.IsAvailableArea(301));
  // A rule that names an area but no quests cannot be met, so area 7 stays closed. Area 8 has no
  // record and is closed too.
  EXPECT_FALSE(areas.IsAvailableArea(7));
  EXPECT_FALSE(areas.IsAvailableArea(8));

  // Quest 4 has to be open again, or its reason would be missing from the text below.
  progress = {};
  // The beginning lies ahead, so this time the date names it. The level comes between the date and
  // the battles.
  EXPECT_EQ(areas.GetDataInfo(6)->GetLockStatus().lockReason,
            "from 2030/1/1\nlevel 9\nwin Coast: Low tide");
  EXPECT_EQ(areas.GetDataInfo(7)->GetLockStatus().lockReason, "win Coast: ");

  EXPECT_EQ(BattleAreaInformation::GetCategory("tab_2"), BattleAreaData::Category::EVENT);
  // Tabs that are not known give NONE, and a category that has no tab gives an empty text.
  EXPECT_EQ(BattleAreaInformation::GetCategory("tab_3"), BattleAreaData::Category::NONE);
  EXPECT_EQ(BattleAreaInformation::GetCategory(BattleAreaData::Category::PVE_WB), "");
}

TEST_F(QuestTest, PointsAreFoundByKeyAndType) {
  DefPointData& points = DefPointData::GetInstance();
  points.SetDataInfo(R"([{"id": 1, "key": "ap", "isPoint": true, "consume_times": 60},
    {"id": 21, "key": "sp_battletimes", "consume_times": -1, "playLogKey": "recover"}])");
  AccountPort::Current().point = [](std::string_view key) { return key == "ap" ? 12.9 : 0; };
  // The account keeps 12.9, but whole points are shown and the rest is cut off, not rounded.
  EXPECT_EQ(points.GetDataInfo("ap")->GetPointByInfo(nullptr), 12);
  EXPECT_EQ(points.GetDataInfo(DefPointData::Type::tp_castle), nullptr);
  EXPECT_EQ(Logged("Missing DefPointData Information. type:tp_castle"), 1);

  auto plays = points.GetDataInfo(DefPointData::Type::sp_battletimes);
  // The area and the quest are added to the key, so recoveries are counted for each quest by
  // itself.
  EXPECT_EQ(plays->GetPlayLogKey({5, 2}), "recover_5_2");
  // These points belong to a quest, so without one there is no number to give.
  EXPECT_EQ(plays->GetPointByInfo(nullptr), -1);
  EXPECT_EQ(plays->GetRecoverPointByInfo(nullptr), -1);
  Quest quest;
  quest.playLogKey = "plays";
  quest.playLogLimit = 3;
  // No plays are logged, so the whole limit of 3 is left, and as many recoveries.
  EXPECT_EQ(plays->GetPointByInfo(&quest), 3);
  EXPECT_EQ(plays->GetRecoverPointByInfo(&quest), 3);
}
