/*
 * Shows, hides or leaves by a condition. DisplayBySymbol compares its symbol with a fixed one on
 * creation, GameObjectTriggerByValue turns a comparison into ForceOpen or ForceClose, and
 * SwitchSceneButton changes the scene or tells that none is named.
 */
#include "ui/framework/behaviours/Switches.h"

#include "core/texts/Caption.h"
#include "engine/objects/Object.h"
#include "ui/framework/screens/UIPopUp_.h"

REGISTER_COMPONENT(DisplayBySymbol);
REGISTER_COMPONENT(GameObjectTriggerByValue);
REGISTER_COMPONENT(SwitchSceneButton);

void DisplayBySymbol::created() {
  constexpr std::string_view kBuildSymbol = "ANDROID";
  // Both sides must agree: "ANDROID" with displayInSymbol off hides the target, any other symbol
  // with it off shows it. An empty symbol leaves the target as it is.
  if (target && !Symbol.empty()) target->SetActive((Symbol == kBuildSymbol) == displayInSymbol);
}

bool GameObjectTriggerByValue::Value::Holds() const {
  switch (comparisonSign) {
    case ComparisonSign::NotEqual:
      return targetValue != triggerValue;
    case ComparisonSign::LessThan:
      return targetValue < triggerValue;
    case ComparisonSign::LessThanOrEqualTo:
      return targetValue <= triggerValue;
    case ComparisonSign::GreaterThan:
      return targetValue > triggerValue;
    case ComparisonSign::GreaterThanOrEqualTo:
      return targetValue >= triggerValue;
    default:
      // Equal ends here. Floats are compared exactly, so a computed value with a rounding error
      // does not match.
      return targetValue == triggerValue;
  }
}

void GameObjectTriggerByValue::TriggerValueChange() {
  // With triggerActive off the result is reversed: 3 > 5 does not hold, so the switch opens.
  target.Holds() == target.triggerActive ? ForceOpen() : ForceClose();
}

void GameObjectTriggerByValue::TriggerValueChangeCallback(float value) {
  target.targetValue = value;
  TriggerValueChange();
}

void SwitchSceneButton::Click() {
  if (GoScene != MySceneManager::Type::NONE) return MySceneManager::SwitchScene(GoScene);
  const std::string caption = Caption::Get("uipop_system");
  const std::string message = Caption::Get("uipop_switchSceneError");
  if (MsgBox) return MsgBox->Msg(caption, message, [] {});
  UIPopUp_::Open(caption, message, [] {});
}
