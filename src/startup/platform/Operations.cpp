// What the platform's client asks for, and what it keeps of each reply.
#include "engine/Log.h"
#include "engine/device/Device.h"
#include "engine/packages/BuiltInContent.h"
#include "engine/values/Clock.h"
#include "engine/values/TextFormat.h"
#include "startup/platform/Localizer.h"
#include "startup/platform/VuzevaZovaziduSDK.h"

namespace VuzevaZovazidu::SDK {
namespace {
const std::string& ClientType() { return BuiltInContent::Setting("platform_client_type"); }
}  // namespace

// ---- The platform's user. Here a 401 refuses what was typed, and no renewal helps.

RoutineOf<Reply<AuthResponse>> VuzevaZovaziduSDK::SignIn(std::string endpoint, std::string body) {
  auto reply =
      co_await Send<AuthResponse>({.endpoint = endpoint, .body = body, .renewal = Renewal::Never});
  if (reply) {
    AccessToken = reply->access_token;
    RefreshToken = reply->refresh_token;
    CurrentUser = reply->user;
    SaveAuthData();
  }
  co_return reply;
}

RoutineOf<Reply<AuthResponse>> VuzevaZovaziduSDK::LoginAsync(std::string email,
                                                             std::string password) {
  return SignIn("auth/login",
                WriteJson(LoginRequest{email, password, Device::Current().ID(), ClientType()}));
}

RoutineOf<Reply<AuthResponse>> VuzevaZovaziduSDK::SocialLoginAsync(std::string provider,
                                                                   std::string idToken) {
  const SocialLoginRequest request{provider, idToken, Device::Current().ID(), ClientType()};
  return SignIn("auth/social/login", WriteJson(request));
}

RoutineOf<Reply<AuthResponse>> VuzevaZovaziduSDK::RegisterAsync(std::string email,
                                                                std::string password,
                                                                std::string displayName) {
  return Send<AuthResponse>({.endpoint = "auth/register",
                             .body = WriteJson(RegisterRequest{email, password, displayName}),
                             .renewal = Renewal::Never});
}

RoutineOf<bool> VuzevaZovaziduSDK::RefreshAccessTokenAsync() {
  if (RefreshToken.empty()) co_return false;
  auto reply = co_await Send<AuthResponse>({.endpoint = "auth/refresh",
                                            .body = WriteJson(RefreshRequest{RefreshToken}),
                                            .useAuth = true,
                                            .renewal = Renewal::Never});
  if (!reply) {
    Logout();
    co_return false;
  }
  AccessToken = reply->access_token;
  RefreshToken = reply->refresh_token;
  SaveAuthData();
  LogInfo("[SDK] AccessToken 已自動續期成功");
  co_return true;
}

RoutineOf<Reply<UserPayload>> VuzevaZovaziduSDK::GetMeAsync() {
  auto user = co_await Send<UserPayload>({.endpoint = "auth/me", .useAuth = true});
  if (user) CurrentUser = *user;
  co_return user;
}

// ---- The guest

void VuzevaZovaziduSDK::UseGameAccount(std::string id, std::string token, int expiresIn) {
  GameAccountId = std::move(id);
  GameAccessToken = std::move(token);
  _gameTokenExpiryTime = Clock::UtcNow() + TimeSpan::FromSeconds(expiresIn);
}

RoutineOf<Reply<GuestCreateResponse>> VuzevaZovaziduSDK::CreateGuestAsync(Renewal renewal) {
  if (!LocalGuestToken.empty()) {
    GameAccountId = LocalGameAccountId;
    co_return {GuestCreateResponse{LocalGameAccountId, LocalGuestToken}};
  }
  auto reply = co_await Send<GuestCreateResponse>(
      {.endpoint = "game/guest/create",
       .body = WriteJson(GuestCreateRequest{GameId(), Device::Current().ID()}),
       .renewal = renewal});
  if (reply) {
    UseGameAccount(reply->game_account_id, reply->game_access_token, reply->expires_in);
    LocalGameAccountId = reply->game_account_id;
    LocalGuestToken = reply->guest_token;
    SaveGuestData();
  }
  co_return reply;
}

RoutineOf<Reply<GuestLoginResponse>> VuzevaZovaziduSDK::LoginGuestAsync(Renewal renewal) {
  if (LocalGuestToken.empty() || LocalGameAccountId.empty()) {
    LogWarning("[SDK] 沒有本地遊客資訊可供登入，自動創建新遊客。");
    auto made = co_await CreateGuestAsync(renewal);
    if (!made) throw Failure::NoReply();
    co_return {GuestLoginResponse{made->game_access_token, made->expires_in,
                                  GameAccountPayload{made->game_account_id}}};
  }
  auto reply = co_await Send<GuestLoginResponse>(
      {.endpoint = "game/guest/login",
       .body = WriteJson(GuestLoginRequest{GameId(), LocalGameAccountId, LocalGuestToken}),
       .renewal = renewal});
  if (!reply) co_return reply;
  if (!reply->game_account) throw Failure(Localizer::GetLocalizedString("Game account not found"));
  UseGameAccount(reply->game_account->game_account_id, reply->game_access_token, reply->expires_in);
  LogInfo(Format("[SDK] 遊客登入成功: {0}, 有效期至: {1}", GameAccountId, _gameTokenExpiryTime));
  co_return reply;
}

// ---- The user's game account

RoutineOf<Reply<PreregisterResponse>> VuzevaZovaziduSDK::PreregisterGameAccountAsync() {
  return Send<PreregisterResponse>({.endpoint = "game/account/preregister",
                                    .body = WriteJson(PreregisterRequest{GameId()}),
                                    .useAuth = true});
}

RoutineOf<Reply<RestoreResponse>> VuzevaZovaziduSDK::RestoreGameAccountAsync(Renewal renewal) {
  if (!IsLoggedIn()) throw Failure("請先登入平台帳號");
  auto reply = co_await Send<RestoreResponse>({.endpoint = "game/account/restore",
                                               .body = WriteJson(RestoreRequest{GameId()}),
                                               .useAuth = true,
                                               .renewal = renewal});
  if (!reply || !reply->game_account) co_return reply;
  UseGameAccount(reply->game_account->game_account_id, reply->game_access_token, reply->expires_in);
  LogInfo(
      Format("[SDK] 成功恢復雲端帳號: {0}, 有效期至: {1}", GameAccountId, _gameTokenExpiryTime));
  co_return reply;
}

RoutineOf<Reply<RestoreResponse>> VuzevaZovaziduSDK::CreatePlatformGameAccountAsync() {
  co_await PreregisterGameAccountAsync();
  co_return co_await RestoreGameAccountAsync();
}

Routine VuzevaZovaziduSDK::BindAccountAsync() {
  if (LocalGuestToken.empty()) throw Failure("沒有有效的遊客資訊可綁定");
  co_await Send<BindResponse>(
      {.endpoint = "game/account/bind",
       .body = WriteJson(BindRequest{GameId(), GameAccountId, LocalGuestToken}),
       .useAuth = true});
  // Its reply may have been lost either way; what the user has now tells whether it was done.
  auto restored = co_await RestoreGameAccountAsync();
  if (!restored || !restored->game_account) throw Failure::NoReply();
}

}  // namespace VuzevaZovazidu::SDK
