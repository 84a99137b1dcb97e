// One stat with its sign and what it adds: a row of a piece's card, of a preview or of a bond. Its
// template is consume/ability.
#pragma once

#include <string>

#include "ui/framework/lists/BaseScrollViewObject.h"

class Label;
class Sprite;

class UIEquipAbility : public BaseScrollViewObject {
 public:
  // Rates are given as percentages.
  void Setup(const std::string& abilityKey, double value, bool refreshUI);
  void Setup_int(const std::string& abilityKey, int value, bool refreshUI);
  void Setup_double(const std::string& abilityKey, double value);
  void RefreshUI();
  void SetEnhanceLabel(const std::string& text);

  static std::string GetEnhanceString(bool isInt, double value);

  void enabled() override;

  std::string key;
  bool isInt = true;
  double theValue = 0;

 private:
  Ref<Sprite> icon;
  // In front of the stat's key.
  std::string iconPrefix = "icon_ability_";
  Ref<Label> ability, enhance;
  bool invisibleWhenZero = true, refreshOnEnable = true;

  FIELDS(UIEquipAbility, BaseScrollViewObject, icon, iconPrefix, ability, enhance,
         invisibleWhenZero, refreshOnEnable)
};
