#include "startup/platform/VuzevaZovaziduSDK.h"

#include "engine/Log.h"
#include "engine/device/DeepLinks.h"
#include "engine/device/Device.h"
#include "engine/files/KeyValueStore.h"
#include "engine/objects/Object.h"
#include "engine/values/Clock.h"
#include "engine/values/TextFormat.h"
#include "startup/platform/GamingUIController.h"

namespace VuzevaZovazidu::SDK {

REGISTER_COMPONENT(VuzevaZovaziduSDK);

namespace {
namespace Keys = PreferenceKeys;

KeyValueStore& Preferences() { return *Device::Current().preferences; }
KeyValueStore& Secrets() { return *Device::Current().protectedStore; }

// One that still lies among the preferences moves over.
std::string ReadToken(std::string_view key) {
  if (std::optional<std::string> token = Secrets().Find(key)) return *token;
  const std::optional<std::string> open = Preferences().Find(key);
  if (!open) return "";
  Secrets().Set(key, *open);
  Preferences().Remove(key);
  return *open;
}

void SaveUser(const UserPayload& user) {
  Preferences().Set(Keys::DisplayName, user.display_name);
  Preferences().Set(Keys::Email, user.email);
  Preferences().Set(Keys::PlatformUserId, user.platform_user_id);
}

// Passes an event of the screens on to whichever callback is stored by then.
template <typename Callback>
auto RelayTo(Ref<VuzevaZovaziduSDK> client, Callback VuzevaZovaziduSDK::*stored) {
  return [client, stored](auto... arguments) {
    const Callback callback = client ? (*client).*stored : Callback();
    if (callback) callback(arguments...);
  };
}

}  // namespace

VuzevaZovaziduSDK& VuzevaZovaziduSDK::Instance() {
  if (!_instance) {
    Object& object = Object::Create("VuzevaZovaziduSDK");
    object.KeepAcrossScenes();
    object.Add<VuzevaZovaziduSDK>();
  }
  return *_instance;
}

void VuzevaZovaziduSDK::created() {
  if (_instance) return GetObject().Destroy();
  _instance = this;
  Config::SetEnvironment(environment);
  LoadLocalData();
  if (uiController) {
    using Self = VuzevaZovaziduSDK;
    loginRelay_ = uiController->onLoginCallback.Add(RelayTo(this, &Self::onLoginFromUICallback));
    logoutRelay_ = uiController->onLogoutCallback.Add(RelayTo(this, &Self::onLogoutFromUICallback));
    closeRelay_ = uiController->onCloseCallback.Add(RelayTo(this, &Self::onCloseFromUICallback));
  }
  DeepLinks& links = *Device::Current().deepLinks;
  linkListener_ = links.Listen([self = Ref(this)](const std::string& url) {
    if (self) self->OnDeepLinkActivated(url);
  });
  OnDeepLinkActivated(links.launchLink);
}

void VuzevaZovaziduSDK::destroyed() {
  Device::Current().deepLinks->StopListening(linkListener_);
  if (!uiController) return;
  uiController->onLoginCallback.Remove(loginRelay_);
  uiController->onLogoutCallback.Remove(logoutRelay_);
  uiController->onCloseCallback.Remove(closeRelay_);
}

void VuzevaZovaziduSDK::SetEnvironment(SDKEnvironment chosen) {
  environment = chosen;
  Config::SetEnvironment(chosen);
}

// ---- What is kept

void VuzevaZovaziduSDK::LoadLocalData() {
  AccessToken = ReadToken(Keys::AccessToken);
  RefreshToken = ReadToken(Keys::RefreshToken);
  LocalGuestToken = ReadToken(Keys::LocalGuestToken);
  GameAccountId = LocalGameAccountId = Preferences().GetText(Keys::LocalGameAccountId);
}

void VuzevaZovaziduSDK::SaveAuthData() const {
  Secrets().Set(Keys::AccessToken, AccessToken);
  Secrets().Set(Keys::RefreshToken, RefreshToken);
  if (CurrentUser) SaveUser(*CurrentUser);
}

void VuzevaZovaziduSDK::SaveGuestData() const {
  Secrets().Set(Keys::LocalGuestToken, LocalGuestToken);
  Preferences().Set(Keys::LocalGameAccountId, LocalGameAccountId);
}

void VuzevaZovaziduSDK::ClearGuest() {
  if (Config::DEBUG_LOG()) LogInfo("[VuzevaZovaziduSDK] ClearGuest");
  Secrets().Remove(Keys::LocalGuestToken);
  Preferences().Remove(Keys::LocalGameAccountId);
  LocalGuestToken = LocalGameAccountId = "";
}

void VuzevaZovaziduSDK::Logout() {
  SaveUser({});
  CurrentUser.reset();
  AccessToken = RefreshToken = GameAccessToken = "";
  GameAccountId = LocalGameAccountId;
  SaveAuthData();
  LogInfo("[SDK] 已登出平台，切換回本地遊客身份: " + GameAccountId);
}

// ---- The session

void VuzevaZovaziduSDK::InitSDK(Completion onInitialzed) {
  IsInit = false;
  if (GameId().empty() || DeepLinkScheme().empty()) {
    const std::string message =
        Format("GameConfig 的 {0} 尚未設定", GameId().empty() ? "GameId" : "DeepLinkScheme");
    LogError("[InitSDK] " + message);
    if (onInitialzed) onInitialzed(false, message);
    return;
  }
  LogInfo(Format("Login Status:{0}", IsLoggedIn()));
  LogInfo("Game ID:" + GameAccountId);
  StartRoutine(Synchronise(std::move(onInitialzed)));
}

Routine VuzevaZovaziduSDK::Synchronise(Completion onInitialzed) {
  try {
    if (IsLoggedIn()) {
      LogInfo("[InitSDK] 先前已登入，同步中。");
      if (co_await GetMeAsync()) {
        LogInfo("[InitSDK] 獲取遊戲資料");
        co_await RestoreGameAccountAsync();
      }
    } else if (!LocalGuestToken.empty()) {
      co_await LoginGuestAsync();
    }
  } catch (const std::exception& failure) {
    LogError("[InitSDK] 同步資料失敗: " + ForLog(failure));
    Logout();
  }
  IsInit = true;
  if (onInitialzed) onInitialzed(true, "");
}

bool VuzevaZovaziduSDK::IsGameSessionValid() const {
  return !GameAccessToken.empty() &&
         Clock::UtcNow() + TimeSpan::FromMinutes(5) < _gameTokenExpiryTime;
}

Routine VuzevaZovaziduSDK::EnsureGameSessionAsync(Renewal renewal) {
  if (IsGameSessionValid()) co_return;
  if (IsLoggedIn()) {
    co_await RestoreGameAccountAsync(renewal);
  } else {
    co_await LoginGuestAsync(renewal);
  }
}

// ---- The screens

void VuzevaZovaziduSDK::OpenUI(LoginCallback onLogin, LogoutCallback onLogout,
                               CloseCallback onClose) {
  onLoginFromUICallback = std::move(onLogin);
  onLogoutFromUICallback = std::move(onLogout);
  onCloseFromUICallback = std::move(onClose);
  if (uiController) uiController->Open();
}

void VuzevaZovaziduSDK::CloseUI() {
  if (uiController) uiController->Close();
}

}  // namespace VuzevaZovazidu::SDK
