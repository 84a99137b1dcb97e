// The account screens' panel for a new account.
#include "engine/objects/Object.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "startup/platform/GamingUIController.h"
#include "startup/platform/Localizer.h"
#include "startup/platform/PasswordRules.h"
#include "startup/platform/VuzevaZovaziduSDK.h"

namespace VuzevaZovazidu::UI {

void GamingUIController::OpenRegisterPage() {
  regPanel->SetActive(true);
  for (const auto& input :
       {regEmailInput, regPasswordInput, regNameInput, regConfirmPasswordInput}) {
    input->SetText("");
  }
  RefreshRegPasswordRuleHint("");
  RefreshRegConfirmPasswordErrorHint();
  RefreshRegConfirmButton();
}

void GamingUIController::RefreshRegPasswordRuleHint(std::string password) {
  auto mark = [this](const Ref<Label>& rule, bool isMet) {
    if (!rule) return;
    rule->SetColor(isMet ? regPasswordRuleCheckedSuccessfulColor
                         : regPasswordRuleCheckedFailedColor);
  };
  mark(regPasswordLengthHintText, HasMinimumLength(password));
  mark(regPasswordUppercaseHintText, HasUppercaseLetter(password));
  mark(regPasswordLowercaseHintText, HasLowercaseLetter(password));
  mark(regPasswordDigitHintText, HasDigit(password));
  mark(regPasswordSpecialCharacterHintText, HasSpecialCharacter(password));
  if (!regPasswordErrorHintText) return;
  const bool isFine = password.empty() || IsRegisterPasswordValid(password);
  regPasswordErrorHintText->SetText(isFine ? "" : GetRegisterPasswordRequirementMessage(password));
}

void GamingUIController::RefreshRegConfirmPasswordErrorHint() {
  if (!regConfirmPasswordErrorHint) return;
  const std::string& again = regConfirmPasswordInput->Text();
  regConfirmPasswordErrorHint->SetActive(!again.empty() && again != regPasswordInput->Text());
}

void GamingUIController::RefreshRegConfirmButton() {
  const std::string& password = regPasswordInput->Text();
  regConfirmButton->SetInteractable(
      !regEmailInput->Text().empty() && !regNameInput->Text().empty() &&
      IsRegisterPasswordValid(password) && regConfirmPasswordInput->Text() == password);
}

Routine GamingUIController::OnRegisterClick() {
  const std::string password = regPasswordInput->Text();
  if (!IsRegisterPasswordValid(password)) {
    SDK::ShowFailure("RegistrationFailed", GetRegisterPasswordRequirementMessage(password));
    RefreshRegConfirmButton();
    co_return;
  }
  const Busy busy(this);
  try {
    if (!co_await SDK::VuzevaZovaziduSDK::Instance().RegisterAsync(regEmailInput->Text(), password,
                                                                   regNameInput->Text())) {
      throw SDK::Failure::NoReply();
    }
    SDK::MsgBox::ShowMsg(SDK::Localizer::GetLocalizedString("RegistrationSuccessfulTitle"),
                         SDK::Localizer::GetLocalizedString("RegistrationSuccessfulMessage"));
    loginPanel->SetActive(true);
    regPanel->SetActive(false);
  } catch (const std::exception& failure) {
    SDK::ShowFailure("RegistrationFailed", failure.what());
  }
}

}  // namespace VuzevaZovazidu::UI
