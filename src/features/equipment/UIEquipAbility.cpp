/*
 * Fills a row with a stat's caption, icon and amount, or hides it. The Setup methods store key,
 * value and number format, and RefreshUI() draws from these. Setup_double() only stores, so its
 * caller has to refresh or leave that to enabled().
 */
#include "features/equipment/UIEquipAbility.h"

#include "battle/rules/BattleFormula.h"
#include "core/texts/Caption.h"
#include "engine/widgets/Optional.h"
#include "engine/widgets/Sprite.h"
#include "masterdata/skills/AbilityStatus.h"

REGISTER_COMPONENT(UIEquipAbility);

void UIEquipAbility::Setup(const std::string& abilityKey, double value, bool refreshUI) {
  Setup_double(abilityKey, value);
  // Has to follow Setup_double(), which resets isInt to false.
  isInt = !AbilityStatus::IsTargetAbilityDouble(abilityKey);
  if (refreshUI) RefreshUI();
}

void UIEquipAbility::Setup_int(const std::string& abilityKey, int value, bool refreshUI) {
  Setup_double(abilityKey, value);
  isInt = true;
  if (refreshUI) RefreshUI();
}

void UIEquipAbility::Setup_double(const std::string& abilityKey, double value) {
  key = abilityKey;
  theValue = value;
  isInt = false;
}

// A list shows a new row before it fills it.
void UIEquipAbility::enabled() {
  if (refreshOnEnable && !key.empty()) RefreshUI();
}

void UIEquipAbility::RefreshUI() {
  // With invisibleWhenZero a value of 0 hides the row, otherwise it shows; a negative value hides
  // it either way.
  const bool isShown = !key.empty() && (invisibleWhenZero ? theValue > 0 : theValue >= 0);
  SetActive(isShown);
  if (!isShown) return;
  SetText(ability, Caption::GetAbility(key));
  SetEnhanceLabel(GetEnhanceString(isInt, theValue));
  if (icon) icon->SetSpriteName(iconPrefix + key);
}

void UIEquipAbility::SetEnhanceLabel(const std::string& text) { SetText(enhance, text); }

std::string UIEquipAbility::GetEnhanceString(bool isInt, double value) {
  return isInt ? Caption::GetAbilityEnhance(BattleFormula::ToInt(value))
               : Caption::GetAbilityEnhance(value);
}
