// What the settings menu does with the account.
#include <memory>

#include "core/texts/Caption.h"
#include "engine/device/Clipboard.h"
#include "engine/device/Device.h"
#include "engine/widgets/Toggle.h"
#include "lobby/LobbyMode.h"
#include "lobby/LobbyPanels.h"
#include "lobby/ProfileEdit.h"
#include "model/ClientData.h"
#include "model/account/UserInfoPrivate.h"
#include "net/SignInAPI.h"
#include "settings/SettingsAPI.h"
#include "settings/menu/UISystem.h"
#include "startup/TakeOver.h"
#include "startup/portal/PlatformSDKManager.h"
#include "ui/framework/screens/Ask.h"
#include "ui/framework/screens/Dialogs.h"
#include "ui/framework/screens/Questions.h"
#include "ui/framework/screens/UIPopUpDoubleInput.h"
#include "ui/framework/screens/UIPopUpNoReply.h"

namespace {
constexpr FailureCaptions kIssue{"", "2_lobby_system_TransferIDGetFailed",
                                 "2_lobby_system_TransferIDGet"};
constexpr FailureCaptions kProtect{"2_lobby_system_SetTransferPassword",
                                   "2_lobby_system_SetTransferPassword",
                                   "2_lobby_system_SetTransferPasswordFailed"};
constexpr FailureCaptions kCoupon{"", "2_lobby_system_CouponFailed", "2_lobby_system_Coupon"};
}  // namespace

// Follows a failed request: the menu closes when the outcome counts as lost, and stays open after
// other failures so that the player can try again.
void UISystem::CloseIfLost(const Outcome& outcome) {
  if (outcome.isLost) Close();
}

// ---- To another device

Routine UISystem::IssueCode() {
  const std::string title = Caption::Get("2_lobby_system_TransferIDGet");
  while (true) {
    // An empty password leads back to this point, so the server is asked again and myTransferID is
    // overwritten before the dialog returns.
    const auto answer =
        co_await AskFor<APIData::GetTraansferResult>(kIssue, ServerAPI::GetTransferID);
    if (!answer) co_return CloseIfLost(answer);
    // An answer that arrived can still be a refusal. A filled result or an empty transferID is
    // treated as one, and myTransferID then keeps its earlier value.
    if (!answer->result.empty() || answer->transferID.empty()) {
      co_return co_await Inform(title, answer.Explain(kIssue));
    }
    // Kept in the member because ProtectCode and CopyCode read the code from there.
    myTransferID = answer->transferID;
    const std::string issued = Caption::Get("2_lobby_system_TransferID", myTransferID);
    if (!TakeOver::NeedsPassword()) {
      co_await Inform(title, issued);
      co_return CopyCode();
    }
    const auto password = co_await AskForText(
        title, issued + "\n\n" + Caption::Get("2_lobby_system_TransferPassword"),
        TakeOver::PasswordRules());
    // No value ends the routine with the code neither protected nor copied. An empty text is
    // different: it brings the hint below and another pass of the loop.
    if (!password) co_return;
    if (!password->empty()) co_return co_await ProtectCode(*password);
    co_await Inform(title, Caption::Get("0_title_useTransferPassword_hint_value_empty"));
  }
}

// The password is taken by value, so the coroutine holds its own text while it waits for the
// server. myTransferID has to be set before, as IssueCode does.
Routine UISystem::ProtectCode(std::string password) {
  const auto answer = co_await AskFor<APIData::UseTransferResult>(
      kProtect, ServerAPI::SetTransferPassword, myTransferID, password);
  answer ? CopyCode() : CloseIfLost(answer);
}

void UISystem::CopyCode() {
  // In the lobby its panels both copy and tell the player. Elsewhere there are no such panels, so
  // the two steps below do the same work.
  if (LobbyMode::instance)
    return LobbyMode::instance->Panels().CopyClipboardAndNotice(myTransferID);
  Device::Current().clipboard->Copy(myTransferID);
  UIPopUpNoReply::Quick(Caption::Get("uipop_copy") + " " + myTransferID);
}

// ---- From another device

Routine UISystem::TakeAccountOver() {
  using Result = TakeOver::Result;
  const Result result = co_await TakeOver::Run(UIPopUpInput::InitUIPopUp(nullptr),
                                               UIPopUpDoubleInput::InitUIPopUp(nullptr));
  // Declining ends without a message. The two failures are explained and leave the game running;
  // whatever remains is taken as success and goes on to the restart.
  if (result.end == Result::Declined) co_return;
  if (result.end == Result::CheckFailed || result.end == Result::PortalFailed) {
    co_return co_await Inform(Caption::Get("uipop_system"), result.message);
  }
  // Awaited before the restart, because the change of scene would otherwise cut the message short.
  co_await Inform(Caption::Get("2_lobby_system_TransferIDUsing"), result.message);
  RestartAtTitle();
}

bool UISystem::CanBindAccountBtn() { return PlatformSDKManager::IsGuest(); }

void UISystem::SDK_BindAccount() {
  // Asked again at the press, since ShowAccountButtons made its choice when the menu was opened
  // and the account may have been bound since.
  if (CanBindAccountBtn()) return PlatformSDKManager::OpenBindingPage({});
  UIPopUpNoReply::Quick(Caption::Get("0_title_bindAccount_failed_alreadBind"));
}

// ---- Coupons

Routine UISystem::RedeemCoupon() {
  const std::string title = Caption::Get("2_lobby_system_Coupon");
  const auto code = co_await AskForText(title, Caption::Get("2_lobby_system_CouponMsg"),
                                        {"", "", -1, TextValidation::Alphanumeric});
  // No value ends quietly, while an empty text gets a hint. Neither of them reaches the server.
  if (!code) co_return;
  if (code->empty()) co_return co_await Inform(title, Caption::Get("x_hint_value_empty"));
  const Answer answer = co_await Ask(kCoupon, ServerAPI::UseCoupon, *code);
  if (!answer) co_return CloseIfLost(answer);
  co_await Inform(title, Caption::Get("2_lobby_system_CouponSuccess"));
}

// ---- The player in stories

Routine UISystem::RenameInStories() { CloseIfLost(co_await ProfileEdit::StoryName()); }

void UISystem::ShowInsetPortrait() {
  const auto& own = ClientData::instance().myProfilePrivate;
  // Without a private profile the toggle stands on.
  if (mainCharWipeToggle) mainCharWipeToggle->SetValueQuietly(!own || own->displayMainCharOnWipe);
}

Routine UISystem::SendInsetPortrait() {
  const auto own = ClientData::instance().myProfilePrivate;
  // Also ends when the toggle agrees with the profile, so switching it there and back sends
  // nothing.
  if (!mainCharWipeToggle || !own || mainCharWipeToggle->Value() == own->displayMainCharOnWipe) {
    co_return;
  }
  // Read once before the wait and captured by value, so a further press during the request does
  // not alter what is sent.
  const bool isWanted = mainCharWipeToggle->Value();
  const Answer answer = co_await ProfileEdit::ChangeOwn(
      [isWanted](UserInfoPrivate& copy) { copy.displayMainCharOnWipe = isWanted; });
  // Runs after success and failure alike. The toggle is set from ClientData again, so a change
  // that did not get into the profile is taken back on screen.
  ShowInsetPortrait();
  CloseIfLost(answer);
}
