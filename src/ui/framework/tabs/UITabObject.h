// A tab of a UITab. Its badge follows the account's hint of its type and name: "task_daily".
// Source: UITab.cpp
#pragma once

#include "ui/framework/sorting/UISortNFilterObject.h"

class HintUISetByKey;

class UITabObject : public UISortNFilterObject {
 public:
  void RefreshUI() override;

  // May be missing.
  Ref<HintUISetByKey> hint;
  // For the screen to set up: the objects that carry its Locker and its HintNewTimeUI.
  Ref<Object> locker, hintTime;

 private:
  FIELDS(UITabObject, UISortNFilterObject, hint, locker, hintTime)
};
