// The client of the maker's own account platform. It holds three identities at once: the player's
// sign-in on the platform, the game account in use, and this device's guest.
//
//   if (co_await VuzevaZovaziduSDK::Instance().LoginAsync(email, password)) ...
//
// Reply.h says how the operations end. Nothing here knows the game, which comes in through
// UITollenGamesSDKController. The sources: the session and what is kept of it in this file's own,
// then Requests.cpp, Operations.cpp and WebLogin.cpp.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/objects/ComponentType.h"
#include "engine/values/DateTime.h"
#include "engine/values/Signal.h"
#include "startup/platform/Config.h"
#include "startup/platform/Records.h"
#include "startup/platform/Reply.h"

class WebRequest;

namespace VuzevaZovazidu::UI {
class GamingUIController;
}

namespace VuzevaZovazidu::SDK {

class VuzevaZovaziduSDK : public Component {
 public:
  using Completion = std::function<void(bool success, std::string message)>;
  using LoginCallback = std::function<void(bool success, std::string gameAccessToken)>;
  using LogoutCallback = std::function<void(bool success)>;
  using CloseCallback = std::function<void()>;
  // What a 401 leads to: the session is renewed and the request repeated, or it is an error.
  enum class Renewal { Once, Never };

  // The scene's; without one, one that has neither a game nor screens.
  static VuzevaZovaziduSDK& Instance();

  SDKEnvironment Environment() const { return environment; }
  void SetEnvironment(SDKEnvironment chosen);
  std::string GameId() const { return gameConfig ? gameConfig->GameId() : ""; }
  std::string DeepLinkScheme() const { return gameConfig ? gameConfig->DeepLinkScheme() : ""; }

  // ---- Who plays.
  std::optional<UserPayload> CurrentUser;
  std::string AccessToken, RefreshToken;
  // The token is never stored.
  std::string GameAccountId, GameAccessToken;
  std::string LocalGuestToken, LocalGameAccountId;
  bool IsInit = false;

  bool IsLoggedIn() const { return !AccessToken.empty(); }
  bool IsGuest() const { return !CurrentUser || CurrentUser->platform_user_id.empty(); }
  // Not in the last five minutes of its token.
  bool IsGameSessionValid() const;

  // ---- The session. A start that the platform refuses signs out, and still is a success.
  void InitSDK(Completion onInitialzed);
  Routine EnsureGameSessionAsync(Renewal renewal = Renewal::Once);
  // Back to the guest; the platform is not told.
  void Logout();
  void ClearGuest();

  // ---- The screens.
  void OpenUI(LoginCallback onLogin, LogoutCallback onLogout, CloseCallback onClose);
  void CloseUI();

  // ---- Operations.
  RoutineOf<Reply<AuthResponse>> LoginAsync(std::string email, std::string password);
  // Does not sign in.
  RoutineOf<Reply<AuthResponse>> RegisterAsync(std::string email, std::string password,
                                               std::string displayName);
  RoutineOf<Reply<AuthResponse>> SocialLoginAsync(std::string provider, std::string idToken);
  // Signs out when no reply comes.
  RoutineOf<bool> RefreshAccessTokenAsync();
  RoutineOf<Reply<UserPayload>> GetMeAsync();
  // A guest that is there already comes back without a request, and without a game token.
  RoutineOf<Reply<GuestCreateResponse>> CreateGuestAsync(Renewal renewal = Renewal::Once);
  RoutineOf<Reply<GuestLoginResponse>> LoginGuestAsync(Renewal renewal = Renewal::Once);
  RoutineOf<Reply<PreregisterResponse>> PreregisterGameAccountAsync();
  RoutineOf<Reply<RestoreResponse>> RestoreGameAccountAsync(Renewal renewal = Renewal::Once);
  RoutineOf<Reply<RestoreResponse>> CreatePlatformGameAccountAsync();
  // Gives the guest's progress to the user, and fails unless the user has a game account after it.
  Routine BindAccountAsync();

  // ---- Signing in through the browser, which sends the player back by a link. `platform` names
  // a provider, or is empty.
  void LoginWeb(std::string_view platform, Completion onComplete);
  void CancelWebLogin();
  void OnDeepLinkActivated(const std::string& url);
  bool IsWebLoginInProgress() const { return !pendingWebLoginState.empty(); }
  const std::string& CurrentWebLoginProvider() const { return currentWebLoginProvider; }
  Signal<bool, std::string> WebLoginCompleted;
  static std::optional<std::string> ExtractQueryParameter(std::string_view url,
                                                          std::string_view paramName);

  void created() override;
  void destroyed() override;

 private:
  struct Request {
    std::string endpoint;
    // A GET has none.
    std::optional<std::string> body;
    bool useAuth = false;
    Renewal renewal = Renewal::Once;
  };
  struct Outcome {
    bool success;
    std::string message;
  };

  template <typename T>
  RoutineOf<Reply<T>> Send(Request request);
  // With the body of a success, which is a JSON object.
  RoutineOf<Reply<std::string>> SendRequest(Request request);
  WebRequest Prepare(const Request& request) const;
  static Reply<std::string> HandleError(const WebRequest& refused);

  Routine Synchronise(Completion onInitialzed);
  void LoadLocalData();
  void SaveAuthData() const;
  void SaveGuestData() const;
  RoutineOf<Reply<AuthResponse>> SignIn(std::string endpoint, std::string body);
  void UseGameAccount(std::string id, std::string token, int expiresIn);

  Routine HandleAuthDeepLinkAsync(std::string url);
  RoutineOf<Outcome> SignInByLink(std::string url);
  void CompleteWebLogin(bool success, const std::string& message);

  static inline Ref<VuzevaZovaziduSDK> _instance;
  SDKEnvironment environment = SDKEnvironment::Dev;
  std::optional<GameConfig> gameConfig;
  Ref<UI::GamingUIController> uiController;

  LoginCallback onLoginFromUICallback;
  LogoutCallback onLogoutFromUICallback;
  CloseCallback onCloseFromUICallback;
  int loginRelay_ = 0, logoutRelay_ = 0, closeRelay_ = 0, linkListener_ = 0;

  Completion onWebLoginCallback;
  std::string pendingWebLoginState, lastProcessedDeepLinkUrl, currentWebLoginProvider;
  bool isProcessingWebLoginDeepLink = false;

  DateTime _gameTokenExpiryTime = DateTime::MinValue;

  FIELDS(VuzevaZovaziduSDK, Component, environment, gameConfig, uiController)
};

template <typename T>
RoutineOf<Reply<T>> VuzevaZovaziduSDK::Send(Request request) {
  Reply<std::string> body = co_await SendRequest(std::move(request));
  Reply<T> reply;
  reply.saysNoGameAccount = body.saysNoGameAccount;
  if (body) ReadJson(std::move(*body), reply.emplace());
  co_return reply;
}

}  // namespace VuzevaZovazidu::SDK
