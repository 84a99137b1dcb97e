// Makes of one touch a click, or a long press that repeats ever faster until the finger lifts. It
// tells of them by its events and by messages, which call the operation of that name:
//
//   "LongPressDetector": { "longPressEvent": "UITemplateCard.LongPressThis" }
//
// A long press is never followed by a click, not by that of a Button on the same object either.
// Source: Gestures.cpp
#pragma once

#include <string>
#include <vector>

#include "engine/objects/EventList.h"
#include "engine/widgets/TouchTarget.h"

enum class ClickMode;

class LongPressDetector : public TouchTarget {
 public:
  // The enabled ones that have an id, among which tutorials look for what to point at.
  static inline std::vector<Ref<LongPressDetector>> eventLongPress;
  static inline bool GlobalEnabled = true;
  // In pixels, across and up taken together. Beyond it the touch is a drag, and so it is as soon as
  // a list around this object follows the finger.
  static constexpr float CANCEL_PRESS_DISTANCE = 100;

  void RegisterID();
  void SetClickFuncName(std::string name) { clickFunctionName = std::move(name); }

  std::string buttonID;
  float LONG_PRESS_TIME = 0.35f;
  bool noDelay = false;
  // For each stage the pause between repeats, and the sum of all pauses that ends the stage.
  std::vector<float> gapTimeList{0.1f, 0.05f, 0.02f, 0.001f}, gapDurationList{1, 3, 5, 5};
  EventList clickEvent, longPressEvent, keepPressEvent, longPressReleaseEvent;
  // Gets the messages; the own object unless set. An empty name sends none.
  Ref<Object> eventReceiver;
  std::string longPressFunctionName = "OnLongPress";
  std::string keepPressFunctionName, longReleaseFunctionName, clickFunctionName;
  bool playSFX_OnClick = false, playSFX_OnLongPress = false, playSFX_OnKeepPress = false;

  // How the present or the last touch has gone.
  bool triggered = false, isLongRelease = false, isDrag = false;

  void enabled() override;
  void disabled() override;
  void OnPress(bool isDown) override { isDown ? Press() : Release(); }
  void OnDrag(Vec2 movement) override;
  void OnClick() override;

 private:
  void Press();
  void Release();
  Routine Hold();
  // False when the touch is no long press after all.
  bool LongPressMethod();
  Routine KeepPressProcessing();
  void Send(const std::string& message);

  bool isPressed_ = false;
  Vec2 mTouchPosition;
  ClickMode clickModeBefore_{};
  RoutineHandle hold_;

  FIELDS(LongPressDetector, TouchTarget, buttonID, LONG_PRESS_TIME, noDelay, gapTimeList,
         gapDurationList, clickEvent, longPressEvent, keepPressEvent, longPressReleaseEvent,
         eventReceiver, longPressFunctionName, keepPressFunctionName, longReleaseFunctionName,
         clickFunctionName, playSFX_OnClick, playSFX_OnLongPress, playSFX_OnKeepPress)
};
