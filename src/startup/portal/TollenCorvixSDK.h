// The first scene of this edition: signs the player in to the portal, has the game's portal layer
// take the account over, and goes on to the splash. It stays for the rest of the run, because only
// it can renew the portal's token.
#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <optional>

#include "engine/objects/ComponentType.h"
#include "engine/values/DateTime.h"
#include "startup/portal/CorvixSDK.h"

class InputField;
class Button;
class Label;

class TollenCorvixSDK : public Component {
 public:
  // Null where the sign-in scene never ran.
  static TollenCorvixSDK* Instance();
  static constexpr int64_t kNoCode = std::numeric_limits<int64_t>::min();

  struct PeopleResult {
    std::optional<PeopleAPI::PeopleResult> peopleResult;
    int64_t errorCode = kNoCode;
    std::string errorMessage;
  };
  // Renews the token when it is about to run out.
  void GetAccessToken(std::function<void(std::string token)> success, CorvixSDK::Failure failure);
  void People(std::function<void(PeopleResult result)> done);

  // Empty until the portal has told it.
  const std::string& LoginUserId() const { return loginUserId_; }
  const std::optional<LoginAPI::LoginResult>& LoginResult() const { return loginResult_; }
  // Counts the sign-ins, so that others know when what they kept is another player's.
  int SignIns() const { return attempt_; }

  // Bound in the scene.
  void ClickMessageWindowOK();
  void CorvixCheckLoginState();
  void CorvixClickLogin();

  void created() override;
  void started() override;
  void destroyed() override;

 private:
  void Login();
  void CorvixLoginCB(int attempt, LoginAPI::LoginResult result);
  void CorvixLoginError(int attempt, int64_t code, const std::string& message);
  void PeopleCBWhenInit(int attempt, const PeopleResult& result);
  Routine CoFinishPlatformLoginThenNextScene(int attempt);
  void BeforeNextScene();
  void ShowMessageWindow(const std::string& text, std::function<void()> action,
                         const std::string& button = "");
  void KeepToken(const LoginAPI::LoginResult& result);

  Ref<Object> canvasObj_, messageWindow_, messageOKButtonObject_, editorLoginObject_;
  Ref<Label> messageText_, messageBtnText_;
  Ref<InputField> accountInputField_, passwordInputField_;
  Ref<Button> loginButton_;
  int nextSceneIndexWhenInitialized_ = 1;

  std::string loginUserId_, accessToken_;
  // By the wall clock, for the game's own time stands still while the device sleeps.
  DateTime accessTokenRefreshTime_ = DateTime::MinValue;
  std::optional<LoginAPI::LoginResult> loginResult_;
  std::function<void()> clickMessageWindowOKCallback_;
  // Answers to an earlier attempt are ignored, or the next scene would load twice.
  int attempt_ = 0;

  FIELDS(TollenCorvixSDK, Component, canvasObj_, messageWindow_, messageOKButtonObject_,
         editorLoginObject_, messageText_, messageBtnText_, accountInputField_, passwordInputField_,
         loginButton_, nextSceneIndexWhenInitialized_)
  OPERATIONS(TollenCorvixSDK, ClickMessageWindowOK, CorvixCheckLoginState, CorvixClickLogin)
};
