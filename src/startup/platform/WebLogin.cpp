// Signing in on the platform's web page. The link by which the player returns holds tokens, so it
// is never logged.
#include <algorithm>
#include <cctype>
#include <initializer_list>
#include <utility>

#include "engine/Log.h"
#include "engine/device/Device.h"
#include "engine/device/SystemBrowser.h"
#include "engine/values/Random.h"
#include "engine/values/TextFormat.h"
#include "engine/web/PercentEncoding.h"
#include "startup/platform/GamingUIController.h"
#include "startup/platform/Localizer.h"
#include "startup/platform/VuzevaZovaziduSDK.h"

namespace VuzevaZovazidu::SDK {
namespace {

std::string L(std::string_view key) { return Localizer::GetLocalizedString(key); }

bool StartsInAnyCase(std::string_view text, std::string_view start) {
  return std::ranges::equal(text.substr(0, start.size()), start, [](uint8_t a, uint8_t b) {
    return std::tolower(a) == std::tolower(b);
  });
}

bool IsReturningLink(std::string_view url, const std::string& scheme) {
  if (!StartsInAnyCase(url, scheme + "://")) return false;
  const size_t word = url.find_first_not_of('/', scheme.size() + 1);
  return word != url.npos && StartsInAnyCase(url.substr(word), "auth");
}

// The first of these parameters that is not empty.
std::string FirstOf(std::string_view url, std::initializer_list<std::string_view> names) {
  for (std::string_view name : names) {
    std::string value = VuzevaZovaziduSDK::ExtractQueryParameter(url, name).value_or("");
    if (!value.empty()) return value;
  }
  return "";
}

}  // namespace

std::optional<std::string> VuzevaZovaziduSDK::ExtractQueryParameter(std::string_view url,
                                                                    std::string_view paramName) {
  const size_t mark = url.find('?');
  if (mark == url.npos) return {};
  std::string_view query = url.substr(mark + 1);
  query = query.substr(0, query.find('#'));
  while (!query.empty()) {
    const std::string_view piece = query.substr(0, query.find('&'));
    const size_t equals = piece.find('=');
    if (equals != piece.npos && piece.substr(0, equals) == paramName) {
      return PercentDecode(piece.substr(equals + 1));
    }
    query.remove_prefix(std::min(piece.size() + 1, query.size()));
  }
  return {};
}

void VuzevaZovaziduSDK::LoginWeb(std::string_view platform, Completion onComplete) {
  if (IsWebLoginInProgress()) {
    if (onComplete) onComplete(false, L("WebLoginAlreadyInProgressMessage"));
    return;
  }
  onWebLoginCallback = std::move(onComplete);
  pendingWebLoginState = MakeIdentifier();
  lastProcessedDeepLinkUrl = currentWebLoginProvider = "";
  LogInfo("[SDK] 開啟網頁登入: " + Config::WEB_LOGIN_URL());
  Device::Current().browser->Open(
      Format("{0}?redirect_uri={1}&lang={2}&platform={3}&state={4}", Config::WEB_LOGIN_URL(),
             PercentEncode(DeepLinkScheme() + "://auth"), Localizer::CurrentLocation(), platform,
             PercentEncode(pendingWebLoginState)));
}

void VuzevaZovaziduSDK::CancelWebLogin() {
  if (IsWebLoginInProgress()) CompleteWebLogin(false, L("WebLoginCancelledMessage"));
}

void VuzevaZovaziduSDK::CompleteWebLogin(bool success, const std::string& message) {
  pendingWebLoginState.clear();
  if (Completion completion = std::exchange(onWebLoginCallback, {})) completion(success, message);
  WebLoginCompleted(success, message);
}

void VuzevaZovaziduSDK::OnDeepLinkActivated(const std::string& url) {
  if (IsReturningLink(url, DeepLinkScheme())) StartRoutine(HandleAuthDeepLinkAsync(url));
}

Routine VuzevaZovaziduSDK::HandleAuthDeepLinkAsync(std::string url) {
  if (isProcessingWebLoginDeepLink || url == lastProcessedDeepLinkUrl) co_return;
  isProcessingWebLoginDeepLink = true;
  lastProcessedDeepLinkUrl = url;
  Outcome outcome;
  try {
    outcome = co_await SignInByLink(url);
  } catch (const std::exception& failure) {
    LogError("[SDK] Web Login Deep Link 處理失敗: " + ForLog(failure));
    outcome = {false, failure.what()};
  }
  isProcessingWebLoginDeepLink = false;
  CompleteWebLogin(outcome.success, outcome.message);
}

RoutineOf<VuzevaZovaziduSDK::Outcome> VuzevaZovaziduSDK::SignInByLink(std::string url) {
  // Anybody can send a link, so nothing of it is believed or shown before this.
  if (!IsWebLoginInProgress() || FirstOf(url, {"state"}) != pendingWebLoginState) {
    co_return {false, L("WebLoginStateMismatchMessage")};
  }
  if (!FirstOf(url, {"error"}).empty()) {
    co_return {false, FirstOf(url, {"error_description", "error"})};
  }

  const std::string provider = FirstOf(url, {"provider", "provider_type", "social_provider"});
  const std::string idToken = FirstOf(url, {"id_token", "identity_token", "token"});
  if (!provider.empty() && !idToken.empty()) {
    currentWebLoginProvider = provider;
    if (!co_await SocialLoginAsync(provider, idToken)) {
      co_return {false, L("WebLoginFailedMessage")};
    }
    LogInfo("[SDK] 透過 Deep Link 完成 SocialLoginAsync: " + provider);
    co_return {true, ""};
  }

  const std::string accessToken = FirstOf(url, {"access_token"});
  if (accessToken.empty()) co_return {false, L("WebLoginInvalidCallbackMessage")};
  AccessToken = accessToken;
  RefreshToken = FirstOf(url, {"refresh_token"});
  SaveAuthData();
  const UI::GamingUIController::Busy busy(uiController);
  co_await GetMeAsync();
  LogInfo("[SDK] 透過 Deep Link 成功取得平台 Token。");
  co_return {true, ""};
}

}  // namespace VuzevaZovazidu::SDK
