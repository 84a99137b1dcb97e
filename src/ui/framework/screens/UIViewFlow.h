// The base of every screen. Open screens form one stack: showing a screen puts it on top and lifts
// all that it draws above the one below; closing it brings that one back.
//
// The lobby opens screens in stages. One that needs data before it is seen asks for it in
// PrepareState, and is shown when that has come:
//
//   Routine ShopScreen::PrepareState() {
//     if (!co_await Ask(kShops, ServerAPI::GetShopList)) co_return;
//     co_await UIViewFlow::PrepareState();
//   }
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/objects/EventList.h"
#include "ui/framework/screens/UIViewAnimate.h"
#include "ui/framework/screens/UIViewFlowInfo.h"

class UIViewFlow : public UIViewAnimate {
 public:
  using UIViewFlowInfo = ::UIViewFlowInfo;
  using InfoPtr = std::shared_ptr<UIViewFlowInfo>;

  // ---- Opening, in this order.
  virtual void FirstSetting(bool activeWhenFinished);
  virtual void FadeOutFinished();
  virtual Routine PrepareState();
  virtual bool CheckAllFinished();

  // ---- Closing.
  virtual void Close();
  virtual void CloseAll();
  // It is the top screen again.
  virtual void OnFocus() {}
  // Hides it for a while; it keeps its place.
  virtual void TemperateClose();
  virtual void ReOpen();

  // Lifts what was added to the open screen.
  void RefreshViewFlowPanels();

  // It is open, and another screen lies on it.
  bool IsCovered() const;

  // ---- The stack.
  static void PushUI(UIViewFlow* viewFlow);
  static void PopUI(UIViewFlow* viewFlow);
  // Null when no screen is open.
  static UIViewFlow* GetTop();
  static void CloseAllUI();
  static void ClearViewFlow(bool onlyClearList);
  // Lifts anything above the screen that was opened last. None for a screen, which does so itself
  // when it is shown.
  static InfoPtr PutUIToTheTop(Object& object, UIViewFlow* viewFlow = nullptr);
  static InfoPtr GetOpeningViewFlowInfo();
  // The open screens, bottom first, up to `openingIndex`; beyond it those closed since the last one
  // was opened.
  static const std::vector<InfoPtr>& openingViewFlowList();
  static int openingIndex();

  std::string displayType;
  // Closing it brings back the lobby's own interface.
  bool isRootUI = true;
  bool flag_fadeOutFinished = false;
  bool flag_callAPIFinished = false;
  // Another screen hid this one and opens it again.
  bool needReOpen = false;
  bool isReOpen = false;
  std::function<void()> closeCB;
  bool activeWhenFinished = false;
  // Closing destroys it.
  bool isForceDestroy = false;
  // It stays outside of the stack.
  bool isIgnoreManagement = false;
  EventList onCloseEvent;

  void enabled() override;

 private:
  FIELDS(UIViewFlow, UIViewAnimate, displayType, isRootUI, isForceDestroy, isIgnoreManagement,
         onCloseEvent)
  OPERATIONS(UIViewFlow, Close, CloseAll, TemperateClose, ReOpen, RefreshViewFlowPanels)
};
