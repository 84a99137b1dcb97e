/*
 * Carries the player through a forced sign-in and fills the two scene-changing functions in
 * NetPorts. The forceReLogin function stores the reason and the destination in static fields and
 * switches to this component's scene. There, created() turns the reason into a message. ClickOK()
 * then unlocks the server API and starts LeaveForTitle(), which goes to the stored destination.
 */
#include "startup/ForceReLoginMode.h"

#include <map>
#include <memory>

#include "core/Port.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Label.h"
#include "net/CollectionName.h"
#include "net/Ports.h"
#include "net/ServerAPI.h"
#include "net/UICaptcha.h"
#include "ui/framework/screens/UILoading.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(ForceReLoginMode);

namespace {

constexpr char kNewDay[] = "CrossDays";

// An unknown reason gets the caption for a duplicate login, so the dialog has a text for whatever
// code arrives. For example, "801" and "404" share one caption, while "999" falls back to that of
// "800".
std::string CaptionOf(const std::string& reason) {
  static const std::map<std::string, const char*> captions = {
      {"800", "uipop_fr_duplicate_login"},     {"801", "uipop_fr_standstill_too_long"},
      {"404", "uipop_fr_standstill_too_long"}, {kNewDay, "uipop_fr_PassDay"},
      {"CaptchaFail", "z_Captcha_fail"},       {"CaptchaExpire", "z_Captcha_expire"},
      {"403", "error_connect_code_403"},       {"410", "error_connect_code_410"},
      {"429", "error_connect_code_429"},       {"502", "error_connect_code_502"},
  };
  auto found = captions.find(reason);
  return found == captions.end() ? "uipop_fr_duplicate_login" : found->second;
}

const FillPort<NetPorts> filled([](NetPorts& ports) {
  ports.switchScene = [](GoScene scene) {
    MySceneManager::SwitchScene(static_cast<MySceneManager::Type>(scene));
  };
  ports.forceReLogin = [](const std::string& reason, GoScene back) {
    UICaptcha::GiveWay();
    // Both fields must be set before the switch, because created() reads the reason in the new
    // scene.
    ForceReLoginMode::reason = reason;
    ForceReLoginMode::GoScene = static_cast<MySceneManager::Type>(back);
    MySceneManager::SwitchScene(MySceneManager::Type::FORCE_RE_LOGIN);
  };
});

}  // namespace

void ForceReLoginMode::created() {
  UIPopUp_::InitUIPopUp(nullptr, MsgBox.Get());
  if (title) title->SetText(Caption::Get("uipop_system"));
  if (msg) msg->SetText(Caption::Get(CaptionOf(reason)));
}

void ForceReLoginMode::ClickOK() {
  // Comes first, as LeaveForTitle() may send a request of its own.
  ServerAPI::UnlockAPI();
  StartRoutine(LeaveForTitle());
}

Routine ForceReLoginMode::LeaveForTitle() {
  if (reason == kNewDay) {
    // The callback and the wait share this flag; until an answer sets it, the player stays in this
    // scene.
    auto isDone = std::make_shared<bool>(false);
    // The cover goes with the request: one that gives up has a dialog to show, and never answers.
    ServerAPI::GetUserData(APIData::CollectionName::GetDailyUpdateCollection(),
                           {.needRetryWhenFailed = true},
                           [isDone, cover = UILoading::Cover()](auto&&...) { *isDone = true; });
    co_await Until([isDone] { return *isDone; });
  }
  if (GoScene != MySceneManager::Type::NONE) {
    MySceneManager::SwitchScene(GoScene);
    co_return;
  }
  auto toTitle = [] { MySceneManager::SwitchScene(MySceneManager::Type::TITLE); };
  // A second click on OK then goes straight to the title, without this dialog.
  GoScene = MySceneManager::Type::TITLE;
  UIPopUp_::Open(Caption::Get("uipop_system"), Caption::Get("uipop_switchSceneError"), toTitle);
}
