/*
 * Checks what the lobby does once account data has arrived: which lesson opens, which notices are
 * queued, and what makes them wait. The tests set flags, won quests and open screens, call
 * MustTriggerAfterEveryGetUserData() and let frames pass. The notice ports of the fixture append
 * words to one string, so a single comparison covers both the choice and the order. Entering the
 * lobby may queue and log things too, so the constructor empties both records after Enter().
 */
#include <set>

#include "core/PackageForTests.h"
#include "core/scenes/MySceneManager.h"
#include "engine/Log.h"
#include "lobby/AfterRefresh.h"
#include "lobby/LobbyFixture.h"
#include "lobby/ports/NoticePorts.h"
#include "lobby/ports/ReminderPorts.h"
#include "masterdata/Table.h"
#include "model/account/UserInfoPrivate.h"
#include "net/Ports.h"

namespace {

// The table lists area 9 with the same category ahead of this one, yet the wins that unlock
// lessons are recorded under 7.
constexpr int kStory = 7;

struct AfterRefreshTest : LobbyFixture {
  AfterRefreshTest() {
    TableFile::Fill("Map/BattleArea.json",
                    R"([{"id": 9, "category": 101}, {"id": 7, "category": 101}, {"id": 3}])");
    // The values "settled" and "quick" are the flag names that the story cases put into
    // account.flags.
    Configure(R"({"flag_tutorial_settleExpedition": "settled",
                  "flag_tutorial_quickIdleGame": "quick"})");
    account.myProfile = std::make_shared<UserInfo>();
    account.myProfilePrivate = std::make_shared<UserInfoPrivate>();
    account.myProfilePrivate->isChangedProfileFirst = true;
    NoticePorts& ports = NoticePorts::Current();
    ports.queueLevelUp = [this](int level) { queued += "level " + std::to_string(level) + " "; };
    ports.queueAnnouncement = [this] { queued += "news "; };
    ports.queueLoginBonus = [this] { queued += "bonus "; };
    ports.queueNotice = [this] { queued += "notice "; };
    ports.queueBanners = [this] { queued += "banners "; };
    Enter();
    queued.clear();
    log.clear();
  }
  // And ever more of another area, so that she has always played since the last lesson.
  void Win(std::initializer_list<int> quests) {
    // Progress is rebuilt from nothing, so a quest that is not listed counts as not won. The first
    // call adds no quest of area 3, the second adds 0 to 19, the third 0 to 39.
    account.myQuestProgress.clear();
    for (int other = 0; other < played; ++other) {
      account.myQuestProgress["3"][std::to_string(other)] = {1};
    }
    played += 20;
    for (int quest : quests) {
      account.myQuestProgress[std::to_string(kStory)][std::to_string(quest)] = {1};
    }
  }
  void ComeBack() {
    Play(0.1f);
    lobby.Screens().CloseAllUI();
    Play(0.1f);
  }
  std::string queued;
  int played = 0;
};

TEST_F(AfterRefreshTest, TheStoryLeadsIntoItsTutorials) {
  constexpr char kMet[] = "TutorialSystemWarningndTachie";
  const std::vector<std::string> learned = {kMet, "TutorialCardLevelUp",
                                            "TutorialIdleGameCollection"};
  struct Case {
    std::initializer_list<int> won;
    std::vector<std::string> flags;
    const char* tutorial;
  };
  // Earlier lessons hold back later ones. With quests 8, 9, 11, 12 and the flag "settled" the
  // lesson is Tutorial_8_2; quest 13 turns it into Tutorial_9 until kMet is held, and then
  // Tutorial_8_2 is due again. An empty name means that no screen may open.
  const Case cases[] = {
      {{1, 4}, {}, ""},
      {{5}, {}, "Tutorial_3"},
      {{5, 8}, {}, "Tutorial_4"},
      {{8, 9}, {}, "Tutorial_5_gacha"},
      {{8, 9, 11}, {}, "Tutorial_6"},
      {{8, 9, 11, 12}, {}, "Tutorial_8_1"},
      {{8, 9, 11, 12}, {"settled"}, "Tutorial_8_2"},
      {{8, 9, 11, 12}, {"settled", "quick"}, "Tutorial_8_3"},
      {{8, 9, 11, 12, 13}, {"settled"}, "Tutorial_9"},
      {{8, 9, 11, 12, 13}, {kMet, "settled"}, "Tutorial_8_2"},
      {{8, 9, 11, 12, 13}, {kMet}, "Tutorial_cardLevelUp"},
      {{8, 9, 11, 12, 13}, {kMet, "TutorialCardLevelUp"}, "Tutorial_idleGameCollection"},
      // She has found the souvenirs by herself.
      {{8, 9, 11, 12, 13}, {kMet, "TutorialCardLevelUp", "EXPEDITION_COLLECTION"}, ""},
      {{8, 9, 11, 12, 13}, learned, ""},
  };
  // A set, because Tutorial_8_2 is expected by two cases but should go into the package once.
  std::set<std::string> names;
  for (const Case& entry : cases) {
    if (*entry.tutorial) names.insert(std::string("template/") + entry.tutorial);
  }
  PackageFiles templates;
  for (const std::string& name : names) templates.push_back({name, "{}"});
  const auto package = Package::OpenBytes("tutorialforce", MakePackage(templates));
  for (const Case& entry : cases) {
    Win(entry.won);
    account.flags = entry.flags;
    lobby.Refresh().MustTriggerAfterEveryGetUserData();
    const std::vector<Object*> shown = lobby.Screens().GetActiveUIs();
    // A screen is named after its package and template. With nothing open the bare prefix is
    // compared, which equals the prefix plus an empty tutorial name.
    EXPECT_EQ(shown.empty() ? "tutorialforce_" : shown.front()->Name(),
              std::string("tutorialforce_") + entry.tutorial);
    Win({});
    ComeBack();
  }
}

TEST_F(AfterRefreshTest, ALessonWaitsForTheOpenHallAndTheNextOneForAQuest) {
  const auto package = Package::OpenBytes(
      "tutorialforce", MakePackage({{"template/Tutorial_cardLevelUp", "{}"},
                                    {"template/Tutorial_idleGameCollection", "{}"},
                                    {"template/elsewhere", "{}"}}));
  const auto shown = [&] {
    const std::vector<Object*> screens = lobby.Screens().GetActiveUIs();
    return screens.empty() ? "" : screens.front()->Name();
  };
  account.flags = {"TutorialSystemWarningndTachie"};
  Win({8, 9, 11, 12, 13});
  // The lesson is due, but another screen covers the lobby. The request outlives the wait: after
  // the screens close, one frame is enough to open it, without a second trigger.
  lobby.Screens().OpenUI("tutorialforce", "elsewhere", true);
  lobby.Refresh().MustTriggerAfterEveryGetUserData();
  Play(0.1f);
  EXPECT_EQ(shown(), "tutorialforce_elsewhere");
  lobby.Screens().CloseAllUI();
  FrameLoop::Step(1 / 60.f);
  EXPECT_EQ(shown(), "tutorialforce_Tutorial_cardLevelUp");

  account.flags.push_back("TutorialCardLevelUp");
  ComeBack();
  lobby.Screens().OpenUI("tutorialforce", "elsewhere", true);
  ComeBack();
  lobby.Refresh().MustTriggerAfterEveryGetUserData();
  EXPECT_EQ(shown(), "");
  // This second Win() leaves area 7 as it was and adds quests 0 to 19 of area 3. Those newly
  // played quests let the next lesson through, which the trigger just before refused.
  Win({8, 9, 11, 12, 13});
  lobby.Refresh().MustTriggerAfterEveryGetUserData();
  EXPECT_EQ(shown(), "tutorialforce_Tutorial_idleGameCollection");
}

TEST_F(AfterRefreshTest, WhoeverLeavesDuringTheFirstRefreshIsNotMissed) {
  int reminded = 0;
  ReminderPorts::Current().start = [&] { ++reminded; };
  std::string errors;
  WatchErrors([&](std::string_view text) { errors += text; });
  lobby.Refresh().GetUserDataCB();
  EXPECT_EQ(reminded, 1) << "the reminders begin with the first account data";
  FrameLoop::Step(1 / 60.f);
  // The lobby goes away one frame after the refresh began, and the 0.2 s that follow give any
  // leftover step the time to report an error.
  top.Destroy();
  Play(0.2f);
  // The watcher holds a reference to the local string, so it is replaced before that string goes
  // out of scope.
  WatchErrors({});
  EXPECT_EQ(errors, "");
}

TEST_F(AfterRefreshTest, TheDaysNoticesComeOnce) {
  lobby.Refresh().MustTriggerAfterEveryGetUserData();
  EXPECT_EQ(queued, "");
  account.flags = {"TutorialEnd"};
  const int level = account.myProfile->GetLevel(), told = level - 1;
  LobbyMode::toldLevel() = told;
  lobby.Refresh().MustTriggerAfterEveryGetUserData();
  // The level passed on is the one last told, not the one reached.
  EXPECT_EQ(queued, "level " + std::to_string(told) + " news bonus notice banners ");
  queued.clear();
  LobbyMode::toldLevel() = level;
  lobby.Refresh().MustTriggerAfterEveryGetUserData();
  // News and bonus have had their turn and the level is told already, so a second pass queues just
  // the notice and the banners.
  EXPECT_EQ(queued, "notice banners ");
}

TEST_F(AfterRefreshTest, OnlyWhatTheServerSaysComesOverAScreen) {
  const auto package = Package::OpenBytes("elsewhere", MakePackage({{"template/elsewhere", "{}"}}));
  account.flags = {"TutorialEnd"};
  lobby.Screens().OpenUI("elsewhere", "elsewhere", true);
  lobby.Refresh().MustTriggerAfterEveryGetUserData();
  Play(0.1f);
  EXPECT_EQ(queued, "notice ");
  queued.clear();
  // Closing the screen is enough to bring the rest, with no further trigger, and the notice comes
  // a second time.
  ComeBack();
  EXPECT_EQ(queued, "news bonus notice banners ");
}

TEST_F(AfterRefreshTest, ALevelIsStillToldAfterANewSignIn) {
  account.myProfile->UID = "U-1";
  // The level is kept for the account with UID U-1. It survives greetAgain(), but under a profile
  // with the UID U-2 the same call gives nullopt.
  NetPorts::Current().keepLastLevel(4);
  CorePorts::Current().greetAgain();
  EXPECT_EQ(LobbyMode::toldLevel(), 4);
  account.myProfile = std::make_shared<UserInfo>();
  account.myProfile->UID = "U-2";
  EXPECT_EQ(LobbyMode::toldLevel(), std::nullopt);
}

TEST_F(AfterRefreshTest, WhileSomethingShowsThePassWaits) {
  account.flags = {"TutorialEnd"};
  CorePorts::Current().inTutorial = [] { return true; };
  lobby.Refresh().MustTriggerAfterEveryGetUserData();
  // The first cause is lifted before the second is set, so each of the two passes is held up by
  // one cause alone.
  CorePorts::Current().inTutorial = [] { return false; };
  NoticePorts::Current().isShowingUnlock = [] { return true; };
  lobby.Refresh().MustTriggerAfterEveryGetUserData();
  EXPECT_EQ(queued, "");
  NoticePorts::Current().isShowingUnlock = [] { return false; };
  lobby.Refresh().MustTriggerAfterEveryGetUserData();
  EXPECT_NE(queued, "");
}

TEST_F(AfterRefreshTest, AnArrivalIsDealtWithOnce) {
  account.flags = {"TutorialEnd"};
  // LastScene() hands out a reference to shared state. The pass sets it to LOBBY and lowers
  // isBackLobby, so a later pass no longer finds an arrival.
  MySceneManager::LastScene() = MySceneManager::Type::DOWNLOAD;
  LobbyMode::isBackLobby = true;
  lobby.Refresh().MustTriggerAfterEveryGetUserData();
  EXPECT_EQ(MySceneManager::LastScene(), MySceneManager::Type::LOBBY);
  EXPECT_FALSE(LobbyMode::isBackLobby);
}

}  // namespace
