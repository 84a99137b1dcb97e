/*
 * Keeps the account screens in step with the client, the stored preferences and the current
 * language. Creation picks the language, fills the language list and restores the treaty tick;
 * after that each frame redraws the web login controls and the debug parts from the client's
 * state. Open and Close switch only UIRoot, so the component itself keeps running. The treaty tick
 * lives in the preference store, which both the login buttons and the web login button read. Long
 * operations share the loading overlay through a counter.
 */
#include "startup/platform/GamingUIController.h"

#include <algorithm>
#include <optional>

#include "core/texts/ReplaceAll.h"
#include "engine/device/Device.h"
#include "engine/device/SystemBrowser.h"
#include "engine/files/KeyValueStore.h"
#include "engine/objects/Object.h"
#include "engine/values/Contains.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/DropDown.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Toggle.h"
#include "startup/platform/Localizer.h"
#include "startup/platform/VuzevaZovaziduSDK.h"

namespace VuzevaZovazidu::UI {

REGISTER_COMPONENT(GamingUIController);

namespace {
using SDK::Localizer;
using SDK::VuzevaZovaziduSDK;
using Language = Localizer::Language;
namespace Keys = SDK::PreferenceKeys;

KeyValueStore& Preferences() { return *Device::Current().preferences; }
bool IsTreatyTicked() { return Preferences().GetInt(Keys::UiAcceptUserTreaty) != 0; }

// The player's choice, else the device's language where the list has it.
std::optional<Language> FirstLanguage() {
  // The default -1 tells "never chosen" from 0, which is English. The stored number is cast
  // unchecked; ChangeLanguage ignores one that is no language.
  const int chosen = Preferences().GetInt(Keys::UiLanguage, -1);
  if (chosen != -1) return static_cast<Language>(chosen);
  switch (Device::Current().language) {
    case SystemLanguage::English:
      return Language::English;
    case SystemLanguage::Japanese:
      return Language::Japanese;
    case SystemLanguage::ChineseSimplified:
      return Language::SimplifiedChinese;
    case SystemLanguage::ChineseTraditional:
      return Language::TraditionalChinese;
    default:
      // For any other device language, Korean included, SetUpLanguage leaves the localizer's
      // language as it is.
      return {};
  }
}

void ShowPlain(Label& label, std::string_view text) {
  label.SetPlain(true);
  label.SetText(text);
}

}  // namespace

void GamingUIController::created() {
  SetUpLanguage();
  if (userTreatyAcceptToggle) userTreatyAcceptToggle->SetValueQuietly(IsTreatyTicked());
  RefreshLoginPanelButtons();
  RefreshLocalizerString();
}

void GamingUIController::enabled() {
  // The number is kept so that disabled() can take off this very listener, which holds a bare
  // pointer to the component.
  languageListener_ =
      Localizer::RegisterOnLanguageChange([this](Language) { RefreshLocalizerString(); });
}

void GamingUIController::disabled() { Localizer::RemoveOnLanguageChange(languageListener_); }

void GamingUIController::frame() {
  const VuzevaZovaziduSDK& client = VuzevaZovaziduSDK::Instance();
  const bool isDebug = SDK::Config::DEBUG_LOG();
  if (isDebug && activeGameIdText) ShowPlain(*activeGameIdText, client.GameAccountId);
  if (guestSection) guestSection->SetActive(isDebug && !client.IsLoggedIn());
  if (gameIDObject) gameIDObject->SetActive(isDebug);
  // Polled, since the client's web login can begin or end without a call to this class.
  RefreshWebLoginUI();
}

// ---- Panels

void GamingUIController::Open() {
  UIRoot->SetActive(true);
  ShowSignedIn();
  RefreshWebLoginUI();
}

void GamingUIController::Close() {
  UIRoot->SetActive(false);
  onCloseCallback();
}

// Logged in without a CurrentUser, the dashboard shows but its labels keep their former texts;
// RefreshProfile calls this again once its request has ended.
void GamingUIController::UpdateUIState() {
  const VuzevaZovaziduSDK& client = VuzevaZovaziduSDK::Instance();
  loginPanel->SetActive(!client.IsLoggedIn());
  dashboardPanel->SetActive(client.IsLoggedIn());
  if (!client.IsLoggedIn() || !client.CurrentUser) return;
  ShowPlain(*userNameText, client.CurrentUser->display_name);
  ShowPlain(*userIdText, client.CurrentUser->platform_user_id);
  ShowPlain(*userEmailText, client.CurrentUser->email);
}

void GamingUIController::ShowLoading(bool show, Levels levels) {
  // Two holders make 2, and the first to let go leaves 1, so the overlay stays. Forcing false
  // gives 0 at once, and the later release of a holder stays at 0 instead of going to -1, which
  // would swallow the next show.
  loadingCount = levels == Levels::Force ? show : std::max(loadingCount + (show ? 1 : -1), 0);
  if (loadingOverlay) loadingOverlay->SetActive(loadingCount > 0);
}

GamingUIController::Busy::Busy(Ref<GamingUIController> screens) : screens_(screens) {
  if (screens_) screens_->ShowLoading(true);
}

// Tested again, because a routine holding this may end after the screens have gone.
GamingUIController::Busy::~Busy() {
  if (screens_) screens_->ShowLoading(false);
}

// The flag also covers the time after the browser has returned, while the game account is still
// being settled.
bool GamingUIController::IsWebLoginBusy() const {
  return webLoginFlowRunning || VuzevaZovaziduSDK::Instance().IsWebLoginInProgress();
}

void GamingUIController::RefreshWebLoginUI() {
  const bool isBusy = IsWebLoginBusy();
  if (webLoginWaitingPanel) webLoginWaitingPanel->SetActive(isBusy);
  if (webLoginCancelButton) webLoginCancelButton->SetInteractable(isBusy);
  if (!webLoginButton) return;
  // The treaty counts only if the button is in the template's list. RefreshLoginPanelButtons sets
  // the same button by the tick alone; this method, run each frame, then applies the remaining
  // conditions.
  const bool awaitsTreaty =
      Contains(buttonInteractableByUserTreatyAccept, webLoginButton) && !IsTreatyTicked();
  webLoginButton->SetInteractable(!isBusy && !awaitsTreaty &&
                                  !VuzevaZovaziduSDK::Instance().IsLoggedIn());
}

void GamingUIController::SetWebLoginStatus(std::string_view key) {
  if (webLoginStatusText) webLoginStatusText->SetText(Localizer::GetLocalizedString(key));
}

// ---- Language

void GamingUIController::SetUpLanguage() {
  if (const std::optional<Language> first = FirstLanguage()) Localizer::ChangeLanguage(*first);
  if (!loginLanguageDropDown) return;
  std::vector<std::string> options = loginLanguageDropDown->Options();
  for (std::string_view name : Localizer::LanguageStringDictionary) options.emplace_back(name);
  // Without the flag, OnChangeLanguage would store the language set here as the player's choice,
  // and later runs would no longer follow the device.
  isFillingLanguages_ = true;
  loginLanguageDropDown->SetOptions(std::move(options));
  // The index is taken for the language's number, here and in OnChangeLanguage, so the names must
  // stand in the order of the enum, from index 0.
  loginLanguageDropDown->SetIndex(static_cast<int>(Localizer::CurrentLanaguage()));
  isFillingLanguages_ = false;
}

void GamingUIController::OnChangeLanguage(int dropdownIndex) {
  if (isFillingLanguages_) return;
  Localizer::ChangeLanguage(static_cast<Language>(dropdownIndex));
  // Stores what the localizer settled on, not the index, so an index that is no language is not
  // saved.
  Preferences().SetInt(Keys::UiLanguage, static_cast<int>(Localizer::CurrentLanaguage()));
}

void GamingUIController::RefreshLocalizerString() {
  if (!userTreatyAcceptText) return;
  // The address is an argument of the text and carries the language itself, so both change
  // together.
  userTreatyAcceptText->SetText(
      Localizer::GetLocalizedString("Accept User Treaty", {UserTreatyURL()}));
}

// ---- The treaty

std::string GamingUIController::UserTreatyURL() const {
  if (userTreatyURL.empty()) return "";
  // SITE_URL ends in "/", so the template writes "[site]terms", without a slash between.
  const std::string page = ReplaceAll(userTreatyURL, "[site]", SDK::Config::Current().SITE_URL);
  // A page "terms" becomes "terms?lang=ja", and "terms?v=2" becomes "terms?v=2&lang=ja".
  return page + (page.find('?') == page.npos ? "?" : "&") + "lang=" + Localizer::CurrentLocation();
}

void GamingUIController::OnUserTreatyAcceptToggle(bool value) {
  // Stored before the refresh, which reads the tick back from the store and not from the toggle.
  Preferences().SetInt(Keys::UiAcceptUserTreaty, value);
  RefreshLoginPanelButtons();
}

void GamingUIController::RefreshLoginPanelButtons() {
  for (const Ref<Button>& button : buttonInteractableByUserTreatyAccept) {
    button->SetInteractable(IsTreatyTicked());
  }
}

void GamingUIController::OpenUserTreatyPage() {
  // Once accepted in this run, the listeners are told at once and the panel is not shown again.
  if (userTreatyAccepted) return userTreatyAcceptCallback.Invoke(GetObject());
  userTreatyPanel->SetActive(true);
  // Accepting stays off until OnReadUserTreatyClick has sent the page to the browser; each opening
  // of the panel starts this over.
  userTreatyAcceptButton->SetInteractable(false);
}

void GamingUIController::OnReadUserTreatyClick() {
  Device::Current().browser->Open(UserTreatyURL());
  userTreatyAcceptButton->SetInteractable(true);
}

void GamingUIController::OnUserTreatyAcceptClick() {
  userTreatyAccepted = true;
  userTreatyAcceptCallback.Invoke(GetObject());
}

}  // namespace VuzevaZovazidu::UI
