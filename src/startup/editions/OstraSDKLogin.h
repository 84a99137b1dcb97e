// The first scene of the Ostra edition. It goes on to the next scene as soon as it is created; its
// sign-in runs only when a control starts it.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/objects/ComponentType.h"
#include "startup/editions/EditionData.h"

class Button;
class Label;

class OstraSDKLogin : public Component {
 public:
  // The scene that follows; none: this one stays.
  std::string nextSceneName = "0_Title";
  OstraPlatformConfigSO config;

  // Bound in the scene.
  void StartLoginFlow();
  void ClickMessageWindowOK();

  void created() override;

 private:
  // They run on the persistent host, and may outlive the component.
  static Routine CoLoginFlow(Ref<OstraSDKLogin> self);
  static Routine CoFinishLogin(Ref<OstraSDKLogin> self);
  void OnLoginFailed(const std::string& error);
  void BeforeNextScene();
  void LoadNextScene();
  void ShowProgress(std::string_view text);
  void SetMessage(std::string_view text);
  void SetLoading(bool isShown);
  void SetRetry(bool isShown);

  Ref<Object> loadingRoot, messageWindow, messageOKButtonObject, navigationDrawer;
  Ref<Label> messageText, messageBtnText;
  Ref<Button> retryButton;
  bool m_IsProcessing = false, m_IsLoadingNextScene = false;
  std::function<void()> clickMessageWindowOKCallback;

  FIELDS(OstraSDKLogin, Component, nextSceneName, config, loadingRoot, messageWindow, messageText,
         messageBtnText, messageOKButtonObject, retryButton, navigationDrawer)
  OPERATIONS(OstraSDKLogin, StartLoginFlow, ClickMessageWindowOK)
};
