// A row of a list that counts how many of one thing are to be used. A press steps once, and after a
// while once a frame, so its buttons are bound by press and release alone (`cells/stepper-row`).
//
//   row.Setup(Stuff(bookID, 0), owned, [this](int id, int count) { Feed(id, count); });
//
// Any of its widgets may be missing.
// Source: Quantities.cpp
#pragma once

#include <functional>
#include <optional>

#include "masterdata/items/Stuff.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class Button;
class Label;
class UIStuff;

class UIChangeQuality : public BaseScrollViewObject {
 public:
  using ChangeCallback = std::function<void(int id, int count)>;
  // Until a held button repeats, in seconds.
  static constexpr float PRESS_TIME = 0.8f;

  // Without a thing it is a mere count, which is told with the id of the action points.
  void Setup(std::optional<Stuff> stuff, int max, ChangeCallback callback);
  // The count stays as it is.
  void UpdateQualityMax(int max);
  void ForceUpdateQuality(int count, bool triggerCallback);
  int Count() const { return quality; }
  int GetTargetStuffID() const { return targetStuff ? targetStuff->id : -1; }
  // Without `force` a side can only be switched off.
  void SetMinusState(bool canMinus, bool force);
  void SetPlusState(bool canPlus, bool force);

  void ClickMinus() { ForceUpdateQuality(quality > qualityMin ? quality - 1 : quality, true); }
  void ClickPlus() { ForceUpdateQuality(quality < qualityMax ? quality + 1 : quality, true); }
  void MaxMinus() { ForceUpdateQuality(qualityMin, true); }
  void MaxPlus() { ForceUpdateQuality(qualityMax, true); }
  void PressMinus() { Press(isHoldMinus); }
  void PressPlus() { Press(isHoldPlus); }
  void ReleaseMinus() { isHoldMinus = false; }
  void ReleasePlus() { isHoldPlus = false; }

  Ref<UIStuff> target;
  Ref<Button> minusBtn, toMinBtn, plusBtn, toMaxBtn;
  Ref<Object> minusDisableObj, plusDisableObj;
  Ref<Label> countLabel;
  int qualityMin = 0;
  int qualityChangeSFXSpeed = 10;

  void frame() override;
  void disabled() override { isHoldMinus = isHoldPlus = false; }

 private:
  void Press(bool& hold);
  void StepWhileHeld();

  int quality = 0, qualityMax = -1;
  std::optional<Stuff> targetStuff;
  ChangeCallback clkCB;
  bool isHoldMinus = false, isHoldPlus = false;
  bool isFirstStep_ = false;
  // Left until it repeats.
  float pressStarted = 0;

  FIELDS(UIChangeQuality, BaseScrollViewObject, target, minusBtn, minusDisableObj, toMinBtn,
         plusBtn, plusDisableObj, toMaxBtn, countLabel, qualityMin, qualityChangeSFXSpeed)
  OPERATIONS(UIChangeQuality, ClickMinus, ClickPlus, MaxMinus, MaxPlus, PressMinus, PressPlus,
             ReleaseMinus, ReleasePlus)
};
