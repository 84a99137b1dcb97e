/*
 * Queues notices and shows them one at a time. TriggerPOPUI starts the chain: OpenNext takes an
 * entry, OpenEntry builds its screen a frame later, and EndWithScreen watches that screen and
 * triggers again once it is gone. The shared mark is currentPOPUI_: after each wait the routines
 * compare it with their own entry, to learn whether the queue has moved on without them.
 */
#include "ui/framework/screens/UIPopManager.h"

#include <algorithm>

#include "core/scenes/CoRoutineHub.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/loop/FrameLoop.h"
#include "engine/objects/Object.h"
#include "ui/framework/Ports.h"
#include "ui/framework/screens/UILoading.h"

// ---- One notice

PopUIData::PopUIData(Parameters parameters, UIPopManager::CheckFunc check,
                     UIPopManager::CreateUIFunc create, UIPopManager::SetupFunc setup)
    : paramDatas(std::move(parameters)),
      checkFunc(std::move(check)),
      createUIFunc(std::move(create)),
      setupFunc(std::move(setup)) {
  // Show calls all three without testing them, and calling an empty std::function throws.
  if (!checkFunc) checkFunc = [](Parameters&) { return true; };
  // Leaves ui null, so a notice without a create function has no screen to watch.
  if (!createUIFunc) createUIFunc = [](Parameters&, Object*&) { return true; };
  if (!setupFunc) setupFunc = [](Parameters&, Object*) { return true; };
}

std::string PopUIData::Key() const {
  const std::any* key = paramDatas.Find("key");
  // The pointer form of any_cast gives null for a missing value or another type, so both string
  // kinds can be tried in turn. Without either the key is empty, and EnqueueData turns the notice
  // away.
  if (const auto* text = std::any_cast<std::string>(key)) return *text;
  const auto* literal = std::any_cast<const char*>(key);
  return literal ? *literal : "";
}

bool PopUIData::IsSuper() const {
  // The value must be a real bool; an int 1 does not count.
  const auto* isSuper = std::any_cast<bool>(paramDatas.Find("isSuper"));
  return isSuper && *isSuper;
}

// ---- The queue

namespace {
struct Holder {
  std::unique_ptr<UIPopManager> queue;
};
}  // namespace

UIPopManager& UIPopManager::GetInstance() {
  auto& queue = Singleton<Holder>().queue;
  if (!queue) queue = std::make_unique<UIPopManager>();
  return *queue;
}

// The next GetInstance builds an empty, unlocked queue. Routines still running fetch the instance
// again after each wait, so they meet the new one.
void UIPopManager::ClearInstance() { Singleton<Holder>().queue.reset(); }

void UIPopManager::Setup() {
  ClearPopup();
  UnlockPopup();
}

void UIPopManager::ClearPopup() {
  popupList_.clear();
  // A routine watching the old notice sees that it is no longer current and ends without opening
  // another.
  currentPOPUI_ = nullptr;
}

void UIPopManager::EnqueueData(std::shared_ptr<PopUIData> data) {
  const std::string key = data ? data->Key() : "";
  if (key.empty()) return;
  LogInfo("EnqueueData: " + key);
  const bool isWaiting = std::any_of(popupList_.begin(), popupList_.end(),
                                     [&](const auto& waiting) { return waiting->Key() == key; });
  // Only waiting entries are compared, so the key of the notice now on screen can be queued again.
  if (isWaiting) return;
  popupList_.push_back(std::move(data));
  checkWhenQueueClear_ = true;
}

bool UIPopManager::IsPopping() const { return currentPOPUI_ != nullptr; }

void UIPopManager::TriggerPOPUI(const std::string& key) {
  if (!key.empty()) {
    // With a notice "a" shown, "b" changes nothing. An empty key skips this test, and OpenNext may
    // then replace the current notice.
    if (currentPOPUI_ && currentPOPUI_->Key() != key) return;
    currentPOPUI_ = nullptr;
  }
  OpenNext();
}

void UIPopManager::OpenNext() {
  const bool isHeldBack = isLock_ && std::none_of(popupList_.begin(), popupList_.end(),
                                                  [](const auto& data) { return data->IsSuper(); });
  // Returns before the flag below is used up, so the lobby's refresh stays due until the queue is
  // unlocked and triggered again.
  if (isHeldBack) return;
  currentPOPUI_ = DequeueData();
  if (currentPOPUI_) {
    LogInfo("HandlePOPUI: " + currentPOPUI_->Key());
    HandlePOPUI(currentPOPUI_);
  } else if (checkWhenQueueClear_) {
    // Cleared before the refresh, so that a trigger from within it does not start it a second
    // time.
    checkWhenQueueClear_ = false;
    if (UIPorts::Current().isInLobby()) UIPorts::Current().triggerAfterRefresh();
  }
}

std::shared_ptr<PopUIData> UIPopManager::DequeueData() {
  // First come, first served; under a lock, a plain A followed by a super B yields B, and A keeps
  // its place.
  auto next = std::find_if(popupList_.begin(), popupList_.end(),
                           [this](const auto& data) { return !isLock_ || data->IsSuper(); });
  if (next == popupList_.end()) return nullptr;
  std::shared_ptr<PopUIData> data = std::move(*next);
  popupList_.erase(next);
  return data;
}

void UIPopManager::HandlePOPUI(std::shared_ptr<PopUIData> data) {
  CoRoutineHub::GetInstance().StartRoutine(OpenEntry(std::move(data)));
}

namespace {
// What went wrong; null when the notice is shown.
const char* Show(PopUIData& data) {
  if (!data.checkFunc(data.paramDatas)) return "checkFunction is not valid";
  Object* ui = nullptr;
  if (!data.createUIFunc(data.paramDatas, ui)) return "createUIFunc is not valid";
  if (!data.setupFunc(data.paramDatas, ui)) return "Setup is failed";
  // Set only after all three steps passed, so obj never refers to a screen whose setup failed.
  data.obj = ui;
  return nullptr;
}
}  // namespace

Routine UIPopManager::OpenEntry(std::shared_ptr<PopUIData> data) {
  std::shared_ptr<void> cover = UILoading::Cover();
  co_await NextFrame();
  // Stands if Show does not get as far as returning a result.
  const char* problem = "an error";
  FrameLoop::Guard([&] { problem = Show(*data); }, [&] { return "The pop-up " + data->Key(); });
  // Released before the watch begins; otherwise the overlay would block the notice for as long as
  // it is open.
  cover.reset();
  if (!problem) co_return co_await EndWithScreen(data);
  LogWarning(std::string("[POPUP Manager]: ") + problem);
  // Another one may have taken its place meanwhile.
  UIPopManager& queue = GetInstance();
  if (queue.currentPOPUI_ && queue.currentPOPUI_ != data) co_return;
  queue.currentPOPUI_ = nullptr;
  queue.TriggerPOPUI({});
}

Routine UIPopManager::EndWithScreen(std::shared_ptr<PopUIData> data) {
  // Without a screen the notice stays current until something else ends it, such as TriggerPOPUI
  // with its key.
  if (!data->obj) co_return;
  auto isCurrent = [data] { return GetInstance().currentPOPUI_ == data; };
  // One that opens in stages is still hidden at first.
  for (bool wasShown = false; isCurrent() && data->obj; co_await NextFrame()) {
    // Hidden, shown, hidden ends the watch at the second hidden; a destroyed screen ends it
    // through the emptied Ref.
    if (wasShown && !data->obj->IsActiveSelf()) break;
    wasShown = data->obj->IsActiveSelf();
  }
  // Whoever replaced or cleared this notice has already decided what comes next.
  if (!isCurrent()) co_return;
  // The others wait for the next lobby.
  if (!UIPorts::Current().isInLobby()) co_return GetInstance().ExitPopUP();
  // The key matches the current notice, so this clears it and opens the next.
  GetInstance().TriggerPOPUI(data->Key());
}
