// What is sent to the account platform and what it answers, named as on the wire.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/values/Fields.h"

namespace VuzevaZovazidu::SDK {

// ---- Requests

struct LoginRequest {
  std::string email, password, device_id, client_type;
  FIELDS(LoginRequest, void, email, password, device_id, client_type)
};
struct SocialLoginRequest {
  std::string provider, id_token, device_id, client_type;
  FIELDS(SocialLoginRequest, void, provider, id_token, device_id, client_type)
};
struct RegisterRequest {
  std::string email, password, display_name;
  FIELDS(RegisterRequest, void, email, password, display_name)
};
struct RefreshRequest {
  std::string refresh_token;
  FIELDS(RefreshRequest, void, refresh_token)
};
struct GuestCreateRequest {
  std::string game_id, device_id;
  FIELDS(GuestCreateRequest, void, game_id, device_id)
};
struct GuestLoginRequest {
  std::string game_id, game_account_id, guest_token;
  FIELDS(GuestLoginRequest, void, game_id, game_account_id, guest_token)
};
using BindRequest = GuestLoginRequest;
struct RestoreRequest {
  std::string game_id;
  FIELDS(RestoreRequest, void, game_id)
};
using PreregisterRequest = RestoreRequest;

// ---- Replies. Lifetimes count in seconds; dates are only carried.

struct ProviderInfo {
  std::string provider_type, provider_email;
  bool email_verified = false;
  std::string linked_at, last_used_at;
  FIELDS(ProviderInfo, void, provider_type, provider_email, email_verified, linked_at, last_used_at)
};
struct UserPayload {
  std::string platform_user_id, email, display_name;
  bool email_verified = false;
  std::string status;
  std::vector<ProviderInfo> linked_providers;
  std::string created_at, last_login_at;
  FIELDS(UserPayload, void, platform_user_id, email, display_name, email_verified, status,
         linked_providers, created_at, last_login_at)
};
struct AuthResponse {
  std::string access_token, refresh_token;
  int expires_in = 0;
  std::string token_type;
  std::optional<UserPayload> user;
  FIELDS(AuthResponse, void, access_token, refresh_token, expires_in, token_type, user)
};
struct GameAccountPayload {
  std::string game_account_id, game_id, account_type, platform_user_id, status, created_at,
      last_login_at;
  FIELDS(GameAccountPayload, void, game_account_id, game_id, account_type, platform_user_id, status,
         created_at, last_login_at)
};
struct GuestCreateResponse {
  std::string game_account_id, guest_token, game_access_token;
  int expires_in = 0;
  std::string message;
  FIELDS(GuestCreateResponse, void, game_account_id, guest_token, game_access_token, expires_in,
         message)
};
struct GuestLoginResponse {
  std::string game_access_token;
  int expires_in = 0;
  std::optional<GameAccountPayload> game_account;
  FIELDS(GuestLoginResponse, void, game_access_token, expires_in, game_account)
};
using RestoreResponse = GuestLoginResponse;
struct PreregisterResponse {
  bool already_registered = false;
  std::optional<GameAccountPayload> game_account;
  FIELDS(PreregisterResponse, void, already_registered, game_account)
};
struct BindResponse {
  FIELDS(BindResponse, void)
};

struct ErrorDetail {
  // In capitals; an English sentence. Both are keys of the platform's texts.
  std::string code, message;
  FIELDS(ErrorDetail, void, code, message)
};
struct ErrorResponse {
  std::optional<ErrorDetail> error;
  FIELDS(ErrorResponse, void, error)
};

}  // namespace VuzevaZovazidu::SDK
