/*
 * Follows a change of scenes from the request to the new scene, with the game around it replaced
 * by ports that note what they were told. A switch covers the screen and locks the back key at
 * once, loads in later frames, and afterwards has to undo both. With a lobby present, the manager
 * first asks for it to be blackened and waits for the callback, which the fixture keeps so that a
 * test can choose the moment.
 */
#include "core/CoreTest.h"
#include "core/scenes/AndroidBackManager.h"
#include "core/scenes/MySceneManager.h"
#include "core/scenes/SafeMemoryCleaner.h"
#include "engine/objects/Object.h"

namespace {
using Type = MySceneManager::Type;

class MySceneManagerTest : public CoreTest {
 protected:
  MySceneManagerTest() {
    Object& content = Object::Create("content");
    // The same object is handed out for each scene, so it must not go away with the scene that is
    // left.
    content.KeepAcrossScenes();
    SceneManager::SetSource([this, &content](const std::string& name) {
      loaded.push_back(name);
      return &content;
    });
    CorePorts& ports = CorePorts::Current();
    ports.openSceneCover = [this] { isCovered = true; };
    ports.closeSceneCover = [this] { isCovered = false; };
    ports.stopVoice = [this] { ++stops; };
    ports.hasLobby = [this] { return isInLobby; };
    ports.blackenLobby = [this](float seconds, std::function<void()> end) {
      black = seconds;
      // Stored and not called, so the lobby stays on its way to black until a test calls
      // isBlack().
      isBlack = end;
    };
    ports.tellTutorial = [this](std::string event) { told = event; };
  }
  static void Step(int frames = 1) {
    for (int i = 0; i < frames; ++i) FrameLoop::Step(0.02f);
  }
  static int Locks() { return AndroidBackManager::GetInstance().islock(); }

  std::vector<std::string> loaded;
  std::string told;
  bool isCovered = false, isInLobby = false;
  int stops = 0;
  // No time that was asked for: 0 is a real request, so -1 shows that the port was not called.
  float black = -1;
  std::function<void()> isBlack;
};
}  // namespace

TEST_F(MySceneManagerTest, CoversTheChangeOfScenes) {
  MySceneManager::SwitchScene(Type::AVATAR);
  EXPECT_TRUE(isCovered);
  EXPECT_EQ(Locks(), 1);
  Step(2);
  EXPECT_EQ(loaded, std::vector<std::string>{"1_Download_Avatar"});
  EXPECT_FALSE(isCovered);
  EXPECT_EQ(Locks(), 0);
  EXPECT_EQ(stops, 1);
  // AVATAR is remembered as DOWNLOAD, whose scene it uses.
  EXPECT_EQ(MySceneManager::NextScene(), Type::DOWNLOAD);

  MySceneManager::SwitchScene(Type::LOBBY);
  Step();
  EXPECT_EQ(MySceneManager::LastScene(), Type::DOWNLOAD);
  MySceneManager::SwitchScene(Type::FORCE_RE_LOGIN);
  Step();
  EXPECT_EQ(loaded.back(), "80_ForceReLogin");
  // Logging in again leaves both records as they were, here LOBBY after DOWNLOAD.
  EXPECT_EQ(MySceneManager::NextScene(), Type::LOBBY);
  EXPECT_EQ(MySceneManager::LastScene(), Type::DOWNLOAD);
}

TEST_F(MySceneManagerTest, UncoversWhatIsThereWhenASceneIsMissing) {
  SceneManager::SetSource([](const std::string&) -> Object* { return nullptr; });
  MySceneManager::SwitchScene(Type::BATTLE);
  EXPECT_TRUE(isCovered);
  Step(2);
  EXPECT_FALSE(isCovered);
  EXPECT_EQ(Locks(), 0);
}

TEST_F(MySceneManagerTest, BlackensTheLobbyFirst) {
  isInLobby = true;
  MySceneManager::SwitchScene(Type::LOBBY);
  Step(3);
  EXPECT_FLOAT_EQ(black, 1.45f);
  // Three frames have passed, yet nothing loads before the lobby reports that it is black.
  EXPECT_TRUE(loaded.empty());
  EXPECT_TRUE(isCovered);
  isBlack();
  EXPECT_FALSE(isCovered);
  AndroidBackManager::GetInstance().LockBack();  // as the new scene may
  Step(2);
  EXPECT_EQ(loaded, std::vector<std::string>{"2_Lobby"});
  // The remaining lock is the new scene's own. The manager must release just the one that it took.
  EXPECT_EQ(Locks(), 1);
  MySceneManager::SwitchScene(Type::BATTLE);
  EXPECT_EQ(black, 0);
}

TEST_F(MySceneManagerTest, GivesTheBackKeyFreeWhereTheLobbyIsLeavingAlready) {
  isInLobby = true;
  MySceneManager::SwitchScene(Type::FORCE_RE_LOGIN);
  // This lobby drops the second callback, so only the first can still end a switch. Even so, the
  // scene loads once and no lock is left.
  CorePorts::Current().blackenLobby = [](float, const std::function<void()>&) {};
  MySceneManager::SwitchScene(Type::FORCE_RE_LOGIN);
  isBlack();
  Step(2);
  EXPECT_EQ(loaded, std::vector<std::string>{"80_ForceReLogin"});
  EXPECT_EQ(Locks(), 0);
}

TEST_F(MySceneManagerTest, StaysWhereItIsForAKindWithoutAScene) {
  isInLobby = true;
  // GACHA has a scene, but one that is loaded into the lobby with GoScene and not switched to.
  for (Type type : {Type::NONE, Type::GACHA, Type::CASTLE_EDITOR, static_cast<Type>(7000)}) {
    MySceneManager::SwitchScene(type);
  }
  Step(3);
  EXPECT_TRUE(loaded.empty());
  EXPECT_EQ(black, -1);
  EXPECT_FALSE(isCovered);
  EXPECT_EQ(Locks(), 0);
}

TEST_F(MySceneManagerTest, ReturnsToTheTitleWithEmptyTables) {
  LocalDatabase::AddTable("Card.json", Encipher("[1]"));
  bool greets = false;
  CorePorts::Current().greetAgain = [&] { greets = true; };
  MySceneManager::SwitchScene(Type::CORVINA_INITIAL);
  // The tables are emptied at once, before the title begins to load.
  EXPECT_EQ(LocalDatabase::GetTable("Card.json"), "");
  EXPECT_TRUE(loaded.empty());
  Step(4);
  EXPECT_EQ(loaded, std::vector<std::string>{"0_Title"});
  EXPECT_TRUE(greets);
  EXPECT_FALSE(isCovered);
  EXPECT_EQ(MySceneManager::NextScene(), Type::TITLE);
}

TEST_F(MySceneManagerTest, LoadsScenesIntoTheLobby) {
  CorePorts::Current().inTutorial = [] { return true; };
  Scene& lobby = SceneManager::Active();
  auto gacha = MySceneManager::GoScene(Type::GACHA, LoadMode::Additive);
  EXPECT_EQ(told, "GoGachaScene");
  // The handle is valid from the start, but its scene is there only after some frames.
  EXPECT_TRUE(gacha.IsValid());
  EXPECT_FALSE(gacha.GetScene());
  EXPECT_EQ(Locks(), 1);
  Step(2);
  ASSERT_TRUE(gacha.GetScene());
  EXPECT_EQ(gacha.GetScene()->Name(), "3_Gacha");
  EXPECT_EQ(&SceneManager::Active(), &lobby);
  EXPECT_EQ(Locks(), 0);
  // Adding a scene is no change of scenes, so the record stays empty.
  EXPECT_EQ(MySceneManager::NextScene(), Type::NONE);

  EXPECT_FALSE(MySceneManager::GoScene(Type::BATTLE, LoadMode::Additive).IsValid());
  EXPECT_EQ(Logged("Didn't maintain this type."), 1);
  EXPECT_FALSE(isCovered);
}

TEST_F(MySceneManagerTest, CleansUpOnceAfterEachScene) {
  Object::Create("cleaner").Add<SafeMemoryCleaner>();
  Ref<Object> second = Object::Create("second cleaner");
  second->Add<SafeMemoryCleaner>();
  Step();
  // The first cleaner stays and the second goes together with its object, or each scene would be
  // cleaned up twice.
  EXPECT_FALSE(second);
  int releases = 0;
  const int counting = SceneManager::OnReleaseUnused().Add([&] { ++releases; });
  for (Type type : {Type::LOBBY, Type::BATTLE}) {
    MySceneManager::SwitchScene(type);
    Step(4);
  }
  // The callback refers to a local variable and must not outlast the test.
  SceneManager::OnReleaseUnused().Remove(counting);
  EXPECT_EQ(releases, 2);
}
