/*
 * Runs the splash as a chain of fades in which each finished tween calls the step that starts the
 * next one. With both widgets present, the three steps of 1.2 + 0.7 and the last of 2 + 0.7 add up
 * to 8.4.
 */
#include "startup/InitialMode.h"

#include "core/scenes/MySceneManager.h"
#include "engine/widgets/ColorTweens.h"
#include "engine/widgets/Widget.h"

REGISTER_COMPONENT(InitialMode);

namespace {
constexpr float kFade = 0.7f, kWait = 1.2f, kReadWarning = 2;
}

void InitialMode::created() {
  if (logo_) logo_->SetAlpha(0);
  if (warning_) warning_->SetAlpha(0);
}

void InitialMode::started() { Fade(logo_, 1, kWait, &InitialMode::FinishedOpenLogo); }

void InitialMode::FinishedOpenLogo() { Fade(logo_, 0, kWait, &InitialMode::FinishedCloseLogo); }

void InitialMode::FinishedCloseLogo() {
  Fade(warning_, 1, kWait, &InitialMode::FinishedOpenWarning);
}

void InitialMode::FinishedOpenWarning() {
  // The delay runs before the fade, so the warning stays fully visible for kReadWarning and only
  // then begins to vanish.
  Fade(warning_, 0, kReadWarning, &InitialMode::FinishedCloseWarning);
}

void InitialMode::FinishedCloseWarning() {
  MySceneManager::SwitchScene(MySceneManager::Type::TITLE);
}

void InitialMode::Fade(const Ref<Widget>& widget, float alpha, float delay,
                       void (InitialMode::*next)()) {
  if (!widget) return (this->*next)();
  TweenAlpha& fade = TweenAlpha::Begin(widget->GetObject(), kFade, alpha);
  fade.delay = delay;
  // The tween may finish after this component is gone, so the step is called only if the reference
  // still holds.
  fade.onFinished.Add([self = Ref(this), next] {
    if (self) ((*self).*next)();
  });
}
