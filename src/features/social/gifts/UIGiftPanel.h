// The gift box: what the server has sent the player, to be taken one by one or all at once, and the
// log of what was taken before. It asks for its list each time it is shown.
#pragma once

#include <string>
#include <vector>

#include "ui/framework/screens/UIViewAnimate.h"

class BaseScrollView;
class Button;
class Label;
class UIGift;

class UIGiftPanel : public UIViewAnimate {
 public:
  Routine ReceiveAll() { return Receive(allGiftUIDList); }
  Routine BtnReceiveLog();
  void BtnCloseLog();
  void Close();

  void enabled() override;
  void AccountFetched() override { Fill(); }

 private:
  Routine Fetch();
  void Fill();
  void GiftClickShowDetail(UIGift& cell);
  void GiftClickReceiveCB(UIGift& cell);
  Routine Receive(std::vector<std::string> uuids);

  Ref<BaseScrollView> scrollView, logScrollView;
  Ref<Label> sizeLabel;
  Ref<Button> receiveAllBtn;
  Ref<Object> logUI;
  // Without it a tap on a row takes the gift.
  Ref<UIGift> giftDetail;
  Ref<UIGift> lastSelectedGift;
  std::vector<std::string> allGiftUIDList;

  FIELDS(UIGiftPanel, UIViewAnimate, scrollView, logScrollView, sizeLabel, receiveAllBtn, logUI,
         giftDetail)
  OPERATIONS(UIGiftPanel, ReceiveAll, BtnReceiveLog, BtnCloseLog, Close)
};
