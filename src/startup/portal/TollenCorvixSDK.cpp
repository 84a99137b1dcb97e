/*
 * Signs in through a chain of callbacks: Login or CorvixClickLogin asks the portal, CorvixLoginCB
 * keeps the token and asks for the profile, PeopleCBWhenInit notes the user id, and a routine then
 * initializes PlatformSDKManager and loads the next scene. Each link carries the attempt number it
 * began with and stops once attempt_ has moved on. A failed sign-in or initialization ends in the
 * message window, whose button calls Login again. Afterwards the object lives on to hand out the
 * access token.
 */
#include "startup/portal/TollenCorvixSDK.h"

#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "engine/values/Clock.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "startup/ForceReLoginMode.h"
#include "startup/portal/PlatformSDKManager.h"

REGISTER_COMPONENT(TollenCorvixSDK);

namespace {

Ref<TollenCorvixSDK> instance;

// A token is renewed this long before it runs out.
constexpr int kRenewEarly = 600;

constexpr char kLogin[] = "ログイン";
constexpr char kRetry[] = "リトライ";
constexpr char kFetching[] = "データを取得中です";
constexpr char kNoUserData[] = "ユーザーデータの取得に失敗しました";

}  // namespace

TollenCorvixSDK* TollenCorvixSDK::Instance() { return instance.Get(); }

void TollenCorvixSDK::created() {
  // The first component becomes the lasting one. A later copy, made when its scene loads again,
  // only hides its canvas and destroys its own object.
  if (!instance) {
    instance = this;
    GetObject().KeepAcrossScenes();
    return;
  }
  SetShown(canvasObj_, false);
  GetObject().Destroy();
  // A new server day: the one that stayed signs in again, and by hand if need be.
  if (ForceReLoginMode::reason == "CrossDays") {
    // CorvixClickLogin refuses an empty password where the field exists, so the player has to type
    // it again; the account name stays.
    if (instance->passwordInputField_) instance->passwordInputField_->SetText("");
    instance->Login();
  }
}

void TollenCorvixSDK::started() { Login(); }

void TollenCorvixSDK::destroyed() {
  // A copy that is destroyed is not the instance, so it must leave the pointer to the lasting one
  // alone.
  if (instance == this) instance = nullptr;
}

// ---- Signing in

void TollenCorvixSDK::Login() {
  // Raising the number first makes answers to earlier attempts fail the comparison in the
  // callbacks. What was known of the previous player is then cleared, and MinValue makes
  // GetAccessToken ask the portal and not return the emptied token.
  int attempt = ++attempt_;
  loginUserId_.clear();
  accessToken_.clear();
  loginResult_.reset();
  accessTokenRefreshTime_ = DateTime::MinValue;
  SetShown(canvasObj_, true);
  bool isPanelNeeded = CorvixSDK::Current().HasLoginPanel();
  SetShown(editorLoginObject_, isPanelNeeded);
  CorvixCheckLoginState();
  ShowMessageWindow(
      "", [this] { Login(); }, kLogin);
  // Has to follow ShowMessageWindow, which makes the window visible whenever it is called.
  if (isPanelNeeded) SetShown(messageWindow_, false);
  if (isPanelNeeded && accountInputField_) accountInputField_->Select();
  CorvixSDK::Current().Login(
      [self = Ref(this), attempt](LoginAPI::LoginResult result) {
        if (self) self->CorvixLoginCB(attempt, std::move(result));
      },
      [self = Ref(this), attempt](int64_t code, std::string message) {
        if (self) self->CorvixLoginError(attempt, code, message);
      });
}

void TollenCorvixSDK::CorvixCheckLoginState() {
  if (!loginButton_ || !accountInputField_) return;
  // Where the scene has no password field, the password counts as given.
  bool hasPassword = !passwordInputField_ || !passwordInputField_->Text().empty();
  loginButton_->SetInteractable(!accountInputField_->Text().empty() && hasPassword);
}

void TollenCorvixSDK::CorvixClickLogin() {
  // The stand-in for the portal asks for a name alone.
  std::string name = accountInputField_ ? accountInputField_->Text() : "";
  std::string password = passwordInputField_ ? passwordInputField_->Text() : "";
  if (name.empty() || (passwordInputField_ && password.empty())) return;
  // Login() took a number when it opened the panel. A new one here makes the answer to that call,
  // or to an earlier click, out of date.
  int attempt = ++attempt_;
  // Without an action the window has no OK button, so the player can only wait.
  ShowMessageWindow(kFetching, nullptr);
  SetShown(editorLoginObject_, false);
  CorvixSDK::Current().Login(
      name, password,
      [self = Ref(this), attempt](LoginAPI::LoginResult result) {
        if (self) self->CorvixLoginCB(attempt, std::move(result));
      },
      [self = Ref(this), attempt](int64_t code, std::string message) {
        if (self) self->CorvixLoginError(attempt, code, message);
      });
}

void TollenCorvixSDK::KeepToken(const LoginAPI::LoginResult& result) {
  accessToken_ = result.access_token;
  // A token good for 3600 seconds is renewed from 3000 seconds on. One that lasts less than 600
  // gets a time already past, so each GetAccessToken call asks for a new one.
  accessTokenRefreshTime_ =
      Clock::UtcNow() + TimeSpan::FromSeconds(static_cast<double>(result.expires_in) - kRenewEarly);
}

void TollenCorvixSDK::CorvixLoginCB(int attempt, LoginAPI::LoginResult result) {
  if (attempt != attempt_) return;
  // Reads the result, so it must come before the move into loginResult_.
  KeepToken(result);
  loginResult_ = std::move(result);
  ShowMessageWindow(kFetching, nullptr);
  People([self = Ref(this), attempt](PeopleResult people) {
    if (self) self->PeopleCBWhenInit(attempt, people);
  });
}

void TollenCorvixSDK::CorvixLoginError(int attempt, int64_t code, const std::string& message) {
  if (attempt != attempt_) return;
  ShowMessageWindow(
      message + "\n(Code:" + std::to_string(code) + ")", [this] { Login(); }, kRetry);
}

void TollenCorvixSDK::PeopleCBWhenInit(int attempt, const PeopleResult& result) {
  if (attempt != attempt_) return;
  // A failed or empty profile leaves loginUserId_ empty, but the sign-in goes on all the same.
  if (result.errorMessage.empty() && result.peopleResult && !result.peopleResult->entry.empty()) {
    loginUserId_ = result.peopleResult->entry.front().id;
  }
  StartRoutine(CoFinishPlatformLoginThenNextScene(attempt));
}

Routine TollenCorvixSDK::CoFinishPlatformLoginThenNextScene(int attempt) {
  // Shared by the callback and the routine. The optional tells "no answer yet" from an empty
  // string, which is the answer for success.
  auto message = std::make_shared<std::optional<std::string>>();
  PlatformSDKManager::Initialize([message](std::string error) { *message = std::move(error); });
  co_await Until([message] { return message->has_value(); });
  // Another attempt may have begun during the wait; that one has its own routine to load the
  // scene.
  if (attempt != attempt_) co_return;
  if (!(*message)->empty()) {
    ShowMessageWindow(
        **message, [this] { Login(); }, kRetry);
  } else if (PlatformSDKManager::IsLogin()) {
    BeforeNextScene();
  } else {
    ShowMessageWindow(
        "Corvina login finished but PlatformSDKManager is not logged in.", [this] { Login(); },
        kRetry);
  }
}

void TollenCorvixSDK::BeforeNextScene() {
  SceneManager::Load(nextSceneIndexWhenInitialized_);
  // Hidden and not destroyed, because Login() shows it again at a later sign-in.
  SetShown(canvasObj_, false);
}

// ---- The message window

void TollenCorvixSDK::ShowMessageWindow(const std::string& text, std::function<void()> action,
                                        const std::string& button) {
  SetShown(messageWindow_, true);
  if (messageText_) messageText_->SetText(text);
  if (messageBtnText_) messageBtnText_->SetText(button);
  SetShown(messageOKButtonObject_, static_cast<bool>(action));
  clickMessageWindowOKCallback_ = std::move(action);
}

void TollenCorvixSDK::ClickMessageWindowOK() {
  SetShown(messageWindow_, false);
  // The action may be Login, which calls ShowMessageWindow and replaces the member while it runs;
  // the copy keeps the running function alive. For the same reason the window is hidden before the
  // action, not after it.
  auto action = clickMessageWindowOKCallback_;
  if (action) action();
}

// ---- For the rest of the game

void TollenCorvixSDK::GetAccessToken(std::function<void(std::string)> success,
                                     CorvixSDK::Failure failure) {
  if (Clock::UtcNow() <= accessTokenRefreshTime_) return success(accessToken_);
  CorvixSDK::Current().RefreshAccessToken(
      [self = Ref(this), success](LoginAPI::LoginResult result) {
        // The caller gets the new token even if this component is gone by then; it is just not
        // kept.
        if (self) self->KeepToken(result);
        success(result.access_token);
      },
      std::move(failure));
}

void TollenCorvixSDK::People(std::function<void(PeopleResult)> done) {
  CorvixSDK::Current().GetProfile(
      [done](PeopleAPI::PeopleResult profile) {
        // An answer without entries counts as a failure too: it carries a text but kNoCode, so
        // callers should test errorMessage and not the code. The check must come before the
        // profile is moved away.
        std::string problem = profile.entry.empty() ? kNoUserData : "";
        done({std::move(profile), kNoCode, problem});
      },
      [done](int64_t code, std::string message) {
        done({std::nullopt, code, message});
      });
}
