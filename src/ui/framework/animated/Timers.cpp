// The widgets that let time pass.
#include <algorithm>

#include "core/settings/ConfigIntData.h"
#include "core/texts/Caption.h"
#include "engine/figures/Figure.h"
#include "engine/loop/Time.h"
#include "engine/values/SteadyClock.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Sprite.h"
#include "ui/framework/animated/FadeController.h"
#include "ui/framework/animated/RefreshButton.h"
#include "ui/framework/animated/TitleAnimation.h"
#include "ui/framework/animated/UICoolDown.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(FadeController);
REGISTER_COMPONENT(TitleAnimation);
REGISTER_COMPONENT(UICoolDown);
REGISTER_COMPONENT(RefreshButton);

namespace {
constexpr float kTitleEntrance = 9;

// Gives the two largest units that matter: a day and an hour is "1d 01h", 3725 seconds are "1h
// 02m", 59 seconds are "0m 59s".
std::string TimeLeft(TimeSpan left) {
  if (left.Days() >= 1) return Format("{0:0}d {1:00}h", left.Days(), left.Hours());
  if (left.Hours() >= 1) return Format("{0:0}h {1:00}m", left.Hours(), left.Minutes());
  return Format("{0:0}m {1:00}s", left.Minutes(), left.Seconds());
}
}  // namespace

// ---- FadeController

void FadeController::Apply(float value) {
  alpha = value;
  if (fadeAlpha) fadeAlpha->SetAlpha(value);
}

void FadeController::Clear() {
  currentEnumerator.Stop();
  isFading = false;
  // Only the field takes the end value; the widget is not touched.
  alpha = finalAlpha;
}

void FadeController::SetAlpha(float value) {
  // Stops the running fade first, which would otherwise write over the new value.
  Clear();
  Apply(value);
}

void FadeController::ForceFinish() {
  if (isFading) SetAlpha(finalAlpha);
}

void FadeController::FadeIn(float time, float delay) { Begin(0, Ramp(0, time, delay)); }
void FadeController::FadeOut(float time, float delay) { Begin(1, Ramp(1, time, delay)); }
void FadeController::Fade(float fadeOutTime, float fadeInTime, float keepTime, float delay) {
  Begin(0, OutAndIn(fadeOutTime, fadeInTime, keepTime, delay));
}

void FadeController::Begin(float endAlpha, Routine fade) {
  // Has to come first: it reads the end value of the fade before and resets isFading, and both are
  // set anew below.
  Clear();
  finalAlpha = endAlpha;
  isFading = true;
  currentEnumerator = ::StartRoutine(Run(std::move(fade)));
}

Routine FadeController::Run(Routine fade) {
  co_await std::move(fade);
  // Reached only by a fade that runs to its end; for one that is stopped, Clear resets the flag.
  isFading = false;
}

Routine FadeController::Ramp(float to, float time, float delay) {
  if (delay > 0) co_await Seconds(delay);
  // Only a fade that uncovers the scene waits for the painter; covering it can begin at once.
  if (to == 0) co_await Painter::Completion();
  // Halfway through a second's fade to 0 the curtain is at 0.5. A time of 0 skips the loop, and
  // with it the division.
  for (float t = 0; time > 0 && t <= time; t += Time::Delta()) {
    Apply(to > 0 ? t / time : 1 - t / time);
    co_await NextFrame();
  }
  // The loop usually leaves off just short of the end, so the exact value is set here.
  Apply(to);
}

Routine FadeController::OutAndIn(float fadeOutTime, float fadeInTime, float keepTime, float delay) {
  co_await Ramp(1, fadeOutTime, delay);
  // The time to stay covered is simply the delay of the second ramp.
  co_await Ramp(0, fadeInTime, keepTime);
}

// ---- TitleAnimation

void TitleAnimation::frame() {
  t += Time::Delta();
  if (t <= kTitleEntrance || !sa) return;
  // Switches itself off, so that the animation is set only once.
  SetEnabled(false);
  sa->SetAnimation("TA02");
}

// ---- UICoolDown

void UICoolDown::started() {
  if (!button) button = GetComponent<Button>();
  // A count that is already running is left alone. Below 0 means that none runs.
  if (isCDingWhenStart && timer_second < 0) {
    timer_second = coolDownSeconds;
    SetButtonState(false);
  }
  UpdateCDUI();
}

// The button is switched off later in the frame, once it has had this click too.
void UICoolDown::OnClick() {
  // A click during the count does not begin it again.
  if (timer_second <= 0 && (!button || button->IsInteractable())) timer_second = coolDownSeconds;
}

void UICoolDown::frame() {
  if (timer_second < 0) return;
  timer_second -= Time::Delta();
  UpdateCDUI();
  // Runs also in the frame in which the timer falls below 0, and so switches the button on again
  // before the early return above takes effect.
  SetButtonState(timer_second < 0);
}

void UICoolDown::SetButtonState(bool enable) {
  if (button) button->SetInteractable(enable);
}

void UICoolDown::UpdateCDUI() {
  // With 3 of 10 seconds left the fill is 0.3. The test also keeps a cooldown of 0 seconds from
  // being divided by.
  if (coolDownUI) coolDownUI->SetFillAmount(timer_second > 0 ? timer_second / coolDownSeconds : 0);
}

// ---- RefreshButton

void RefreshButton::Setup(Check updateCheck, Check refreshCheck, std::function<void()> refresh,
                          bool canUseBtn, std::string key) {
  canUpdateCD = std::move(updateCheck);
  canRefresh = std::move(refreshCheck);
  refreshCB = std::move(refresh);
  gapKey = std::move(key);
  if (gapKey.empty()) {
    refreshGap = kUsualGap;
  } else if (const int seconds = ConfigIntData::GetInstance().GetConfig(gapKey + "sec");
             ConfigIntData::IsValidConfig(seconds)) {
    // Without a valid entry the pause stays as it was before this call.
    refreshGap = seconds * TimeSpan::kPerSecond;
  }
  RefreshUI(canUseBtn);
  // enabled() switches the component off while it has no callback, so Setup has to switch it on
  // again, after refreshCB is set.
  SetEnabled(true);
}

void RefreshButton::RefreshUI(bool canUseBtn) {
  SetShown(refreshCountDown, canUseBtn);
  btn_refresh->SetStateCustom(canUseBtn);
}

void RefreshButton::enabled() {
  if (refreshCB) return;
  RefreshUI(false);
  SetEnabled(false);
}

void RefreshButton::UpdateRefreshTime(TimeSpan ago) {
  // Dates the fetch back: with a pause of 60 seconds, one made 20 seconds ago leaves 40 to wait.
  lastRefreshTicks = (SteadyClock::Now() - ago).Ticks();
}

int64_t RefreshButton::Elapsed() const { return SteadyClock::Now().Ticks() - lastRefreshTicks; }

void RefreshButton::frame() {
  if (!refreshCountDown || !canUpdateCD || !canUpdateCD()) return;
  const int64_t left = refreshGap - Elapsed();
  // At exactly 0 it still waits, in step with CanRefresh, which wants more than the pause to have
  // passed. A pause of 0 never waits and so never reaches the division below.
  const bool isWaiting = left >= 0 && refreshGap > 0;
  refreshCountDown->SetActive(isWaiting);
  SetText(refreshCountDownHint, isWaiting ? TimeLeft({left}) : "");
  // The text changes every frame, the ring once a second. Resting at 1 makes the next wait draw
  // its ring in its first frame.
  refreshCountDownSec = isWaiting ? refreshCountDownSec + Time::Delta() : 1;
  if (!isWaiting || refreshCountDownSec < 1) return;
  refreshCountDownSec = 0;
  refreshCountDown->SetFillAmount(static_cast<float>(left) / static_cast<float>(refreshGap));
}

void RefreshButton::ClickBtnRefresh() {
  if (!CanRefresh()) {
    // An early press gets only the notice; refreshCheck is not asked.
    UIPopUp_::Open(Caption::Get("uipop_system"), Caption::Get(gapKey + "ing"), [] {});
  } else if (refreshCB && (!canRefresh || canRefresh())) {
    // A copy, since the owner may set the button up anew.
    std::function<void()>{refreshCB}();
  }
}
