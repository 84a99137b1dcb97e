// The accounts of the player's gems: the batches that were bought, and what came and went. Each
// stands in a dialog, which closes with it.
#pragma once

#include <vector>

#include "model/things/Log_Stuff.h"
#include "ui/framework/lists/BaseScrollViewObject.h"

class BaseScrollView;
class Label;
class RefreshButton;
class UITemplateCard;

// The balances, and each batch of bought gems with its last day, the latest first.
class UIItemAssetPanel : public Component {
 public:
  void Close();
  void enabled() override;

 private:
  Ref<Label> message;
  Ref<BaseScrollView> scrollView;

  FIELDS(UIItemAssetPanel, Component, message, scrollView)
  OPERATIONS(UIItemAssetPanel, Close)
};

class UIGemLogItem : public BaseScrollViewObject {
 public:
  void Setup(const Log_Stuff& log);

 private:
  Ref<Label> titleLabel, timeLabel;
  Ref<UITemplateCard> stuffCard;

  FIELDS(UIGemLogItem, BaseScrollViewObject, titleLabel, timeLabel, stuffCard)
};

// The history, newest first. The server tells it only now and then, so the device keeps the last.
class UIGemLogPanel : public Component {
 public:
  void Close();
  void created() override;
  void enabled() override;

 private:
  Routine Query();
  void ShowList();

  Ref<BaseScrollView> scrollView;
  // These two may be missing.
  Ref<Object> loadingUI;
  Ref<RefreshButton> refreshLogBtn;
  // The items whose history it is; none: the gems.
  std::vector<int> ids;
  std::vector<Log_Stuff> logList;

  FIELDS(UIGemLogPanel, Component, scrollView, loadingUI, refreshLogBtn, ids)
  OPERATIONS(UIGemLogPanel, Close)
};
