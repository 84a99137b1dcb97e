// Rewards to come: hints that there are more than fit, and opens the whole list.
#pragma once

#include <vector>

#include "engine/objects/ComponentType.h"
#include "masterdata/items/Stuff.h"

class PreviewRewardList : public Component {
 public:
  void SetupList(std::vector<Stuff> list);
  void ShowList();

  Ref<Object> previewHint;
  int showHintWhenListSizeBiggerThan = 1;

 private:
  std::vector<Stuff> rewardList_;

  FIELDS(PreviewRewardList, Component, previewHint, showHintWhenListSizeBiggerThan)
  OPERATIONS(PreviewRewardList, ShowList)
};
