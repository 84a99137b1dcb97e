// The account platform's screens (shipped/account/template/Screens.json): login, treaty,
// registration, the wait for the browser, and the dashboard. They hold nothing of the account; all
// of that is the client's. Its own object stays shown, so that what it began goes on after Close.
//
// The panels stand in this file's source, the ways of signing in in LoginFlows.cpp, and the
// registration in Registration.cpp.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/ComponentType.h"
#include "engine/objects/EventList.h"
#include "engine/values/Color.h"
#include "engine/values/Signal.h"
#include "engine/values/VectorFields.h"

class Button;
class DropDown;
class InputField;
class Label;
class Toggle;

namespace VuzevaZovazidu::UI {

class GamingUIController : public Component {
 public:
  // With the game's access token after a success.
  Signal<bool, std::string> onLoginCallback;
  Signal<bool> onLogoutCallback;
  Signal<> onCloseCallback;

  void Open();
  void Close();

  // The overlay is there while anybody holds a level of it. Forced, there is one level or none.
  enum class Levels { Count, Force };
  void ShowLoading(bool show, Levels levels = Levels::Count);
  // Holds one level for as long as it lives.
  class Busy {
   public:
    explicit Busy(Ref<GamingUIController> screens);
    Busy(const Busy&) = delete;
    ~Busy();

   private:
    Ref<GamingUIController> screens_;
  };

  // With the current language in its query.
  std::string UserTreatyURL() const;

  // ---- Bound in the template.
  Routine OnLoginClick();
  Routine OnGuestLoginClick();
  void OnWebLoginClick() { StartWebLogin(""); }
  void OnGoogleLoginClick() { StartWebLogin("google"); }
  void OnAppleLoginClick() { StartWebLogin("apple"); }
  void OnWebLoginCancelClick() { CancelWebLogin(); }
  void OnLogoutClick();
  void OnChangeLanguage(int dropdownIndex);

  void OnUserTreatyAcceptToggle(bool value);
  void OpenUserTreatyPage();
  void OnReadUserTreatyClick();
  void OnUserTreatyAcceptClick();

  void OpenRegisterPage();
  void RefreshRegPasswordRuleHint(std::string password);
  void RefreshRegConfirmPasswordErrorHint();
  void RefreshRegConfirmButton();
  Routine OnRegisterClick();

  void created() override;
  void enabled() override;
  void disabled() override;
  void frame() override;

 private:
  void SetUpLanguage();
  void UpdateUIState();
  void RefreshLoginPanelButtons();
  void RefreshLocalizerString();
  void RefreshWebLoginUI();
  void SetWebLoginStatus(std::string_view key);
  bool IsWebLoginBusy() const;

  // After a sign-in on the platform: settles which game account the user plays with.
  Routine IntegrateGameAccountFlow();
  Routine ChooseGameAccount();
  void ShowSignedIn();
  void ShowBindDialog();
  Routine OnBindCurrentGuestConfirm();
  Routine OnOpenNewAccountConfirm();
  Routine RefreshProfile();
  void StartWebLogin(std::string_view platform);
  Routine OnWebLoginReturned(bool success, std::string message);
  void CancelWebLogin();
  void EndWebLogin();
  void RaiseLogin(bool success);
  // The same, for the button of a box.
  std::function<void()> RaisesLogin(bool success);

  Ref<Object> loginPanel, userTreatyPanel, regPanel, dashboardPanel, loadingOverlay;
  Ref<InputField> loginEmailInput, loginPasswordInput;
  Ref<DropDown> loginLanguageDropDown;

  // "[site]" in it stands for the root of the platform's web site.
  std::string userTreatyURL;
  Ref<Toggle> userTreatyAcceptToggle;
  Ref<Label> userTreatyAcceptText;
  Ref<Button> userTreatyAcceptButton;
  // Its listeners hide the treaty's panel.
  EventList userTreatyAcceptCallback;
  std::vector<Ref<Button>> buttonInteractableByUserTreatyAccept;

  Ref<InputField> regNameInput, regEmailInput, regPasswordInput;
  Ref<Label> regPasswordErrorHintText;
  Color regPasswordRuleCheckedSuccessfulColor{0, 1, 0, 1};
  Color regPasswordRuleCheckedFailedColor{1, 0, 0, 1};
  Ref<Label> regPasswordLengthHintText, regPasswordUppercaseHintText, regPasswordLowercaseHintText,
      regPasswordDigitHintText, regPasswordSpecialCharacterHintText;
  Ref<InputField> regConfirmPasswordInput;
  Ref<Object> regConfirmPasswordErrorHint;
  Ref<Button> regConfirmButton;

  Ref<Label> userNameText, userIdText, userEmailText;
  // Shown in the development environment only.
  Ref<Label> activeGameIdText;
  Ref<Object> gameIDObject, guestSection;

  Ref<Object> webLoginWaitingPanel;
  Ref<Label> webLoginStatusText;
  Ref<Button> webLoginButton, webLoginCancelButton;
  std::string webLoginOpeningMessage = "WebLoginOpeningMessage";
  std::string webLoginWaitingMessage = "WebLoginWaitingMessage";
  std::string webLoginReturnedMessage = "WebLoginReturnedMessage";
  Ref<Object> UIRoot;

  int loadingCount = 0;
  // On the treaty's panel, and for this run only.
  bool userTreatyAccepted = false;
  bool webLoginFlowRunning = false;
  // The list also tells what code chooses, which is not the player's choice.
  bool isFillingLanguages_ = false;
  int languageListener_ = 0;

  FIELDS(GamingUIController, Component, loginPanel, userTreatyPanel, regPanel, dashboardPanel,
         loadingOverlay, loginEmailInput, loginPasswordInput, loginLanguageDropDown, userTreatyURL,
         userTreatyAcceptToggle, userTreatyAcceptText, userTreatyAcceptButton,
         userTreatyAcceptCallback, buttonInteractableByUserTreatyAccept, regNameInput,
         regEmailInput, regPasswordInput, regPasswordErrorHintText,
         regPasswordRuleCheckedSuccessfulColor, regPasswordRuleCheckedFailedColor,
         regPasswordLengthHintText, regPasswordUppercaseHintText, regPasswordLowercaseHintText,
         regPasswordDigitHintText, regPasswordSpecialCharacterHintText, regConfirmPasswordInput,
         regConfirmPasswordErrorHint, regConfirmButton, userNameText, userIdText, userEmailText,
         activeGameIdText, gameIDObject, guestSection, webLoginWaitingPanel, webLoginStatusText,
         webLoginButton, webLoginCancelButton, webLoginOpeningMessage, webLoginWaitingMessage,
         webLoginReturnedMessage, UIRoot)
  OPERATIONS(GamingUIController, Close, OnLoginClick, OnGuestLoginClick, OnWebLoginClick,
             OnGoogleLoginClick, OnAppleLoginClick, OnWebLoginCancelClick, OnLogoutClick,
             OnChangeLanguage, OnUserTreatyAcceptToggle, OpenUserTreatyPage, OnReadUserTreatyClick,
             OnUserTreatyAcceptClick, OpenRegisterPage, RefreshRegPasswordRuleHint,
             RefreshRegConfirmPasswordErrorHint, RefreshRegConfirmButton, OnRegisterClick)
};

}  // namespace VuzevaZovazidu::UI
