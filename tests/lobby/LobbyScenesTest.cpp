/*
 * Checks how the lobby loads a scene over itself, hides it, shows it again and drops it, and what
 * happens when there is no such scene. The fixture puts its own source in place of the scene
 * files: it hands out one prepared object for one name, and null for other names or once isThere
 * is false. Frames have to run between a load and its callback, hence the calls to Play.
 */
#include "engine/objects/Scene.h"
#include "lobby/LobbyBlocker.h"
#include "lobby/LobbyFixture.h"
#include "lobby/LobbyScenes.h"

namespace {

using Type = MySceneManager::Type;

struct LobbyScenesTest : LobbyFixture {
  LobbyScenesTest() {
    // Set before Enter, so that the lobby's first frames already find this source.
    SceneManager::SetSource([this](const std::string& name) -> Object* {
      return isThere && name == "3_Gacha" ? &gacha : nullptr;
    });
    Enter();
  }
  // The source holds this fixture's address, so it must be gone before the fixture is.
  ~LobbyScenesTest() override { SceneManager::SetSource({}); }
  static Object& MakeGacha() {
    Object& scene = Object::Create("scene");
    scene.SetActive(false);
    Object::Create("gacha", &scene);
    return scene;
  }
  Object& gacha = MakeGacha();
  bool isThere = true;
};

TEST_F(LobbyScenesTest, ALoadedSceneCoversTheLobbyAndStaysForTheNextTime) {
  std::string calls;
  lobby.Scenes().LoadSceneIntoLobby(Type::GACHA, true, [&] { calls += "first "; });
  Play(1);
  EXPECT_EQ(calls, "first ");
  EXPECT_FALSE(LobbyMode::IsInLobby());
  Ref<Object> shown = lobby.Scenes().GetScene(Type::GACHA);
  ASSERT_TRUE(shown);
  EXPECT_TRUE(shown->IsActive());

  // With false the scene is hidden and kept; with true, as below, it is destroyed, and the Ref
  // turns empty after some frames.
  lobby.Scenes().ReleaseScene(Type::GACHA, false);
  EXPECT_TRUE(LobbyMode::IsInLobby());
  EXPECT_FALSE(shown->IsActive());
  // What was given first holds.
  lobby.Scenes().LoadSceneIntoLobby(Type::GACHA, false, [&] { calls += "second "; });
  Play(1);
  EXPECT_EQ(calls, "first first ");
  EXPECT_FALSE(LobbyMode::IsInLobby());
  EXPECT_EQ(lobby.Scenes().GetScene(Type::GACHA), shown.Get());

  lobby.Scenes().ReleaseScene(Type::GACHA, true);
  Play(0.1f);
  EXPECT_FALSE(shown);
}

TEST_F(LobbyScenesTest, WithoutTheSceneThePlayerGetsTheLobbyBack) {
  isThere = false;
  for (Type type : {Type::GACHA, Type::TITLE}) {
    lobby.Scenes().LoadSceneIntoLobby(type, true, [] { ADD_FAILURE(); });
    Play(1);
    EXPECT_TRUE(LobbyMode::IsInLobby());
    EXPECT_FALSE(lobby.Blocker().customBlackBlocker->IsActive());
    EXPECT_EQ(AndroidBackManager::GetInstance().islock(), 0);
  }
}

}  // namespace
