#include "player/PlayerInLobby.h"

#include "battle/rules/BattleDataCache.h"
#include "core/files/AssetBundleManager.h"
#include "core/files/LocalDatabase.h"
#include "core/scenes/MySceneManager.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/SystemConfig.h"
#include "lobby/LobbyDisplay.h"
#include "lobby/LobbyMode.h"
#include "lobby/popups/BannerShowings.h"
#include "localserver/ServerTime.h"
#include "masterdata/MasterDataManager.h"
#include "masterdata/lobby/BannerData.h"
#include "model/ClientData.h"
#include "net/CollectionName.h"
#include "net/LoginResult.h"
#include "net/ServerUtil.h"
#include "net/SignInAPI.h"
#include "startup/DownloadMode.h"
#include "startup/TitleMode.h"
#include "ui/framework/screens/Ask.h"

namespace {
using AssetBundles::AssetBundleManager;

constexpr const char* kDevice = "test-device";
constexpr Asking kQuietly{.covers = false, .showsFailure = false};

// The packages are opened where the packer has put them.
Routine OpenPackages(std::string content) {
  AssetBundleManager::SetSourceAssetBundleURL(content + "/served/");
  co_await AssetBundleManager::Initialize();
  co_await AssetBundleManager::PrepareAllAssetBundle();
}

// As if they had popped up earlier today.
void PassOverBanners() {
  for (const auto& banner : *BannerData::GetInstance().GetTable()) BannerShowings::Record(banner);
}

// What the title and the download scene do, without their screens and pauses.
Routine SignIn(std::string content) {
  ClientData& account = ClientData::instance();
  ClientConfig::PreCheckFile();
  TitleMode::InitializeSystemSetting();
  const RoutineHandle packages = StartRoutine(OpenPackages(content));
  co_await SystemConfig::LoadConfigFromURL();
  const auto info = co_await AskFor<APIData::ClientInfo>(kQuietly, ServerAPI::DownloadClientInfo);
  if (!info) throw std::runtime_error("the server does not say where the content lies");
  account.clientInfo = info.reply;
  co_await LocalDatabase::InitialDownload(info->fileurl() + "table/clientData.zip");
  co_await MasterDataManager::instance().Setup();
  ServerUtil::SyncServerTime();
  PassOverBanners();

  account.UpdateLocalDataCache(PlayerInLobby::kUID, "", kDevice);
  const auto login = co_await AskFor<APIData::LoginResult>(kQuietly, ServerAPI::Login, "");
  if (!login) throw std::runtime_error("the server refuses the sign-in");
  account.UpdateLocalDataCache(PlayerInLobby::kUID, login->userDataCache->publicID, kDevice);
  account.myProfile = login->avatarData;
  co_await packages;
  co_await DownloadMode::FetchAccount();
  MySceneManager::NextScene() = MySceneManager::Type::DOWNLOAD;
  MySceneManager::SwitchScene(MySceneManager::Type::LOBBY);
}
}  // namespace

PlayerInLobby::PlayerInLobby(Start start, const Change& change) : Player({.loadsScene = false}) {
  OnServer([&](Account& account) {
    // Not this month, or the lobby would greet with a birthday.
    const int month = DateTime::FromUnixMilliseconds(ServerTime()).Month() % 12 + 1;
    account["userdata"].Set("name", "Captain").Set("birthMonth", month).Set("birthDay", 1);
    account["userdata"].Set("hairID", 1).Set("faceID", 1);
    account["userdataprivate"].Set("eventName", "Captain");
    account["_deviceID"] = kDevice;
    if (start == Seasoned) {
      account.Season();
      // So few that the purse shows when the next one comes.
      account.SpendPoints("ap", account.Points("ap") - 90);
    }
    // The hall is as it is after the tutorials. Road.h leads to that of the very first day.
    if (start == Newcomer) account["flags"].Add("TutorialEnd");
    if (change) change(account);
  });
  Enter();
}

void PlayerInLobby::StartAgain() {
  Player::StartAgain();
  Enter();
}

void PlayerInLobby::Enter() {
  // The player before may have left on the way into a battle.
  BattleDataCache::ClearSetting();
  const RoutineHandle signIn = StartRoutine(SignIn(Server().GetOptions().content), "sign-in");
  WaitUntil([&] { return !signIn.IsRunning(); }, "end of the sign-in", 60);
  WaitUntil(LobbyMode::IsInLobby, "lobby");
  Settle();
  // Her greeting would lie over what a test looks at.
  LobbyMode::instance->Display().ForceStopCV();
}

void PlayerInLobby::Refresh() {
  const RoutineHandle fetching = StartRoutine(DownloadMode::FetchAccount());
  WaitUntil([&] { return !fetching.IsRunning(); }, "end of the refresh");
  Settle();
}
