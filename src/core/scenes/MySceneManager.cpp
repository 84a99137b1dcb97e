#include "core/scenes/MySceneManager.h"

#include <algorithm>
#include <memory>

#include "core/Ports.h"
#include "core/files/AssetBundleManager.h"
#include "core/files/LocalDatabase.h"
#include "core/scenes/AndroidBackManager.h"
#include "core/scenes/CoRoutineHub.h"
#include "engine/Log.h"
#include "engine/Singleton.h"

namespace {
using Type = MySceneManager::Type;

struct History {
  Type last = Type::NONE, next = Type::NONE;
  // Held on the way to the scene that says why the player has to sign in anew.
  std::weak_ptr<BackKeyLock> sendingAway;
};

struct Mode {
  Type type;
  const char* scene;
  // What the history keeps; NONE leaves it as it is.
  Type remembered;
};
constexpr Mode kModes[] = {
    {Type::TITLE, "0_Title", Type::TITLE},
    {Type::CORVINA_INITIAL, "0_Title", Type::TITLE},
    {Type::DOWNLOAD, "1_Download_Avatar", Type::DOWNLOAD},
    {Type::AVATAR, "1_Download_Avatar", Type::DOWNLOAD},
    {Type::LOBBY, "2_Lobby", Type::LOBBY},
    {Type::BATTLE, "4_battle", Type::BATTLE},
    {Type::FORCE_RE_LOGIN, "80_ForceReLogin", Type::NONE},
    {Type::RESOURCE_CHECK, "90_ResourceCheck", Type::RESOURCE_CHECK},
};

// The time in which the lobby turns black.
constexpr float kBlackenSeconds = 1.45f;

const char* SceneInLobby(Type type) {
  if (type == Type::GACHA) return "3_Gacha";
  if (type == Type::GACHA_ANIM) return "3_GachaAnimate";
  if (type == Type::CASTLE_EDITOR) return "10_CastleEditor";
  return nullptr;
}

// Gives the back key free also where the change never comes about.
using Lock = std::shared_ptr<BackKeyLock>;

Lock OnScenstart() {
  CorePorts::Current().openSceneCover();
  return std::make_shared<BackKeyLock>();
}

// Also when the scene could not be had: the player stays where they are.
Routine ReleaseWhenDone(AsyncOperation loading, Lock lock) {
  co_await Until([loading] { return loading.IsDone(); });
  lock.reset();
  CorePorts::Current().closeSceneCover();
}
AsyncOperation LoadCovered(const std::string& scene, Lock lock, LoadMode mode = LoadMode::Single) {
  AsyncOperation loading = SceneManager::Load(scene, mode);
  CoRoutineHub::GetInstance().StartRoutine(ReleaseWhenDone(loading, std::move(lock)));
  return loading;
}

Routine GoTitle(Lock lock) {
  LogInfo("Prepare to Go Title!");
  CorePorts::Current().dropPreparedFigures();
  LocalDatabase::ClearTable();
  AssetBundles::AssetBundleManager::UnloadAllAssetBundle();
  AsyncOperation release = SceneManager::ReleaseUnused();
  co_await Until([release] { return release.IsDone(); });
  co_await NextFrame();
  LogInfo("Go Title!");
  CorePorts::Current().greetAgain();
  LoadCovered("0_Title", std::move(lock));
}

void ExecuteSwitchScene(const Mode& mode, Lock lock) {
  if (mode.remembered != Type::NONE) {
    MySceneManager::LastScene() = MySceneManager::NextScene();
    MySceneManager::NextScene() = mode.remembered;
  }
  if (mode.remembered == Type::TITLE) {
    CoRoutineHub::GetInstance().StartRoutine(GoTitle(std::move(lock)));
    return;
  }
  if (mode.type == Type::LOBBY) CorePorts::Current().resetBusyOverlay();
  LoadCovered(mode.scene, std::move(lock));
}
}  // namespace

Type& MySceneManager::LastScene() { return Singleton<History>().last; }
Type& MySceneManager::NextScene() { return Singleton<History>().next; }

void MySceneManager::SwitchScene(Type type) {
  // Whatever else the player has asked for: no request is answered any more.
  std::weak_ptr<BackKeyLock>& sendingAway = Singleton<History>().sendingAway;
  if (!sendingAway.expired()) return;
  CorePorts& ports = CorePorts::Current();
  ports.stopVoice();
  auto mode = std::find_if(std::begin(kModes), std::end(kModes),
                           [type](const Mode& entry) { return entry.type == type; });
  if (mode == std::end(kModes)) return;
  Lock lock = OnScenstart();
  if (type == Type::FORCE_RE_LOGIN) sendingAway = lock;
  // A lobby that goes with this frame would never turn black.
  const bool hasLobby = ports.hasLobby() && !SceneManager::IsLeavingAll();
  if (!hasLobby) return ExecuteSwitchScene(*mode, std::move(lock));
  ports.blackenLobby(type == Type::BATTLE ? 0 : kBlackenSeconds, [mode, lock]() mutable {
    ExecuteSwitchScene(*mode, std::move(lock));
    // The black lobby hides what follows. The back key stays locked until the scene has come.
    CorePorts::Current().closeSceneCover();
  });
}

MySceneManager::LoadingScene MySceneManager::GoScene(Type type, LoadMode mode) {
  CorePorts& ports = CorePorts::Current();
  ports.stopVoice();
  const char* scene = SceneInLobby(type);
  if (!scene) {
    LogWarning("Didn't maintain this type.");
    return {};
  }
  if (type == Type::GACHA && ports.inTutorial()) ports.tellTutorial("GoGachaScene");
  return LoadingScene(scene, mode);
}

MySceneManager::LoadingScene::LoadingScene(std::string name, LoadMode mode)
    : name_(std::move(name)), operation_(LoadCovered(name_, OnScenstart(), mode)) {}
