// The base of the dialogs that sell points, plays and uses for gems: the price, the request and
// what is said when it fails.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "masterdata/quests/DefPointData.h"
#include "ui/framework/screens/UIViewFlow.h"

class Button;
class Label;

class PurchaseDialog : public UIViewFlow {
 public:
  using Action = std::function<void()>;
  using Type = DefPointData::Type;

  void Close() override;

  Ref<Label> titleLabel, consumeLabel, consumeChangeLabel, dailyTimesLabel;
  Ref<Button> yesBtn;

  void enabled() override;

 protected:
  PurchaseDialog() { isRootUI = false; }

  // Fills the dialog for `pointInfo`.
  virtual void Show() = 0;
  // Closes when the server has agreed.
  void Send(const std::vector<int>& parameters);
  // `reason` is the caption of a failure on the way, or else empty.
  virtual std::string FailureText(const std::string& reason) const = 0;

  // After so many purchases.
  int PriceAfter(int count) const;
  // With what it leaves of the player's gems.
  void ShowPrice(int price, const char* changeKey);
  // How many are left of them; -1 for any number.
  void ShowLimit(int left, const std::string& text);

  RecordPtr<DefPointInformation> pointInfo;
  // Follows a purchase.
  Action recoverCB;

 private:
  void TakeReply(bool isFailed, int errorCode, const std::string& errorRes);

  // A request is on its way.
  bool apiLockerState = false;

  FIELDS(PurchaseDialog, UIViewFlow, titleLabel, consumeLabel, consumeChangeLabel, dailyTimesLabel,
         yesBtn)
};
