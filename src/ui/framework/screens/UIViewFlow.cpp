/*
 * Keeps the open screens in one shared stack and gives each its drawing order. Showing a screen
 * runs enabled(), which hands it to PushUI; that drops the closed entries above the index and has
 * PutUIToTheTop lift the object above the last one left. Close() tells its listeners, then PopUI
 * hides the screen with all above it and lowers the index, leaving the entries in the list. The
 * orders that an object had when first lifted live on in `known`, apart from the stack.
 */
#include "ui/framework/screens/UIViewFlow.h"

#include <algorithm>
#include <ranges>

#include "core/Ports.h"
#include "engine/Log.h"
#include "engine/Singleton.h"
#include "engine/loop/FrameLoop.h"
#include "engine/objects/Object.h"
#include "ui/framework/Ports.h"

REGISTER_COMPONENT(UIViewFlow);

namespace {
struct Stack {
  std::vector<UIViewFlow::InfoPtr> list;
  int index = -1;
  // Of everything that was ever lifted, by the object's id.
  std::unordered_map<uint64_t, UIViewFlow::InfoPtr> known;
  bool isClosingAll = false;

  // The screen at that place; null where there is none.
  UIViewFlow* At(int place) const {
    const bool isInside = place >= 0 && place < static_cast<int>(list.size());
    return isInside ? list[static_cast<size_t>(place)]->viewFlow.Get() : nullptr;
  }
};
Stack& Screens() { return Singleton<Stack>(); }
}  // namespace

const std::vector<UIViewFlow::InfoPtr>& UIViewFlow::openingViewFlowList() { return Screens().list; }
int UIViewFlow::openingIndex() { return Screens().index; }

UIViewFlow::InfoPtr UIViewFlow::GetOpeningViewFlowInfo() {
  return Screens().list.empty() ? nullptr : Screens().list.back();
}

UIViewFlow* UIViewFlow::GetTop() {
  UIViewFlow* top = Screens().At(Screens().index);
  if (top) LogInfo("UIViewFlow GetTop(): " + top->GetObject().Name());
  return top;
}

// Walks down from the top and notes whether an active screen went by before this one's own entry.
// In A, B, C with C hidden, A is covered by B, and B is not covered. A screen without an entry
// gives false.
bool UIViewFlow::IsCovered() const {
  bool isAnyAbove = false;
  for (const InfoPtr& info : Screens().list | std::views::reverse) {
    if (info->viewFlow == this) return isAnyAbove && IsActive();
    isAnyAbove |= info->viewFlow && info->viewFlow->IsActive();
  }
  return false;
}

// ---- Opening

void UIViewFlow::enabled() {
  UIViewAnimate::enabled();
  PushUI(this);
}

void UIViewFlow::FirstSetting(bool activeWhenFinished) {
  this->activeWhenFinished = activeWhenFinished;
  flag_fadeOutFinished = false;
}

void UIViewFlow::FadeOutFinished() { flag_fadeOutFinished = true; }

Routine UIViewFlow::PrepareState() {
  if (activeWhenFinished) SetActive(true);
  co_return;
}

bool UIViewFlow::CheckAllFinished() { return flag_fadeOutFinished; }

void UIViewFlow::PushUI(UIViewFlow* viewFlow) {
  if (!viewFlow || viewFlow->isIgnoreManagement) return;
  Stack& screens = Screens();
  if (screens.At(screens.index) == viewFlow) return;
  ++screens.index;
  // It was closed last and nothing was opened since.
  if (screens.At(screens.index) == viewFlow) return;
  const auto place = static_cast<size_t>(std::max(screens.index, 0));
  // Places from the index on hold closed screens, and they must go before the new one is lifted,
  // since PutUIToTheTop measures against the last entry. With A, B, C and C closed the index is 1;
  // opening D makes it 2, cuts the list to A, B and adds D there.
  if (place < screens.list.size()) screens.list.resize(place);
  screens.list.push_back(PutUIToTheTop(viewFlow->GetObject(), viewFlow));
}

UIViewFlow::InfoPtr UIViewFlow::PutUIToTheTop(Object& object, UIViewFlow* viewFlow) {
  if (!viewFlow && object.Get<UIViewFlow>()) {
    LogWarning("Don't use PutUIToTheTop when object is UIViewFlow");
    return nullptr;
  }
  auto& known = Screens().known;
  auto previous = known.find(object.InstanceID());
  const bool isNew = previous == known.end();
  if (isNew) std::erase_if(known, [](const auto& entry) { return !IsAlive(entry.first); });
  // Takes the earlier record along so that the first orders carry over; read afresh, a lifted
  // object would pass its raised orders off as its own and climb with each opening.
  auto info =
      std::make_shared<UIViewFlowInfo>(object, viewFlow, isNew ? nullptr : previous->second.get());
  known[object.InstanceID()] = info;

  const InfoPtr below = GetOpeningViewFlowInfo();
  if (below && info->Overlaps(*below)) {
    info->LiftAbove(*below, object);
  } else {
    // Writing the first orders back also undoes a lift left from an earlier opening.
    info->PutBack(object);
  }
  return info;
}

void UIViewFlow::RefreshViewFlowPanels() {
  // One outside of the stack is lifted with the screen that it is a part of.
  Object* parent = isIgnoreManagement ? GetObject().Parent() : nullptr;
  if (auto* whole = parent ? parent->GetInParents<UIViewFlow>() : nullptr) {
    return whole->RefreshViewFlowPanels();
  }
  auto known = Screens().known.find(GetObject().InstanceID());
  if (known != Screens().known.end()) known->second->LiftNewcomers(GetObject());
}

// ---- Closing

void UIViewFlow::PopUI(UIViewFlow* viewFlow) {
  if (!viewFlow || viewFlow->isIgnoreManagement) return;
  // Hiding a screen may open or close others.
  const std::vector<InfoPtr> list = Screens().list;
  auto found = std::find_if(list.rbegin(), list.rend(),
                            [&](const InfoPtr& info) { return info->viewFlow == viewFlow; });
  if (found != list.rend()) {
    for (auto info = list.rbegin(); info <= found; ++info) {
      if ((*info)->viewFlow) (*info)->viewFlow->SetActive(false);
    }
    // `rend - found` is the screen's place counted from 1, so taking 2 gives the one below it. For
    // B in A, B, C that is 2 - 2 = 0, and A gets the focus; for A it is -1, no screen.
    Screens().index = static_cast<int>(list.rend() - found) - 2;
  }
  if (UIViewFlow* top = Screens().At(Screens().index)) top->OnFocus();
}

void UIViewFlow::Close() {
  // Calls a copy, so the callback may replace or clear closeCB while it runs.
  if (const auto callback = closeCB) callback();
  onCloseEvent.Invoke(GetObject());
  PopUI(this);
  if (isForceDestroy) return GetObject().Destroy();
  if (isRootUI && CorePorts::Current().hasLobby()) {
    UIPorts::Current().switchLobbyUI(true);
    UIPorts::Current().resetNavToggle();
    UIPorts::Current().showCardArtwork(true);
  }
  // PopUI has hidden a screen of the stack already; one outside of the stack is hidden here.
  SetActive(false);
}

void UIViewFlow::CloseAll() { CloseAllUI(); }

void UIViewFlow::CloseAllUI() {
  Stack& screens = Screens();
  // Closing a screen, and returning to the lobby, may both ask for this again.
  if (screens.isClosingAll) return;
  screens.isClosingAll = true;
  const std::vector<InfoPtr> list = screens.list;
  for (auto info = list.rbegin(); info != list.rend(); ++info) {
    const Ref<UIViewFlow> screen = (*info)->viewFlow;
    if (!screen || !screen->GetObject().IsActiveSelf()) continue;
    FrameLoop::Guard([&] { screen->Close(); },
                     [&] { return screen->GetObject().Path() + " (Close)"; });
  }
  screens.index = -1;
  const bool leavesGacha = UIPorts::Current().isGachaOpen() && CorePorts::Current().hasLobby();
  if (leavesGacha) {
    FrameLoop::Guard([] { UIPorts::Current().returnToLobby(); }, [] { return "ReturnToLobby"; });
  }
  screens.isClosingAll = false;
}

void UIViewFlow::ClearViewFlow(bool onlyClearList) {
  if (!onlyClearList) CloseAllUI();
  Screens().list.clear();
}

// The index is left alone, so if nothing was opened meanwhile, PushUI finds the screen still on
// top when ReOpen shows it and changes nothing.
void UIViewFlow::TemperateClose() { SetActive(false); }

void UIViewFlow::ReOpen() {
  needReOpen = false;
  isReOpen = true;
  SetActive(true);
}
