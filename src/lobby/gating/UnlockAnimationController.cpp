/*
 * Runs the announcement screen: Show fills it, sets the account's flag and keeps a callback, which
 * Close runs before it destroys the screen. The static methods work on one shared queue of waiting
 * announcements and on the controller that ShowNext opened last. Two ports give other code access
 * to IsPlaying and Clear.
 */
#include "lobby/gating/UnlockAnimationController.h"

#include <deque>
#include <utility>

#include "core/Port.h"
#include "core/texts/Caption.h"
#include "engine/Singleton.h"
#include "engine/widgets/Label.h"
#include "lobby/LobbyMode.h"
#include "lobby/ScreenName.h"
#include "lobby/ports/NoticePorts.h"
#include "model/ClientData.h"
#include "ui/framework/Ports.h"

REGISTER_COMPONENT(UnlockAnimationController);

namespace {
struct UnlockQueue {
  std::deque<UnlockParameter> unlockParameterList;
  // Only ShowNext sets this, so an announcement that was opened by other means does not count as
  // playing.
  Ref<UnlockAnimationController> handlingController;
};
UnlockQueue& Queue() { return Singleton<UnlockQueue>(); }

const FillPort<NoticePorts> lobby([](NoticePorts& ports) {
  ports.isShowingUnlock = UnlockAnimationController::IsPlaying;
});
const FillPort<UIPorts> ui([](UIPorts& ports) {
  ports.clearUnlockQueue = UnlockAnimationController::Clear;
});

UnlockAnimationController* OpenScreenOf(const UnlockParameter& parameter) {
  if (!LobbyMode::instance) return nullptr;
  Object* screen =
      LobbyMode::instance->Screens().OpenUI(ResolveName(parameter.bundle, Hash::IsLiteral),
                                            ResolveName(parameter.asset, Hash::IsLiteral), true);
  auto* controller = screen ? screen->Get<UnlockAnimationController>() : nullptr;
  // A screen without this component is destroyed, so that null always means that no announcement
  // was left open.
  if (screen && !controller) screen->Destroy();
  return controller;
}
}  // namespace

void UnlockAnimationController::Show(const UnlockParameter& parameter,
                                     std::function<void()> closed) {
  if (hintLabel) {
    hintLabel->SetText(parameter.hintKey.empty() ? "" : Caption::Get(parameter.hintKey));
  }
  // The flag is set here and not in Close, so the account has it even if the screen goes away
  // without being closed properly.
  if (!parameter.setFlag.empty()) ClientData::instance().SetFlag(parameter.setFlag);
  closeCB = std::move(closed);
}

void UnlockAnimationController::Close() {
  // Letting go of the controller first means that a callback which calls ShowNext does not find
  // this screen still playing.
  Queue().handlingController = nullptr;
  // What comes next finds the hall open.
  SetActive(false);
  // The member is emptied before the call, so a callback that comes back to Close does not run a
  // second time.
  if (const auto closed = std::exchange(closeCB, {})) closed();
  GetObject().Destroy();
}

// ---- Its own queue

void UnlockAnimationController::Enqueue(UnlockParameter parameter) {
  Queue().unlockParameterList.push_back(std::move(parameter));
}

// Takes the oldest first, and answers an empty optional when nothing waits.
std::optional<UnlockParameter> UnlockAnimationController::Dequeue() {
  auto& waiting = Queue().unlockParameterList;
  if (waiting.empty()) return {};
  UnlockParameter first = std::move(waiting.front());
  waiting.pop_front();
  return first;
}

void UnlockAnimationController::Clear() { Queue().unlockParameterList.clear(); }

// The lobby only hides it when it closes all screens.
bool UnlockAnimationController::IsPlaying() {
  const auto& controller = Queue().handlingController;
  return controller && controller->GetObject().IsActiveSelf();
}

bool UnlockAnimationController::ShowNext() {
  // Announcements whose screen does not open are dropped and the next is tried. With A and B
  // waiting and no screen for A, the controller is null after A, the loop goes round again, and B
  // is shown. If one is already playing, the queue is left alone.
  while (!IsPlaying()) {
    const auto parameter = Dequeue();
    if (!parameter) return false;
    Queue().handlingController = OpenScreenOf(*parameter);
    if (IsPlaying()) Queue().handlingController->Show(*parameter, {});
  }
  return true;
}
