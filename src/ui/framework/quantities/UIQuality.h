// Lets the player choose how many ("quality" is the game's word for a quantity): one more, one
// less, the least, the most. Holding a button steps once a frame.
//
//   picker->SetMaxMin(owned, 1);
//   picker->clickMinusPlusCB = [this](int amount) { ShowPrice(amount); };
//
// Include `cells/picker`, which binds the buttons. Any of the widgets may be missing.
// Source: Quantities.cpp
#pragma once

#include <functional>

#include "engine/objects/ComponentType.h"
#include "engine/objects/EventList.h"
#include "engine/values/VectorFields.h"

class Button;
class Label;

class UIQuality : public Component {
 public:
  using QualityCallback = std::function<void(int value)>;
  using ValidateFunc = std::function<bool(int value)>;

  // No maximum is larger.
  static int SYSTEM_MAX();
  int Max() const { return qualityMax; }
  int Value() const { return selectionQuality; }
  // Also beyond the bounds.
  void SetValue(int value);
  bool IsValidValue() const { return qualityMin <= Value() && Value() <= qualityMax; }

  virtual void SetMaxMin(int max, int min);
  // Brings the value within the bounds; the minimum wins.
  virtual void SetMax(int max);
  virtual void SetMin(int min) { qualityMin = min; }
  // May refuse a larger value.
  void SetValidateFunc(ValidateFunc func) { validateFunc = std::move(func); }
  virtual void UpdateUI();

  void ClickPlus();
  void ClickMinus();
  virtual void MaxPlus();
  void MaxMinus() { Choose(qualityMin); }
  void PressPlus() { isHoldPlus = true; }
  void ReleasePlus() { isHoldPlus = false; }
  void PressMinus() { isHoldMinus = true; }
  void ReleaseMinus() { isHoldMinus = false; }

  bool resetValueOnEnable = false, autoLabelColor = false, invisibleValueInZero = false;
  Color validQualityColor, invalidQualityColor{1, 0, 0, 1};
  // Whoever sets the value; the callback only follows the player's steps.
  EventList onValueChanged;
  QualityCallback clickMinusPlusCB;
  Ref<Button> minusBtn, toMinBtn, plusBtn, toMaxBtn;
  Ref<Label> qualityLabel;
  // While a button is held, a tick is heard at every so many.
  int qualityChangeSFXSpeed = 10;

  void created() override { SetMaxMin(qualityMax, qualityMin); }
  void enabled() override;
  void frame() override;

 protected:
  // Changes the count and tells, as a touch on its buttons does.
  void Choose(int value);
  void LetGo() { isHoldMinus = isHoldPlus = false; }

  int qualityMax = -1, qualityMin = 1;

 private:
  bool Allows(int value) const { return !validateFunc || validateFunc(value); }
  int Next() const { return Value() < qualityMax ? Value() + 1 : qualityMax; }
  void StepWhileHeld(int value, bool isLast);

  ValidateFunc validateFunc;
  int selectionQuality = 0;
  bool isHoldMinus = false, isHoldPlus = false;

  FIELDS(UIQuality, Component, resetValueOnEnable, autoLabelColor, invisibleValueInZero,
         validQualityColor, invalidQualityColor, onValueChanged, minusBtn, toMinBtn, plusBtn,
         toMaxBtn, qualityLabel, qualityMax, qualityMin, selectionQuality, qualityChangeSFXSpeed)
  OPERATIONS(UIQuality, ClickPlus, ClickMinus, MaxPlus, MaxMinus, PressPlus, ReleasePlus,
             PressMinus, ReleaseMinus)
};
