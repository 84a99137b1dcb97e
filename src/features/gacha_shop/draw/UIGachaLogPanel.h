// The player's past draws of one gacha. It asks the server for them each time it is shown.
#pragma once

#include <vector>

#include "engine/loop/Routine.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class BaseScrollView;
class BaseUITable;
class Label;
class UITemplateCard;
struct Log_Gacha;

class UIGachaLogItem : public BaseScrollViewObject {
 public:
  void Setup(const Log_Gacha& data);

 private:
  Ref<Label> nameLabel, timeLabel;
  // Filled from the front; those left over are hidden, as a cell may have shown a longer draw
  // before.
  std::vector<Ref<UITemplateCard>> rewards;
  // Shown when the draw has extra results and hidden when it has none.
  Ref<Object> hasExtraRewards;
  Ref<BaseUITable> extraRewardTable;

  FIELDS(UIGachaLogItem, BaseScrollViewObject, nameLabel, timeLabel, rewards, hasExtraRewards,
         extraRewardTable)
};

class UIGachaLogPanel : public Component {
 public:
  void Setup(int id);
  void Close();

  void enabled() override;

 private:
  Routine Query();
  void Fill(std::vector<Log_Gacha> rows);

  Ref<BaseScrollView> scrollView;
  // One id after Setup and none after Close. Query sends the list as it stands.
  std::vector<int> _ids;

  FIELDS(UIGachaLogPanel, Component, scrollView)
  OPERATIONS(UIGachaLogPanel, Close)
};
