/*
 * Counts who waits, per style, and shows the overlay to match. The counts live outside the
 * component, so they hold while no overlay exists. Open and Close change a count and the back
 * key's lock together, then Trigger brings the overlay into line; Cover ties the Close to an
 * object's lifetime, and ResetAll voids all covers handed out before it.
 */
#include "ui/framework/screens/UILoading.h"

#include <utility>

#include "core/Port.h"
#include "core/Ports.h"
#include "core/scenes/AndroidBackManager.h"
#include "core/settings/ConfigStringData.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/loop/Time.h"
#include "engine/objects/Object.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/ColorTweens.h"
#include "engine/widgets/Sprite.h"
#include "ui/framework/Ports.h"

REGISTER_COMPONENT(UILoading);
REGISTER_COMPONENT(UILoadingComponent);

namespace {
// Who waits. Each holds one lock of the back key.
struct Waiting {
  int count[2] = {0, 0};
  // Grows at each reset, so that covers from before it do not close what was opened since.
  int round = 0;

  // Any style but 1 shares the first counter, so 2 counts as 0.
  int& Of(int style) { return count[style == 1]; }
};
Waiting& All() { return Singleton<Waiting>(); }

struct HeldCover {
  int style, round;
  ~HeldCover() {
    // A cover from round 0 finds round 1 after a reset and leaves the counts alone, as its wait
    // has been removed already.
    if (round == All().round) UILoading::Close(style);
  }
};

const FillPort<CorePorts> core([](CorePorts& ports) {
  ports.resetBusyOverlay = UILoading::ResetAll;
});
}  // namespace

int UILoading::Count(int style) { return All().Of(style); }

void UILoading::Open(int style) {
  // Counted before Initialize, so that an overlay made there already finds this wait.
  TraceLog(style, true, ++All().Of(style));
  AndroidBackManager::GetInstance().LockBack();
  Initialize();
  if (ins) ins->Trigger();
}

void UILoading::Close(int style) {
  int& count = All().Of(style);
  // A surplus Close must not unlock the back key, since that lock may belong to someone else.
  if (count > 0) {
    --count;
    AndroidBackManager::GetInstance().unlockBack();
  }
  TraceLog(style, false, count);
  if (ins) ins->Trigger();
}

std::shared_ptr<void> UILoading::Cover(int style) {
  Open(style);
  // The shared_ptr<void> keeps the deleter for HeldCover, so its destructor runs when the last
  // copy goes.
  return std::shared_ptr<HeldCover>(new HeldCover{style, All().round});
}

void UILoading::ResetAll() {
  Waiting& waiting = All();
  ++waiting.round;
  for (int& count : waiting.count) {
    // Unlocks once per counted wait, which leaves locks taken elsewhere in place.
    for (; count > 0; --count) AndroidBackManager::GetInstance().unlockBack();
  }
  if (!ins) return;
  ins->TriggerV0();
  // Fades out here instead of through TriggerV1, which would switch the layer off at once.
  // Clearing isDark_ lets the next Open fade in again.
  if (std::exchange(ins->isDark_, false)) ins->FadeV1(0);
}

bool UILoading::IsUILoading(const Object* object) {
  return ins && object && &ins->GetObject() == object;
}

void UILoading::TraceLog(int style, bool isOpening, int count) {
  if (!ins || !ins->tracingCounter) return;
  LogInfo(Format("ver:{0} {1}= {2}", style, isOpening ? "+" : "-", count));
}

void UILoading::Initialize() {
  // Outside the lobby nothing is made; ins is then whatever component registered itself in
  // created.
  if (ins || !UIPorts::Current().isInLobby()) return;
  auto& config = ConfigStringData::GetInstance();
  Object* overlay = UIPorts::Current().openUI(config.GetConfig("x_loading_uiBundle"),
                                              config.GetConfig("x_loading_uiAsset"), false, false);
  if (!overlay) return;
  ins = overlay->Get<UILoading>();
  overlay->SetActive(true);
}

void UILoading::created() {
  if (!ins) ins = this;
  Trigger();
}

void UILoading::Trigger() {
  TriggerV0();
  TriggerV1();
}

void UILoading::TriggerV0() {
  if (uiVer0) uiVer0->SetActive(Count(0) > 0);
  // A second wait leaves the running delay and a shown notice as they are. Falling from 2 to 1
  // starts the delay afresh.
  if (Count(0) > 1) return;
  handlingConnecting_countTimePassedDelta = Count(0) == 1 ? 0 : -1;
  if (uiVer0_connectObject) uiVer0_connectObject->SetActive(false);
}

void UILoading::TriggerV1() {
  const bool wasDark = std::exchange(isDark_, Count(1) > 0);
  // Only the change between none and some counts: going from 1 to 2 does not restart the fade.
  if (!uiVer1 || wasDark == isDark_) return;
  uiVer1->SetActive(isDark_);
  uiVer1->SetAlpha(0);
  if (isDark_) FadeV1(1);
}

void UILoading::FadeV1(float to) {
  if (uiVer1) TweenAlpha::Begin(uiVer1->GetObject(), uiVer1_speed, to);
}

void UILoading::fixedStep() {
  // At -1 nobody waits. From 0 on, fixed steps add up until they reach the delay, 0.5 by default.
  if (!uiVer0 || !uiVer0_connectObject || handlingConnecting_countTimePassedDelta < 0) return;
  handlingConnecting_countTimePassedDelta += Time::kFixedStep;
  if (handlingConnecting_countTimePassedDelta >= connectingOpenWhenWaitSec) {
    uiVer0_connectObject->SetActive(true);
  }
}

void UILoadingComponent::enabled() {
  if (openLoading) UILoading::Open(0);
  if (closeLoading) UILoading::Close(0);
  // Comes last, so with several flags set the reset has the final word.
  if (resetAll) UILoading::ResetAll();
}
