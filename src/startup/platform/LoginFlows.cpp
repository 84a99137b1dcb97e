// The ways of signing in and out that the account screens offer.
#include "engine/Log.h"
#include "engine/widgets/InputField.h"
#include "startup/platform/GamingUIController.h"
#include "startup/platform/Localizer.h"
#include "startup/platform/VuzevaZovaziduSDK.h"

namespace VuzevaZovazidu::UI {
namespace {
using SDK::Failure;
using SDK::Localizer;
using SDK::MsgBox;
using SDK::ShowFailure;

SDK::VuzevaZovaziduSDK& Client() { return SDK::VuzevaZovaziduSDK::Instance(); }

// The box with the texts TOPICTitle and TOPICMessage.
void Tell(const std::string& topic, MsgBox::callback ok = {},
          const std::vector<std::string>& arguments = {}) {
  MsgBox::ShowMsg(Localizer::GetLocalizedString(topic + "Title"),
                  Localizer::GetLocalizedString(topic + "Message", arguments), std::move(ok));
}

}  // namespace

void GamingUIController::RaiseLogin(bool success) {
  // The token is read when the listeners are told, which for a box's button is when it is pressed.
  onLoginCallback(success, success ? Client().GameAccessToken : "");
}

std::function<void()> GamingUIController::RaisesLogin(bool success) {
  // A box can outlast the screens, so the button does nothing once they are gone.
  return [self = Ref(this), success] {
    if (self) self->RaiseLogin(success);
  };
}

// ---- By address and password, and as a guest

Routine GamingUIController::OnLoginClick() {
  // Lives in the routine's frame, so the overlay's level is given back however the routine ends.
  const Busy busy(this);
  try {
    if (!co_await Client().LoginAsync(loginEmailInput->Text(), loginPasswordInput->Text())) {
      throw Failure::NoReply();
    }
    // Whoever sits here after a logout is not to find it.
    loginPasswordInput->SetText("");
    // Success is raised inside this flow, or later by the bind dialog's buttons, so nothing raises
    // it here.
    co_await IntegrateGameAccountFlow();
    ShowSignedIn();
  } catch (const std::exception& failure) {
    LogError("登入流異常: " + SDK::ForLog(failure));
    ShowFailure("OperationFailed", failure.what());
    // Raised at once, without waiting for the box to be answered, unlike in the bind dialog's
    // choices.
    RaiseLogin(false);
  }
}

Routine GamingUIController::OnGuestLoginClick() {
  const Busy busy(this);
  try {
    co_await Client().CreateGuestAsync();
    const auto guest = co_await Client().LoginGuestAsync();
    // What CreateGuestAsync returns is not looked at; the guest login's reply decides.
    if (!guest) throw Failure::NoReply();
    UpdateUIState();
    Tell("GuestLoginSuccessful", RaisesLogin(true), {guest->game_account->game_account_id});
  } catch (const std::exception& failure) {
    ShowFailure("GuestModeFailed", failure.what());
    RaiseLogin(false);
  }
}

void GamingUIController::OnLogoutClick() {
  // Comes first, because UpdateUIState picks the panel by whether the client is logged in.
  Client().Logout();
  UpdateUIState();
  Tell("LogoutSuccessful", [self = Ref(this)] {
    if (self) self->onLogoutCallback(true);
  });
}

void GamingUIController::ShowSignedIn() {
  UpdateUIState();
  // Not awaited: the panels show what is known now, and RefreshProfile draws them again when the
  // request ends.
  if (Client().IsLoggedIn()) StartRoutine(RefreshProfile());
}

Routine GamingUIController::RefreshProfile() {
  const Busy busy(this);
  try {
    co_await Client().GetMeAsync();
  } catch (const std::exception& failure) {
    // Only logged. A failed refresh does not end the sign-in, and the panels are drawn with what
    // the client has.
    LogError("同步資料失敗: " + SDK::ForLog(failure));
  }
  UpdateUIState();
}

// ---- The game account of a user who has just signed in

Routine GamingUIController::IntegrateGameAccountFlow() {
  try {
    co_await ChooseGameAccount();
  } catch (const Failure& failure) {
    // Only a failure that names NO_GAME_ACCOUNT ends here, and the caller goes on as after a
    // normal return, though no login has been raised. Any other goes on to the caller, which shows
    // it.
    if (std::string_view(failure.what()).find("NO_GAME_ACCOUNT") == std::string_view::npos) throw;
  }
}

Routine GamingUIController::ChooseGameAccount() {
  const auto cloud = co_await Client().RestoreGameAccountAsync();
  // Without an answer the cloud may well hold progress.
  if (!cloud && !cloud.saysNoGameAccount) throw Failure::NoReply();
  // Three outcomes follow for a user still logged in: an account from the cloud is used at once,
  // no local guest means one is made and bound, and an existing guest is put to the player.
  if (cloud && cloud->game_account) {
    LogInfo("[Flow] 進入 Case 3: 雲端已有進度，已自動回復。");
    RaiseLogin(true);
  } else if (!Client().IsLoggedIn()) {
    UpdateUIState();
  } else if (Client().LocalGuestToken.empty()) {
    LogInfo("[Flow] 進入 Case 1: 無遊客，自動創建並綁定。");
    // The guest must exist before it can be bound, and is cleared only afterwards: a bind that
    // throws skips ClearGuest and leaves the guest in place.
    if (!co_await Client().CreateGuestAsync()) throw Failure::NoReply();
    co_await Client().BindAccountAsync();
    Client().ClearGuest();
    RaiseLogin(true);
  } else {
    LogInfo("[Flow] 進入 Case 2: 發現本地遊客，等待用戶選擇。");
    // Returns without waiting for the answer. The chosen routine takes its own level of the
    // overlay and raises the login itself.
    ShowBindDialog();
  }
}

void GamingUIController::ShowBindDialog() {
  // Makes a button's action out of a member routine, started on this component if it still exists.
  auto starts = [self = Ref(this)](Routine (GamingUIController::*choice)()) {
    return [self, choice] {
      if (self) self->StartRoutine(((*self).*choice)());
    };
  };
  MsgBox::Show(Localizer::GetLocalizedString("BindDialogTitle"),
               Localizer::GetLocalizedString("BindDialogMessage"),
               starts(&GamingUIController::OnBindCurrentGuestConfirm),
               starts(&GamingUIController::OnOpenNewAccountConfirm));
}

Routine GamingUIController::OnBindCurrentGuestConfirm() {
  const Busy busy(this);
  // The question's box hides after this has begun, and would take a failure's message with it.
  co_await NextFrame();
  try {
    co_await Client().BindAccountAsync();
    Tell("BindingSuccessful", RaisesLogin(true));
    if (SDK::Config::DEBUG_LOG()) {
      LogInfo("GameAccountId: " + Client().GameAccountId +
              ", LocalGameAccountId: " + Client().LocalGameAccountId);
    }
    // The local guest is forgotten only if it is the account now in use; with differing ids it is
    // kept.
    if (Client().GameAccountId == Client().LocalGameAccountId) Client().ClearGuest();
    UpdateUIState();
  } catch (const std::exception& failure) {
    ShowFailure("BindingFailed", failure.what(), RaisesLogin(false));
  }
}

Routine GamingUIController::OnOpenNewAccountConfirm() {
  const Busy busy(this);
  try {
    const auto made = co_await Client().CreatePlatformGameAccountAsync();
    // A reply without an account counts as a failure too.
    if (!made || !made->game_account) throw Failure::NoReply();
    Tell("NewAccountCreated", RaisesLogin(true));
    UpdateUIState();
  } catch (const std::exception& failure) {
    ShowFailure("OperationFailed", failure.what(), RaisesLogin(false));
  }
}

// ---- Through the browser

void GamingUIController::StartWebLogin(std::string_view platform) {
  // Asked before the login test: while the game account is being settled the user may already be
  // logged in, and should hear that a login is under way.
  if (IsWebLoginBusy()) return Tell("WebLoginAlreadyInProgress");
  if (Client().IsLoggedIn()) return Tell("WebLoginAlreadyLoggedIn");
  // Set before the client is called, so that the refresh below already shows the waiting panel and
  // turns the button off.
  webLoginFlowRunning = true;
  SetWebLoginStatus(webLoginOpeningMessage);
  RefreshWebLoginUI();
  // The result arrives through a callback, which may come after the screens are gone; the routine
  // then never starts.
  Client().LoginWeb(platform, [self = Ref(this)](bool success, std::string message) {
    if (self) self->StartRoutine(self->OnWebLoginReturned(success, std::move(message)));
  });
  SetWebLoginStatus(webLoginWaitingMessage);
}

Routine GamingUIController::OnWebLoginReturned(bool success, std::string message) {
  SetWebLoginStatus(webLoginReturnedMessage);
  RefreshWebLoginUI();
  const Busy busy(this);
  try {
    if (!success) {
      // The message passed with the failure is preferred; the general text stands in only when
      // there is none.
      throw Failure(message.empty() ? Localizer::GetLocalizedString("WebLoginFailedMessage")
                                    : message);
    }
    co_await IntegrateGameAccountFlow();
    ShowSignedIn();
  } catch (const std::exception& failure) {
    ShowFailure("WebLoginFailedTitle", failure.what(), RaisesLogin(false));
    // Whoever is signed in by now must be able to sign out, or cannot try again.
    UpdateUIState();
  }
  // Reached after success and failure alike. Until here the flag keeps the web login button off,
  // although the browser has long returned.
  EndWebLogin();
}

void GamingUIController::CancelWebLogin() {
  if (!IsWebLoginBusy()) return;
  // The client goes first, since EndWebLogin redraws the controls from a state that the client has
  // a part in.
  Client().CancelWebLogin();
  EndWebLogin();
}

void GamingUIController::EndWebLogin() {
  // Cleared before the refresh, which would otherwise still find the login busy.
  webLoginFlowRunning = false;
  SetWebLoginStatus("");
  RefreshWebLoginUI();
}

}  // namespace VuzevaZovazidu::UI
