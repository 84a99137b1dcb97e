/*
 * Sends each release of the back key to one handler, or asks whether to quit when none is shown.
 * Handlers enter through Push, and Top picks among those still active at the moment of the press.
 * The single manager is made on first use and stays across scenes; locks and a running tutorial
 * hold the key back.
 */
#include "core/scenes/AndroidBackManager.h"

#include <algorithm>

#include "core/Ports.h"
#include "core/scenes/AndroidBackComponent.h"
#include "engine/input/Input.h"
#include "engine/objects/Object.h"
#include "engine/widgets/Panel.h"

REGISTER_COMPONENT(AndroidBackManager);

namespace {
Ref<AndroidBackManager> ins;

// Where the handler's panel is drawn; one outside of all panels is above everything.
std::pair<int, int> PlaceOf(const AndroidBackComponent& handler) {
  constexpr int kTop = std::numeric_limits<int>::max();
  const Panel* panel = handler.GetObject().GetInParents<Panel>();
  return panel ? std::pair(panel->Order(), panel->depth) : std::pair(kTop, kTop);
}

void AskToQuit() {
  CorePorts::Current().ask("ui_androidBack_endAppAskTitle", "ui_androidBack_endAppAskMsg",
                           [] { Input::Main().Post({InputEvent::Quit}); });
}
}  // namespace

AndroidBackManager& AndroidBackManager::GetInstance() {
  // Adding the component must run created(), which sets the reference used below.
  if (!ins) Object::Create("AndroidBackManager").Add<AndroidBackManager>();
  return *ins;
}

void AndroidBackManager::created() {
  // A second manager removes its own object and leaves the first in charge.
  if (ins) return GetObject().Destroy();
  ins = this;
  GetObject().KeepAcrossScenes();
}

void AndroidBackManager::unlockBack() { islock_ = std::max(islock_ - 1, 0); }

bool AndroidBackManager::CanExcuateManager() const {
  return islock_ == 0 && !CorePorts::Current().inTutorial();
}

void AndroidBackManager::Push(AndroidBackComponent& handler) {
  // Dead entries go, and so does the handler's earlier one, so a handler shown again moves to the
  // end.
  std::erase_if(list_, [&](const auto& entry) { return !entry || entry == &handler; });
  list_.emplace_back(handler);
}

// Found out at each press, because a screen may be lifted in the drawing order while it opens.
AndroidBackComponent* AndroidBackManager::Top() const {
  AndroidBackComponent* top = nullptr;
  for (const Ref<AndroidBackComponent>& handler : list_) {
    if (!handler || !handler->IsActiveAndEnabled()) continue;
    // Panel order counts before depth, so (3, 1) beats (2, 9). At equal places the handler shown
    // later wins, since the list runs from oldest to newest.
    if (!top || PlaceOf(*handler) >= PlaceOf(*top)) top = handler.Get();
  }
  return top;
}

void AndroidBackManager::ApplyAndroidBack() {
  if (AndroidBackComponent* top = Top()) top->ExcuteBack();
}

void AndroidBackManager::frame() {
  if (!CanExcuateManager() || !Input::Main().IsReleased(Key::Back)) return;
  Top() ? ApplyAndroidBack() : AskToQuit();
}
