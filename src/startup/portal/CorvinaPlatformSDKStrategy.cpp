#include "startup/portal/CorvinaPlatformSDKStrategy.h"

#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "model/ClientData.h"
#include "model/account/LocalDataCacheObject.h"
#include "startup/portal/TollenCorvixSDK.h"

namespace {

std::string GetCaptionOrFallback(const char* id, const char* fallback) {
  std::string text = ::Caption::Get(id);
  // A caption that no table has comes back as its id in quotes.
  return text.empty() || text == "\"" + std::string(id) + "\"" ? fallback : text;
}

std::string NotInitialized() {
  return GetCaptionOrFallback("0_SDKFailedWarning_SDK_not_initialized",
                              "Corvina SDK has not been initialized.");
}

std::string Unsupported(const char* fallback) {
  return GetCaptionOrFallback("0_SDKFailedWarning_SDK_invalid", fallback);
}

std::string WithCode(const std::string& message, int64_t code) {
  return code == TollenCorvixSDK::kNoCode ? message
                                          : message + "\n(Code:" + std::to_string(code) + ")";
}

}  // namespace

// ---- Signing in

void CorvinaPlatformSDKStrategy::Initialize(Callback done) {
  TollenCorvixSDK* sdk = TollenCorvixSDK::Instance();
  bool isSameSignIn = sdk && sdk->SignIns() == signIn_;
  if (m_isInitialComplete && IsLogin() && isSameSignIn) return Report(done);
  m_data = {};
  if (!sdk) {
    LogWarning("[CorvinaSDK] TollenCorvixSDK.Instance is null.");
    return Report(done, NotInitialized());
  }
  signIn_ = sdk->SignIns();
  if (!sdk->LoginUserId().empty()) {
    m_data.m_gameAccount = sdk->LoginUserId();
    return CacheTokenFromSDK(std::move(done));
  }
  sdk->People([this, done](TollenCorvixSDK::PeopleResult result) {
    if (!result.errorMessage.empty()) {
      std::string message = WithCode(result.errorMessage, result.errorCode);
      LogWarning("[CorvinaSDK] People failed: " + message);
      return Report(done, message);
    }
    if (!result.peopleResult || result.peopleResult->entry.empty()) {
      return Report(done, "Corvina user profile is empty.");
    }
    m_data.m_gameAccount = result.peopleResult->entry.front().id;
    CacheTokenFromSDK(done);
  });
}

void CorvinaPlatformSDKStrategy::CacheTokenFromSDK(Callback done) {
  TollenCorvixSDK::Instance()->GetAccessToken(
      [this, done](std::string token) { TakeToken(token, done); },
      [done](int64_t code, std::string message) {
        std::string text = ParseCorvinaError(code, message);
        LogWarning("[CorvinaSDK] GetAccessToken failed: " + text);
        Report(done, text);
      });
}

void CorvinaPlatformSDKStrategy::TakeToken(const std::string& token, const Callback& done) {
  if (m_data.m_gameAccount.empty() && TollenCorvixSDK::Instance()) {
    m_data.m_gameAccount = TollenCorvixSDK::Instance()->LoginUserId();
  }
  m_data.m_isGuest = m_data.m_isTakeOver = false;
  m_data.m_token = token;
  if (token.empty()) return Report(done, "Corvina access token is empty.");
  ClientData& account = ClientData::instance();
  if (IsLogin() && account.myLocalDataCache) {
    account.UpdateLocalDataCache(account.myLocalDataCache->seqID,
                                 account.myLocalDataCache->publicID, m_data.m_gameAccount);
  }
  m_isInitialComplete = true;
  Report(done);
}

std::string CorvinaPlatformSDKStrategy::ParseCorvinaError(int64_t code,
                                                          const std::string& message) {
  if (code == TollenCorvixSDK::kNoCode) {
    return message.empty() ? "Corvina unknown error." : message;
  }
  if (code == 401) {
    return GetCaptionOrFallback("2_cashier_ui_cashier_CorvinaGetAccessTokenError",
                                "Corvina access token error.");
  }
  return message.empty() ? "Corvina error. Code:" + std::to_string(code) : WithCode(message, code);
}

// ---- What needs a sign-in

TollenCorvixSDK* CorvinaPlatformSDKStrategy::CheckInitialized(const Callback& done) const {
  TollenCorvixSDK* sdk = TollenCorvixSDK::Instance();
  if (!m_isInitialComplete || !sdk) {
    LogWarning(m_isInitialComplete ? "[CorvinaSDK] TollenCorvixSDK.Instance is null."
                                   : "[CorvinaSDK] Has not been initialized.");
    Report(done, NotInitialized());
    return nullptr;
  }
  if (m_data.m_token.empty()) {
    LogWarning("[CorvinaSDK] Token is empty.");
    Report(done, GetCaptionOrFallback("0_SDKFailedWarning_SDK_not_login",
                                      "Corvina SDK is not logged in."));
    return nullptr;
  }
  return sdk;
}

void CorvinaPlatformSDKStrategy::OpenMemberCenterPage(Callback done) {
  if (CheckInitialized(done)) {
    Report(done, Unsupported("Corvina member center is not supported."));
  }
}

void CorvinaPlatformSDKStrategy::OpenBindingPage(Callback done) {
  if (!CheckInitialized(done)) return;
  LogWarning("[CorvinaSDK] OpenBindingPage skipped. Corvina does not support guest binding.");
  Report(done);
}

void CorvinaPlatformSDKStrategy::OpenTakeoverPage(Callback done) {
  if (CheckInitialized(done)) Report(done, Unsupported("Corvina takeover is not supported."));
}

void CorvinaPlatformSDKStrategy::RefreshToken(Callback done) {
  if (CheckInitialized(done)) CacheTokenFromSDK(std::move(done));
}

void CorvinaPlatformSDKStrategy::Logout(Callback done) {
  if (!CheckInitialized(done)) return;
  m_data = {};
  m_isInitialComplete = false;
  Report(done, Unsupported("Corvina logout is not supported."));
}

void CorvinaPlatformSDKStrategy::GetAnnouncementUrls(const std::string&, UrlsCallback done) {
  Callback refused = [done](std::string error) {
    if (done) done(std::move(error), {});
  };
  if (CheckInitialized(refused) && done) done("", {});
}

// ---- What requests carry

IPlatformSDKStrategy::Parameters CorvinaPlatformSDKStrategy::GetPlatformAPIParam() const {
  Json values = Json::Object({{"user_id", GetGameAccount()}});
  TollenCorvixSDK* sdk = TollenCorvixSDK::Instance();
  if (sdk && sdk->LoginResult()) {
    const LoginAPI::LoginResult& login = *sdk->LoginResult();
    values.Set("access_token", GetToken());
    values.Set("expires_in", login.expires_in);
    values.Set("token_type", login.token_type);
    values.Set("scope", login.scope);
    values.Set("member_id", login.member_id);
    values.Set("refresh_token", login.refresh_token);
  }
  return {"corvinaParam", values};
}

OrderedMap<std::string, std::string> CorvinaPlatformSDKStrategy::GetSDKAPIHeader() const {
  OrderedMap<std::string, std::string> headers;
  headers["corvina-access-token"] = GetToken();
  return headers;
}
