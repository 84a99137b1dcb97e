/*
 * Plays the steps of a tutorial in one routine and links the running tutorial to the rest of the
 * program. created() makes the object the current instance and starts Show(), which begins the
 * steps in order and then calls End(). The ports filled here reach the tutorial through that
 * instance, so an event from a control ends up in the step that is current. destroyed() then
 * decides whether the lobby looks for a further tutorial.
 */
#include "story/tutorial/TutorialSystem.h"

#include <algorithm>

#include "core/Ports.h"
#include "core/texts/ReplaceAll.h"
#include "engine/values/Clock.h"
#include "engine/values/TextFormat.h"
#include "engine/widgets/Optional.h"
#include "lobby/AfterRefresh.h"
#include "lobby/LobbyMode.h"
#include "lobby/ports/StoryPorts.h"
#include "net/Ports.h"
#include "story/tutorial/TutorialStep.h"
#include "ui/display/audio/SystemSFX.h"
#include "ui/framework/Ports.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(TutorialSystem);

namespace {

// Nothing here resets it: the Ref reads as null once the tutorial's object is gone, and
// InTutorial() relies on that.
Ref<TutorialSystem> ins;

const FillPort<CorePorts> core([](CorePorts& ports) {
  ports.inTutorial = TutorialSystem::InTutorial;
  ports.tellTutorial = [](const std::string& event) {
    if (ins) ins->SendEvent(event);
  };
});
const FillPort<NetPorts> net([](NetPorts& ports) {
  ports.isInTutorial = TutorialSystem::InTutorial;
});
const FillPort<UIPorts> ui([](UIPorts& ports) {
  ports.awaitedEvent = [] { return ins ? ins->GetCurrentWaittingEventID() : std::string(); };
  ports.isAwaitedEvent = TutorialSystem::IsCurrentWaittingEvent;
  ports.refuseInTutorial = [] { ins->Error(); };
});
const FillPort<StoryPorts> lobby([](StoryPorts& ports) {
  ports.isTutorial = [](const Object& screen) { return TutorialSystem::IsTutorial(&screen); };
  ports.hasLesson = [](const Object& screen) {
    const auto* tutorial = screen.Get<TutorialSystem>();
    return tutorial && tutorial->HasLesson();
  };
});

}  // namespace

TutorialSystem* TutorialSystem::GetInstance() { return ins.Get(); }

bool TutorialSystem::IsTutorial(const Object* object) {
  return object && object->Get<TutorialSystem>();
}

bool TutorialSystem::IsCurrentWaittingEvent(const std::string& eventID,
                                            const std::string& targetID) {
  // The mark is cut out and the rest must occur in one piece somewhere in the target: "Card%slot%"
  // becomes "Card", which is found in "Card3". Without the mark the two ids must be equal.
  constexpr std::string_view kSlot = "%slot%";
  if (eventID.find(kSlot) == eventID.npos) return eventID == targetID;
  return targetID.find(ReplaceAll(eventID, kSlot, "")) != targetID.npos;
}

bool TutorialSystem::HasLesson() const {
  return std::ranges::any_of(Step, [](const auto& step) { return step && step->IsDue(); });
}

// ---- From beginning to end

void TutorialSystem::created() {
  LogWarning(Format("[CheckThresold]MS:{0:ffff} TutorialSys.[START] {1}", Clock::Now(),
                    GetObject().Name()));
  ins = this;
  StartRoutine(Show());
}

Routine TutorialSystem::Show() {
  if (LobbyMode::instance) LobbyMode::instance->Screens().CloseAllUI();
  UIPopUp_::Close();
  // All are hidden first, so that only the step whose turn it is can be seen.
  for (const Ref<TutorialStep>& step : Step) SetShown(step, false);
  // Its own objects are not all awake yet.
  co_await NextFrame();
  for (const Ref<TutorialStep>& step : Step) {
    // Set before Begin(), so that events and questions about the awaited event already go to this
    // step.
    current = step;
    // Begin() leaves a step that is not due hidden. The loop below then ends without waiting a
    // frame, and the next step has its turn.
    step->Begin();
    while (step && step->GetObject().IsActiveSelf()) co_await NextFrame();
  }
  End();
}

// While a step waits for an event the cover is off, so that the touch can reach the control.
void TutorialSystem::afterFrame() { SetShown(cover, GetCurrentWaittingEventID().empty()); }

void TutorialSystem::Skip() {
  SystemSFX::GetInstance().Play(SystemSFX::ClipName::no);
  End();
}

void TutorialSystem::End() {
  // Must come before Destroy(), because destroyed() reads it to tell a real end from the loss of
  // the scene.
  hasEnded_ = true;
  GetObject().Destroy();
}

void TutorialSystem::destroyed() {
  LogWarning(
      Format("[CheckThresold]{0:ffff} TutorialSys.[END] {1}", Clock::Now(), GetObject().Name()));
  if (hasEnded_ && forceTriggerNext && LobbyMode::IsInLobby()) {
    LobbyMode::instance->Refresh().MustTriggerAfterEveryGetUserData();
  }
}

// ---- What the player does

void TutorialSystem::SendEvent(const std::string& eventName) {
  if (current) current->SendWaitEvent(eventName);
}

std::string TutorialSystem::GetCurrentWaittingEventID() const {
  return current ? current->WaitingEvent() : std::string();
}

void TutorialSystem::EventTest() { SendEvent(GetCurrentWaittingEventID()); }

void TutorialSystem::Error() {
  if (!Caption) return LogWarning("Error Caption is null.");
  // Switched off first, so that a caption still on the screen appears afresh.
  Caption->SetActive(false);
  Caption->SetActive(true);
}
