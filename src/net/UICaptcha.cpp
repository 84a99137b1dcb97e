/*
 * Runs the sliding puzzle from its opening to its outcome. Open finds or makes the one screen,
 * queues the caller and lays out a puzzle if none is open. The slider moves the piece,
 * CheckCaptcha sends its place, and CheckCaptchaCB turns the reply into a pass, another try or the
 * end. Every ending goes through Reset, which tells each waiting caller once.
 */
#include "net/UICaptcha.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "core/scenes/AndroidBackManager.h"
#include "core/texts/Caption.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/loop/Time.h"
#include "engine/objects/Object.h"
#include "engine/packages/TemplateAsset.h"
#include "engine/values/Random.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Slider.h"
#include "net/APIData.h"
#include "net/AccountAPI.h"
#include "net/Ports.h"
#include "net/ServerAPI.h"
#include "net/ServerUtil.h"

REGISTER_COMPONENT(UICaptcha);

namespace {
// How far the piece goes to either side, and how far the hole may lie from the picture's middle.
constexpr float kReach = 500;
// The height is drawn at random here and is not part of the answer, which holds only the
// horizontal place.
constexpr float kMaxY = 168;
// The frame around the piece is drawn that much above its middle.
constexpr float kBorderRise = 10;
constexpr int kTries = 3;

Ref<UICaptcha>& Current() { return Singleton<Ref<UICaptcha>>(); }

void SetX(Object& object, float x) {
  Vec3 position = object.Position();
  object.SetPosition({x, position.y, position.z});
}

// As the server compares it: seven digits at most.
std::string WriteNumber(float number) {
  // 123.45678 becomes "123.4568". The buffer has room for the longest form, with sign and
  // exponent.
  char text[32];
  std::snprintf(text, sizeof text, "%.7g", number);
  return text;
}
}  // namespace

UICaptcha* UICaptcha::instance() { return Current().Get(); }
bool UICaptcha::isChecking() { return instance() && instance()->isChecking_; }
void UICaptcha::GiveWay() {
  if (isChecking()) instance()->GiveUp();
}

UICaptcha::UICaptcha() = default;
UICaptcha::~UICaptcha() = default;

void UICaptcha::enabled() {
  // Registers the screen, which is how Open finds the copy that it has just made. It stays hidden
  // until Setup.
  Current() = this;
  Close();
}

bool UICaptcha::Open(const std::string& value, Solved callback) {
  if (!instance()) {
    if (auto screen = LoadAsset<TemplateAsset>("captcha/UICaptcha")) {
      Object::Copy(screen->Original()).KeepAcrossScenes();
    }
  }
  UICaptcha* screen = instance();
  if (!screen) {
    LogError("There is no screen for the captcha");
    return false;
  }
  // Only the caller that opens the puzzle has its value used; later ones are just queued. Text
  // that is no number reads as 0, a hole in the middle.
  screen->callbacks_.push_back(std::move(callback));
  if (!screen->isChecking_) screen->Setup(std::strtof(value.c_str(), nullptr));
  return true;
}

void UICaptcha::Setup(float x) {
  isChecking_ = true;
  backKey_ = std::make_unique<BackKeyLock>();
  tryCount_ = 0;
  // Read before the scale is set to 1, so that Pass can give back the earlier one.
  timeScaleCache_ = Time::Scale();
  Time::SetScale(1);
  if (captchaRoot) captchaRoot->SetActive(true);
  if (blocker) blocker->SetActive(false);
  if (title) title->SetText(Caption::Get("captcha_title"));
  if (explanation) explanation->SetText(Caption::Get("captcha_explanation"));
  if (confirm) confirm->SetText(Caption::Get("captcha_confirm"));
  ShowMessage("");

  x_ = x;
  // The piece's position is its distance from the hole, so 0 solves the puzzle. With x = 200 it
  // runs from -700 to 300, which is -500 to 500 in the picture, and the slider solves it at 0.7.
  minX_ = -kReach - x;
  maxX_ = kReach - x;
  Vec2 hole{x, Random::Shared().Range(-kMaxY, kMaxY)};
  if (!imgList.empty()) {
    const auto& picture = imgList[Random::Shared().Range(0, static_cast<int>(imgList.size()))];
    for (Picture* shown : {fullImgTex.Get(), baseImgTex.Get(), captchaImgTex.Get()}) {
      if (shown) shown->SetTexture(picture);
    }
  }
  // Both panels cut at the same offset, so the piece's image fits the gap exactly when its root
  // stands at 0.
  for (Panel* panel : {baseImgPanel.Get(), captchaImgPanel.Get()}) {
    if (panel) panel->SetClipOffset(hole);
  }
  if (captchaBorder) captchaBorder->SetPosition({hole.x, hole.y + kBorderRise, 0});
  if (targetHint) targetHint->SetPosition({hole.x, hole.y + kBorderRise, 0});
  // From the end that is further away.
  if (slider) slider->SetValue(x > 0 ? 0 : 1);
  UpdateCachaPositon();
}

void UICaptcha::UpdateCachaPositon() {
  if (!captchaImgRoot || !slider) return;
  SetX(*captchaImgRoot, std::clamp(minX_ + slider->Value() * (maxX_ - minX_), minX_, maxX_));
}

void UICaptcha::CheckCaptcha() {
  if (!isChecking_ || !captchaImgRoot) return;
  if (blocker) blocker->SetActive(true);
  // Adding x_ turns the distance from the hole back into a place in the picture: 0 gives x_
  // itself.
  std::string answer = WriteNumber(captchaImgRoot->Position().x + x_);
  // The reply may come after the screen is gone, so the callback checks its reference first.
  ServerAPI::CheckCaptcha(answer, [self = Ref<UICaptcha>(this)](ServerResponseObject& response) {
    if (self) self->CheckCaptchaCB(response);
  });
}

void UICaptcha::CheckCaptchaCB(const ServerResponseObject& response) {
  // GiveWay may have closed the puzzle while the answer was on its way.
  if (!isChecking_) return;
  if (blocker) blocker->SetActive(false);
  // Comes before the test for a missing reply, since such a response can also be marked as failed
  // and would then leave the puzzle open. A new sign-in is already under way, so GiveUp suffices.
  if (response.IsDuplicateLogin || response.IsPassDay) return GiveUp();
  // Replies that are missing, empty or unreadable leave the puzzle open and do not count as a try.
  if (response.HasNoReply()) return ShowMessage(Caption::Get("error_connect"));
  if (response.Result.empty()) return ShowMessage(Caption::Get("error_resultEmpty"));
  APIData::CaptchaResult result;
  if (!ReadJson(response.Result, result)) return ShowMessage(Caption::Get("error_connect"));
  if (result.state == APIData::CaptchaResult::Passed) return Pass(result.token);
  if (result.state != APIData::CaptchaResult::Wrong) return Fail("CaptchaExpire");
  // The first two wrong answers show 1 and 2 of 3; the third ends the puzzle.
  if (++tryCount_ >= kTries) return Fail("CaptchaFail");
  ShowMessage(Caption::Get("tryCaptchaFail", {std::to_string(tryCount_), std::to_string(kTries)}));
}

void UICaptcha::Pass(const std::string& token) {
  Time::SetScale(timeScaleCache_);
  Close();
  Reset(token);
}

void UICaptcha::GiveUp() {
  Close();
  Reset(std::nullopt);
}

void UICaptcha::Fail(const std::string& reason) {
  // Those who wait are told before the player is sent away.
  GiveUp();
  ServerUtil::SendAway(reason, GoScene::Title);
}

void UICaptcha::Reset(const std::optional<std::string>& token) {
  isChecking_ = false;
  backKey_.reset();
  // The list is emptied and isChecking_ cleared before anyone is called, so a callback that opens
  // a puzzle again joins a new list and gets its own Setup, and does not change the list being
  // walked.
  for (const Solved& callback : std::exchange(callbacks_, {})) callback(token);
}

void UICaptcha::Close() {
  if (captchaRoot) captchaRoot->SetActive(false);
}

void UICaptcha::ShowMessage(const std::string& text) {
  if (msgPop) msgPop->SetText(text);
}
