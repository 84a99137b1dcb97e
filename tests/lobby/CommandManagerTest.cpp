// Each command leads to a screen that writes down what it was told.
#include "core/PackageForTests.h"
#include "core/texts/Caption.h"
#include "engine/objects/Template.h"
#include "engine/values/TextFormat.h"
#include "lobby/LobbyWithContent.h"
#include "lobby/commands/CommandButton.h"
#include "lobby/commands/CommandData.h"
#include "lobby/commands/CommandManager.h"
#include "lobby/commands/Destinations.h"
#include "masterdata/items/Stuff.h"
#include "masterdata/quests/BattleMapData.h"
#include "ui/framework/cells/UITemplateCard.h"
#include "ui/framework/screens/UILoading.h"
#include "ui/framework/screens/UIViewFlow.h"

namespace {

// The fake screens are built from templates by their class names and get no pointer to a test, so
// they write to this shared string. It outlives each test and is emptied by the fixture and by
// Run().
std::string told;
// Writes the word, each value behind a space, and a closing semicolon. Tell("shops", "shop", 2, 7,
// -1) adds "shops shop 2 7 -1;". The comma fold keeps the values in the order of the arguments.
template <typename... Values>
void Tell(std::string_view what, const Values&... values) {
  told += what;
  ((told += Format(" {0}", values)), ...);
  told += ";";
}
// Lists are noted by their length, so [5, 6] appears as 2 and a missing list as 0.
int CountOf(const std::vector<int>& list) { return static_cast<int>(list.size()); }

class FakeShops : public UIViewFlow, public CommerceScreen {
 public:
  void PresetSelect(const std::string& tab, int shopID, int goodsID, int param) override {
    Tell("shops", tab, shopID, goodsID, param);
  }
  FIELDS(FakeShops, UIViewFlow)
};
// Registration is what lets the templates of the fixture name this class as a key, as in
// {"FakeShops": {}}. The same holds for the other fakes.
REGISTER_COMPONENT(FakeShops);

// Serves two interfaces whose PresetSelect() methods differ only in their parameters. The first
// word, "tasks" or "groups", shows through which of them a command came.
class FakeTasks : public UIViewFlow, public TaskScreen, public TaskGroupScreen {
 public:
  void PresetSelect(int tab, int taskID, const std::vector<int>& taskIDs) override {
    Tell("tasks", tab, taskID, CountOf(taskIDs));
  }
  void PresetSelect(int groupID, std::vector<int> groupIDs) override {
    Tell("groups", groupID, CountOf(groupIDs));
  }
  FIELDS(FakeTasks, UIViewFlow)
};
REGISTER_COMPONENT(FakeTasks);

// An area may be picked by number or by category. The category is written as its number, so area 3
// of the fixture gives "category 101;".
class FakeQuests : public UIViewFlow, public QuestScreen {
 public:
  void PresetSelect(int areaID, int questID) override { Tell("quest", areaID, questID); }
  void PresetSelect(BattleAreaData::Category category) override {
    Tell("category", static_cast<int>(category));
  }
  FIELDS(FakeQuests, UIViewFlow)
};
REGISTER_COMPONENT(FakeQuests);

class FakeCard : public UIViewFlow, public CardScreen {
 public:
  void InitialData(const std::string& assetID) override { Tell("card", assetID); }
  FIELDS(FakeCard, UIViewFlow)
};
REGISTER_COMPONENT(FakeCard);

class FakeSelector : public UIViewFlow, public CharacterSelectorScreen {
 public:
  void SetupForProfiles() override { Tell("selector"); }
  FIELDS(FakeSelector, UIViewFlow)
};
REGISTER_COMPONENT(FakeSelector);

class FakeFinder : public UIViewFlow, public ItemFinder {
 public:
  void Setup(const Stuff& wanted, RecordPtr<ItemInformation>, Use) override {
    Tell("find", wanted.id, wanted.amount);
    // This fake turns itself on after noting the request, while the others leave that to whoever
    // opens them.
    SetActive(true);
  }
  FIELDS(FakeFinder, UIViewFlow)
};
REGISTER_COMPONENT(FakeFinder);

// Imitates a screen that is told its campaign first and turns to its map later. The callback waits
// for enabled(), and isRefreshing lets a test hold the screen in its drawing phase.
class FakeCampaign : public UIViewFlow, public CampaignScreen {
 public:
  void SetupCampaign(const std::string& campaign) override { Tell("campaign", campaign); }
  void SetEnableCB(std::function<void()> action) override { enableCB = std::move(action); }
  // The quest screen is a second component on the same object; the UIWorldbossInfo template puts
  // FakeQuests beside this class.
  QuestScreen* Map() override { return GetComponent<QuestScreen>(); }
  bool IsRefreshing() const override { return isRefreshing; }
  void EnterMapMode() override { Tell("map"); }
  void enabled() override {
    UIViewFlow::enabled();
    // The callback is taken out before it runs. It therefore runs once even if the screen is
    // enabled again, and a new callback set from within it is not lost.
    if (auto action = std::exchange(enableCB, {})) action();
  }
  std::function<void()> enableCB;
  // Static, because a test sets it before the screen exists. The constructor of the fixture lowers
  // it again for the next test.
  static inline bool isRefreshing = false;
  FIELDS(FakeCampaign, UIViewFlow)
};
REGISTER_COMPONENT(FakeCampaign);

class CommandManagerTest : public LobbyWithContent {
 protected:
  CommandManagerTest() {
    told.clear();
    FakeCampaign::isRefreshing = false;
    Fill("Map/BattleArea", R"([
        {"id": 3, "category": 101, "mapName": "quests", "name": {"en": "Salt Stairs"}},
        {"id": 4, "category": 103, "mapName": "quests", "level": 20}])");
    BattleMapData::GetInstance().markMapName = "quests";
    // Quest 2 of area 3 asks for quest 1 of the same area. No win is entered here, so quest 1 is
    // open and quest 2 is locked, while area 4 is closed by its level of 20.
    BattleMapData::GetInstance().SetDataInfo(R"([
        {"areaID": 3, "questID": 1, "questName": {"en": "Wet Steps"}},
        {"areaID": 3, "questID": 2, "preBattle": {"3": [1]}},
        {"areaID": 4, "questID": 1}])");
    // A fresh profile reaches level 1 but not 9. So base character 10001 is open, while 10002 and
    // FARMING are locked.
    Fill("Next", R"([{"id": 1, "systemKey": "FARMING", "PlayerLevel": 9},
                     {"id": 2, "systemKey": "baseCharacter_10001", "PlayerLevel": 1},
                     {"id": 3, "systemKey": "baseCharacter_10002", "PlayerLevel": 9}])");
    account.myProfile = std::make_shared<UserInfo>();
    for (int id : {10101, 10001, 10002}) {
      account.myCards.push_back(std::make_shared<Card>("C" + std::to_string(id), id, 0, 0, 0, 0));
    }
  }

  // Empties the record, executes the command and lets 0.05 s pass so that screens can open. The
  // result is a copy; what screens write later is found in told itself.
  static std::string Run(const std::string& json) {
    told.clear();
    CommandManager::Execute(json);
    Play(0.05f);
    return told;
  }
  // Gives an empty string when no screen is open, which is how the tests for refused commands
  // check that nothing opened.
  static std::string TopScreen() {
    UIViewFlow* top = UIViewFlow::GetTop();
    return top ? top->GetObject().Name() : "";
  }

  // In front of the game's own package of that name.
  std::shared_ptr<Package> screens = Package::OpenBytes(
      "screens",
      MakePackage({{"template/UICommercePanel", R"({"FakeShops": {}})"},
                   {"template/UIShopPanel_above", R"({"FakeShops": {}})"},
                   {"template/UITaskPanel", R"({"FakeTasks": {}})"},
                   {"template/UITaskGroup", R"({"FakeTasks": {}})"},
                   {"template/QuestSelector", R"({"FakeQuests": {}})"},
                   {"template/MemoryPanel", R"({"FakeQuests": {}})"},
                   {"template/UICardPanel", R"({"UIViewFlow": {}})"},
                   {"template/CharaProfile", R"({"FakeCard": {}})"},
                   {"template/CharaProfile_Base", R"({"FakeCard": {}})"},
                   {"template/CharacterSelector", R"({"FakeSelector": {}})"},
                   {"template/SpeedAccess", R"({"FakeFinder": {}})"},
                   {"template/UIWorldbossInfo", R"({"FakeCampaign": {}, "FakeQuests": {}})"}}));
};

TEST_F(CommandManagerTest, TellsEachScreenWhatToShow) {
  struct Case {
    const char *command, *told, *screen;
  };
  // A number missing from the command reaches the screen as -1. The first case gives shop 2 and
  // goods 7 but no third number, hence "shops shop 2 7 -1;".
  for (const Case& each : {
           Case{R"({"type": 1, "param1": 2, "param2": 7})", "shops shop 2 7 -1;",
                "UICommercePanel"},
           Case{R"({"type": 7, "param1": 2})", "shops shop 2 -1 -1;", "UIShopPanel_above"},
           Case{R"({"type": 8, "param1": 4})", "shops cashier -1 -1 4;", "UICommercePanel"},
           Case{R"({"type": 2, "param1": 1, "pArray1": [5, 6]})", "tasks 1 -1 2;", "UITaskPanel"},
           Case{R"({"type": 2, "strParam1": "screens", "strParam2": "UITaskGroup"})",
                "tasks -1 -1 0;", "UITaskGroup"},
           Case{R"({"type": 103, "param1": 0})", "groups -1 0;", "UITaskGroup"},
           Case{R"({"type": 4, "param1": 3, "param2": 1})", "quest 3 1;", "QuestSelector"},
           Case{R"({"type": 4, "param1": 3})", "category 101;", "QuestSelector"},
           Case{R"({"type": 4})", "quest -1 -1;", "QuestSelector"},
           Case{R"({"type": 12, "param1": 3})", "quest 3 -1;", "MemoryPanel"},
           Case{R"({"type": 5, "param1": 10101, "strParam1": "C1"})", "card C1;", "CharaProfile"},
           Case{R"({"type": 5, "param1": 10001, "strParam1": "C2"})", "card C2;",
                "CharaProfile_Base"},
           Case{R"({"type": 5, "param1": 10002, "strParam1": "C3"})", "selector;",
                "CharacterSelector"},
           Case{R"({"type": 5})", "", "UICardPanel"},
           Case{R"({"type": 51})", "", "UICardPanel"},
           Case{R"({"type": 100, "param1": 20001, "param2": 3})", "find 20001 3;", "SpeedAccess"},
       }) {
    EXPECT_EQ(Run(each.command), each.told) << each.command;
    EXPECT_EQ(TopScreen(), std::string("screens_") + each.screen) << each.command;
    // Several cases in a row share a screen, and a command for a screen that is still open would
    // be passed over.
    lobby.Screens().CloseAllUI();
  }
  EXPECT_EQ(Message(), "");
}

TEST_F(CommandManagerTest, RefusesWhatIsLockedOrMissing) {
  struct Case {
    const char* command;
    std::string message;
  };
  // Each refusal has its own hint: area 8 is unknown, area 3 has no quest 9, and quest 2 waits for
  // "Wet Steps". Card 10103 is not among the three that the account owns, and type 13 lacks its
  // param1.
  for (const Case& each : {
           Case{R"({"type": 4, "param1": 8})",
                Caption::Get("2_lobby_commandManager_invaildHint_quest", "8")},
           Case{R"({"type": 4, "param1": 3, "param2": 9})",
                Caption::Get("2_lobby_commandManager_invaildHint_area", "3 9")},
           Case{R"({"type": 4, "param1": 3, "param2": 2})",
                Caption::Get("2_lobby_areaLock_preBattle", {"Salt Stairs", "Wet Steps"})},
           Case{R"({"type": 5, "param1": 10103})",
                Caption::Get("2_lobby_character_didntOwnThisCard")},
           Case{R"({"type": 13})", Caption::Get("2_lobby_commandManager_invaildHint_param1")},
           Case{R"({"type": 19})", Caption::Get("ui_locker_hint_playerLevel", "9")},
           Case{"null", "找不到指令 (command null)"},
       }) {
    Run(each.command);
    EXPECT_EQ(Message(), each.message) << each.command;
    // Dismisses the popup, so that Message() in the next round belongs to the next command.
    UIPopUp_::ins->OK();
  }
  EXPECT_EQ(told, "");
  EXPECT_EQ(TopScreen(), "");
}

TEST_F(CommandManagerTest, ALockedAreaIsToldOnTheScreenOfItsKind) {
  // A quest locked by an earlier battle opens no screen, but an area locked by level does. The
  // selector is given the category 103 instead of the quest, and the hint appears with it.
  EXPECT_EQ(Run(R"({"type": 4, "param1": 4, "param2": 1})"), "category 103;");
  EXPECT_EQ(Message(), Caption::Get("2_lobby_areaLock_level", "20"));
  EXPECT_EQ(TopScreen(), "screens_QuestSelector");
}

TEST_F(CommandManagerTest, AShownScreenStaysAsItIs) {
  Run(R"({"type": 2, "param1": 1})");
  // The second command is dropped as a whole: the open screen does not learn of the new tab 2.
  // After Close() the same command gets through.
  EXPECT_EQ(Run(R"({"type": 2, "param1": 2})"), "");
  EXPECT_EQ(log.back(), "Already open UI(screens, UITaskPanel), don't reopen again.");
  UIViewFlow::GetTop()->Close();
  EXPECT_EQ(Run(R"({"type": 2, "param1": 2})"), "tasks 2 -1 0;");
}

TEST_F(CommandManagerTest, ACampaignTurnsToItsMapOnceItHasDrawnItself) {
  Configure(R"({"event_uiBundle": "screens"})");
  FakeCampaign::isRefreshing = true;
  // Here "#" marks a key to look up, other than in the lobby buttons where it marks a literal
  // name. "#event_uiBundle" becomes screens through the configuration above.
  const char* command = R"({"type": 101, "strParam1": "#event_uiBundle",
                            "strParam2": "UIWorldbossInfo", "strParam3": "tide", "param2": -2})";
  EXPECT_EQ(Run(command), "campaign tide;");
  // The screen knows its campaign but is still drawing, so the loading sign stays and "map;" is
  // missing. Once isRefreshing falls, 0.05 s suffice for both to change.
  EXPECT_EQ(UILoading::Count(), 1);
  FakeCampaign::isRefreshing = false;
  Play(0.05f);
  // Reads told directly, since another Run() would empty the record and send the command again.
  EXPECT_EQ(told, "campaign tide;map;");
  EXPECT_EQ(UILoading::Count(), 0);
}

TEST_F(CommandManagerTest, OpensOnlyWhatThePackagesHold) {
  // Names with path parts, a package without an asset, broken JSON, a bare JSON string and empty
  // text all end in silence. The text null differs: it parses and brings up a hint.
  for (const char* command : {
           R"({"type": 101, "strParam1": "../screens", "strParam2": "UITaskPanel"})",
           R"({"type": 101, "strParam1": "/etc", "strParam2": "passwd"})",
           R"({"type": 101, "strParam1": "C:\\screens", "strParam2": "UITaskPanel"})",
           R"({"type": 101, "strParam1": "screens", "strParam2": "../template/UITaskPanel"})",
           R"({"type": 101, "strParam1": "screens"})",
           R"({"type": 21})",
           R"({"type": 4, "param1": )",
           R"("quest")",
           "",
       }) {
    EXPECT_EQ(Run(command), "") << command;
    EXPECT_EQ(TopScreen(), "") << command;
    EXPECT_EQ(Message(), "") << command;
  }
}

TEST_F(CommandManagerTest, AButtonCanSendANumberOfTheScreenAroundIt) {
  std::vector<TemplateProblem> problems;
  // The button finds its value by component and field name on its own object. The reference
  // outweighs the written param1 of 1, so the field value 5 is what the screen is told.
  Object& original = ReadTemplate(
      Json::Parse(R"({"UITemplateCard": {}, "CommandButton": {"type": 2,
      "param1": 1, "paramContent": {"param1_reference": "UITemplateCard.stuffOwnStatus_version"}}})"),
      [](const std::string&) { return nullptr; }, problems);
  EXPECT_TRUE(problems.empty());
  original.Get<UITemplateCard>()->stuffOwnStatus_version = 5;
  // No frame passes before the check below, so the command has to reach the screen within this
  // call.
  original.Get<CommandButton>()->OnClk();
  original.Destroy();
  EXPECT_EQ(told, "tasks 5 -1 0;");
}

TEST_F(CommandManagerTest, TellsCommandsApart) {
  Fill("Expedition", R"([{"id": 7, "isEternal": true}, {"id": 8}])");
  CommandData quest(CommandType::QUEST, 3, 12);
  // The parts are the type in three digits, param1 in six and param2 in three. A minus sign stands
  // in front of the padding, so -1 becomes -001.
  EXPECT_EQ(quest.GetUID(), "004_000003_012");
  quest.param2 = -1;
  EXPECT_EQ(quest.GetUID(), "004_000003_-001");
  // A UID set by hand wins over the one put together from the numbers.
  quest.overwriteUID = "first";
  EXPECT_EQ(quest.GetUID(), "first");
  // For expeditions the id moves to the last part, and the middle tells the kind: 0 for an eternal
  // one such as 7, 1 for the others such as 8.
  EXPECT_EQ(CommandData(CommandType::EXPEDITION, 7, -1).GetUID(), "014_000000_007");
  EXPECT_EQ(CommandData(CommandType::EXPEDITION, 8, -1).GetUID(), "014_000001_008");
}

}  // namespace
