// What templates show, hide or leave by a condition, without code of their own.
#pragma once

#include <string>

#include "core/scenes/MySceneManager.h"
#include "ui/framework/widgets/SwitchGOButton.h"

class UIPopUp_;

// Shows its target only in builds with that symbol, or only in the others. It decides once.
class DisplayBySymbol : public Component {
 public:
  std::string Symbol;
  bool displayInSymbol = true;
  Ref<Object> target;

  void created() override;

 private:
  FIELDS(DisplayBySymbol, Component, Symbol, displayInSymbol, target)
};

enum class ComparisonSign {
  Equal,
  NotEqual,
  LessThan,
  LessThanOrEqualTo,
  GreaterThan,
  GreaterThanOrEqualTo
};
constexpr std::string_view kComparisonSignNames[] = {
    "equal", "notEqual", "lessThan", "lessThanOrEqualTo", "greaterThan", "greaterThanOrEqualTo"};
constexpr auto& NamesOf(ComparisonSign) { return kComparisonSignNames; }

// A switch that follows a comparison.
class GameObjectTriggerByValue : public SwitchGOButton {
 public:
  struct Value {
    // The first is compared with the second.
    float targetValue = 0, triggerValue = 0;
    ComparisonSign comparisonSign = ComparisonSign::Equal;
    // Whether the switch is on while the comparison holds.
    bool triggerActive = false;

    bool Holds() const;
    FIELDS(Value, void, targetValue, triggerValue, comparisonSign, triggerActive)
  };
  void TriggerValueChange();
  void TriggerValueChangeCallback(float value);

  Value target;

  void enabled() override { TriggerValueChange(); }

 private:
  FIELDS(GameObjectTriggerByValue, SwitchGOButton, target)
  OPERATIONS(GameObjectTriggerByValue, TriggerValueChange, TriggerValueChangeCallback)
};

class SwitchSceneButton : public Component {
 public:
  void Click();

  // Tells that no scene is named; the scene's own dialog where there is none.
  Ref<UIPopUp_> MsgBox;
  MySceneManager::Type GoScene = MySceneManager::Type::NONE;

 private:
  FIELDS(SwitchSceneButton, Component, MsgBox, GoScene)
  OPERATIONS(SwitchSceneButton, Click)
};
