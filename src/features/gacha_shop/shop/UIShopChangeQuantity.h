// How many of a cell's goods lie in the cart. A tap on a button is one step; a long press goes on
// stepping. What the budget cannot pay is refused with a toast.
// Source: UIGoods.cpp
#pragma once

#include <functional>

#include "engine/objects/ComponentType.h"
#include "engine/values/VectorFields.h"
#include "features/gacha_shop/shop/GoodsRules.h"

class Button;
class Label;
class UIStuff;
class UITemplateCard;

class UIShopChangeQuantity : public Component {
 public:
  // Answers how many of that quantity can be had.
  using Check = std::function<int(int quantity)>;
  using Changed = std::function<void(int quantity)>;

  // Begins at `held`, and tells nobody of that.
  void Setup(GoodsPtr goods, int held, int max, Check check, Changed cb);
  void ForceUpdateQuality(int wanted) { AfterChange(wanted); }
  int Max() const { return qualityMax; }

  void ClickMinus();
  void ClickPlus();
  void MaxMinus() { AfterChange(qualityMin); }
  void MaxPlus() { AfterChange(qualityMax); }
  void PressMinus() { Press(isHoldMinus); }
  void PressPlus() { Press(isHoldPlus); }
  void ReleaseMinus() { isHoldMinus = false; }
  void ReleasePlus() { isHoldPlus = false; }

  void frame() override;
  void disabled() override { LetGo(); }

 private:
  // False when it is refused.
  bool AfterChange(int wanted);
  void ShowQuantity();
  void Press(bool& hold);
  void LetGo() { isHoldMinus = isHoldPlus = false; }

  Ref<UITemplateCard> goodsStuff;
  // What the quantity costs.
  Ref<UIStuff> target;
  Ref<Label> countLabel;
  Ref<Button> minusBtn, plusBtn;
  // These may be missing.
  Ref<Label> restLimit;
  Ref<Button> toMinBtn, toMaxBtn;
  Ref<Object> minusDisableObj, plusDisableObj;
  Color defaultColor{1, 1, 1, 1}, cannotBuyColor{179 / 255.f, 63 / 255.f, 63 / 255.f, 1};
  // While a button is held, every so many steps are heard; -1: each.
  int qualityChangeSFXSpeed = 10;

  GoodsPtr goodsInfo;
  Check checkFunc;
  Changed clkCB;
  bool hasLimit = false;
  int restTime = 0;
  int quantity = 0, qualityMin = 0, qualityMax = -1;
  bool isHoldMinus = false, isHoldPlus = false;

  FIELDS(UIShopChangeQuantity, Component, goodsStuff, target, countLabel, minusBtn, plusBtn,
         restLimit, toMinBtn, toMaxBtn, minusDisableObj, plusDisableObj, defaultColor,
         cannotBuyColor, qualityChangeSFXSpeed)
  OPERATIONS(UIShopChangeQuantity, ClickMinus, ClickPlus, MaxMinus, MaxPlus, PressMinus, PressPlus,
             ReleaseMinus, ReleasePlus)
};
