/*
 * Takes the player from the start button to the next scene. The portal is asked first, then the
 * treaty unless a seqID is already known, then the game server, whose answer is checked and stored
 * before it decides between creating an avatar and going on. The longer steps are coroutines,
 * which wait on shared optionals that callbacks fill. Callbacks that return to the component hold
 * a Ref, since it may be gone by the time they run. Failures the player can repeat end in
 * RetryLogin, which brings the start button back.
 */
#include "core/files/LocalFileHandler.h"
#include "core/scenes/MySceneManager.h"
#include "core/scenes/TrackLogController.h"
#include "core/settings/ClientConfig.h"
#include "core/settings/ClientConfigKey.h"
#include "core/texts/Caption.h"
#include "engine/values/Json.h"
#include "engine/widgets/Label.h"
#include "masterdata/cards/Gender.h"
#include "model/ClientData.h"
#include "model/account/LocalDataCacheObject.h"
#include "net/LoginResult.h"
#include "net/ServerAPI.h"
#include "net/ServerUtil.h"
#include "net/SignInAPI.h"
#include "startup/DownloadMode.h"
#include "startup/NewAvatar.h"
#include "startup/TitleMode.h"
#include "startup/portal/PlatformSDKManager.h"
#include "startup/web/UserTreatyPanel.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/UIPopUpNoReply.h"
#include "ui/framework/screens/UIPopUp_.h"

using APIData::LoginResult;

namespace {

void ToTitle() { MySceneManager::SwitchScene(MySceneManager::Type::TITLE); }

// What went wrong before there was anything to read; empty when nothing did.
std::string ReplyProblem(const ServerResponseObject& response, const char* operation) {
  // Checked ahead of the body, so that a lost connection is not reported as an empty result.
  if (response.HasNoReply()) return Caption::Get(operation) + Caption::Get("error_connect");
  if (response.Result.empty()) return Caption::Get(operation) + Caption::Get("error_resultEmpty");
  return "";
}

}  // namespace

void TitleMode::StartGame() {
  // Hidden while the attempt runs, so that a second press cannot start another one beside it.
  CanLoginNow(false);
  StartRoutine(OpenPortalAndLogin());
}

void TitleMode::CanLoginNow(bool can) {
  if (StartButton) StartButton->SetActive(can);
}

void TitleMode::RetryLogin() {
  CanLoginNow(true);
  SetMessage("");
}

Routine TitleMode::OpenPortalAndLogin() {
  // Kept from before the call, because the login state may differ afterwards and the checks below
  // ask whether this was a fresh login.
  bool wasLogin = PlatformSDKManager::IsLogin();
  auto error = std::make_shared<std::optional<std::string>>();
  auto done = [error](std::string text) { *error = std::move(text); };
  if (wasLogin) {
    // The portal's token may have run out since; signing in says so if it matters.
    PlatformSDKManager::RefreshToken(done);
  } else {
    PlatformSDKManager::OpenLoginPage(done);
  }
  // An empty text means success and still ends the wait, because the optional then holds a value.
  co_await Until([error] { return error->has_value(); });
  if (!wasLogin && !(*error)->empty()) {
    ShowSystemDialog(**error, &TitleMode::RetryLogin);
    co_return;
  }
  using Key = ClientConfigKey::ForBool;
  if (!wasLogin && !ClientConfig::Get<bool>(Key::trackLog_sdkregist)) {
    TrackLogController::GetInstance().LogEvent({TrackLogType::sdkregist});
    ClientConfig::Set(Key::trackLog_sdkregist, true);
  }
  SetMessage("0_title_login_checkUserTreaty");
  co_await CheckUserTreaty();
}

Routine TitleMode::CheckUserTreaty() {
  co_await Seconds(0.25f);
  const auto& cache = ClientData::instance().myLocalDataCache;
  // A known seqID goes straight to the server; without one, the panel's first callback signs in
  // and its second gives the start button back.
  if (cache && !cache->seqID.empty()) {
    UIPopUp_::Open(Caption::Get("uipop_system"), Caption::Get("0_title_login_callingServer"));
    co_await Seconds(0.25f);
    Login();
    co_return;
  }
  UIPopUp_::Close();
  UserTreatyUI->Open(
      [self = Ref(this)](Object&) {
        if (self) self->Login();
      },
      [self = Ref(this)](Object&) {
        if (self) self->RetryLogin();
      });
}

void TitleMode::Login() {
  ServerAPI::Login("", [self = Ref(this)](ServerResponseObject& response) {
    if (self) self->StartRoutine(self->TakeLogin(response));
  });
}

// Takes the response by value, because the coroutine goes on after the callback that lent it has
// returned. The checks form one chain, so the first problem found is the one shown.
Routine TitleMode::TakeLogin(ServerResponseObject response) {
  ClientData& account = ClientData::instance();
  std::string before = account.myLocalDataCache ? account.myLocalDataCache->seqID : "";
  std::string problem = ReplyProblem(response, "0_title_login");
  LoginResult login;
  if (problem.empty() && !ReadJson(response.Result, login)) {
    problem = Caption::Get("0_title_login_failed");
  } else if (problem.empty() && login.errorCode == ServerAPI::ERROR::BACK_TITLE) {
    // Reported first, so that the player can tell the support which case it was.
    auto number = std::make_shared<std::optional<std::string>>();
    ServerAPI::SDKFailedWarning("Login", {}, [number](ServerResponseObject& answer) {
      APIData::SDKFailedWarningResult result;
      ReadJson(answer.Result, result);
      *number = result.case_number;
    });
    // The callback fills number even when the answer could not be read, so any answer ends this
    // wait.
    co_await Until([number] { return number->has_value(); });
    std::string publicID = account.myLocalDataCache ? account.myLocalDataCache->publicID : "";
    if (publicID.empty()) publicID = Caption::Get("x_none");
    problem = Caption::Get("0_title_login_failed") +
              Caption::Get("0_title_login_warningLoginFailed_SDK", {**number, publicID});
  } else if (problem.empty() && login.errorCode < 0) {
    problem = Caption::Get("0_title_login_failed") + "\n" + login.result;
  } else if (problem.empty() && (!login.userDataCache || login.userDataCache->seqID.empty())) {
    // A success that does not say who signed in is none.
    problem = Caption::Get("0_title_login_failed");
  }
  if (!problem.empty()) {
    ShowSystemDialog(problem, &TitleMode::RetryLogin);
    co_return;
  }

  // From here on userDataCache is set and its seqID is not empty; the checks above have returned
  // otherwise.
  co_await KeepIdentity(login.userDataCache->seqID, login.userDataCache->publicID,
                        login.userDataCache->deviceID);
  co_await NextFrame();
  PlatformSDKManager::SetTakeOver(login.isTakeOver);
  account.myProfile = login.avatarData;
  if (!account.myProfile || !account.myProfile->HasAvatar()) {
    UIPopUp_::Close();
    if (!DownloadMode::hasPrologue) co_return co_await CreateAvatar();
    LoginCB_ToNextScene();
    // Must follow LoginCB_ToNextScene, which sets the flag to false.
    DownloadMode::isOpenAvatar = true;
    co_return;
  }
  // Any change of seqID counts: from "A" to "B", but also from the empty one of a first sign-in to
  // "B".
  if (before != account.myLocalDataCache->seqID) ServerUtil::transferAccountBySDK() = true;
  LoginCB_ToNextScene();
}

// Returns only once the file, read back, equals the cache in memory. On a mismatch the player is
// informed and the update is repeated, so the login never goes on with an identity that did not
// reach the device.
Routine TitleMode::KeepIdentity(std::string seqID, std::string publicID, std::string deviceID) {
  while (true) {
    ClientData& account = ClientData::instance();
    account.UpdateLocalDataCache(seqID, publicID, deviceID);
    std::string stored =
        LocalFileHandler::instance().Load(ClientData::LOCAL_CACHE_FILE_NAME_USER_DATA, true);
    if (stored == WriteJson(*account.myLocalDataCache)) co_return;
    co_await Inform(Caption::Get("uipop_system"), Caption::Get("title_noRoom_identity"));
  }
}

// A new player's avatar, which nobody is asked about.
Routine TitleMode::CreateAvatar() {
  UserInfo avatar = NewAvatar::Usual();
  avatar.name = Caption::Get("1_avatar_createAvatar_eventName_Default");
  const NewAvatar::Result result = co_await NewAvatar::Create(avatar, avatar.name);
  if (result) co_return LoginCB_ToNextScene();
  // No refusal of the name means that something else failed, and the title is loaded afresh. A
  // refused name keeps this scene and allows another press.
  if (result.nameRefusal.empty()) co_return ToTitle();
  ToastUnlessEmpty(result.nameRefusal);
  RetryLogin();
}

// Does not switch scenes itself: it only turns on FadeInGO, and ToNextScene makes the switch.
void TitleMode::LoginCB_ToNextScene() {
  DownloadMode::isOpenAvatar = false;
  TrackLogController::GetInstance().LogEvent({TrackLogType::login});
  if (FadeInGO) FadeInGO->SetActive(true);
}

void TitleMode::ToNextScene() { MySceneManager::SwitchScene(MySceneManager::Type::DOWNLOAD); }
