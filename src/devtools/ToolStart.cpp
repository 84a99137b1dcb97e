/*
 * Prepares a developers' scene and then opens its tool. The order matters: the client info fetched
 * first holds the addresses from which the tables and later the asset bundles are loaded. Where a
 * check fails, the reason is logged, a quit event is posted, and false travels up to ToolScene,
 * which then goes no further.
 */
#include "devtools/ToolStart.h"

#include "core/files/AssetBundleManager.h"
#include "core/files/FileManager.h"
#include "core/files/LocalDatabase.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/SystemConfig.h"
#include "engine/Log.h"
#include "engine/input/Input.h"
#include "engine/objects/Object.h"
#include "masterdata/MasterDataManager.h"
#include "model/ClientData.h"
#include "net/ServerUtil.h"
#include "net/SignInAPI.h"
#include "ui/framework/screens/Ask.h"

REGISTER_COMPONENT(ToolScene);

namespace {
constexpr float kPause = 0.5f;
constexpr char kFailed[] = "MasterData 下載失敗";
constexpr char kClosed[] = "MasterData 下載失敗 (伺服器維修中?!)";

// Quitting only posts an event, so the routine must still end itself; the false returned here is
// meant to be passed on.
bool GiveUp(const char* reason) {
  LogWarning(reason);
  ToolStart::Quit();
  return false;
}

RoutineOf<bool> DownloadMasterData() {
  // With the setting at "true" both the download and the cache check are skipped, but the setup
  // below still runs.
  if (SystemConfig::instance().global().Get("isLocalStaticData") != "true") {
    co_await LocalDatabase::InitialDownload(ClientData::instance().clientInfo->fileurl() +
                                            "table/clientData.zip");
    // The download hands back no result here, so a missing local cache is what counts as its
    // failure.
    if (!LocalDatabase::HasLocalCache()) co_return GiveUp(kClosed);
  }
  LogInfo("MasterData 下載完成");
  co_await Seconds(kPause);
  LogInfo("MasterData 解壓縮中");
  co_await MasterDataManager::instance().Setup();
  if (MasterDataManager::instance().HasFailed()) co_return GiveUp(kFailed);
  co_await Seconds(kPause);
  ServerUtil::SyncServerTime();
  co_await Seconds(kPause);
  LogInfo("MasterData 準備完畢");
  co_return true;
}
}  // namespace

RoutineOf<bool> ToolStart::EnterTitle() {
  LogInfo("資料初始化");
  co_await NextFrame();
  co_await SystemConfig::LoadConfigFromURL();
  co_await Seconds(kPause);
  LogInfo("開始下載MasterData");
  const auto info = co_await AskFor<APIData::ClientInfo>(
      Asking{.covers = false, .showsFailure = false}, ServerAPI::DownloadClientInfo);
  // No answer at all and an answer that is empty or carries an error code are logged with
  // different reasons.
  if (info.IsUnanswered()) co_return GiveUp(kFailed);
  if (!info || info.errorCode != 0) co_return GiveUp(kClosed);
  // Must be stored before the next call, which reads the file address from it.
  ClientData::instance().clientInfo = info.reply;
  co_return co_await DownloadMasterData();
}

Routine ToolStart::OpenPackages() {
  using AssetBundles::AssetBundleManager;
  // Relies on the client info that EnterTitle stores, so it may run only after that returned true.
  AssetBundleManager::SetSourceAssetBundleURL(ClientData::instance().clientInfo->cdnurl());
  co_await AssetBundleManager::Initialize();
  co_await AssetBundleManager::PrepareAllAssetBundle();
}

void ToolStart::Quit() { Input::Main().Post({InputEvent::Quit}); }

Routine ToolScene::Open() {
  ClientConfig::PreCheckFile();
  if (!co_await ToolStart::EnterTitle()) co_return;
  co_await ToolStart::OpenPackages();
  waiting->SetActive(false);
  FileManager::OpenUI("workshop", tool, &GetObject());
}
