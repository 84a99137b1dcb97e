/*
 * Brings the title up to the point where the player may press start. Enabling the component runs
 * EnterTitle, which restores the stored identity, waits for the first settings and loads the
 * configuration. The client information follows, then the version check, the master data and the
 * portal, and only after these does the start button appear. Each stage starts the next one, so a
 * stage that fails ends the chain and leaves a dialog or popup from which the player can go on.
 * ClientData carries the identity and the client information between the stages.
 */
#include <charconv>
#include <optional>

#include "core/files/FileManager.h"
#include "core/files/LocalDatabase.h"
#include "core/files/LocalFileHandler.h"
#include "core/scenes/TrackLogController.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "core/settings/ConfigStringData.h"
#include "core/settings/SystemConfig.h"
#include "core/texts/Caption.h"
#include "core/texts/LanguageLoader.h"
#include "engine/Log.h"
#include "engine/device/Device.h"
#include "engine/device/SystemBrowser.h"
#include "engine/loop/Time.h"
#include "engine/values/Random.h"
#include "engine/widgets/Arrangement.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "masterdata/MasterDataManager.h"
#include "model/ClientData.h"
#include "model/account/LocalDataCacheObject.h"
#include "net/APIData.h"
#include "net/ServerAPI.h"
#include "net/ServerUtil.h"
#include "net/SignInAPI.h"
#include "startup/StartPorts.h"
#include "startup/StartupMusic.h"
#include "startup/TitleMode.h"
#include "startup/portal/PlatformSDKManager.h"
#include "startup/portal/ThirdPartyData.h"
#include "startup/web/WebViewPage.h"
#include "ui/display/audio/CVManager.h"
#include "ui/display/audio/MusicManager.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/framework/screens/UIPopUpOptions.h"
#include "ui/framework/screens/UIPopUp_.h"
#include "ui/framework/widgets/SwitchGOButton.h"

REGISTER_COMPONENT(TitleMode);

namespace {

// The numbers of "1.5.3"; none where one of them is missing or no number.
std::optional<std::pair<std::string, int>> MajorAndMinor(std::string_view version) {
  size_t dot = version.find('.');
  if (dot == std::string_view::npos) return {};
  std::string_view rest = version.substr(dot + 1);
  int minor;
  auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), minor);
  // The number has to end at a dot or at the end of the text: "1.5.3" gives "1" and 5, while
  // "1.5b" and "1.x" give nothing.
  bool isWhole = error == std::errc() && (end == rest.data() + rest.size() || *end == '.');
  if (!isWhole) return {};
  return std::pair(std::string(version.substr(0, dot)), minor);
}

}  // namespace

void TitleMode::created() {
  isLoadingClientData = true;
  SystemConfig::Reset();
  ClientConfig::ForceReset();
  ServerAPI::UnlockAPI();
  // An instance that is already registered keeps its place.
  if (!instance) instance = this;
  SetShown(titleCV, false);
  ClientConfig::PreCheckFile();
  UIPopUp_::InitUIPopUp(nullptr, MsgBox.Get());
  UIPopUpOptions::InitUIPopUp(nullptr, OptionBox.Get());
}

void TitleMode::enabled() {
  ThirdPartyData::InitializeData();
  // DownloadMasterData sets both again: the first once the tables are set up, the second when the
  // start button is shown.
  isMasterDataDownloadFinished = isPreparseStartFinished = false;
  StartRoutine(EnterTitle());
  SetMessage("");
}

Routine TitleMode::EnterTitle() {
  // Both buttons stay hidden until UpdateUI, which runs after the configuration has loaded.
  SwitchButton(menuButton, false);
  SwitchButton(announcementButton, false);
  SetShown(UI, false);
  ResetInfo();
  InitializeSystemSetting();
  co_await NextFrame();

  SetShown(UI, true);
  SetShown(FadeOutGO, true);
  // Has to come before the first LogEvent below.
  co_await Until([] { return TrackLogController::GetInstance().IsInitialComplete(); });
  GetLocalUserDataCache();
  using Key = ClientConfigKey::ForBool;
  bool isChecked = ClientConfig::Get<bool>(Key::system_settingChecked);
  if (!isChecked) TrackLogController::GetInstance().LogEvent({TrackLogType::Install});
  if (firstTime_systemSetting && StartPorts::Current().offersFirstSettings()) {
    isChecked ? firstTime_systemSetting->ForceClose() : firstTime_systemSetting->ForceOpen();
    // Holds the title back until the settings are closed. A component that no longer exists counts
    // as closed, or the wait would never end.
    co_await Until([settings = firstTime_systemSetting] {
      return !settings || !settings->IsOpenGameObjectActive();
    });
  }
  if (!isChecked) {
    // Stored only after the wait above, so that leaving the game with the settings still open
    // brings them up again at the next start.
    ClientConfig::Set(Key::system_settingChecked, true);
    co_await Seconds(0.1f);
  }

  SetShown(titleCV, true);
  StartupMusic::Play();
  co_await Seconds(0.5f);
  co_await Connect();
}

Routine TitleMode::Connect() {
  SetMessage("0_title_EnterTitle_GetConfig");
  co_await LoadConfig();
  co_await Seconds(0.5f);
  UpdateUI();
  RetryDownloadClientInfo();
}

Routine TitleMode::LoadConfig() {
  // Running out of patience changes only the message. An answer after 2 seconds leaves the text as
  // it was; after 5 the player is told of the wait, and the routine still waits for loading to
  // end.
  constexpr double kPatience = 5;
  RoutineHandle loading = StartRoutine(SystemConfig::LoadConfigFromURL());
  const double since = Time::Now();
  co_await Until([=] { return !loading.IsRunning() || Time::Now() - since > kPatience; });
  // It asks until somebody answers.
  if (loading.IsRunning()) SetMessage("title_config_waiting");
  co_await loading;
}

void TitleMode::ResetInfo() {
  // On later passes the account data is emptied here, before GetLocalUserDataCache fills it again.
  if (!isFirstTime) ClientData::Reset();
  if (PublicID) PublicID->SetText("");
  if (VersionInfo) VersionInfo->SetText(CopyrightInfo + "ver.-");
  SetShown(StartButton, false);
  isFirstTime = false;
}

void TitleMode::InitializeSystemSetting() {
  SystemSFX::GetInstance().GetObject().KeepAcrossScenes();
  CVManager::GetManager().GetObject().KeepAcrossScenes();
  MusicManager::refreshVolume();
  SystemSFX::GetInstance().RefreshVolume();
  CVManager::GetManager().RefreshVolume();
  StartPorts::Current().applyPowerSaving();
}

void TitleMode::GetLocalUserDataCache() {
  ClientData& account = ClientData::instance();
  LocalFileHandler& files = LocalFileHandler::instance();
  if (files.FileExsist(ClientData::LOCAL_CACHE_FILE_NAME_USER_DATA)) {
    LocalDataCacheObject cache;
    std::string json = files.Load(ClientData::LOCAL_CACHE_FILE_NAME_USER_DATA, true);
    // An empty or unreadable file is not reported; the cache stays as it was, and the check below
    // decides whether it will do.
    if (!json.empty() && ReadJson(json, cache)) {
      account.myLocalDataCache = std::make_shared<LocalDataCacheObject>(cache);
    }
  }
  const auto& cache = account.myLocalDataCache;
  // Both ids are needed. A cache with a seqID but no deviceID is replaced by three empty ids, its
  // publicID included, and the empty seqID later makes CheckUserTreaty open the treaty panel.
  if (!cache || cache->seqID.empty() || cache->deviceID.empty()) {
    account.UpdateLocalDataCache("", "", "");
  }
}

void TitleMode::UpdateUI() {
  std::string version = SystemConfig::instance().global().Get("game_version");
  if (VersionInfo) VersionInfo->SetText(CopyrightInfo + "ver. " + version);
  const auto& cache = ClientData::instance().myLocalDataCache;
  if (PublicID && cache && !cache->publicID.empty()) {
    PublicID->SetText(Caption::Get("ui_publicid") + cache->publicID);
  }
  SwitchButton(menuButton, true);
  SwitchButton(announcementButton, true);
}

// ---- The client's version

void TitleMode::RetryDownloadClientInfo() {
  ServerAPI::DownloadClientInfo([self = Ref(this)](ServerResponseObject& response) {
    if (self) self->DownloadClientInfoCB(response);
  });
}

// Accepts an answer only if it can be read, has errorCode 0 and names a version that MajorAndMinor
// understands; clientInfo is replaced only then. Every other answer ends in the dialog at the
// bottom.
void TitleMode::DownloadClientInfoCB(const ServerResponseObject& response) {
  std::string problem;
  auto info = std::make_shared<APIData::ClientInfo>();
  if (response.HasNoReply()) {
    problem = Caption::Get("0_title_Error_Failed");
  } else if (response.Result.empty()) {
    problem = Caption::Get("0_title_Error_ResultEmpty");
  } else if (ReadJson(response.Result, *info) && info->errorCode == 0 &&
             MajorAndMinor(info->game_server_version)) {
    SetMessage("0_title_EnterTitle_GetConfigCB");
    ClientData::instance().clientInfo = info;
    // If the versions do not fit, nothing more is started here, because IsCurrectVersion has
    // already opened the popup that leads to the store.
    if (IsCurrectVersion()) RetryDownloadMasterData();
    return;
  } else {
    problem = LanguageLoader::ProcessString(info->result);
  }
  // Covers a refused answer that brought no text of its own, so that the dialog is not blank.
  if (problem.empty()) problem = Caption::Get("0_title_Error_Failed");
  ShowSystemDialog(problem, &TitleMode::TryAgain);
}

bool TitleMode::IsCurrectVersion() {
  SetMessage("0_title_IsCurrectVersion_Checked");
  const std::string& server = ClientData::instance().clientInfo->game_server_version;
  std::string client = SystemConfig::instance().global().Get("game_version");
  // The first parts must be equal and the client's second part no lower; anything after that is
  // ignored. With a server at 1.5.3, clients 1.5.0 and 1.6.0 pass, while 1.4.9 and 2.0.0 do not.
  auto wanted = MajorAndMinor(server), own = MajorAndMinor(client);
  // What cannot be read is nobody's version.
  if (wanted && own && wanted->first == own->first && own->second >= wanted->second) return true;
  LogWarning("version info -> my:" + client + ", server:" + server);
  UIPopUp_::Open(Caption::Get("uipop_system"),
                 Caption::Get("0_title_IsCurrectVersion_NotCorrectVer", server),
                 ForceUpdateApplication);
  return false;
}

void TitleMode::ForceUpdateApplication() {
  std::string store = ConfigStringData::GetInstance().GetConfig("0_title_storeURL@");
  const auto& info = ClientData::instance().clientInfo;
  // The address from the server's answer is a fallback, used only when the configuration names
  // none.
  if (store.empty() && info) store = info->storeURL();
  Device::Current().browser->Open(store);
}

// ---- The master data

void TitleMode::RetryDownloadMasterData() { StartRoutine(DownloadMasterData()); }

// Needs clientInfo for the download address, so it may run only after DownloadClientInfoCB has
// accepted an answer. It can be run again from the start, which is what the dialog for a failed
// portal does.
Routine TitleMode::DownloadMasterData() {
  isLoadingClientData = false;
  const bool isLocal = SystemConfig::instance().global().Get("isLocalStaticData") == "true";
  if (!isLocal) {
    std::string address = ClientData::instance().clientInfo->fileurl() + "table/clientData.zip";
    StartRoutine(LocalDatabase::InitialDownload(address));
    while (!LocalDatabase::IsInitialFinish()) {
      // Cut down to a whole number: a progress of 0.429 is shown as 42%.
      int percent = static_cast<int>(LocalDatabase::DownloadingProgress() * 100);
      if (UILabelMessage) {
        UILabelMessage->SetText(Caption::Get("0_title_DownloadMasterData_StartDownload") +
                                std::to_string(percent) + "%");
      }
      co_await Seconds(0.01f);
    }
  }
  // Local tables need no downloaded cache. The flag then takes the result of Setup, so that
  // missing and unusable tables leave by the same exit.
  bool isThere = isLocal || LocalDatabase::HasLocalCache();
  if (isThere) {
    SetMessage("0_title_DownloadMasterData_DownloadFinished");
    co_await Seconds(0.5f);
    SetMessage("0_title_DownloadMasterData_UnzipMasterData");
    co_await MasterDataManager::instance().Setup();
    isThere = !MasterDataManager::instance().HasFailed();
  }
  if (!isThere) {
    TellOfMissingTables();
    co_return;
  }
  co_await Seconds(0.5f);

  isMasterDataDownloadFinished = true;
  SetMessage("0_title_synceServerTime");
  // Requested ahead of ShowAnnouncementOnceADay, which takes its date from the server's time.
  ServerUtil::SyncServerTime();
  co_await Seconds(0.5f);
  UIPopUp_::Close();
  auto error = std::make_shared<std::string>();
  co_await PreparePortal(error);
  // Returning here keeps the start button hidden, so nobody can sign in through a portal that did
  // not start.
  if (!error->empty()) {
    LogError("[SDK CHECK] Initialize failed, restart DownloadMasterData. err = " + *error);
    // Told to the player, who may then be able to do something about it.
    ShowSystemDialog(*error, &TitleMode::RetryDownloadMasterData);
    co_return;
  }

  ShowAnnouncementOnceADay();
  SetShown(StartButton, true);
  SetMessage("");
  isPreparseStartFinished = true;
}

void TitleMode::TellOfMissingTables() {
  SetMessage("");
  LocalDatabase::ClearLocalCache();
  switch (LocalDatabase::LastFailure()) {
    case LocalDatabase::Failure::NeverCame:
      return ShowSystemDialog(Caption::Get("0_title_Error_Failed"), &TitleMode::TryAgain);
    case LocalDatabase::Failure::CannotStore:
      return ShowSystemDialog(Caption::Get("title_noRoom_tables"), &TitleMode::TryAgain);
    case LocalDatabase::Failure::Damaged:
      // This popup takes two actions, and the second does nothing, so the player can also leave it
      // without another attempt.
      return UIPopUp_::Open(
          Caption::Get("uipop_system"), Caption::Get("0_title_DownloadMasterData_DownloadFailed"),
          [self = Ref(this)] {
            if (self) self->TryAgain();
          },
          [] {});
  }
}

// Reports through error, which stays empty on success; the caller reads it once this routine has
// ended.
Routine TitleMode::PreparePortal(std::shared_ptr<std::string> error) {
  if (PlatformSDKManager::IsLogin()) {
    LogInfo("[TITLE] Platform already logged in, skip PlatformSDKManager.Initialize.");
    ClientData& account = ClientData::instance();
    // The portal's account takes the place of the deviceID, while the other two ids are passed
    // back unchanged.
    account.UpdateLocalDataCache(account.myLocalDataCache->seqID,
                                 account.myLocalDataCache->publicID,
                                 PlatformSDKManager::GetGameAccount());
    co_return;
  }
  // Shared with the callback, which may run after this function's own variables are out of reach.
  // The text is stored before the flag that ends the wait.
  auto isDone = std::make_shared<bool>(false);
  PlatformSDKManager::Initialize([isDone, error](std::string text) {
    *error = std::move(text);
    *isDone = true;
  });
  co_await Until([isDone] { return *isDone; });
}

void TitleMode::ShowAnnouncementOnceADay() {
  using Key = ClientConfigKey::ForString;
  if (!announcementObject || !StartPorts::Current().offersDailyNotices()) return;
  if (ClientConfig::AlreadyWatched(Key::lastUpdate_announcement)) return;
  // Noted before the announcement opens, so the day counts even if the player closes it at once.
  ClientConfig::Set(Key::lastUpdate_announcement, ServerUtil::serverTime().ToString("yyyy-MM-dd"));
  OpenAnnouncement();
}

void TitleMode::OpenAnnouncement() { SetShown(announcementObject, true); }

// ---- Small things

void TitleMode::SetMessage(const std::string& captionID) {
  // Expects the id of a caption, not a finished text; an empty id clears the label without a
  // lookup.
  if (UILabelMessage) UILabelMessage->SetText(captionID.empty() ? "" : Caption::Get(captionID));
}

// Runs then on the component when the popup calls back, or nothing if the component is gone. As
// then takes no arguments and returns nothing, a routine needs a plain method around it, as
// RetryDownloadMasterData is for DownloadMasterData.
void TitleMode::ShowSystemDialog(const std::string& message, void (TitleMode::*then)()) {
  UIPopUp_::Open(Caption::Get("uipop_system"), message, [self = Ref(this), then] {
    if (self) ((*self).*then)();
  });
}

void TitleMode::SwitchButton(const Ref<Button>& button, bool shown) {
  if (button) button->SetActive(shown);
  // Laid out again after each change, since the set of visible buttons may be a different one.
  if (buttonGrid) buttonGrid->Reposition();
}

void TitleMode::TitleCV() {
  // The sounds are named by number alone, so another voice needs the next number as its name and a
  // higher count here.
  constexpr int kVoices = 7;
  std::string name = std::to_string(Random::Shared().Range(1, kVoices + 1));
  SystemSFX::GetInstance().Play(FileManager::LoadSFX(name));
}
