// One gift: a row of the gift box, the detail beside it, or a row of its log.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/framework/lists/BaseScrollViewObject.h"

class Label;
class ScrollView;
class UITemplateCard;
class WidgetContainer;
struct Gift;
struct GiftReceived;

class UIGift : public BaseScrollViewObject {
 public:
  using Callback = std::function<void(UIGift& cell)>;

  // Without a gift it hides.
  void Setup(int index, const Gift* gift, Callback click = {});
  void SetSelectState(bool isOn);
  void ResetScrollView();
  void ClickCallback();

  std::string gift_uuid;

 private:
  void ShowRewards(int index, const Gift& gift);

  Ref<Label> fromLabel, messageLabel, endTimeLabel;
  // Around a message that may be long.
  Ref<::ScrollView> scrollView;
  // The message stands in one line.
  bool msgNeedReplaceEOL = false;
  Ref<UITemplateCard> stuffPrefab;
  Ref<WidgetContainer> stuffGrid;
  int showStuffMaxSize = 1;
  Ref<Object> selectedHint;
  std::vector<Ref<UITemplateCard>> uiStuffList;
  Callback clickCB;

  FIELDS(UIGift, BaseScrollViewObject, fromLabel, messageLabel, endTimeLabel, scrollView,
         msgNeedReplaceEOL, stuffPrefab, stuffGrid, showStuffMaxSize, selectedHint)
  OPERATIONS(UIGift, ClickCallback)
};

class UIGiftLog : public UIGift {
 public:
  bool Setup(int index, const GiftReceived& gift);

 private:
  Ref<Label> timeLabel;

  FIELDS(UIGiftLog, UIGift, timeLabel)
};
