// The badge of a button or a tab: shown while it counts something.
#pragma once

#include <string>
#include <vector>

#include "engine/objects/ComponentType.h"

class Label;

class HintUI : public Component {
 public:
  virtual void RefreshUI();

  // The lock of the same button; while that is shown the badge is not.
  Ref<Object> relevantLocker;
  Ref<Label> countLabel;
  Ref<Object> ui;
  int count = 0;

  void fixedStep() override { RefreshUI(); }

 private:
  FIELDS(HintUI, Component, relevantLocker, countLabel, ui, count)
};

// Follows a counter and a flag of the account.
class HintUISetByKey : public HintUI {
 public:
  void RefreshUI() override;

  std::string key, flag;

 private:
  FIELDS(HintUISetByKey, HintUI, key, flag)
};

// Follows several: counts the largest of the counters, or the flags that are set if those are more.
class HintUISetByKeyList : public HintUI {
 public:
  void RefreshUI() override;

  std::vector<std::string> keyList, flagList;

 private:
  FIELDS(HintUISetByKeyList, HintUI, keyList, flagList)
};
