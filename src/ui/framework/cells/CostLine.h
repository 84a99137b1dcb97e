// One thing that an action takes: how many, and what that leaves or how many are short. A touch on
// one that is short shows where it can be found. Its template is frames/cost.
#pragma once

#include "masterdata/items/Stuff.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class Label;
class UITemplateCard;

class CostLine : public BaseScrollViewObject {
 public:
  // Against what the account holds, or against `held` where that is counted otherwise.
  void Show(const Stuff& cost);
  void Show(const Stuff& cost, int held);
  bool IsEnough() const { return isEnough_; }
  void Find();

 private:
  Ref<UITemplateCard> tile_;
  Ref<Label> enough_, short_;
  Ref<Object> finder_;
  Stuff cost_;
  bool isEnough_ = true;

  FIELDS(CostLine, BaseScrollViewObject, tile_, enough_, short_, finder_)
  OPERATIONS(CostLine, Find)
};
