/*
 * Runs the Ostra sign-in and leads to the next scene. StartLoginFlow starts a coroutine that
 * initializes the portal and then checks the login. A success shows a message whose OK button
 * loads the next scene, while a failure shows the error and the retry button. Independently of
 * this, creating the component already loads the next scene if one is named.
 */
#include "startup/editions/OstraSDKLogin.h"

#include <memory>
#include <optional>
#include <utility>

#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/objects/Object.h"
#include "engine/objects/Scene.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "startup/portal/PlatformSDKManager.h"

REGISTER_COMPONENT(OstraSDKLogin);

void OstraSDKLogin::created() {
  if (navigationDrawer) navigationDrawer->SetActive(false);
  if (!nextSceneName.empty()) SceneManager::Load(nextSceneName);
}

void OstraSDKLogin::StartLoginFlow() {
  if (!m_IsProcessing) ::StartRoutine(CoLoginFlow(this));
}

Routine OstraSDKLogin::CoLoginFlow(Ref<OstraSDKLogin> self) {
  self->m_IsProcessing = true;
  self->ShowProgress("Ostra SDK initialize...");
  auto error = std::make_shared<std::optional<std::string>>();
  PlatformSDKManager::Initialize([error](std::string message) { *error = std::move(message); });
  co_await Until([error] { return error->has_value(); });
  // The component may have been destroyed during the wait, so it is checked before it is used
  // again.
  if (!self) co_return;
  if (!(*error)->empty()) {
    LogError("[OSTRA LOGIN] Initialize failed");
    self->OnLoginFailed(**error);
  } else if (PlatformSDKManager::IsLogin()) {
    co_await CoFinishLogin(self);
  } else {
    LogError("[OSTRA LOGIN] IsLogin failed.");
    self->OnLoginFailed("Login failed.");
  }
}

Routine OstraSDKLogin::CoFinishLogin(Ref<OstraSDKLogin> self) {
  self->ShowProgress("Login success. Loading title...");
  co_await NextFrame();
  if (self) self->BeforeNextScene();
}

void OstraSDKLogin::OnLoginFailed(const std::string& error) {
  LogError("[OSTRA LOGIN] " + error);
  SetMessage(error);
  SetLoading(false);
  SetRetry(true);
  // Cleared only on failure: a retry can start the flow again, while after a success
  // StartLoginFlow does nothing.
  m_IsProcessing = false;
}

void OstraSDKLogin::BeforeNextScene() {
  SetMessage(Caption::Get("0_title_soundfxcheck"));
  SetLoading(false);
  if (messageBtnText) messageBtnText->SetText(Caption::Get("ui_yes"));
  if (messageOKButtonObject) messageOKButtonObject->SetActive(true);
  // May capture this, because the component itself holds the callback and it is called from the
  // component's own method.
  clickMessageWindowOKCallback = [this] { LoadNextScene(); };
}

void OstraSDKLogin::ClickMessageWindowOK() {
  if (messageWindow) messageWindow->SetActive(false);
  // The callback is emptied before it runs, so a second click only hides the window.
  if (auto action = std::exchange(clickMessageWindowOKCallback, {})) action();
}

void OstraSDKLogin::LoadNextScene() {
  // The flag is set by the first call, so later calls load nothing.
  if (std::exchange(m_IsLoadingNextScene, true) || nextSceneName.empty()) return;
  SceneManager::Load(nextSceneName);
}

void OstraSDKLogin::ShowProgress(std::string_view text) {
  SetMessage(text);
  SetLoading(true);
  SetRetry(false);
}

void OstraSDKLogin::SetMessage(std::string_view text) {
  if (messageWindow) messageWindow->SetActive(true);
  if (messageText) messageText->SetText(text);
}

void OstraSDKLogin::SetLoading(bool isShown) {
  if (loadingRoot) loadingRoot->SetActive(isShown);
}

void OstraSDKLogin::SetRetry(bool isShown) {
  if (retryButton) retryButton->SetActive(isShown);
}
